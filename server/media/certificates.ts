/** Draws certificates: light paper, and a seal whose rings are drawn from the recording's hash. */
import { type Text, type TextLanguage, texts } from '../texts'
import { fitting, line } from './lettering'
import { pngOf } from './png'

/**
 * What is printed on the page. The fields are ready-made text, apart from `document.kind`, which
 * may also be a `Text` and is then put into the certificate's language while drawing.
 */
export interface CertificateFacts {
  holder: string
  document: { kind: Text | string; number: string }
  title: string
  workNumber: string
  /** The time as it is printed on the certificate. */
  createdAt: string
  /**
   * Like `createdAt`, printed unchanged with "UTC+8" after it, so the caller has to pass the time
   * in that zone already.
   */
  certifiedAt: string
  certificateNo: string
  /** The recording's SHA-256 hash, as 64 hexadecimal digits. */
  hash: string
  /** Prints across the page that the certificate isn't valid. */
  isSample?: boolean
}

/**
 * The page in the units of the drawing's viewBox. The heights of the text lines in
 * `drawCertificate` are fixed numbers, so another `HEIGHT` would resize only the paper and its two
 * frames.
 */
const WIDTH = 1240
const HEIGHT = 1754
const MIDDLE = WIDTH / 2
const INK = '#1c1a24'
const SOFT = '#6d6877'
const SEAL = '#5a4594'

/** Waves around a circle. Their number and height come from the hash, so that no two seals look the same. */
function rings(hash: string, x: number, y: number, radius: number, count: number): string {
  // Reads one digit of the hash as a number from 0 to 15. Places past the end start over at the
  // front.
  const figure = (place: number) => Number.parseInt(hash[place % hash.length]!, 16)
  // Both wave counts must be whole numbers, or a ring wouldn't meet its own start. A hash
  // beginning with "3f" gives 7 + 3 = 10 petals here, and 3 + 15 % 5 = 3 inner waves.
  const petals = 7 + (figure(0) % 9)
  const inner = 3 + (figure(1) % 5)
  const paths = Array.from({ length: count }, (_, ring) => {
    const share = ring / count
    // The digits at places 2 to 9 set the height in turn, so ring 8 swings as high as ring 0. The
    // height runs from 4% of the radius for digit 0 to almost 10% for digit 15.
    const height = radius * (0.04 + figure(2 + (ring % 8)) / 260)
    // Shifts each ring's waves a little further, spreading one full turn over all rings, so that
    // neighbouring lines cross instead of running side by side.
    const turn = (ring * Math.PI * 2) / count
    // 181 points stand 2 degrees apart, and the last falls on the first, which closes the curve
    // without a visible corner.
    const points = Array.from({ length: 181 }, (_, step) => {
      const angle = (step / 180) * Math.PI * 2
      const wave = Math.sin(angle * petals + turn) + 0.5 * Math.sin(angle * inner - turn * 2)
      // Ring 0 lies at 0.42 of the radius and the others follow outwards, staying below 0.92
      // before the wave is added. With radius 128 and 18 rings, that is from about 54 to 114.
      const distance = radius * (0.42 + 0.5 * share) + height * wave
      return `${(x + distance * Math.cos(angle)).toFixed(1)} ${(y + distance * Math.sin(angle)).toFixed(1)}`
    })
    return `M${points.join('L')}z`
  })
  return paths.join('')
}

/**
 * Splits the hash into groups of eight digits: 64 digits make eight groups, which the certificate
 * prints in two rows of four. A remainder of fewer than eight digits would be left out.
 */
const grouped = (hash: string) => hash.toUpperCase().match(/.{8}/g) ?? []

const words = {
  heading: texts('PROOF OF CREATION', '作品存证证书', 'WERKNACHWEIS', 'شهادة توثيق عمل'),
  certified: texts(
    'This is to certify that',
    '兹证明',
    'Hiermit wird bescheinigt, dass',
    'نشهد بأن',
  ),
  maker: texts(
    'is on record as the maker of',
    '为以下作品登记在案的创作者',
    'dieses Werk als eigenes eingetragen hat:',
    'هو صاحب العمل المسجّل لدينا',
  ),
  made: texts('MADE', '创作时间', 'ENTSTANDEN', 'تاريخ الإبداع'),
  recorded: texts('CERTIFIED', '存证时间', 'BESCHEINIGT', 'تاريخ التوثيق'),
  hash: texts(
    'SHA-256 OF THE RECORDING',
    '录音文件的 SHA-256 值',
    'SHA-256 DER AUFNAHME',
    'بصمة التسجيل (SHA-256)',
  ),
  number: texts('No. {0}', '编号 {0}', 'Nr. {0}', 'رقم {0}'),
  sample: texts('SAMPLE', '样本', 'MUSTER', 'نموذج'),
}

/**
 * Composes the page as SVG. Later elements cover earlier ones, so the order matters: the paper
 * comes first, the filled circle hides the middle of the seal's rings before the name goes on it,
 * and the sample mark lies over everything.
 */
function drawCertificate(facts: CertificateFacts, language: TextLanguage): string {
  const { holder, title, hash, document } = facts
  // Plain strings stay as they are; a `Text` is read in the certificate's language.
  const say = (text: Text | string) => (typeof text === 'string' ? text : text.in(language))
  const label = { size: 21, fill: SOFT, spacing: 2 }
  // Arabic reads from right to left, so its first column, the time of creation, stands on the
  // right at 620 + 255 = 875 and the second at 365. Other languages have them the other way round.
  const aside = language === 'ar' ? -255 : 255
  const [first, second] = [MIDDLE - aside, MIDDLE + aside]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}">
<defs><radialGradient id="paper" cy="0.35" r="0.9"><stop stop-color="#fdfcf8"/><stop offset="1" stop-color="#f1ece0"/></radialGradient></defs>
<path fill="url(#paper)" d="M0 0h${WIDTH}v${HEIGHT}H0z"/>
<path fill="none" stroke="${SEAL}" stroke-opacity="0.09" d="${rings(hash, MIDDLE, 800, 560, 26)}"/>
<path fill="none" stroke="${INK}" stroke-width="1.5" d="M60 60h${WIDTH - 120}v${HEIGHT - 120}H60z"/>
<path fill="none" stroke="${INK}" stroke-opacity="0.35" d="M72 72h${WIDTH - 144}v${HEIGHT - 144}H72z"/>
<g fill="none" stroke="${INK}" stroke-width="7" stroke-linecap="round"><circle cx="${MIDDLE}" cy="172" r="25"/><path d="m${MIDDLE + 10} 182 17 17"/></g>
${line(say(words.heading), MIDDLE, 282, { size: 30, spacing: 11 })}
${line(say(words.certified), MIDDLE, 420, { size: 27, fill: SOFT })}
${line(holder, MIDDLE, 512, { size: fitting(holder, 940, 68), weight: 500 })}
${line(`${say(document.kind)} ${document.number}`, MIDDLE, 566, { size: 24, fill: SOFT, spacing: 1 })}
${line(say(words.maker), MIDDLE, 676, { size: 27, fill: SOFT })}
${line(title, MIDDLE, 792, { size: fitting(title, 940, 88), weight: 500 })}
${line(facts.workNumber, MIDDLE, 866, { size: 26, fill: SOFT, spacing: 3 })}
<path stroke="${INK}" stroke-opacity="0.3" d="M${MIDDLE - 60} 930h120"/>
${line(say(words.made), first, 1010, label)}${line(`${facts.createdAt} UTC+8`, first, 1054, { size: 29 })}
${line(say(words.recorded), second, 1010, label)}${line(`${facts.certifiedAt} UTC+8`, second, 1054, { size: 29 })}
<path fill="none" stroke="${SEAL}" stroke-width="0.9" stroke-opacity="0.8" d="${rings(hash, MIDDLE, 1262, 128, 18)}"/>
<circle cx="${MIDDLE}" cy="1262" r="47" fill="#fbf9f3" stroke="${SEAL}"/>
${line('QOVA', MIDDLE, 1270, { size: 23, fill: SEAL, weight: 500, spacing: 3 })}
${line(say(words.hash), MIDDLE, 1478, { ...label, size: 18 })}
${line(grouped(hash).slice(0, 4).join('  '), MIDDLE, 1520, { size: 23, spacing: 2 })}
${line(grouped(hash).slice(4).join('  '), MIDDLE, 1556, { size: 23, spacing: 2 })}
${line(say(words.number.with(facts.certificateNo)), MIDDLE, 1628, { size: 21, fill: SOFT, spacing: 2 })}
${facts.isSample ? `<g transform="rotate(-24 ${MIDDLE} 860)" opacity="0.13">${line(say(words.sample), MIDDLE, 930, { size: 190, weight: 500, spacing: 30 })}</g>` : ''}
</svg>`
}

export function printCertificate(
  facts: CertificateFacts,
  language: TextLanguage,
): Promise<Uint8Array> {
  // The SVG has a viewBox but no width of its own, so the width goes along with it.
  return pngOf(drawCertificate(facts, language), WIDTH)
}

export const idCard = texts('Identity card', '身份证', 'Personalausweis', 'بطاقة هوية')

/**
 * Holder and title are plain strings in `CertificateFacts`, so `sampleCertificate` picks their
 * language itself, while `idCard` is passed on whole.
 */
const sampleHolder = texts('Mara Sample', '样小乐', 'Mara Muster', 'نور نموذج')
const sampleTitle = texts('A Song of Your Own', '自己的歌', 'Ein eigenes Lied', 'أغنية من صنعك')

/** A sample certificate with made-up data. */
export const sampleCertificate = (language: TextLanguage): Promise<Uint8Array> =>
  printCertificate(
    {
      holder: sampleHolder.in(language),
      document: { kind: idCard, number: '990******1234' },
      title: sampleTitle.in(language),
      workNumber: 'NO. 7K2QX',
      createdAt: '2026-03-05 10:00:00',
      certifiedAt: '2026-03-05 10:02:41',
      certificateNo: 'QOVA-0000000000',
      hash: '3f8a1c5e7b20d9446e1fa7c2b85d03e96c4f12ab7de830595ac1e46f0b97d218',
      isSample: true,
    },
    language,
  )
