/*
 * Holds scripted chats with the agent and checks what it answers, draws and writes. Most tests go
 * through `conversation`, which passes the memory of one reply into the next turn, so the order of
 * the messages in a test is part of what it tests. A usual path is an idea, a card with plans, a
 * card with titles and then a draft, and “just write it” cuts this short. Some tests change the
 * object that `memory()` returns, to play a user who edits the draft or to plant a known title. A
 * few call `listen`, `freshTitles` and `styleOf` directly, without a conversation.
 */
import { describe, expect, it } from 'vitest'
import continued from '@/locales/en/chatContinuation'
import english from '@/locales/en/chatCreation'
import chinese from '@/locales/translations/zh-Hans/chatCreation.json'
import type { ChatExtension, CreationPlan } from '@/utils/chat/types'
import { parseAssistantReply } from '@/utils/chat/replyParser'
import { randomFrom } from '../random'
import { answerTurn, startMemory } from './index'
import { listen } from './listen'
import { freshTitles } from './offers'
import { stanzasOfSheet } from './sheet'
import { sounds, styleOf } from './sounds'
import { speak } from './speak'
import type { AgentMemory, AgentReply, AgentTurn } from './types'

/**
 * Builds what the app sends when the user taps a button on a card instead of typing. The turns
 * below still carry a text as well, as a tap leaves a message in the chat.
 */
const button = (intent: string, payload: Record<string, unknown>): ChatExtension => ({
  schema: 'qova.chat.extensions.v1',
  source: 'tpl_button',
  intent,
  fields: [],
  payload,
})

/** Talks with the agent. Its memory is sent as JSON between the turns, as on a real server. */
function conversation(seed = 'session') {
  // Shared by all functions of one conversation and replaced after each turn. The seed goes into
  // the first memory, so a test that needs another course of random choices passes another seed.
  let memory = startMemory(seed)
  const turn = (next: AgentTurn): AgentReply => {
    // The copy through JSON drops whatever JSON can't hold, such as a `Set` or a field that is
    // `undefined`. A memory that relied on such values would work within one turn and fail in the
    // next, so keep this round trip.
    const reply = answerTurn(JSON.parse(JSON.stringify(memory)) as AgentMemory, next)
    memory = reply.memory
    return reply
  }
  // `more` adds what a message can bring besides its text, such as pictures, voices or a quoted
  // song. It is spread last, so it could also replace the text.
  const say = (text: string, more: Partial<AgentTurn> = {}) => turn({ text, ...more })
  return {
    say,
    pick: (plan: CreationPlan) =>
      turn({ text: plan.title!, ext: button('select_plan', { selected_plan: plan }) }),
    name: (title: string) =>
      turn({ text: title, ext: button('select_title', { selected_title: { title } }) }),
    otherIdeas: () => turn({ text: 'Try another idea', ext: button('refine_plan', {}) }),
    // Takes two turns: the idea brings the plans, and “just write it” leaves the choice of plan
    // and title to the agent. The test fails at its first use of the draft if the second reply has
    // none.
    draftOf: (idea: string) => {
      say(idea)
      return say('just write it').draft!
    },
    // A function and not a value, because each turn puts a new object into `memory`. Call it again
    // after a turn: an object kept from before is no longer what the agent gets, and changes to it
    // have no effect.
    memory: () => memory,
  }
}

/**
 * Keeps headings and empty lines, so an index here is a position in the whole sheet. `sung` below
 * goes through the stanzas instead.
 */
const linesOf = (lyrics: unknown) => String(lyrics).split('\n')
const sung = (lyrics: unknown) => stanzasOfSheet(String(lyrics)).flatMap(({ lines }) => lines)
/**
 * Leaves out the first line, which may be little more than the title. Choruses thus count as
 * different only if they differ further down. Throws if the lyrics have no chorus.
 */
const chorusOf = (lyrics: unknown) =>
  stanzasOfSheet(String(lyrics))
    .find(({ kind }) => kind === 'chorus')!
    .lines.slice(1)
    .join('\n')
/**
 * Gives an empty list for a reply with another card or none, so that a test fails at its own
 * expectation and not inside this helper.
 */
const plansOf = ({ card }: AgentReply) => (card?.tpl === 'plan_selector' ? card.plans! : [])

describe('from an idea to a draft', () => {
  it('offers three plans, then titles, and then writes the lyrics', () => {
    const { say, pick, name } = conversation()
    const heard = say('My sister moves to Lisbon on Friday. Warm, a little guitar, not sad.')
    // The agent repeats the facts in the order in which they were told, and turns “my sister” into
    // “your sister”.
    expect(heard.prose).toMatch(/your sister.*Lisbon.*Friday/)
    expect(heard.questions).toHaveLength(3)
    const plans = plansOf(heard)
    expect(new Set(plans.map(({ tags }) => tags![0])).size).toBe(3)
    // The last line of each plan's content must differ too, so that the three plans are more than
    // one text under three names.
    expect(new Set(plans.map(({ content }) => content!.split('\n').at(-1))).size).toBe(3)

    const titles = pick(plans[1]!).card
    // `toMatchObject` compares the length of arrays, so the three empty objects demand exactly
    // four titles: the plan's own title first, marked as original, and three more of any wording.
    expect(titles).toMatchObject({
      tpl: 'title_selector',
      titles: [{ title: plans[1]!.title, isOriginal: true }, {}, {}, {}],
    })

    const { draft } = name(plans[1]!.title!)
    const lines = sung(draft!.lyrics)
    expect(lines.length).toBeGreaterThanOrEqual(20)
    expect(lines.length).toBeLessThanOrEqual(32)
    expect(draft!.lyrics).toMatch(/\[Verse 1\][^]*\[Chorus\]/)
    // The title counts among the words to be sung, next to the three facts from the idea.
    for (const word of ['sister', 'Lisbon', 'Friday', draft!.title!])
      expect(draft!.lyrics).toContain(word)
    // The idea says “not sad”, which must keep sad words out instead of bringing them in. The
    // pattern has a word limit only in front, so it also catches longer forms such as “crying” or
    // “sadness”.
    expect(draft!.lyrics).not.toMatch(/\b(sad|cry|tears?|lonely|alone|goodbye|lost|broken)/i)
    expect(draft!.duration).toBeGreaterThan(100)
  })

  it('sends a reply as prose, a fenced JSON card and a list of questions', () => {
    const { text, prose, card, questions } = conversation().say('My dog Bruno ate the cake')
    // The text alone must be enough to rebuild the card, since the app's own parser reads it. The
    // fields of the reply and the parsed text have to agree.
    expect(parseAssistantReply(text)).toMatchObject({
      tpl: 'plan_selector',
      content: prose,
      data: card,
      suggestedQuestions: questions,
    })
    // `speak` cuts the text into pieces for sending. Joined again they must give the same text,
    // down to spaces and line breaks, or the fenced JSON would no longer parse.
    expect(
      speak(text)
        .map((piece) => piece.text)
        .join(''),
    ).toBe(text)
  })

  it('asks for an idea if the user names none, and suggests answers', () => {
    const { card, questions, prose } = conversation().say('a song')
    expect(card).toBeUndefined()
    expect(prose).toMatch(/\?/)
    expect(questions.length).toBeGreaterThanOrEqual(2)
  })

  it('uses details that the user adds after seeing the plans', () => {
    const { say, memory } = conversation()
    say('Write me a song about trains')
    const more = say('It is for Paul, who drives one to Hull')
    expect(more.prose).toMatch(/Paul.*Hull/)
    // “The last one” means the third of the newest plans, those that came with the answer about
    // Paul, and not of the plans from the first message. The chosen plan's title then leads the
    // list of titles.
    expect(say('I prefer the last one').card).toMatchObject({
      titles: [{ title: plansOf(more)[2]!.title }, {}, {}, {}],
    })
    // A title that was never offered is accepted as the choice, and the draft follows in the same
    // turn.
    const { draft } = say('call it "Nine Carriages"')
    expect(draft!.title).toBe('Nine Carriages')
    for (const word of ['trains', 'Paul', 'Hull', 'Nine Carriages']) {
      expect(draft!.lyrics).toContain(word)
    }
    expect(memory().titles).toContain('Nine Carriages')
  })

  // Each row lists messages in the order they are sent, then words that must or must not be in the
  // lyrics. A name that comes later takes the place of “my dad”, a refusal such as “no pizza
  // please” removes a thing told before, and wishes about the form, such as an intro, are not
  // sung.
  it.each([
    {
      told: ['A song for my dad, he is 70', 'He drove a bus. His name is Gerry', 'he hates fuss'],
      sung: ['Gerry', 'drove a bus', 'hates fuss'],
      unsung: ['my dad'],
    },
    {
      told: ['For Rose', 'she still dances salsa, her favourite colour is yellow', 'thanks'],
      sung: ['Rose', 'dances salsa', 'yellow'],
      unsung: [],
    },
    {
      told: ['For Ann. She drove to Rome by accident, because she had followed the wrong red van'],
      sung: ['drove to Rome', 'wrong red van'],
      unsung: [],
    },
    {
      told: ['For Mia and Leo, they love dinosaurs and pizza', 'no pizza please'],
      sung: ['Mia', 'Leo', 'dinosaurs'],
      unsung: ['pizza'],
    },
    {
      told: ['My trip to Rome', 'add an intro', 'make it sound like the Beatles', 'the second one'],
      sung: ['Rome'],
      unsung: ['intro', 'Beatles'],
    },
    {
      told: ['我爸退休了，他开了三十年公交车，我想送他一首歌', '大家都叫他老王'],
      sung: ['老王', '三十年公交车'],
      unsung: ['我想', '爸'],
    },
    {
      told: ['Was zum Geburtstag von meinem Papa', 'Er heißt Werner. Er war Lokführer'],
      sung: ['Werner', 'Lokführer'],
      unsung: ['Papa'],
    },
  ])('follows all messages that came before the draft: $told', ({ told, sung: words, unsung }) => {
    const { say, memory } = conversation()
    // The loop ignores the replies in between, whatever card or question they bring. Only the
    // final draft counts, which is read from the memory.
    for (const text of [...told, 'just write it']) say(text)
    const { lyrics } = memory().draft!
    for (const word of words) expect(lyrics).toContain(word)
    for (const word of unsung) expect(lyrics).not.toContain(word)
  })

  // Here the offered name is part of a sentence that tells something. Length can't decide it: “He
  // taught me how to swim” has only 13 characters more than the title, well within the limit of
  // `isNamed` in `choices.ts`.
  it.each([
    ['He taught me how to swim', 'taught me how to swim'],
    ['We drove with the windows down', 'windows down'],
  ])('takes a sentence that contains an offered name as a fact: %s', (fact, words) => {
    const { say, memory } = conversation()
    say('A song for my dad')
    // The offer is the very object inside the memory, so setting its name here changes what the
    // next turn receives.
    const [offer] = memory().offers
    offer!.plan.name = 'Windows down'
    memory().titles.push('How to swim')
    // Another card with plans shows that the sentence was taken as a new fact. A choice would have
    // led to titles or to a draft.
    expect(say(fact).card).toMatchObject({ tpl: 'plan_selector' })
    expect(say('just write it').draft!.lyrics).toContain(words)
  })

  // The counterpart to the test above: the same title, alone, in a short phrase or in the
  // quotation marks of several languages, is a choice. No plan has been picked here, yet the title
  // is enough to get the draft at once.
  it.each([
    'How to swim',
    'I like “How to swim”',
    'how to swim, please',
    'Let’s go with How to swim',
    '我想用《How to swim》这个歌名',
    'أختار العنوان «How to swim»',
  ])('writes the song when the user names an offered title: %s', (choice) => {
    const { say, memory } = conversation()
    say('A song for my dad')
    memory().titles.push('How to swim')
    expect(say(choice).draft!.title).toBe('How to swim')
  })

  // The same words point to different lists at different times. After “The second one” a plan is
  // chosen, so “The last one” now counts through the titles and no longer through the plans.
  it('understands "The last one" as the last of the titles', () => {
    const { say } = conversation()
    say('My sister moves to Lisbon')
    const { card } = say('The second one')
    const titles = card?.tpl === 'title_selector' ? card.titles! : []
    expect(say('The last one').draft!.title).toBe(titles.at(-1)!.title)
  })

  // The wish arrives while the plan is being chosen, one turn before the draft. It has to be
  // remembered in between and then show in the styles.
  it('follows a wish that came with the choice of a plan', () => {
    const { say } = conversation()
    say('My sister moves to Lisbon')
    say('The second one, but with an accordion')
    expect(say('just write it').draft!.styles).toContain('accordion')
  })

  it('offers new plans and titles each time the user asks for other ideas', () => {
    const { say, otherIdeas } = conversation()
    const rounds = [say('Our last summer on the island'), otherIdeas(), otherIdeas(), otherIdeas()]
    const names = rounds.flatMap((reply) => plansOf(reply).map(({ name }) => name))
    // Four rounds of three plans give 12 names, so one repeated name in any round makes the set
    // smaller and fails the test. The titles are counted in the same way.
    expect(new Set(names).size).toBe(12)
    const titles = rounds.flatMap((reply) => plansOf(reply).map(({ title }) => title))
    expect(new Set(titles).size).toBe(12)
  })

  // Calls `freshTitles` with a bare German idea that offers no details to make titles from. The
  // set keeps the order of the list, so the two are equal only if no title stands there twice.
  it('lists each title once, even if few are left', () => {
    const titles = freshTitles(
      startMemory('titles'),
      listen('Ein Lied', 'de'),
      randomFrom('titles'),
    )
    expect(titles).toEqual([...new Set(titles)])
  })

  // In the replacement text of `String.replace`, “$$” stands for a single “$”, so “$$$” would come
  // out as “$$”. The test holds the lyrics to the title exactly as given.
  it('sings a title of special characters as it is written', () => {
    const { say, name } = conversation()
    say('My sister moves to Lisbon')
    expect(name('$$$').draft!.lyrics).toContain('$$$')
  })
})

describe('ideas of all kinds', () => {
  // Each row is an idea followed by words from it that the lyrics must contain. Two tests below
  // use the list, so a new row must also lead to a chorus unlike all others.
  const ideas: [idea: string, ...named: string[]][] = [
    [
      'Grandad Joe sold his fishing boat in Whitby last October',
      'Joe',
      'boat',
      'Whitby',
      'October',
    ],
    ['Priya and I burnt the lasagne on our first date', 'Priya', 'lasagne'],
    ['The night train to Vienna and a stranger with a cello', 'Vienna', 'stranger', 'cello'],
    ['I finally passed my swimming exam, at 61', 'swimming exam'],
    ['Happy birthday to my neighbour Olga, who feeds the crows', 'Olga', 'crows'],
    ['妈妈在阳台上种了三年的茉莉花终于开了', '妈妈', '阳台', '茉莉花'],
    ['周日和老陈去水库钓鱼，一条都没钓到', '周日', '老陈', '水库'],
    ['我在杭州的出租屋里养了一只叫豆包的狗', '杭州', '豆包'],
    ['送给即将去新疆支教的表姐', '新疆', '表姐'],
    ['深夜的机场，行李箱坏了，遇见一个唱歌的保安', '深夜', '机场', '行李箱', '保安'],
  ]

  // `toEqual` wants exactly these words in this order, so a word too many fails as well as a
  // missing one. The last two rows check that phrases of ordinary speech aren't mistaken for
  // things to sing about.
  it.each([
    ['My cat died. Her name was Pepper', ['Pepper']],
    ['My friend Tom turns forty', ['Tom']],
    ['My brother Tom fishing at night', ['Tom', 'the fishing']],
    ['Ein Geburtstagslied für Mara, die Brot backt', ['Mara', 'Brot']],
    ['I do not know, I am sad today', ['today']],
    ['Take a look at this', []],
  ])('finds only the words to sing about in "%s"', (idea, named) => {
    expect(Object.values(listen(idea).named).flat()).toEqual(named)
  })

  // The line breaks in the expected texts matter: one in front demands that the sentence begins a
  // line. In the last row the line also ends after “cake”, so that “lol can you do a song about
  // it” isn't sung.
  it.each([
    ['my nan doreen died n were all going to the beach', 'and we’re all going to the beach'],
    ['i want song 4 my husband Kofi he work on a ship', '\nHe works on a ship'],
    ['Song for my cat Momo, who hates everybody', '\nMomo hates everybody'],
    ['I want to thank my mum for raising us alone', '\nThank you for raising us alone'],
    ['my dog ate the cake lol can you do a song about it', '\nMy dog ate the cake,\n'],
  ])('makes whole sentences of what is typed on a phone: %s', (typed, sung) => {
    expect(conversation().draftOf(typed).lyrics).toContain(sung)
  })

  it.each(ideas)('uses the idea’s own words in the lyrics: %s', (idea, ...named) => {
    // The idea also serves as the seed, so each row has its own course of random choices and
    // doesn't depend on the rows around it.
    const { lyrics } = conversation(idea).draftOf(idea)
    for (const word of named) expect(lyrics).toContain(word)
  })

  it('writes a different chorus for each idea', () => {
    const choruses = ideas.map(([idea]) => chorusOf(conversation(idea).draftOf(idea).lyrics))
    expect(new Set(choruses).size).toBe(ideas.length)
  })

  it('writes different songs from the same idea in different sessions', () => {
    const idea = 'My sister moves to Lisbon on Friday'
    const drafts = ['one', 'two', 'three', 'four'].map(
      (seed) => conversation(seed).draftOf(idea).lyrics,
    )
    // Asks for at least three different lyrics out of four, which leaves room for two sessions
    // that happen to agree.
    expect(new Set(drafts).size).toBeGreaterThan(2)
  })

  // The Spanish idea gets English lyrics that keep the name “Lisboa”. The pattern looks for “the”
  // or “and” somewhere behind it, and `[^]*` lets the match run across lines.
  it.each([
    ['Meine Schwester zieht am Freitag nach Lissabon', /Lissabon/],
    ['أختي تنتقل إلى لشبونة يوم الجمعة', /لشبونة/],
    ['Mi hermana se muda a Lisboa el viernes', /Lisboa[^]*\b(the|and)\b/],
  ])('writes in the language of the idea, or in English: %s', (idea, expected) => {
    expect(conversation().draftOf(idea).lyrics).toMatch(expected)
  })
})

describe('changing the draft', () => {
  const idea = 'Rain on the tent, my sister, and a broken torch in July'

  // Compares the sheets line by line. A line that had one of the words must lose it, every other
  // line must stay the same to the letter, and no line may be added or removed, or the indexes
  // would no longer match.
  it('changes only the lines that contain the words to replace', () => {
    const { draftOf, say } = conversation()
    const before = linesOf(draftOf(idea).lyrics)
    const { draft } = say('Call her Inês, and no rain')
    const after = linesOf(draft!.lyrics)
    expect(after).toHaveLength(before.length)
    for (const [index, line] of before.entries()) {
      if (/my sister|rain/i.test(line)) expect(after[index]).not.toMatch(/my sister|rain/i)
      else expect(after[index]).toBe(line)
    }
    expect(after.join()).toContain('Inês')
    // One message with two wishes gives two entries in the summary, one for each.
    expect(draft!.change_summary).toHaveLength(2)
  })

  // Fields that a row lists in neither column are not checked. “Another title” changes the lyrics
  // as well, since the title is sung in them, while a waltz changes the sound and leaves the words
  // alone. `as const` keeps the field names as literals, so they can index the draft.
  it.each([
    { wish: 'faster please', same: ['title', 'lyrics', 'tags'], other: ['styles', 'duration'] },
    { wish: 'another title', same: ['styles', 'tags'], other: ['title', 'lyrics'] },
    { wish: 'can I have another chorus?', same: ['title', 'styles'], other: ['lyrics'] },
    { wish: 'make it shorter', same: ['title', 'styles'], other: ['lyrics', 'duration'] },
    { wish: 'a bit sadder', same: ['title', 'styles'], other: ['lyrics'] },
    { wish: 'make it a waltz', same: ['title', 'lyrics'], other: ['styles', 'tags'] },
    { wish: 'the same, but with snow', same: ['title', 'styles'], other: ['lyrics'] },
    { wish: 'put the name Marta in it', same: ['title', 'styles'], other: ['lyrics'] },
  ] as const)('"$wish" changes $other', ({ wish, same, other }) => {
    const { draftOf, say } = conversation()
    const before = draftOf(idea)
    const after = say(wish).draft!
    for (const field of same) expect(after[field]).toEqual(before[field])
    for (const field of other) expect(after[field]).not.toEqual(before[field])
    // However many fields a wish touches, the user reads about it as one change.
    expect(after.change_summary).toHaveLength(1)
  })

  it('never removes all lyrics, however often the user asks for a shorter song', () => {
    const { draftOf, say, memory } = conversation()
    draftOf(idea)
    // Two verses of one line each, against three wishes for a shorter song. If each wish simply
    // took a verse away, nothing would be left after the second. The changes of mood in between
    // check that new words don't upset this.
    memory().draft = { title: 'Dew', lyrics: '[Verse]\nDew on the handle\n\n[Verse]\nNobody awake' }
    for (const wish of ['sadder', 'shorter', 'brighter', 'shorter', 'sadder', 'shorter']) say(wish)
    expect(sung(memory().draft!.lyrics)).not.toEqual([])
  })

  it('keeps the user’s own line and title when the chorus is replaced', () => {
    const { draftOf, say, memory } = conversation()
    const draft = draftOf(idea)
    const lines = linesOf(draft.lyrics)
    lines[1] = 'A line of my own'
    // Puts the edited draft into the memory, as if the user had changed it by hand between two
    // messages. The title “Mine” is set without being worked into the lyrics.
    memory().draft = { ...draft, lyrics: lines.join('\n'), title: 'Mine' }
    const after = say('another chorus').draft!
    expect(after.lyrics).toContain('A line of my own')
    expect(after.title).toBe('Mine')
  })

  it('changes lyrics written by the user only where asked', () => {
    const { draftOf, say, memory } = conversation()
    draftOf(idea)
    const own = '[Verse]\nRain on my sister’s coat\nRain on mine\n\n[Chorus] (loud)\nSing, sing'
    const write = (lyrics: string) => {
      memory().draft = { title: 'Coats', lyrics, styles: 'Slow waltz', tags: ['waltz'] }
    }
    // The user's text is put back before each wish, because the turn before has changed the draft
    // in the memory. Without this the second and third checks would start from altered lyrics.
    write(own)
    expect(say('faster').draft).toMatchObject({ title: 'Coats', lyrics: own, tags: ['waltz'] })
    write(own)
    // The user types “rain” and “snow” in small letters, but the lines begin with “Rain”. The new
    // word has to take over the capital.
    expect(say('replace rain with snow').draft!.lyrics).toBe(own.replaceAll('Rain', 'Snow'))
    write(own)
    const { lyrics, styles } = say('another chorus').draft!
    // Only the sung lines of the chorus are new. The verse, the heading and its note “(loud)”
    // stay, and the new chorus begins with the user's title, “Coats”.
    expect(lyrics).toContain(
      '[Verse]\nRain on my sister’s coat\nRain on mine\n\n[Chorus] (loud)\nCoats, ',
    )
    expect(styles).toBe('Slow waltz')
  })

  // “Sing” stands twice in the chorus, and only the first one may become “Hum”. The chorus itself
  // also stands twice in the song, and there both copies must change alike.
  it.each([
    ['Add “Hum” to the chorus', 'Sing\nLa la\nSing\nHum'],
    ['Change the first line of the chorus to “Hum”', 'Hum\nLa la\nSing'],
  ])('changes a chorus that repeats a line in one place only: %s', (wish, chorus) => {
    const { draftOf, say, memory } = conversation()
    draftOf(idea)
    const own = '[Chorus]\nSing\nLa la\nSing'
    memory().draft = { title: 'Hum', lyrics: `${own}\n\n[Verse]\nDew\n\n${own}` }
    const changed = `[Chorus]\n${chorus}`
    expect(say(wish).draft!.lyrics).toBe(`${changed}\n\n[Verse]\nDew\n\n${changed}`)
  })

  // Even “another chorus” adds one here, as there is none to replace. The pattern is anchored to
  // the start and wants both verses first, unchanged in their opening words, and then a chorus
  // whose first line isn't empty.
  it.each([
    'Add a chorus',
    'Could I have another chorus?',
    '加一段副歌',
    'Füge einen Refrain hinzu',
    'أضف لازمة',
  ])('adds a chorus to lyrics that have none: %s', (wish) => {
    const { draftOf, say, memory } = conversation()
    draftOf(idea)
    const own = '[Verse]\nThe kettle sings at five\n\n[Verse]\nThe garden is still blue'
    memory().draft = { title: 'Garden at Five', lyrics: own }
    const { lyrics } = say(wish).draft!
    expect(lyrics).toMatch(/^\[Verse\]\nThe kettle.*\n\n\[Verse\]\nThe garden.*\n\n\[Chorus\]\n\S/)
  })

  it('asks which song to change once there are songs, then makes the change', () => {
    const { draftOf, say } = conversation()
    const before = draftOf(idea)
    const sources = { revision: 3, songs: [{ song_id: 1 }, { song_id: 2 }] }
    // With songs to choose from, the wish isn't carried out yet. The card carries the user's
    // message and the revision of the sources, so that the answer can refer to both.
    const { card } = say('faster', { sources })
    expect(card).toMatchObject({
      tpl: 'creation_source_selector',
      pending_message: 'faster',
      state_revision: 3,
      candidates: sources.songs,
    })
    const choice = button('continuation_select', {
      continuation_selection: { original_message: 'faster' },
    })
    // The same message comes a second time, now with the user's selection, and only this time the
    // draft changes. The lyrics are those from before, and a faster song takes less time.
    const { draft } = say('faster', { sources, ext: choice })
    expect(draft!.lyrics).toBe(before.lyrics)
    expect(draft!.duration).toBeLessThan(before.duration!)
  })
})

describe('messages with songs, pictures, voices or small talk', () => {
  const quotedSong = {
    songId: 7,
    title: 'Porch Light',
    lyrics: 'The boxes took the hallway,\nthe hallway took the day',
    styles: 'Warm folk',
  }

  it('keeps the lyrics or the sound of a quoted song, depending on the kind of cover', () => {
    const words = conversation()
    // A cover of the lyrics keeps every word, here and through later wishes: “another chorus”
    // brings no card, and “faster” changes the sound alone.
    words.say('Sing it as a waltz', { quotedSong, coverType: 'lyrics' })
    expect(words.say('just write it').draft).toMatchObject({
      lyrics: quotedSong.lyrics,
      cover_type: 'lyrics',
      qova_song_id: 7,
      lyrics_edit_mode: 'preserve',
    })
    expect(words.say('another chorus').card).toBeUndefined()
    expect(words.say('faster').draft!.lyrics).toBe(quotedSong.lyrics)

    const sound = conversation()
    // `as const` keeps the type of this one field narrow, as a plain string wouldn't fit the type
    // of a quoted song. With this mode and a cover of the style, the sound stays and the lyrics
    // are written anew.
    const rewritten = { ...quotedSong, lyrics_edit_mode: 'rewrite' as const }
    sound.say('About my grandmother', { quotedSong: rewritten, coverType: 'style' })
    const { draft } = sound.say('just write it')
    expect(draft).toMatchObject({ styles: quotedSong.styles, cover_type: 'style' })
    expect(draft!.lyrics).toContain('my grandmother')
  })

  // The sentences come from the app's own translations, so whoever rewords them there must see
  // that the agent still recognises them. Although the cover type is “style”, this request keeps
  // the lyrics and changes the sound, the reverse of the test above.
  it.each([
    english['chat.chatdetail.i_like_this_song_very_much'],
    chinese['chat.chatdetail.i_like_this_song_very_much'],
  ])('keeps the lyrics and changes the style for the app’s ready-made request: %s', (sentence) => {
    const { say, pick, name } = conversation()
    const [plan, ...others] = plansOf(say(sentence, { quotedSong, coverType: 'style' }))
    // All three plans keep the title of the quoted song, as its lyrics stay the same.
    expect([plan, ...others].map(({ title }) => title)).toEqual(Array(3).fill('Porch Light'))
    pick(plan!)
    const { draft } = name('Porch Light')
    expect(draft).toMatchObject({ lyrics: quotedSong.lyrics, lyrics_edit_mode: 'preserve' })
    expect(draft!.styles).not.toBe(quotedSong.styles)
    expect(JSON.stringify(draft)).not.toMatch(/melody|旋律/)
  })

  it('describes a picture, asks about it, and uses the picture and the answer in the lyrics', () => {
    const { say } = conversation()
    // The agent gets a file name, colours and a time, and has to make a sentence of them:
    // underscores become spaces, the ending goes, month 7 is July and hour 20 is the evening.
    const picture = {
      name: 'Nora_at_the_lake.jpg',
      colours: ['blue' as const],
      taken: { month: 7, hour: 20 },
    }
    const { prose, card } = say(continued['chat.creation.attachment_only_prompt'], {
      pictures: [picture],
    })
    expect(prose).toMatch(/“Nora at the lake”.*blue.*evening in July/)
    expect(card).toBeUndefined()
    say('She taught me to swim')
    const { lyrics } = say('just write it').draft!
    for (const word of ['Nora', 'taught me to swim']) expect(lyrics).toContain(word)
    // A new idea after a finished draft starts a new song, and nothing of the picture may pass
    // into it.
    say('Write me a song about trains')
    expect(say('just write it').draft!.lyrics).not.toMatch(/Nora|lake/)
  })

  it.each([
    ['A song about my grandma, with my voice “Kitchen, late”', 'just write it', 'another chorus'],
    [
      'A song about my grandma',
      'just write it',
      'Sing it with my voice',
      'Kitchen, late, with my voice',
    ],
  ])('uses the voice that the user names: %s', (...sentences) => {
    // The index in the list serves as the id, so “Kitchen, late” is voice 1. Its comma checks that
    // a name isn't torn apart where sentences are split.
    const voices = ['Close to the window', 'Kitchen, late'].map((name, id) => ({ id, name }))
    const { say, memory } = conversation()
    // The last wish, “slower”, has nothing to do with the voice. It checks that a later change
    // doesn't lose the voice chosen before.
    for (const sentence of [...sentences, 'slower']) say(sentence, { voices })
    expect(memory().draft).toMatchObject({ voice_id: 1, voice_name: 'Kitchen, late' })
  })

  it('prepares a melody from a file of sheet music, and links the draft to it', () => {
    const score = {
      url: 'https://store.example/tune.musicxml',
      name: 'tune.musicxml',
      type: 'file' as const,
    }
    const { draftOf, say } = conversation()
    draftOf('My sister moves to Lisbon')
    // One reply brings both the melody and the draft, and they must carry the same id.
    const { melody, draft } = say('I have sheet music for it', { attachments: [score] })
    expect(melody!.id).toBeTruthy()
    expect(draft!.melody_reference_id).toBe(melody!.id)
  })

  it('answers small talk, and leads back to the song', () => {
    const { draftOf, say } = conversation()
    const { title } = draftOf('My sister moves to Lisbon')
    expect(say('I feel so sad today').prose).toContain(title)
    const aside = say('What is the weather like in Oslo?')
    expect(aside.prose).toContain(title)
    expect(aside.card).toBeUndefined()
  })
})

// Guards the wording in `sounds`: each description, read back together with its tags, must lead to
// its own style. A new text that reminds `styleOf` of another style fails here.
it('recognises each style by the agent’s own description of it', () => {
  for (const [name, { words }] of Object.entries(sounds)) {
    for (const [, sound, ...tags] of Object.values(words)) expect(styleOf(sound, tags)).toBe(name)
  }
})
