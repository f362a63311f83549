/** The demo account's media library, newest first: 30 files, with names of every kind. */

import { CLIP_SECONDS, clipUrl } from '../media/clips'
import type { MediaItem } from '../mediaItems'
import type { Song } from '../world/types'
import { audioUrl } from '../world/views'

/**
 * Builds media items from four fixed lists of names and the songs passed in. Each list becomes one
 * kind of item, with URLs taken from songs except for the documents, and the four results are then
 * interleaved. The place in a list also decides which song or document number an item gets, so
 * reordering names changes more than the order.
 */
const pictures = [
  'IMG_2041.JPG',
  'IMG_2040.JPG',
  'Omas Geburtstagstisch mit selbstgebackenem Johannisbeerkuchen im Schrebergarten.jpeg',
  'شرفة جدتي في الصباح الباكر بعد المطر.png',
  'porch.webp',
  'tickets and a pressed flower',
  '',
  'IMG_1987.HEIC.jpg',
  'blue door.png',
  'kitchen, 6 a.m.jpg',
  'Screenshot 2026-11-02.png',
  'moodboard_final_FINAL.png',
]
const videos = [
  'rain on the roof.mp4',
  'VID_20261118_204512.mp4',
  'ferry.mov',
  'Straßenbahnfahrt durch die verschneite Innenstadt.mp4',
]
/**
 * Each row is name, kind and label. `as const` keeps rows as tuples with exact types. An empty
 * kind also leaves the licence unconfirmed below.
 */
const sounds = [
  ['hum for the bridge.m4a', 'vocal_performance', 'A cappella/humming'],
  ['hum, again but slower.m4a', 'vocal_performance', 'A cappella/humming'],
  ['Recording 14.wav', 'unknown', 'Unsure'],
  [
    'porch guitar idea (do not lose this one, the second half is the good one).wav',
    'melody_demo',
    'Demo clip',
  ],
  ['لحن المساء.mp3', 'melody_demo', 'Demo clip'],
  ['brushes and bass.wav', 'instrumental', 'Backing track'],
  ['choir practice.mp3', 'full_song', 'Full song'],
  ['the voicemail', '', ''],
  ['kettle.wav', 'unknown', 'Unsure'],
  ['Noor + Teo, first take.mp3', 'full_song', 'Full song'],
] as const
const documents: { name: string; origin?: { kind: string } }[] = [
  { name: 'Lyrics, third draft.pdf' },
  { name: 'Nocturne in the kitchen.musicxml', origin: { kind: 'score' } },
  { name: 'Letter to Lisbon.pdf' },
  { name: 'choir parts.pdf', origin: { kind: 'score' } },
]

/** Uses the covers and recordings of this world's songs as content. */
export function broughtThings(songs: Song[]): Omit<MediaItem, 'id'>[] {
  // Wraps around if there are fewer songs than places: with 5 songs, place 7 gives index 2. At
  // least one song is needed, since `% 0` gives NaN and finds nothing.
  const songAt = (place: number) => songs[place % songs.length]!
  const images = pictures.map((name, place) => ({
    type: 'image' as const,
    url: songAt(place + 4).coverUrl,
    name,
    size: 840_000 + place * 91_000,
    duration: 0,
  }))
  // The second half of the videos has no `thumb_url`, so the app asks the media host for a still picture.
  const clips = videos.map((name, place) => ({
    type: 'video' as const,
    url: clipUrl(songAt(place)),
    name,
    size: 230_000,
    duration: CLIP_SECONDS,
    thumb_url: place < 2 ? songAt(place).coverUrl : undefined,
  }))
  // URL and duration need the same offset, or the length would belong to another song.
  const recordings = sounds.map(([name, audio_kind, audio_kind_label], place) => ({
    type: 'audio' as const,
    url: audioUrl(songAt(place + 2)),
    name,
    size: 2_400_000 + place * 310_000,
    duration: songAt(place + 2).arrangement.duration,
    audio_kind,
    audio_kind_label,
    license_confirmed: audio_kind !== '',
  }))
  const papers = documents.map(({ name, origin }, place) => ({
    type: 'file' as const,
    url: `https://media.qova.example/documents/${place + 1}/1.svg`,
    size: 180_000,
    duration: 0,
    name,
    origin,
  }))

  // Takes one file of each kind in turn.
  const piles = [images, recordings, clips, papers]
  // Images are the longest pile, so they set the number of rounds; a longer pile would lose its
  // tail. `?? []` lets an exhausted pile add nothing: 4 rounds of four, 6 of two and 2 of one make
  // 30.
  const rounds = Array.from({ length: images.length }, (_, round) =>
    piles.flatMap((pile) => pile[round] ?? []),
  )
  return rounds.flat()
}
