/** Finds wishes for the title. */
import { capital } from '../capital'
import { folded } from '../hearing/signs'
import { sungIn, withArticle } from '../corrections'
import { orders, type Rule } from './rule'

/** A new title: "call it Plughole", "another title". */
export const title: Rule = (said, { isOnTitle, last }) => {
  // "can the hoover have a name? Call it Gary"
  const call = said.find('call')
  // After a clause about a name that is not the title, "call it" names a thing in the song. That
  // is why this check comes before all the title checks.
  const thing = call && last?.has('name') && !last.has('title') ? sungIn(last) : undefined
  if (thing)
    return [{ kind: 'exchange', from: withArticle(thing, said), to: said.wordsBehind(call!) }]
  const work = said.fresh.find((one) => said.works.includes(one))
  if (work && said.places.length === 0 && !said.has('seems', 'translate'))
    return [{ kind: 'title', title: work }]
  // The current title is skipped, so repeating it does not count as choosing another one. Both
  // sides are folded before they are compared.
  const known = said.scene.titles.find(
    (one) => one !== said.scene.title && folded(said.full(said.text)).includes(folded(one)),
  )
  if (known && (isOnTitle || said.has('title', 'rather', 'undo', 'good')))
    return [{ kind: 'title', title: known }]
  // "put the old title back"
  const { oldTitle } = said.scene
  if (oldTitle && said.has('title') && said.has('undo', 'original'))
    return [{ kind: 'title', title: oldTitle }]
  // "the second title was better"
  const [number] = said.all('number')
  const offered = said.scene.titles.slice(-4)
  const nth = number && said.has('title') && said.has('undo', 'good') && !said.has('bad')
  // Positions count within the last four titles: "second" has the value 2 and reads index 1, while
  // a negative number counts from the end. A position outside the list gives undefined and the
  // search goes on.
  const preferred = nth
    ? offered.at(number.value! > 0 ? number.value! - 1 : number.value!)
    : undefined
  if (preferred) return [{ kind: 'title', title: preferred }]
  // A clause that consists of one private-use character has its words restored by said.full, and
  // it needs no lead sign to count as an answer.
  const isQuote = /^[\uE000-\uF8FF]$/u.test(said.text)
  const lone = isQuote ? said.full(said.text) : undefined
  const isOpen = lone !== undefined || said.has('want', 'only', 'to', 'it')
  if (isOnTitle && isOpen && !said.has('title', 'call', 'keep', 'rest', ...orders)) {
    const lead = said.all('want', 'only', 'to', 'it').at(-1)
    // The assertion holds because, without a lone quote, isOpen requires one of the very signs
    // that lead looks for.
    const words = lone ?? said.fresh[0] ?? said.wordsBehind(lead!)
    // "… and the whole thing shorter"
    const isOfSong = said.has('whole', 'song') && said.fresh.length === 0
    if (words && !isOfSong) return [{ kind: 'title', title: words }]
  }
  // "the title is too sweet. How about Carriage 212"
  const isProposal =
    isOnTitle &&
    !said.isStatement &&
    said.text.split(' ').length < 6 &&
    said.signs.every(({ sign }) => sign === 'number' || sign === 'day')
  // Five words at most, with no signs but numbers and days, are taken as the title itself, so
  // "Carriage 212" passes.
  if (isProposal) return [{ kind: 'title', title: said.full(said.text) }]
  // "another title, something with stairs"
  const { subject } = said
  const isSubject = (isOnTitle && last?.has('other', 'bad', 'change')) || said.has('title')
  if (isSubject && subject && subject.split(' ').length < 4 && !said.has('verse', 'chorus', 'line'))
    return [{ kind: 'title', title: capital(subject) }]
  // "don't call him by his name"
  if (said.has('call') && said.has('name') && said.has('not') && !said.has('title'))
    return undefined
  // "her name in the title would be nice"
  const [name] = said.scene.names
  const isOfName =
    said.has('title') && said.has('name') && said.has('want', 'add', 'good', 'belongs')
  if (isOfName && name && said.fresh.length === 0 && !said.has('drop', 'less', 'not'))
    return [{ kind: 'title', title: name }]
  // "Honk would be a good title"
  const first = said.signs.find(({ at }) => at > 0)
  // The defaults make the test fail when either sign is absent: Infinity is below nothing, and no
  // position is below 0. "Good" must therefore stand in front of "title".
  const isPraised =
    (said.find('good')?.at ?? Infinity) < (said.find('title')?.at ?? 0) &&
    !said.has('not', 'none', 'bad')
  const praised = first && isPraised ? said.between(0, first.at) : ''
  if (praised && praised.split(' ').length < 7) return [{ kind: 'title', title: praised }]
  const isOfLine = !said.has('title') && said.places.some(({ quote }) => !quote)
  if (!said.has('title', 'call') || isOfLine) return undefined
  const sign = said.all('title', 'call').at(-1)!
  const isRefused = said.has('drop', 'less') && !said.has('to', 'call', 'change')
  // Despite its name, this flag marks a refusal. It keeps the words found below from becoming the
  // title.
  const isLong = (said.has('not') && !said.has('to')) || isRefused
  const next = said.all('to', 'named').find(({ at }) => at >= sign.end)
  // Behind "title" a later "to" or "named" may stand at any distance, but behind "call" it must
  // follow with nothing between. Otherwise "call" itself leads, and "title" has no lead.
  const isNext = next && (sign.sign === 'title' || said.between(sign.end, next.at) === '')
  const lead = isNext ? next : sign.sign === 'call' ? sign : undefined
  const behindLead = lead ? said.wordsBehind(lead) || said.givenTitle : ''
  // "without a title for now"
  const isTalk = said.all('now', 'any', 'it').some(({ text }) => text === behindLead)
  const given = isTalk ? '' : behindLead
  // "let the title just be her name"
  const isName = said.all('named').some(({ text }) => text === given)
  // Fresh quotes come first, then the real name from the scene if the words only stand for it,
  // then the words behind the lead.
  const words = said.fresh.at(-1) ?? (isName ? said.scene.names[0] : given)
  if (words && !isLong && !said.has('any')) return [{ kind: 'title', title: words }]
  const behind = said.between(sign.end)
  const isAsked = said.has(
    'not',
    'person',
    'change',
    'any',
    'others',
    'other',
    'bad',
    'too',
    'less',
    'drop',
    'boring',
    'cheesy',
    'want',
    'long',
    'short',
    'more',
  )
  // "the title should have “taxi” in it"
  const want = said.has('belongs') ? said.find('want') : undefined
  const about = want ? said.wordsAfter(want) : ''
  if (about && !said.has('drop', 'not') && about.split(' ').length < 4)
    return [{ kind: 'title', title: capital(about) }]
  // A wish for a different title without usable words gives a change with no title in it.
  if (isAsked || (sign.sign === 'call' && !behind)) return [{ kind: 'title' }]
  // Leftover words behind the sign become the title unless the clause only judges or keeps the
  // present one.
  return behind && !said.has('good', 'keep', 'seems')
    ? [{ kind: 'title', title: behind }]
    : undefined
}
