import { isMood } from '../lyrics/forbidden'
import { sounds } from '../sounds'
import type { Idea, NamedWords, Theme } from '../types'
import type { Talk } from './talk'

const yours = (text: string) =>
  text.replace(/\b(my|our|me|I)\b/g, (word) => (word === 'me' || word === 'I' ? 'you' : 'your'))

export function listed(words: readonly string[], and = 'and'): string {
  if (words.length < 2) return words.join('')
  return `${words.slice(0, -1).join(', ')} ${and} ${words.at(-1)}`
}

const openings: Partial<Record<Theme, string>> = {
  love: 'That’s the kind of love you notice in small things first, so the song will start small.',
  home: 'Some people are a whole house by themselves, and this song will leave the door open.',
  friends:
    'Everybody should have a friendship that deserves its own chorus, and yours just got one.',
  little: 'Someone that small, and already a whole song long.',
  pet: 'A story like that has four paws and no regrets, so the song may have some mischief.',
  leaving:
    'One person packs and the other one holds the tape, and this song stands in the doorway between them.',
  road: 'I’ve already rolled the window down, because this one wants to move.',
  apart:
    'That’s a hard thing to put into words, and you just did; the song can carry some of it for you.',
  missing: 'I’m sorry, and I’m glad you told me; we’ll write it so that it keeps them company.',
  party: 'Then somebody has to turn the lights off and light the candles.',
  work: 'I can hear the clock on that wall, and I can hear somebody getting up from the chair.',
  night: 'There’s a quiet in that which only the small hours have, so I’ll leave it some room.',
  brave: 'It takes some nerve to do that, and a little more to sing about it.',
}

const all = ({ who, place, time, thing }: NamedWords) => [...who, ...place, ...time, ...thing]

const players = /guitar|piano|drum|string|synth|violin|ukulele|oud|organ/

function kept({ named, not, sound, facts }: Idea): string {
  const words = [...all(named).map(yours), ...(facts.length > 0 ? [englishTalk.told] : [])]
  const band = sound.filter((wish) => players.test(wish))
  const wishes = [
    ...sound.filter((wish) => !players.test(wish)),
    ...(band.length > 0 ? [`with ${listed(band)}`] : []),
    ...not.map((word) => (isMood(word) ? `nothing ${word}` : `no ${word}`)),
  ]
  const song =
    words.length > 0 ? `I’m keeping ${listed(words)} in it` : 'I’ve got the feeling of it'
  return `${song}${wishes.length > 0 ? `, ${listed(wishes)}` : ''}; here are three ways to sing it.`
}

export const englishTalk: Talk = {
  marks: {
    alone: { verses: ['', ''], chorus: '', sound: '' },
    duet: { verses: ['first voice', 'second voice'], chorus: 'both voices', sound: 'duet' },
    choir: { verses: ['one voice', 'one voice'], chorus: 'everybody', sound: 'group chorus' },
    letter: { verses: ['half spoken', 'sung'], chorus: '', sound: 'half-spoken first verse' },
    child: {
      verses: ['a child', 'a grown-up'],
      chorus: 'together',
      sound: 'child and grown-up voices',
    },
    hummed: {
      verses: ['very close', 'very close'],
      chorus: 'hummed along',
      sound: 'whispered voice',
    },
  },
  speaker: (voice, person) => {
    const who = yours(person)
    return {
      alone: who
        ? `You, straight to ${who}, with nobody else in the room.`
        : 'You, on your own, with nobody else in the room.',
      duet: who
        ? `You sing the first verse, and ${who} can answer in the second.`
        : 'Two voices take turns and meet in the chorus.',
      choir: who
        ? `One voice tells it, and everybody who knows ${who} joins in.`
        : 'One voice tells it, and the whole street joins in.',
      letter: who
        ? `You, reading out a letter to ${who} that turns into a song.`
        : 'Someone reads out a letter, and it turns into a song.',
      child: 'A child begins, a grown-up goes on, and they finish it together.',
      hummed: who
        ? `Someone who thinks of ${who} while washing up, almost to themselves.`
        : 'Someone who sings while washing up, almost to themselves.',
    }[voice]
  },
  heard: (idea) => `${openings[idea.theme] ?? openings.home} ${kept(idea)}`,
  otherIdeas: [
    'Fair enough, let’s walk around it once more. Three other ways in:',
    'Those weren’t it, then. I’ve moved the microphone and tried again:',
    'All right, new light on the same story. How about these?',
  ],
  heardMore: (named) =>
    named.length > 0
      ? `Good that you said so, ${listed(named.map(yours))} belong${named.length > 1 ? '' : 's'} in there. Then it could go like this:`
      : 'Of course. Listen to it this way:',
  ideaQuestions: ({ who, place, time }) => [
    who[0] ? `Could ${who[0]} sing a part of it?` : 'Could two people sing it together?',
    place[0]
      ? `Can we hear a little more of ${place[0]}?`
      : time[0]
        ? `Can it feel like ${time[0]}?`
        : 'Can it be a little warmer?',
    'Just write it, I trust you',
  ],
  askIdea: {
    prose: 'With pleasure. Who or what has been on your mind today? One sentence is enough.',
    answers: [
      'Somebody I miss a little',
      'A place where I was happy',
      'My friends and our silly stories',
      'A fresh start on Monday',
    ],
  },
  whichIdea: 'Which of these shall it be? Or say “just write it”, and I’ll choose.',
  titles: ({ plan }) =>
    `“${plan.name}” it is, I like where that goes. It needs a name to be called by:`,
  titleNotes: [
    'The one that came with the plan',
    'Sings well on a long note',
    'Makes people ask what’s behind it',
    'Small, and easy to remember',
  ],
  chose: (title) => `I’d like the title “${title}”`,
  draft: (title, named) =>
    `Here is “${title}”${named.length > 0 ? `, with ${listed(named.map(yours))} in it` : ''}. Read it aloud once; tell me where you stumble, and I’ll mend it.`,
  told: 'your story',
  draftQuestions: ['Make it a little shorter', 'Could I have another chorus?', 'Can it be faster?'],
  changed: 'Done, and the rest I left alone:',
  change: (change) => {
    switch (change.kind) {
      case 'shorter':
        return 'Shorter: what remains says it all'
      case 'longer':
        return 'Longer: there’s one more verse'
      case 'sadder':
        return 'Sadder: a bridge that says what hurts'
      case 'happier':
        return 'Happier: a bridge with some light in it'
      case 'faster':
        return 'Faster tempo'
      case 'slower':
        return 'Slower tempo'
      case 'another':
        return `A new ${change.part}`
      case 'drop':
        return `Without ${change.part === 'bridge' ? 'the bridge' : `one ${change.part}`}`
      case 'add':
        return `One more ${change.part}`
      case 'voice':
        return `New voices: ${englishTalk.marks[change.voice].sound}`
      case 'title':
        return `New title: “${change.title}”`
      case 'call':
        return change.from
          ? `“${change.from}” is now “${change.to}”`
          : `${change.to} is in the song by name`
      case 'exchange':
        return `“${change.from}” is now “${change.to}”`
      case 'line':
        return change.words ? `New line: “${change.words}”` : `Without ${change.place.said}`
      case 'about':
        return `${change.instead ? 'A new' : 'One more'} verse, about ${yours(change.about)}`
      case 'tell':
        return `New in it: ${listed(change.facts.map(yours))}`
      case 'without':
        return `Nothing of ${listed(change.words, 'or')} any more`
      case 'with':
        return `Added ${listed(all(change.named).map(yours))}`
      case 'style':
        return `New sound: ${sounds[change.style].words.en[2]}`
      case 'tempo':
        return `Tempo: ${change.tempo} bpm`
      case 'instrument':
        return `More ${change.instrument}`
    }
  },
  nothingToChange:
    'It’s that way already, so I left every line as it was. What else shall I look at?',
  whichPart:
    'I want to get this right. Which line, word or part should change, and what would you rather hear?',
  whichWords: (place) => `Gladly. What would you like to hear there, in place of ${place}?`,
  notFound: (words) => `I can’t find “${words}” in these lyrics, so nothing changed there.`,
  unclear: (wish) => `I didn’t understand “${wish}”. Could you say it another way?`,
  restored: (title, version) =>
    version === 'first'
      ? `Here is “${title}” again, as it was at first.`
      : `Taken back: “${title}” is as it was before.`,
  nothingYet: 'There are no lyrics to change yet.',
  nothingBefore: 'These are the first words I wrote for it, there is nothing before them.',
  singer: {
    chosen: (name) => `It will be sung with your voice “${name}”.`,
    which: 'Gladly, you have more than one voice. Which one shall sing?',
    none: 'You have no voice of your own here yet. Make one under “My voices”, and it can sing.',
    answer: (name) => `With my voice “${name}”`,
  },
  about: (title, length, sound) =>
    `“${title}” is about ${length} long, and sounds like this: ${sound}.`,
  pleased:
    'That makes me happy. Confirm the lyrics on the card, and two takes will be sung for you.',
  consoled: 'That sounds heavy, and I’m glad you said it here.',
  offSubject: 'That’s a good question for somebody wiser than me; I only know about songs.',
  goOn: (title) => `Shall we go on with “${title}”?`,
  askSource:
    'Gladly. Which one shall I change? Choose it here, and I’ll go on with what you asked for.',
  melody:
    'Lovely, then the tune is yours already. I’m reading the notes; in a moment there are two melodies to listen to.',
  cover: (title, what) =>
    ({
      lyrics: `“${title}” keeps every word it has; what’s new is who plays and who sings.`,
      style: `“${title}” keeps its melody and every word; what’s new is the style.`,
      inspiration: `I’ve listened to “${title}”, and I’ll take its mood along, not its words.`,
    })[what],
  wordsStay:
    'The words stay as they are in this one. I can change how it sounds: the style, the tempo, the instruments.',
  ownWords: 'Those are your own words, so I won’t touch a line. Here are three ways to sing them.',
}
