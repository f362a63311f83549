/** Writes an English wish in the order of words that the lists know: "take the drums out" as "take out the drums". */

/** Verbs that take their other half behind what they are about. */
const halves: readonly (readonly [verbs: string, particles: string])[] = [
  ['put|bring|take|change|switch|turn|get|give|have', 'back'],
  [
    'take|leave|cut|strike|cross|edit|strip|throw|chuck|kick|miss|get|write',
    'out(?: of (?:it|there|this|the song))?',
  ],
  ['put|bring|work|squeeze|fit|slip|throw|chuck|stick|pop|get|weave|sneak|write|drop|add', 'in'],
  ['swap|switch|turn', 'round|around|over'],
  ['speed|liven|perk|jazz|spice|beef|brighten|cheer|pick', 'up'],
  ['slow|tone|calm|cut|strip|dial|wind|boil|water|turn|take|bring', 'down'],
  ['take|cut|chop|leave', 'off(?: it| there| this| the song)?'],
]

const object =
  "((?!it\\b|that\\b|this\\b|them\\b)[\\p{L}\\p{N}\\uE000-\\uF8FF'’-]+(?: [\\p{L}\\p{N}\\uE000-\\uF8FF'’-]+){0,4}?)"

const apart = halves.map(
  ([verbs, particles]) =>
    new RegExp(
      `(?<![\\p{L}'’])(${verbs}) ${object} (${particles})(?! (?:the|a|an|my|our|his|her|their|of|to|for|with|there|it)\\b)(?![\\p{L}'’-])`,
      'giu',
    ),
)

const spellings: readonly (readonly [RegExp, string])[] = [
  [
    /\b(?:get rid of|cut|drop|lose|remove|delete|skip) the (?:second|last|first) half\b/giu,
    'cut it in half',
  ],
  // "*Saturday", behind a typing error
  [/(?<!\S)\*(?=\p{L})|(?<=\p{L})\*(?!\S)/gu, ' I meant '],
  // verbs that are complaints
  [
    /\b(?:drags on|goes on and on|goes on for ?ever|goes on a bit|never ends|(?:rambles|waffles)(?: on)?)\b/giu,
    'is too long',
  ],
  [/\b(?:drags|plods|crawls|trudges)(?: along)?\b/giu, 'is too slow'],
  [/\b(?:rushes|races|gallops)(?: along)?\b/giu, 'is too fast'],
  // how high the voice is
  [
    /\b(?:(?:can|could|should|would|may) )?(?:(?:the )?(?:singer|voice|vocals?|key|it|he|she) )?(?:go|goes|sing|sings|be|sung|pitched) (?:a (?:bit|little|touch) )?(lower|deeper|higher)\b/giu,
    '$1 voice',
  ],
  [
    /\b(?:lower|drop) the (?:key|pitch)\b|\b(?:lower|deeper) (?:key|pitch)\b|\btoo high(?: for (?:me|us|him|her))?\b|\bhigh notes?\b/giu,
    'lower voice',
  ],
  [
    /\braise the (?:key|pitch)\b|\bhigher (?:key|pitch)\b|\btoo (?:low|deep) for (?:me|us|him|her)\b/giu,
    'higher voice',
  ],
  // "harmonica where the piano was"
  [/\bwhere ((?:the|that) [^.,!?]{2,20}?) (?:was|is|were|are|used to be)\b/giu, 'instead of $1'],
  // "can the last word be" orders as much as "should be"
  [
    /(?<=^|[.,!?:] |\b(?:so|and|but|then|ok|hi|hey|please) )(?:can|could|may|might|would) ((?:the|that|this|my|line|verse)\b[^.?!,]{0,40}?) be /giu,
    '$1 should be ',
  ],
  [
    /\b(?:pop|chuck|stick|bung|shove|tuck|squeeze|slip|work|get|put) (it|that|this|them) in\b/giu,
    'add $1',
  ],
  [/\b(?:nobody|no one|none of us)(?: [^.,!?]{0,30}?)? (?:says|calls|uses) /giu, "we don't say "],
  // a reason, and then the order
  [
    /,? so (?=(?:no|leave|drop|don['’]?t|make|keep|only|just|can|could|maybe|please|pls|change|put|take|add)\b)/giu,
    '. ',
  ],
]

export function inOrder(wish: string): string {
  const ordered = apart.reduce((text, pattern) => text.replace(pattern, '$1 $3 $2'), wish)
  return spellings.reduce((text, [typed, written]) => text.replace(typed, written), ordered)
}
