/** Models repeat these words of their instructions where they know no address. */
const PLACEHOLDERS = new Set(['[user_provided_audio_url]', 'user_provided_audio_url'])

/** The recording that a plan or a draft leans on; empty when there is none. */
export function referenceAudioUrl({ audio_url }: { audio_url?: string | string[] }): string {
  const urls = [audio_url ?? []].flat().map((url) => String(url ?? '').trim())
  return urls.find((url) => url && !PLACEHOLDERS.has(url)) ?? ''
}
