/** The song from which the user came to the chart, with its own points. */
import { shallowRef } from 'vue'
import { loadSongStanding } from '@/composables/works/songStanding'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { keepTrying } from '@/utils/keepTrying'
import { positiveWhole } from '@/utils/serverFields'

const origins = new Set(['player', 'share', 'profile'])

export function useSourceSong() {
  const song = shallowRef<ClientSong>()

  const load = keepTrying('[Chart] the song', async (query: Record<string, string>) => {
    const { source = '', id, songId } = query
    const wanted = positiveWhole(id || songId)
    if (!wanted || !origins.has(source)) return
    const asked = loadSongStanding(wanted)
    const [record] = await Promise.all([
      songService.getDetail(wanted).then(unwrap),
      asked.catch(() => null), // the song is shown without its points until they load
    ])
    song.value = mapSong(record)
    const standing = await asked
    if (standing) patchSong(wanted, { rankingData: standing.chart })
  })

  return { song, load }
}
