/** The song from which the user came to the chart, with its own points. */
import { shallowRef } from 'vue'
import { loadSongStanding } from '@/composables/songStanding'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { positiveWhole } from '@/utils/serverFields'

const origins = new Set(['player', 'share', 'profile'])

export function useSourceSong() {
  const song = shallowRef<ClientSong>()

  /** Never rejects: the chart works without this song. */
  async function load({ source = '', id, songId }: Record<string, string>): Promise<void> {
    const wanted = positiveWhole(id || songId)
    if (!wanted || !origins.has(source)) return
    try {
      const [record, standing] = await Promise.all([
        songService.getDetail(wanted).then(unwrap),
        loadSongStanding(wanted),
      ])
      song.value = mapSong(record)
      if (standing) patchSong(wanted, { rankingData: standing.chart })
    } catch (error) {
      console.warn('[Chart] the song did not load', error)
    }
  }

  return { song, load }
}
