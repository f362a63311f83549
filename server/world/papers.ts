/**
 * Identities of the users, from sample papers only. This server refuses real papers, stores only masked numbers, and
 * shows none of this in its control calls (see `server/README.md`).
 */
import { maskDocumentNumber } from '@/utils/maskDocumentNumber'
import type { OwnRefusal } from '../answers'
import { areaState } from '../areaState'
import { personNamed } from './world'
import { texts } from '../texts'

export interface Papers {
  realName: string
  type: 'id_card' | 'passport' | 'other'
  maskedNumber: string
  /** The document's name, if it is neither an ID card nor a passport. */
  documentName: string
}

export const onlySamples: OwnRefusal = [
  'SAMPLE_PAPERS_ONLY',
  texts(
    'This is a development server. Use a sample: a card beginning with 99, a passport with QV, others with SAMPLE',
    '这是开发服务器，请使用示例证件：身份证以 99 开头，护照以 QV 开头，其他以 SAMPLE 开头',
    'Das ist ein Entwicklungsserver. Nimm ein Muster: eine Karte, die mit 99 beginnt, einen Pass mit QV, anderes mit SAMPLE',
    'هذا خادم تطوير. استخدم نموذجًا: بطاقة تبدأ بـ99، أو جوازًا بـQV، أو غيرهما بـSAMPLE',
  ),
]

const beginnings = { id_card: '99', passport: 'QV', other: 'SAMPLE' }
const typeOf = (type: string): Papers['type'] =>
  type === 'passport' || type === 'other' ? type : 'id_card'

export const papers = areaState(
  (world) =>
    new Map<number, Papers>([
      [
        personNamed(world, 'noor').id,
        {
          realName: 'Noor Haddad',
          type: 'passport',
          maskedNumber: maskDocumentNumber('QV1234567'),
          documentName: '',
        },
      ],
    ]),
)

/**
 * Returns "real" for papers that may be real, and "wrong" for a sample without a name or with a number that ends in 0,
 * so that failures can be tried out.
 */
export function checkPapers(typed: {
  realName: string
  number: string
  type: string
  documentName: string
}): Papers | 'real' | 'wrong' {
  const type = typeOf(typed.type)
  if (!typed.number.toUpperCase().startsWith(beginnings[type])) return 'real'
  if (!typed.realName || typed.number.endsWith('0')) return 'wrong'
  const { realName, documentName } = typed
  return { realName, type, maskedNumber: maskDocumentNumber(typed.number), documentName }
}
