/** A song's words as files are made of them. */
import { computed, type Ref, shallowRef } from 'vue'
import { songNumber } from '@/composables/player/playQueue'
import { unwrap } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { countOf } from '@/utils/serverFields'

interface SongWords {
  lrc: string
  srt: string
  /** 0 while the server doesn't count them. */
  revision: number
}

/** Section names in brackets and asides in parentheses are not sung. */
const sungText = (lyrics: string) =>
  lyrics
    .replace(/\[[^\]\n]*\]/g, '')
    .replace(/\([^)\n]*\)/g, '')
    .trim()

export function useSongWords(song: Ref<ClientSong | undefined>) {
  /** Nothing until the server has told. */
  const words = shallowRef<SongWords>()

  async function load(): Promise<void> {
    try {
      const data = unwrap(await songService.getPlainLrcLyrics(songNumber(song.value)))
      const lrc = data.has_lyrics ? String(data.lrc_lyrics ?? '') : ''
      const revision = countOf(data.revision ?? data.lyrics_revision)
      words.value = { lrc, srt: String(data.srt_content ?? ''), revision }
    } catch (error) {
      console.warn('[QovaDownload] the words are not known', error)
    }
  }

  const isInstrumental = computed(() => {
    const lyrics = song.value?.lyrics.trim()
    return lyrics ? !sungText(lyrics) : words.value?.lrc === ''
  })

  return { words, isInstrumental, load }
}
