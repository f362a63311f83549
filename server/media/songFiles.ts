/** Files made from a finished song on request. */
import { strToU8, zip, type Zippable } from 'fflate'
import type { Song } from '../world/types'
import { mp3Of } from './mp3'
import { midiOf } from './music/midi'
import { musicXmlOf } from './music/musicXml'
import { numberedNotation } from './music/numberedNotation'
import { playerNames, playerOf, playersOf } from './music/players'
import { writeScore } from './music/score'
import { scorePdf } from './music/scorePdf'
import { staffNotation } from './music/staffNotation'

/**
 * Makes each download from the song's arrangement, under the file name that serves as its key in
 * the table at the end. Each entry pairs a media type with a function that returns the bytes.
 * Audio, PDF and MusicXML come straight from their writers, while the archives collect several
 * such results by name and pack them in memory.
 */
interface SongFile {
  type: string
  make(song: Song, author: string): Promise<Uint8Array>
}

/**
 * Also replaces slashes, which would open further folders within the archive: "Day/Night" becomes
 * "Day_Night".
 */
const fileName = (text: string) => text.replace(/[\\/:*?"<>|]/g, '_')

/** Puts the files into a folder named after the song. Sounds aren't compressed again. */
function archive(song: Song, files: Record<string, Uint8Array>): Promise<Uint8Array> {
  const folder = fileName(song.title)
  const entries: Zippable = Object.fromEntries(
    Object.entries(files).map(([name, bytes]) => [
      `${folder}/${fileName(name)}`,
      [bytes, { level: name.endsWith('.mp3') ? 0 : 6 }],
    ]),
  )
  return new Promise((resolve, reject) => {
    zip(entries, (error, bytes) => (error ? reject(error) : resolve(bytes)))
  })
}

async function stems(song: Song): Promise<Uint8Array> {
  const files: Record<string, Uint8Array> = {}
  // Renders one player after another. Names must differ between players, or a later file would
  // replace an earlier one.
  for (const player of playersOf(song.arrangement)) {
    files[`${playerNames[player]}.mp3`] = await mp3Of(song.arrangement, player)
  }
  return archive(song, files)
}

function midi(song: Song): Promise<Uint8Array> {
  const { arrangement } = song
  // The score is written once and then split, so each note goes into the file of the one player
  // that `playerOf` names.
  const notes = writeScore(arrangement)
  const files = playersOf(arrangement).map((player) => [
    `${playerNames[player]}.mid`,
    midiOf(
      arrangement,
      player,
      notes.filter((note) => playerOf(note) === player),
    ),
  ])
  return archive(song, Object.fromEntries(files))
}

const XML = 'application/xml'
const PDF = 'application/pdf'
const numbered = (song: Song, author: string) => scorePdf(song, author, numberedNotation)
const staff = (song: Song, author: string) => scorePdf(song, author, staffNotation)
const musicXml = (song: Song, author: string) => strToU8(musicXmlOf(song, author))

const scores = async (song: Song, author: string) =>
  archive(song, {
    'Numbered notation.pdf': await numbered(song, author),
    'Staff notation.pdf': await staff(song, author),
    'Score.musicxml': musicXml(song, author),
  })

const ZIP = 'application/zip'

export const songFiles = {
  'vocals.mp3': { type: 'audio/mpeg', make: (song) => mp3Of(song.arrangement, 'voice') },
  'accompaniment.mp3': { type: 'audio/mpeg', make: (song) => mp3Of(song.arrangement, 'band') },
  'stems.zip': { type: ZIP, make: stems },
  'midi.zip': { type: ZIP, make: midi },
  'scores.zip': { type: ZIP, make: scores },
  'numbered.pdf': { type: PDF, make: numbered },
  'staff.pdf': { type: PDF, make: staff },
  'score.musicxml': {
    type: XML,
    // `musicXml` returns its bytes directly, so the async wrapper supplies the promise that `make`
    // requires and turns a thrown error into a rejection.
    make: async (song, author) => musicXml(song, author),
  },
} satisfies Record<string, SongFile>
