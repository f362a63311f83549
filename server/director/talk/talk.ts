/** The director's sentences in each language, two or three short ones at a time. */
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
  /** The person in the picture, or `nobody`. */
  who: string
  /** A sung line, in quotes. */
  line: string
}

/** The label of a button, and the message that it sends in the user's name. */
export type Button = readonly [label: string, message: string]

export interface DirectorTalk {
  scenes: Record<SceneName, string>
  hours: Record<Hour, string>
  /** Turns the user's "my mother" into "your mother". */
  yours(name: string): string
  /** Adds an article to a thing from the lyrics, if it needs one inside a sentence. */
  sung(name: string): string
  /** Turns "my mother" into "the mother", for cards. */
  plain(name: string): string
  lead: string
  /** The description of a design that shows the user's own picture. */
  asGiven: string
  somebody: string
  /** Stands in for the person in films without people. */
  nobody: string
  /** Stands in for the line where nothing is sung. */
  loudest: string
  quote(line: string): string

  thinking: Record<'idea' | 'reference' | 'picture' | 'plan', string>
  title(place: string, hour: Hour): string
  promises: Record<
    Pace,
    readonly [(facts: PromiseFacts) => string, (facts: PromiseFacts) => string]
  >
  /** Titles and promises for remakes. */
  remakes(who: string): readonly (readonly [title: string, promise: string])[]
  shot(facts: {
    place: string
    hour: Hour
    move: PlannedShot['move']
    who?: string
    hasPrint: boolean
  }): string
  shotTitle(number: number): string
  /** Describes a shot of a remade video. */
  sameShot(number: number, who?: string): string

  told(place: string, song: string): string
  asked(line: string): string
  others: string
  remake(video: string): string
  askWho(title: string, who: string): string
  /** `canDraw`: the director could also draw it. */
  askFor(name: string, canDraw: boolean): string
  /** Repeats the request for a picture. */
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
  /** Presents the shots of a remade video. */
  sameShots(count: number): string
  confirm(seconds: number, music: string): string
  filming: string
  stillFilming: string
  filmed(music: string): string
  shotFailed(numbers: number[]): string
  assemblyFailed: string
  /** Says what the director can change, after a message that it didn't understand. */
  unclear: string
  /** Kinds of things to add to the film. */
  kinds: Record<string, string>
  /** Sent in the user's name after an edit in the workspace. */
  edited(name: string): string
  taken: string
  noted(changes: string[]): string
  moreOrFilm: string
  /** Refuses an order, given in quotes. */
  beyondMe(order: string): string
  /** Says that the lead isn't drawn again, because the user gave a picture. */
  givenStays: string
  outdated: string
  change(wish: Wish): string
  changed(changes: string[]): string
  sameAgain: string
  /** Says which parts of a remade video stay the same. */
  cutsStay: string
  pleased: string
  offSubject: string
  /** A question for each step that leads back to the film. */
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
  /** Labels of the workspace's fields. */
  fields: Record<'name' | 'title' | 'idea' | 'look' | 'picture', string>
}

const talks: Record<Language, DirectorTalk> = {
  en: english,
  zh: chinese,
  de: german,
  ar: arabic,
}

export const directorTalk = (language: Language): DirectorTalk => talks[language]

/** Joins sentences with spaces, except in Chinese. */
export const joined = (language: Language, ...sentences: string[]): string =>
  sentences.join(language === 'zh' ? '' : ' ')
