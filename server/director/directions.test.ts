/*
 * Checks the film ideas that are proposed for a user's sentence, without a server or a
 * conversation. One song from a generated world serves as the music throughout, and `propose()`
 * keeps all other facts fixed, so results differ only through the idea and the directions already
 * turned down. The tests look at the words, places, hours and paces of the proposals rather than
 * at exact sentences.
 */
import { expect, it } from 'vitest'
import { languageOf } from '../agent/language'
import { createWorld } from '../world/world'
import { proposeDirections } from './directions'
import type { Music } from './music'
import type { Direction } from './plan'

const tinRoof = [...createWorld(0).songs.values()].find(({ title }) => title === 'Tin Roof, July')!
/**
 * Takes the fifth to the eighth line, and of each only the fields that the music needs.
 */
const lines = tinRoof.arrangement.lines
  .slice(4, 8)
  .map(({ text, start, end }) => ({ text, start, end }))
const music: Music = { title: tinRoof.title, seconds: 18, song: tinRoof, lines, bars: [0] }

const propose = (idea: string, unwanted: Direction[] = []) =>
  proposeDirections({
    language: languageOf(idea),
    idea,
    music,
    isWithoutPeople: false,
    unwanted,
    avoided: [],
    count: unwanted.length,
    seed: 'a film',
  }).directions

/**
 * The first entry is the idea, and the others are words that the proposals must take up. Relatives
 * change sides, as the director addresses the user: "My brother" has to come back as "your
 * brother".
 */
const ideas: [idea: string, ...named: string[]][] = [
  ['A retired postman who still knows every door in town', 'town', 'door', 'postman'],
  ['My brother’s first marathon, in the rain', 'marathon', 'rain', 'your brother'],
  ['We lost our luggage in Reykjavik and bought matching sweaters', 'Reykjavik', 'sweaters'],
  ['An old arcade where the claw machine never wins', 'arcade', 'claw machine'],
  ['The bees came back to my aunt’s orchard', 'bees', 'orchard', 'your aunt'],
  ['A barber in Naples who sings to his customers', 'Naples', 'barber'],
  ['Somebody left a piano in the middle of the desert', 'piano', 'desert'],
  ['凌晨四点的面馆，老板娘在等最后一个客人', '面馆', '老板娘'],
  ['Meine Oma lernt mit achtzig schwimmen', 'Oma'],
  ['جدتي تطير بطائرة ورقية فوق السطح', 'السطح', 'جدتك'],
]

it.each(ideas)('proposes three different films for "%s"', (idea, ...named) => {
  const directions = propose(idea)
  const told = directions
    .map(({ title, promise }) => `${title} ${promise}`)
    .join(' ')
    .toLowerCase()
  // A word may appear in the title or promise of any of the three films, in upper or lower case.
  for (const word of named) expect(told).toContain(word.toLowerCase())
  for (const what of ['hour', 'pace'] as const) {
    // A set drops duplicates, so a size of 3 means that no two films share the value.
    expect(new Set(directions.map((direction) => direction[what])).size).toBe(3)
  }
  expect(new Set(directions.map(({ place }) => place.scene)).size).toBe(3)
})

it.each([
  '照片，黄昏',
  'The early, at dawn',
  'Photos of my dog, golden hour',
  'Ein Video mit meinen Fotos, abends',
])('finds no place in the request "%s"', (request) => {
  const titles = propose(request).map(({ title }) => title)
  // The pattern matches inside words too, so "sun" also rules out titles with "sunset" or
  // "sunrise".
  expect(titles.join()).not.toMatch(/照片|early|photo|foto|sun/i)
})

it('proposes different titles for each idea', () => {
  // The three titles of an idea are compared as one string, so a single title may recur as long as
  // the whole set differs.
  const titles = ideas.map(([idea]) =>
    propose(idea)
      .map(({ title }) => title)
      .join(),
  )
  expect(new Set(titles).size).toBe(ideas.length)
})

it('has three other ideas however often the user asks for them', () => {
  const seen: Direction[] = []
  for (let round = 0; round < 30; round++) {
    // Only the round just before counts, so a scene may return later. In the first round the list
    // is empty and nothing is ruled out.
    const before = seen.slice(-3).map(({ place }) => place.scene)
    const next = propose('The bees came back to my aunt’s orchard', seen)
    expect(next).toHaveLength(3)
    for (const { place } of next) expect(before).not.toContain(place.scene)
    seen.push(...next)
  }
})
