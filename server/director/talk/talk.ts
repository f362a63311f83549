/** What the director says, in each language that it speaks: two or three short sentences at a time. */
import type { Language } from '../../agent/types'
import type { SceneName } from '../../media/scenes'
import type { Wish } from '../hear'
import type { Hour, Pace, PlannedShot } from '../plan'
import type { Step } from '../records'
import { arabic } from './arabic'
import { chinese } from './chinese'
import { english } from './english'
import { german } from './german'

export interface PromiseFacts {
  /** Who is in the picture, or what is left where nobody is. */
  who: string
  /** In quotes, as it is sung. */
  line: string
}

/** What stands on a button, and what the user says by it. */
export type Button = readonly [label: string, message: string]

export interface DirectorTalk {
  scenes: Record<SceneName, string>
  hours: Record<Hour, string>
  /** The user's "my mother", as the director speaks of her. */
  yours(name: string): string
  /** A thing of the lyric, as a sentence takes it up. */
  sung(name: string): string
  /** As she is called on a card, which both of them read. */
  plain(name: string): string
  lead: string
  /** Looks like a picture that the user gave. */
  asGiven: string
  somebody: string
  /** Moves where nobody does. */
  nobody: string
  /** In place of a line, where nothing is sung. */
  loudest: string
  quote(line: string): string

  thinking: Record<'idea' | 'reference' | 'picture' | 'plan', string>
  title(place: string, hour: Hour): string
  promises: Record<
    Pace,
    readonly [(facts: PromiseFacts) => string, (facts: PromiseFacts) => string]
  >
  /** Titles and promises for a video that is made again. */
  remakes(who: string): readonly (readonly [title: string, promise: string])[]
  shot(facts: {
    place: string
    hour: Hour
    move: PlannedShot['move']
    who?: string
    hasPrint: boolean
  }): string
  shotTitle(number: number): string
  /** Of a video that is made again. */
  sameShot(number: number, who?: string): string

  told(place: string, song: string): string
  asked(line: string): string
  others: string
  remake(video: string): string
  askWho(title: string, who: string): string
  /** Some things the director can draw itself. */
  askFor(name: string, canDraw: boolean): string
  /** While the director waits for a picture. */
  askAgain: string
  askSong: string
  song: string
  seen: Record<'face' | 'figure' | 'thing', string>
  soundKept: string
  designs(names: string[]): string
  drawing: string
  drawingFailed: string
  review: string
  restored(name: string): string
  shots(count: number, place: string, line: string): string
  /** Of a video that is made again. */
  sameShots(count: number): string
  confirm(seconds: number, music: string): string
  filming: string
  stillFilming: string
  filmed(music: string): string
  shotFailed(numbers: number[]): string
  assemblyFailed: string
  /** What the director can do where it hasn't understood. */
  unclear: string
  /** What the user may want to add. */
  kinds: Record<string, string>
  /** Said for the user, who changed something in the workspace. */
  edited(name: string): string
  taken: string
  noted(changes: string[]): string
  moreOrFilm: string
  /** The lead's new hair or clothes. */
  looks(name: string): string
  /** An order, in quotes. */
  beyondMe(order: string): string
  /** Nothing on the table is drawn by the director. */
  givenStays: string
  outdated: string
  change(wish: Wish): string
  changed(changes: string[]): string
  sameAgain: string
  /** What a video that is made again keeps. */
  cutsStay: string
  pleased: string
  offSubject: string
  /** Leads back, with one question. */
  question: Record<Step, string>

  buttons: {
    take(title: string): Button
    others: Button
    design(name: string): Button
    upload: Button
    choose: Button
    skip: Button
    goOn: Button
    draw: Button
    approveDesigns: Button
    redraw: Button
    approveShots: Button
    slower: Button
    atNight: Button
    film: Button
    nextVersion: Button
  }
  /** What the workspace calls its fields. */
  fields: Record<'name' | 'title' | 'idea' | 'look' | 'picture', string>
}

const talks: Record<Language, DirectorTalk> = {
  en: english,
  zh: chinese,
  de: german,
  ar: arabic,
}

export const directorTalk = (language: Language): DirectorTalk => talks[language]

/** Chinese sentences follow each other without a blank. */
export const joined = (language: Language, ...sentences: string[]): string =>
  sentences.join(language === 'zh' ? '' : ' ')
