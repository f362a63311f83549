/** Goes back to earlier versions of a draft. */
import type { LyricsDraft } from '@/utils/chat/types'
import type { AgentMemory } from './types'

export type VersionWish = 'previous' | 'first'

const first =
  /\b(?:first|1st|original|initial|very first|earliest) (?:version|draft|lyrics?|text|try|attempt)\b|\bversion (?:1|one)\b|\bback to the first(?: one)?(?=[,.!]|$)|\b(?:back to|like) (?:the (?:start|beginning|original)|how it (?:started|was at first))\b|第一(?:版|个版本|稿|次的)|最初|最开始|一开始|原版|初稿|\b(?:erste\p{L}?|ursprünglich\p{L}*) (?:version|fassung|entwurf|text)\b|النسخة (?:الأولى|الأصلية)/iu
const previous =
  /\bundo\b|\bctrl[ +-]?z\b|\brevert\b|\b(?:take|put|change|turn|switch|bring) (?:it|that|this|them) back\b|\bgo back(?=[.!]*$| (?:a|one) |(?: to)? (?:the |my |what |how )?(?:previous|last|old|other|one|version|before|it)\b)|\bgo back to \p{L}+[.!]*$|\b(?:previous|prior|last|old|earlier|former) (?:version|draft|one|lyrics|text)\b|\b(?:the )?(?:version|one) (?:before|we had)\b|\b(?:as|like|the way|how) it was(?: before)?\b|\bbetter before\b|\b(?:restore|give me back) (?:it|that|the (?:old|last))|撤销|撤回|还原|恢复|改回|退回|回到(?:上|之前|刚才)|(?:原来|之前|刚才)的?(?:那版)?(?:更|还是)?好|上一(?:版|个版本|稿)|(?:之前|刚才|原来)(?:的)?(?:那)?(?:一)?(?:版|个)|\b(?:remove|delete) (?:that|it)(?: again)?[.!]*$|\brückgängig\b|\bmach das (?:wieder )?weg\b|\bzurück\b|\bwie (?:es )?(?:vorher|zuvor)\b|\bvorher.{0,12}besser|\b(?:letzte|vorige|vorherige|alte)\p{L}? (?:version|fassung)\b|تراجع|ارجع|كما كانت?|النسخة (?:السابقة|القديمة)/iu
/** Asks to take back the last change, but only if the message says nothing else. */
const onSecondThought =
  /^(?:(?:no|oh|ok|okay|wait|sorry|hmm|actually|nein|ach)[,. ]+)*(?:i(?:['’]ve| have)? changed my mind|never ?mind(?: that)?|forget (?:it|that)|doch nicht|ich hab(?:e)?s? mir anders überlegt|that['’]?s (?:wrong|not (?:right|true))(?=[,.!]|$)[^]*|算了(?:吧)?|我改主意了|我反悔了|غيّرت رأيي)[.!。,， ]*$/iu

export function versionWishIn(text: string, isAlone = true): VersionWish | undefined {
  if (first.test(text)) return 'first'
  return previous.test(text) || (isAlone && onSecondThought.test(text.trim()))
    ? 'previous'
    : undefined
}

const KEPT = 20

/** Stores a draft, with the user's edits, before it is replaced. */
export function keepVersion(versions: readonly LyricsDraft[], draft: LyricsDraft): LyricsDraft[] {
  const kept = [...versions, draft]
  return kept.length > KEPT ? [kept[0]!, ...kept.slice(1 - KEPT)] : kept
}

/** The draft to go back to, and the versions that remain. Undefined if there is none. */
export function goBack(
  { versions = [], draft }: Pick<AgentMemory, 'versions' | 'draft'>,
  wish: VersionWish,
): { draft: LyricsDraft; versions: LyricsDraft[] } | undefined {
  if (versions.length === 0 || !draft) return undefined
  return wish === 'first'
    ? { draft: versions[0]!, versions: keepVersion(versions, draft) }
    : { draft: versions.at(-1)!, versions: versions.slice(0, -1) }
}
