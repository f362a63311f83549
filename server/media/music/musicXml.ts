/** The sung tune as MusicXML, for notation programs. */
import type { Song } from '../../world/types'
import { barParts, type BarPart, melodyOf } from './melody'
import { spell } from './spelling'

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
/**
 * Replaces everything in one pass, so the ampersand of a new entity isn't escaped again. Text from
 * outside has to go through here before it enters the XML.
 */
const text = (value: string) => value.replace(/[&<>"]/g, (letter) => entities[letter]!)

/**
 * Has a sign for each length that barParts can return. A dot adds half: 6 is a quarter of 4 and 2
 * more.
 */
const signs: Record<number, string> = {
  1: '<type>16th</type>',
  2: '<type>eighth</type>',
  3: '<type>eighth</type><dot/>',
  4: '<type>quarter</type>',
  6: '<type>quarter</type><dot/>',
  8: '<type>half</type>',
  12: '<type>half</type><dot/>',
  16: '<type>whole</type>',
}

function partXml({ note, length, isTiedBack, isTiedOn }: BarPart, fifths: number): string {
  const sign = `<duration>${length}</duration>`
  if (!note) return `<note><rest/>${sign}${signs[length]}</note>`
  const { step, alter, octave } = spell(note.pitch, fifths)
  // The middle part of a long note gets both, first the stop of the old tie and then the start of
  // the new one.
  const ties = [isTiedBack && 'stop', isTiedOn && 'start'].filter(Boolean)
  // Only the first part of a tied note carries the syllable. It is empty when a whole word stands
  // under an earlier note.
  const lyric =
    note.syllable && !isTiedBack
      ? `<lyric><syllabic>${note.place}</syllabic><text>${text(note.syllable)}</text></lyric>`
      : ''
  // MusicXML prescribes this order of elements. "tie" is meant for playback and "tied" for the
  // drawn arc, so both are written.
  return [
    `<note><pitch><step>${step}</step>${alter ? `<alter>${alter}</alter>` : ''}`,
    `<octave>${octave}</octave></pitch>${sign}`,
    ...ties.map((type) => `<tie type="${type}"/>`),
    signs[length],
    ties.length > 0
      ? `<notations>${ties.map((type) => `<tied type="${type}"/>`).join('')}</notations>`
      : '',
    `${lyric}</note>`,
  ].join('')
}

export function musicXmlOf(song: Song, author: string): string {
  const melody = melodyOf(song.arrangement)
  const { fifths } = melody.key
  // Four divisions to a quarter make one unit a sixteenth, so the lengths of the melody can be
  // used as durations unchanged. These settings stand only in the first measure and hold from
  // there on.
  const attributes = [
    `<attributes><divisions>4</divisions><key><fifths>${fifths}</fifths></key>`,
    `<time><beats>${melody.beats}</beats><beat-type>4</beat-type></time>`,
    '<clef><sign>G</sign><line>2</line></clef></attributes>',
    '<direction placement="above"><direction-type><metronome><beat-unit>quarter</beat-unit>',
    `<per-minute>${melody.tempo}</per-minute></metronome></direction-type>`,
    `<sound tempo="${melody.tempo}"/></direction>`,
  ].join('')
  // Measures are numbered from 1, while barParts counts bars from 0.
  const measures = Array.from({ length: melody.bars }, (_, bar) => {
    const parts = barParts(melody, bar).map((part) => partXml(part, fifths))
    return `<measure number="${bar + 1}">${bar === 0 ? attributes : ''}${parts.join('')}</measure>`
  })
  // The declaration has to be the very first thing in the file, so nothing may come between the
  // backtick and it.
  return `<?xml version="1.0" encoding="UTF-8"?>
<score-partwise version="4.0">
<work><work-title>${text(song.title)}</work-title></work>
<identification><creator type="composer">${text(author)}</creator></identification>
<part-list><score-part id="P1"><part-name>Vocals</part-name></score-part></part-list>
<part id="P1">
${measures.join('\n')}
</part>
</score-partwise>
`
}
