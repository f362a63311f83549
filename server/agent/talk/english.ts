/*
 * Supplies the English wording for the agent's replies, and the `listed` helper that the German
 * wording borrows. Most entries are finished sentences; the rest are functions that fill in names,
 * titles or a chosen variant. The reply to a new idea is put together in two steps: `heard` takes
 * the opening for the theme from the lyrics texts, and `kept` adds what will be used, what will be
 * left out and the offer of three plans. Names that the user wrote as "my" or "our" are turned
 * into "your" before they are quoted back.
 */
import { isMood } from '../lyrics/forbidden'
import { textsIn } from '../lyrics'
import type { Idea } from '../types'
import { sungNames } from '../names'
import type { Talk } from './talk'

/**
 * Turns the user's words round to face the user: "me and my dog" becomes "you and your dog". The
 * word boundaries matter, since without them "our" would also be replaced inside "hour" and "me"
 * inside "home". Matching is case-sensitive, and the replacement is always lower case, so the
 * result fits the middle of a sentence.
 */
const yours = (text: string) =>
  text.replace(/\b(my|our|me|I)\b/g, (word) => (word === 'me' || word === 'I' ? 'you' : 'your'))

/**
 * Joins words for running text, without a comma before the last link: [] gives an empty string,
 * [A] gives "A", [A, B] gives "A and B", and [A, B, C] gives "A, B and C". The link word is a
 * parameter so that another language can pass its own.
 */
export function listed(words: readonly string[], and = 'and'): string {
  if (words.length < 2) return words.join('')
  return `${words.slice(0, -1).join(', ')} ${and} ${words.at(-1)}`
}

function kept({ named, not, facts, wishes = [] }: Idea): string {
  // All facts together add the single phrase `told`, so their own text isn't repeated.
  // `englishTalk` is declared further down, which works because this function is called only
  // through `heard`, once the constant exists.
  const words = [...sungNames(named).map(yours), ...(facts.length > 0 ? [englishTalk.told] : [])]
  // Excluded words each get their own entry, because the link depends on the word: those that
  // `isMood` accepts take "nothing", as in "nothing sad", and others take "no", as in "no drums".
  const others = [
    ...(wishes.length > 0 ? ['with the sound you asked for'] : []),
    ...not.map((word) => (isMood(word) ? `nothing ${word}` : `no ${word}`)),
  ]
  const song =
    words.length > 0 ? `I’m keeping ${listed(words)} in it` : 'I’ve got the feeling of it'
  // The song clause comes first and is never empty, so the commas fall only between parts that are
  // there.
  return `${[song, ...others].join(', ')}; here are three ways to sing it.`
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
    man: { verses: ['', ''], chorus: '', sound: 'male voice' },
    woman: { verses: ['', ''], chorus: '', sound: 'female voice' },
    children: {
      verses: ['children', 'children'],
      chorus: 'all the children',
      sound: 'children’s choir',
    },
    nobody: { verses: ['', ''], chorus: '', sound: 'instrumental' },
  },
  voiceLike: (name) => `${name} vocals`,
  without: (name) => `no ${name}`,
  speaker: (voice, person) => {
    const who = yours(person)
    // The sentences for all the voices are built on each call, and the index at the end picks one.
    // A new voice needs an entry here as well as in `marks`, or the lookup gives undefined.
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
      man: 'A man sings it, plainly, with nobody else in the room.',
      woman: 'A woman sings it, plainly, with nobody else in the room.',
      children: 'A whole row of children sings it, not always in time.',
      nobody: 'Nobody sings, and the music has the room to itself.',
      child: 'A child begins, a grown-up goes on, and they finish it together.',
      hummed: who
        ? `Someone who thinks of ${who} while washing up, almost to themselves.`
        : 'Someone who sings while washing up, almost to themselves.',
    }[voice]
  },
  // The space belongs to the join: the opening must not bring its own, and `kept` starts straight
  // with its first word.
  heard: (idea) => `${textsIn('en').themes[idea.theme].opening} ${kept(idea)}`,
  otherIdeas: [
    'Fair enough, let’s walk around it once more. Three other ways in:',
    'Those weren’t it, then. I’ve moved the microphone and tried again:',
    'All right, new light on the same story. How about these?',
  ],
  // The verb follows the number of names: one gives "your mum belongs in there", two give "your
  // mum and Rex belong in there". An empty list means that there is nothing new to repeat, and
  // chooses the general answer.
  heardMore: (named) =>
    named.length > 0
      ? `Good that you said so, ${listed(named.map(yours))} belong${named.length > 1 ? '' : 's'} in there. Then it could go like this:`
      : 'Of course. Listen to it this way:',
  // These are suggestions in the user's voice, so the names go in as they were given, without
  // `yours`. Only the first entry of each list is used, and a time is mentioned only if there is
  // no place.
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
  otherTitles: 'Other names, then:',
  titles: ({ plan }) =>
    `“${plan.name}” it is, I like where that goes. It needs a name to be called by:`,
  titleNotes: [
    'The one that came with the plan',
    'Sings well on a long note',
    'Makes people ask what’s behind it',
    'Small, and easy to remember',
  ],
  // Speaks as the user, who picks a title with it; the agent's own sentences are the ones around
  // it.
  chose: (title) => `I’d like the title “${title}”`,
  // The clause about the names carries its own comma, so that without names the sentence closes
  // cleanly: "Here is “Harbour”. Read it aloud once".
  draft: (title, named) =>
    `Here is “${title}”${named.length > 0 ? `, with ${listed(named.map(yours))} in it` : ''}. Read it aloud once; tell me where you stumble, and I’ll mend it.`,
  told: 'your story',
  draftQuestions: ['Make it a little shorter', 'Could I have another chorus?', 'Can it be faster?'],
  changed: 'Done, and the rest I left alone:',
  nothingToChange:
    'It’s that way already, so I left every line as it was. What else shall I look at?',
  whichPart:
    'I want to get this right. Which line, word or part should change, and what would you rather hear?',
  whichWords: (place) => `Gladly. What would you like to hear there, in place of ${place}?`,
  notFound: (words) => `I can’t find “${words}” in these lyrics, so nothing changed there.`,
  unclear: (wish) => `I didn’t understand “${wish}”. Could you say it another way?`,
  // Tells a return to the first version from a single step back; whatever isn't 'first' counts as
  // the step back.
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
    // The counterpart to `chosen`: this one is said by the user, so it has "my" where the agent
    // says "your".
    answer: (name) => `With my voice “${name}”`,
  },
  about: (title, length, sound) =>
    `“${title}” is about ${length} long, and sounds like this: ${sound}.`,
  pleased:
    'That makes me happy. Confirm the lyrics on the card, and two takes will be sung for you.',
  afterSongs: 'You’re welcome! If anything in the song should be different, just tell me.',
  consoled: 'That sounds heavy, and I’m glad you said it here.',
  offSubject: 'That’s a good question for somebody wiser than me; I only know about songs.',
  explained:
    'I meant it as a picture, not a riddle. If it puzzles you, say which line, and I’ll find a plainer one.',
  languages:
    'I write in English, German, Chinese and Arabic. A line in any other language is welcome, too: type it, and it goes in.',
  goOn: (title) => `Shall we go on with “${title}”?`,
  askSource:
    'Gladly. Which one shall I change? Choose it here, and I’ll go on with what you asked for.',
  sheetFirst: 'Add the file with “+”, and I’ll read the notes.',
  melody:
    'Lovely, then the tune is yours already. I’m reading the notes; in a moment there are two melodies to listen to.',
  // The three variants differ in what they promise to keep: words, melody and words, or only the
  // mood. A change to what a kind of cover does must be matched here.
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
