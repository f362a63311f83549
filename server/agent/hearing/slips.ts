/** Real words that look like errors in the agent's own ones. */
const others = new Set([
  ...[
    'loner',
    'green',
    'lounger',
    'veers',
    'sower',
    'sorter',
    'saddler',
    'anther',
    'pervious',
    'sheep',
  ],
  ...[
    'there',
    'expect',
    'phase',
    'paths',
    'clause',
    'signing',
    'signs',
    'bother',
    'alert',
    'latter',
  ],
  ...[
    'wider',
    'shake',
    'finder',
    'reserve',
    'slept',
    'finance',
    'corpus',
    'breath',
    'wired',
    'tiles',
  ],
  ...[
    'grams',
    'sugar',
    'feather',
    'liners',
    'cheek',
    'punch',
    'stranger',
    'fiend',
    'fried',
    'shout',
  ],
  ...[
    'sting',
    'stings',
    'swings',
    'plants',
    'preach',
    'alight',
    'rally',
    'clamps',
    'ether',
    'layer',
  ],
  ...['changer', 'remover', 'replacer', 'rewriter', 'flower', 'mother', 'brother', 'other'],
])

/** Without the dots of "fröhlich", which not every keyboard has. */
const plain = (word: string) => word.normalize('NFD').replace(/\p{M}/gu, '')

const sorted = (word: string) => [...word].toSorted().join('')

/** Tells a typing error: two swapped letters, a missing or an extra one, or dots left out. A different letter often makes another word. */
export function isSlip(typed: string, word: string): boolean {
  if (typed === word || others.has(typed)) return false
  if (typed === plain(word)) return true
  if (typed[0] !== word[0]) return false
  if (typed.length === word.length) return sorted(typed) === sorted(word)
  const [short, long] = typed.length < word.length ? [typed, word] : [word, typed]
  const isForm = long.startsWith(short) && /[sden]$/.test(long)
  if (long.length - short.length > 1 || short.length < 5 || isForm) return false
  return [...long].some((_, at) => long.slice(0, at) + long.slice(at + 1) === short)
}
