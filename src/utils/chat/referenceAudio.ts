/** Placeholders from the agent's instructions. Language models repeat them if they don't know an address. */
const PLACEHOLDERS = new Set(['[user_provided_audio_url]', 'user_provided_audio_url'])

/** The address of the recording that a plan or a draft is based on; empty if there is none. */
export function referenceAudioUrl({ audio_url }: { audio_url?: string | string[] }): string {
  const urls = [audio_url ?? []].flat().map((url) => String(url ?? '').trim())
  return urls.find((url) => url && !PLACEHOLDERS.has(url)) ?? ''
}
