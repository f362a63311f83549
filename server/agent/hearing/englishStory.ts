/**
 * Makes English sentences of a story that was typed on a phone, because the song repeats them word for word: writes out
 * short forms, and ends sentences where another one begins without any mark.
 */

const days = 'monday|tuesday|wednesday|thursday|friday|saturday|sunday'
const months =
  'january|february|april|june|july|august|september|october|november|december|christmas|easter|halloween'

const whole = (words: string) =>
  new RegExp(`(?<![\\p{L}\\p{N}'’-])(?:${words})(?![\\p{L}\\p{N}'’-])`, 'giu')

/** Short forms and what they stand for. `$1` is a group of the pattern. */
const spellings: readonly (readonly [RegExp, string])[] = [
  // the writer's English is nothing to sing about
  [
    /(?:\bi(?:['’]?m| am) )?\bsorry,? (?:for |about |if )?(?:my |the )?(?:poor |bad )?(?:english|typos?|spelling|grammar)\b[^.!?,\n]*[.!?,]?/giu,
    '',
  ],
  // dictated marks
  [/ full stop(?= |$)/gi, '.'],
  [/ comma(?= )/gi, ','],
  // "thank my mum for raising us": the song says it to her
  [
    /^(.*?)\b(?:(?:I(?:['’]d)? )?(?:want|need|like|have|wanna) (?:to )?)?(?:say )?(?:thanks|thank you|thank) (?:to )?((?:my|our|the)\b[^,.!?]*?(?:, \p{Lu}[\p{L} ]*,)?) for (?=\p{L}+ing\b|every)/gimu,
    '$1 a song for $2. Thank you for ',
  ],
  [
    /\b(?:(?:I(?:['’]d)? )?(?:want|need|like|have|wanna) (?:to )?)?(?:say sorry|apologi[sz]e|sorry) to ((?:my|our|the)\b[^,.!?]*?),? (?:because|cos|coz|cuz)\b/gimu,
    'a song for $1.',
  ],
  [/\b((?:song|one|something|rap|tune)) (?:where|in which) (?=\p{L})/giu, '$1. '],
  // "a lullaby for twins, Ada and Max, who never sleep"
  [/, (\p{Lu}\p{L}*(?:(?:, | and )\p{Lu}\p{L}*)*), who (?=\p{L})/gu, '. $1 '],
  [/\b(my|her|his|their|our) names?['’]s (?=\p{L})/giu, '$1 name is '],
  [/(?<=\p{L} )who['’]s (?=(?:been|got|had|gone|lost|left|worked|always)\b)/giu, 'who has '],
  [/(?<=\p{L} )who['’]s (?=\p{L})/giu, 'who is '],
  [whole('n|nd'), 'and'],
  [whole('u'), 'you'],
  [whole('ur'), 'your'],
  [/(?<=\p{L} )r(?= \p{L})/giu, 'are'],
  [/(?<!\S)4(?= (?:my|our|the|a|an|his|her|you|me|us|their)\b)/gi, 'for'],
  [/(?<!\S)2(?= (?:my|our|the|be|get|go|say|see|you|me|us)\b)/gi, 'to'],
  [whole('b4'), 'before'],
  [whole('w/'), 'with'],
  [whole('cuz|coz|cos|bc|bcos|becoz'), 'because'],
  [whole('bday|b-day'), 'birthday'],
  [whole('tmrw|tmr|tomoz|tmrrw|2moro'), 'tomorrow'],
  [whole('nite'), 'night'],
  [whole('wks'), 'weeks'],
  [whole('yrs'), 'years'],
  [whole('yr'), 'year'],
  [whole('hrs'), 'hours'],
  [whole('thru'), 'through'],
  [whole('luv'), 'love'],
  [whole('ppl'), 'people'],
  [whole('abt'), 'about'],
  [whole('smth|sth|sumthing|summat'), 'something'],
  [/\bon (mon|fri|sun)(?=$|[ .,!?])/giu, 'on $1day'],
  [/\bon sat(?=$|[ .,!?])/giu, 'on Saturday'],
  [/\bon tues?(?=$|[ .,!?])/giu, 'on Tuesday'],
  [/\bon weds?(?=$|[ .,!?])/giu, 'on Wednesday'],
  [/\bon thu(?:rs?)?(?=$|[ .,!?])/giu, 'on Thursday'],
  [
    /\b(mum|mom|dad|nan|gran|grandma|grandpa|grandad|sister|brother|son|daughter|wife|husband|friend|mate|boss)s (?=(?:\d+(?:st|nd|rd|th)|birthday|wedding|retirement|funeral|new|first|last|leaving)\b)/giu,
    '$1’s ',
  ],
  [/(?<![\p{L}])sat (?=night|morning)/giu, 'Saturday '],
  [/(?<![\p{L}])fri (?=night|morning)/giu, 'Friday '],
  [/(?<![\p{L}])sun (?=night|morning)/giu, 'Sunday '],
  // without their apostrophes
  [whole('im'), 'I’m'],
  [whole('ive'), 'I’ve'],
  [/(?<![\p{L}'’])id(?= (?:love|like|rather|never|be)\b)/giu, 'I’d'],
  [whole('(he|she|that|there|what|who|let)s'), '$1’s'],
  [whole('(you|they)re'), '$1’re'],
  [whole('(you|they|we)ve'), '$1’ve'],
  [whole('(do|does|did|is|are|was|were|have|has|had|could|would|should|ca|wo)nt'), '$1n’t'],
  [
    /(?<![\p{L}'’])its(?= (?:an?|the|been|for|my|our|his|her|your|so|too|not|just|like|where|about|going|time|all|got|hard|good|from|to)\b)/giu,
    'it’s',
  ],
  [
    /(?<=^|[.,!?]\s*|(?:and|but|so|because) )were(?= (?:all|both|not|going|getting|having|moving|off|a)\b)/gi,
    'we’re',
  ],
  [/(?<![\p{L}.'’-])i(?![\p{L}.-])/gu, 'I'],
  [
    /(?<=^|[.!?,] |\b(?:hi|hello|hey) )(?:it|this)(?:['’]s| is| one['’]?s| one is) for (?=\p{L})/gimu,
    'a song for ',
  ],
  [/(?<=^|[.!?] )For (?=(?:my|our) )/gm, 'A song for '],
]

/** "He work", as people write who are still learning. */
const bare =
  /(?<!\b(?:do|does|did|can|could|will|would|should|must|may|might|that) )\b(he|she) ((?:always |never |still |often )?(?:work|help|live|love|like|make|cook|sing|play|want|need|drive|come|take|give|say|know|think|bring|walk|wait|speak|talk|call|look|sleep|eat|drink|smile|laugh|dance|write|read|run|sell|build|clean|care|smell|teach|watch|miss|wish|fix|go|do|have))(?= )/giu

const third = (verb: string) =>
  /have$/i.test(verb)
    ? verb.replace(/ve$/i, 's')
    : verb + (/(?:[sx]|ch|sh|o)$/i.test(verb) ? 'es' : 's')

const capitals = whole(`${days}|${months}`)

/** Words after which "he" or "we" goes on with the same sentence. */
const leads = new Set(
  `and but or so nor because when if how what where why who that than as like until till while since before after
   though although once whenever wherever whatever unless whether now then today yesterday tonight tomorrow sometimes
   also finally always still maybe perhaps plus think thinks thought know knows knew say says said hope hoped wish
   wished guess feel feels felt bet swear mean means told sure glad happy sad sorry afraid realise realised realize
   realized remember forgot believe love loves hate wonder heard see saw pretend promise promised proud reckon suppose
   do does did is are was were can could will would should have has had about of to for with in on at by from
   everything something anything nothing everyone someone all things people songs way day time moment place reason
   person saying thinking knowing hoping swears only just even both which dear hi hello hey yes no well ok okay please whom the a`.split(
    /\s+/,
  ),
)

const subject = /^(?:I|he|she|we|they|(?:I|he|she|we|they|there|it)[’'](?:m|s|re|ve|ll|d))$/i
const verbs =
  /\b(?:told|tell|tells|taught|showed|shows|promised|asked|asks|reminds|reminded|let|lets|made|makes)$/i
/** Begins a request without any subject: "my dog ate the cake need a song". */
const request = /^(?:need|want|pls|plz|please) (?:an?|some|something|write|make|help|do)$/i
/** "The song we danced to", "this morning we", "when he was five he". */
const relative =
  /\b(?:the|every|each|all|any|an?|no|first|last|next|only|this|that|these|those|one|in|\p{L}+est|most)(?: [\p{L}\p{N}’'-]+){1,2}$/iu
const subordinate =
  /^(?:when|if|after|since|because|whenever|before|although|though|while|as|once|every time)\b/i

/** No question begins with these. */
const notAsked = /^(?:(?:is|has|does) (?:I|we|they)|are (?:I|he|she)|(?:do|have) (?:he|she))$/i

const SHORTEST = 3

/** Ends a sentence where another one begins without any mark: "for my wife bernadette we had a row". */
function withStops(sentence: string): string {
  const done: string[] = []
  let words: string[] = []
  const all = sentence.split(' ')
  for (const [at, word] of all.entries()) {
    const last = words.at(-1) ?? ''
    const before = words.join(' ').replace(/^.*[.,:;!?]\s/u, '')
    const isRequest = request.test(`${word} ${all[at + 1]}`) && /[^s]$/i.test(last)
    const isNew =
      (subject.test(word) || (isRequest && !subject.test(last))) &&
      words.length >= SHORTEST &&
      /^[\p{L}\p{N}’'-]+$/u.test(last) &&
      (!leads.has(last.toLowerCase()) || notAsked.test(`${last} ${word}`)) &&
      !verbs.test(words.at(-2) ?? '') &&
      !relative.test(before) &&
      !subordinate.test(before)
    if (isNew) {
      done.push(words.join(' '))
      words = []
    }
    words.push(word)
  }
  return [...done, words.join(' ')].join('. ')
}

/** "We’re a choir, mostly altos, and we need …": the writers, whom their song isn't about. */
const writers =
  /(?<=^|[.!?] |\b(?:hi|hello|hey),? )(?:I|we)(?:['’](?:m|re)| am| are) (an? [^.!?\n]*?),? (?:and|so) (?=(?:I|we)(?:['’]d| would| need| want| could)\b)/gimu

/** "Coach Tina here, …" */
const caller =
  /(?<=^|[.!?] )(?:(?:hi|hey|hello|yo|good \p{L}+),? )?(?!(?:we|I|they|he|she|it|not|all)\b)([^.!?,\n]{2,30}) here(?=[,.!])[,.!]/gimu
const event =
  /\b(?:the |our |his |her )?(?:farewell|party|ceremony|event|function|concert|show|funeral|service|do|match|final|game) is (?:there )?((?:on|this|next|at|tomorrow|tonight)\b[^.,!?\n]*?)(?: and |(?=[.,!?\n]|$))/giu

export function writtenOut(text: string): string {
  const calm = text.replace(/\p{Lu}{2,}(?: [\p{Lu}\d'’]+){3,}/gu, (shouted) =>
    shouted.toLowerCase(),
  )
  const spelled = spellings.reduce((left, [typed, written]) => left.replace(typed, written), calm)
  return spelled
    .replace(bare, (_, who: string, verb: string) => `${who} ${third(verb)}`)
    .replace(caller, 'A song from $1.')
    .replace(/\bmyself (?=\p{Lu})/giu, 'I am ')
    .replace(event, 'We need it $1. ')
    .replace(writers, (_, who: string) => `A song from ${who.replaceAll(',', '')}. `)
    .replace(capitals, (name) => name[0]!.toUpperCase() + name.slice(1))
    .split('\n')
    .map(withStops)
    .join('\n')
}
