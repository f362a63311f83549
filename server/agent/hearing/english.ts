/*
 * Gives the English wording by which a wish about a song can be recognised: comma-separated phrase
 * lists, sorted by the part of the song meant, what to do with it, the mood, the voice, the theme
 * and the place in the order. The lists are built once, when the module loads, and hold no state
 * that changes afterwards. Two short lists are multiplied into wishes, which then becomes the
 * first stretch of frame.talk. The logic written out here is grammar.subject, which cuts a phrase
 * down to what the song is about and uses events to turn away mere occasions. The imported
 * writtenOut is handed on under grammar.written without being used here.
 */
import { writtenOut } from './englishStory'
import type { Words } from './signs'

/**
 * An empty negative lookahead fails at every position, so this pattern matches no text at all, not
 * even the empty string: test gives false and match gives null. It fills the two grammar slots
 * verbless and verb, which therefore find nothing in English but still hold a real RegExp that can
 * be run without a check for null. An empty pattern would do the opposite and match everything.
 * There is no g or y flag, so sharing the one object between both slots carries no lastIndex from
 * one use to the next.
 */
const never = /(?!)/u

/** Occasions and channels that a song is for, but that it isn't about. */
const events =
  /(?:^|\s)(?:concert|show|gig|party|chat|video|reel|story|tiktok|insta|instagram|function|ceremony|assembly|event|service|meeting|class|lesson|app|website|channel|podcast|prom|stream|slideshow|playlist|speech)s?$/iu

/** Deeds that "I want to" asks the agent for. "I want to marry her" is a fact. */
const asked =
  'give, send, surprise, sing, make, write, get, have, say, thank, apologise, apologize, play, use, show, put, express, celebrate, honour, honor, dedicate, do something, hear, create, record, order, ask'
/**
 * Each opening is paired with every deed in asked, so one more entry here adds 27 phrases to the
 * talk list, while one more deed adds seven. The entries carry no trailing space, because the
 * template that pairs them puts it in. "wanna" stands without "to", since the deed follows it
 * directly: "wanna give", not "wanna to give". An entry must not contain a comma, as the pairs end
 * up inside a comma-separated string and would fall apart into two phrases there. Other tenses are
 * not derived: "wanted to send" does not come out of this list.
 */
const wanting = ['want to', 'wanna', 'like to', 'love to', 'need to', 'hoping to', 'trying to']
/**
 * Builds the full product of openings and deeds, 7 × 27 = 189 phrases, running from "want to give"
 * through all the deeds of "want to", then on to "wanna give", and ending with "trying to ask".
 * The split is on a comma plus a space, so asked must keep exactly that separator; "do something"
 * stays whole because it has no comma. This has to stand above english: the template string in
 * frame.talk reads wishes while the module loads, and a const read before its declaration throws.
 * There join() puts bare commas between these phrases, while the hand-written ones after them have
 * a comma and a space.
 */
const wishes = wanting.flatMap((want) => asked.split(', ').map((deed) => `${want} ${deed}`))

/**
 * The commas separate phrases, so a phrase can't contain one, and the spacing around them varies:
 * frame.talk mixes bare commas with spaced ones, and speakTo runs over several lines, leaving line
 * breaks and indentation between its phrases. A leading ^ or + and the * in "melanchol*" are
 * ordinary characters of the string here and must stay attached to their phrase. The same phrase
 * may stand under several keys, as "actually" does under frame.start, rather and meant, so taking
 * it out of one list leaves the others as they are. In numbers, 0 is the middle and negative keys
 * count from the end: -1 last, -2 second to last.
 */
export const english: Words = {
  grammar: {
    verbless: never,
    verb: never,
    written: writtenOut,
    // Works from two pieces of text: behind, the words that may hold the subject, and request, the
    // words that asked for the song, which may be empty. The checks go from the most particular
    // case to the general one, and the first that fits decides. An empty result means that no
    // subject was found, so a caller has to tell '' apart from a real subject. The function keeps
    // nothing between calls, and events has no g flag, so the same two arguments give the same
    // answer each time.
    subject: (behind, request) => {
      // Without a request, behind is treated as a person close to the speaker. One lowercase word
      // right before a capital is dropped in favour of the name: "sister Anna" becomes "Anna".
      // Anything else gets "my " in front: "sister" becomes "my sister", and "best friend Anna"
      // becomes "my best friend Anna", because the word after "best" is not capitalised. A hyphen
      // also stops the match, so "mother-in-law Sue" keeps its first word. The test relies on the
      // capitals as typed, so behind must not be lowercased beforehand. An empty behind would give
      // "my " with nothing after it.
      if (!request)
        return /^\p{Ll}+ (?=\p{Lu})/u.test(behind) ? behind.replace(/^\S+ /u, '') : `my ${behind}`
      // After a request ending in " to", behind begins with a deed and not with a person or thing,
      // so "cheer her up" must not be passed on as a subject. Words that start with "from " are
      // likewise turned down: "from the kids" tells where the song comes from, not what it is
      // about. This has to come before the prepositions are stripped, since "from" is not among
      // those and the phrase would otherwise be returned whole. Both checks are case-sensitive and
      // need the space: a request that is just "to" doesn't count, nor does "From the kids".
      if (request.endsWith(' to') || behind.startsWith('from ')) return '' // "something to cheer her up"
      // Takes off a single leading preposition, in either case: "about my dad" becomes "my dad",
      // and "To Anna" becomes "Anna". The \s+ after the group keeps words that merely begin with
      // the same letters, so "Tom" and "Forest" stay whole, and it swallows repeated spaces too.
      // Only one preposition goes, because the pattern is anchored and has no g flag. The "to"
      // here covers a request such as "song" with "to my mum" behind it; when the "to" is part of
      // the request itself, the check above has already returned.
      const subject = behind.replace(/^(?:for|about|on|to)\s+/iu, '')
      // Only the last word decides, because events is anchored to the end. "for my sister's party"
      // is stripped to "my sister's party" and gives '', while "my sister's party dress" is
      // returned as it stands. The word must be whole, so "shipshow" doesn't count as "show". A
      // plural counts only when it is formed by a plain s: "concerts" is turned down, but
      // "parties" and "speeches" pass as subjects. A mark after the word, as in "party!", also
      // keeps it from matching, so punctuation at the end changes the outcome. An empty subject
      // comes back empty.
      return events.test(subject) ? '' : subject
    },
  },
  frame: {
    relative: 'who, which',
    start:
      "hello there, hi there, hey there, hi everyone, hi team, howdy, yo, greetings, good day, g'day, ey up, ay up, respected sir, respected madam, dear team, dear all, grand, grand so, right so, right then, alright, so basically, basically, guess what, long story short, omg, ugh, argh, eek, yay, woohoo, whoop, welp, anyway, anyways, ngl, hmm ok, i want to say, i just want to say, i wanted to say, i just wanted to say, i'd like to say, i'm afraid, thinking about it, come to think of it, dear sir, dear madam, dear sir or madam, sir, madam, hi, hello, hey, hiya, dear, good morning, good evening, good afternoon, could you, can you, would you, will you, can u, could u, can we, could we, may we, can i, could i, may i, might we, would it be possible to, is it possible to, would it be ok to, do you think you could, do you mind, would you mind, i was wondering if, i wonder if, you could, you can, i would like you to, i'd like you to, i want you to, we'd like you to, well, ok, okay, ok so, okay so, so, um, umm, uh, uhm, er, erm, hm, hmm, hmmm, ah, oh, ohh, oh no, right, yeah, yes, yep, nah, now, btw, by the way, actually, maybe, perhaps, also, and, but, then, sorry, excuse me, look, listen, honestly, tbh, great, perfect, cool, nice, wow, one more thing, another thing, one thing, ps, two things, 2 things, to be honest",
    opinion:
      'i think, i feel, i guess, i suppose, we think, we feel, in my opinion, my wife says, my husband says, my sister says, my brother says, my mum says, my mom says, my dad says, my grandson says, my daughter says, my son says, my friend says, just, everyone says, they say, honestly, i have to say, the kids say, he says, she says',
    anywhere:
      "please, pls, plz, plss, pleease, kindly, lol, lmao, haha, hahaha, hehe, xd, xx, xxx, thanks so much, if possible, if you can, if that's ok, if that's okay, if that is ok, if it's not too much trouble, full stop, comma, exclamation mark, my dear",
    filler: 'somewhere, somehow, too, as well, in there, in it, in the song, in the lyrics',
    close:
      "thanks, thank you, thank you very much, thank you so much, many thanks, thanks a lot, thanks a million, thx, ty, cheers, ta, if you don't mind, would you, could you, can you, or something, or so, though, tho, much appreciated, thanks in advance, ok, okay, right, too, as well, instead",
    signature:
      'kind regards, best regards, regards, best wishes, yours, yours sincerely, sincerely, all the best, warm wishes, with love, lots of love, love from',
    talk: `${wishes.join()}, ^can we, ^can you, ^could you, ^could we, ^can i, ^could i, ^will you, ^would you, ^so can, wants a, wants something, much obliged, be grateful, deserves a, deserve a, ^need, ^needing, ^want, ^wanting, ^wanted, ^looking, ^hoping, ^fancy, ^give, ^gimme, ^gie, ^write, ^make, ^do a, ^do us, ^do me, ^help, ^suggest, ^kindly, ^compose, ^create, ^sing, ^put, ^use, ^include, ^mention, ^keep it, ^let's, ^something, ^anything, ^any chance, ^is there, ^theme is, i fancy, i was hoping, we were hoping, could do with, i'm looking, we're looking, i'm after, we're after, i was thinking, thinking of, not sure what, don't know what, no idea what, surprise me, surprise us, the vibe, vibes, suggest one, suggest a, i need a, we need a, ^nothing too, ^nothing soppy, ^nothing sad, ^nothing fancy, he'd hate that, she'd hate that, they'd hate that, he hates soppy, i would like to, we would like, we'd like, would like, give me, write me, write something, send him, send her, looking for, hoping for, i hope, without making, without getting, my english, for the group chat, something savage, in time for, can you, could you, the do is, the party is, the ceremony is, the wedding is on, the event is, it's on thursday, the funeral is on, deadline, i need it by, i need it, needed by, needs to, need something, we need, i don't want it, i don't want, don't want it, don't really know what, just that, don't make it, not too, that's it, that's the song, sooner would, something that, something with, something people, something i can, make it, it should, should be, can it be, could it be, i'd love, i would love, i'd like, i would like, have you any, any idea`,
    joint: 'and then, and also, and, but also, but, then, also, plus, so, or, just, only',
  },
  // what a wish can be about
  line: 'line, lines, sentence, sentences, row, lyric line',
  verse: 'verse, verses, stanza, stanzas, paragraph, section, part, strophe',
  chorus: 'chorus, choruses, hook, refrain, chorous, corus',
  bridge: 'bridge, middle eight, middle 8, bridge part',
  opening: 'intro, opening, opening line, beginning, start, first bit',
  ending: 'ending, outro, end, last bit, the very end, closing line, finish',
  title:
    'as a title, as the title, for a title, for the title, as title, title, titles, song title, name of the song, the song name, title of the song',
  word: 'word, words, phrase, expression',
  name: 'name, names, surname, nickname',
  whole:
    'whole thing, whole song, whole lot, entire song, entire thing, everything, all of it, all the words, all new words, all the lyrics, every line, all new',
  rest: 'the rest, everything else, all the others, all the rest, anything else, the other parts, the others',
  it: 'it, that, this, them, these, those, that one, this one, one',
  song: 'song, songs, lyrics, lyric, track, tune, poem, piece',
  rhyme: 'rhyme, rhymes, rhyming',
  idea: 'idea, ideas, plan, plans, option, options, version, versions, suggestion, suggestions, direction, concept',
  tempo: 'speed, tempo, pace, bpm, the beat',

  // what to do with it
  add: 'but with, this time with, and with, add, adds, include, mention, mentions, insert, put, put in, work in, squeeze in, fit in, slip in, throw in, bring in, get in, sneak in, weave in, also need, one more, an extra, extra, a further, along with, needs a, need a, give it a, give us a, plus a, feature',
  drop: "no, remove, delete, drop, cut, cut out, take out, take away, leave out, get rid of, lose, scrap, ditch, skip, bin, kill, erase, strike, out, gone, has to go, must go, needs to go, should go, can go, go away, without, no more, stop saying, stop using, stop mentioning, don't mention, never mention, minus, stay out, keep out, not allowed, not be in, not be in there, doesn't belong, do without, i don't want, we don't want, nobody wants",
  change:
    'change, changes, changed, replace, rewrite, redo, rework, fix, correct, edit, alter, adjust, improve, modify, update, tweak, swap out, switch, turn, exchange, have another go, another go, another try, another attempt, try again, do over, do that again, write again, do better, say it differently, put it differently, could be better, make it better, needs work, polish, revise, amend',
  other:
    'another, another one, a new one, a new, new, new one, a different one, a different, different, a fresh, fresh, something else, something better, something different, a better, better one, other, alternative, pick another, else',
  swap: 'swap, swap round, swap around, switch round, switch around, switch places, trade places, reverse, the other way round, the other way around, change places, flip',
  move: 'move, put first, goes first, come first, comes first, begin with, start with, kick off with, open with, end with, finish with, close with, put at the start, put last',
  repeat:
    'repeat, repeats, again, once more, one more time, twice, two times, double, sing again, do again, come back',
  keep: "keep, keeps, leave, leave alone, don't touch, don't change, stay, stays, stay the same, stays as it is, hands off, is fine, are fine, can stay, may stay, should stay, not the",
  undo: 'undo, revert, go back, put it back, put back, change it back, changed my mind, previous, previous version, previous one, the old version, the old one, old version, last version, the version before, better before, liked it before, preferred it before, it was better, was better, like before, like it was, as it was, how it was, take that back, take it back, restore, back to how it was, back to before, back please, ctrl z, ctrl-z, the earlier one, earlier version, the one before, what we had, what we had before',
  original:
    'first version, the original, original version, original one, very first version, very first one, first draft, original draft, version one, version 1, the first attempt, back to the start, back to the beginning, how it was at first, how it started, the first thing you wrote, first lyrics, original lyrics, start version',
  call: "call it, be called, call the song, name it, name the song, title it, titled, it's called, it should be called, it should be named, let's call it, should be called, can we call it, rename it, rename it to, rename the song",
  belongs:
    'has to be in it, has got to be in it, got to be in it, must be in it, must be in there, needs to be in it, needs to be in there, should be in it, should be in there, be in it, be in there, goes in, in there somewhere, in it somewhere, in there too, in it too, in somewhere, somewhere in there, needs a mention, deserves a mention, get a mention, gets a mention, should appear, should be mentioned, should come up, needs to come up, has to be mentioned, must be mentioned, worked in, should feature, has to feature, belongs in there, belongs in it, should get a line, needs a line, needs a verse, deserves a verse',
  named:
    "names are, name is, name's, names is, is called, are called, called, is named, spelled, spelt, spell it, spell her name, spell his name, goes by, known as, everyone calls her, everyone calls him, we call her, we call him, call her, call him, calls her, calls him, say her name, correct name is, right name is",
  forgot:
    "don't forget, do not forget, you forgot, remember to add, forgot, forgotten, forgot to say, forgot to mention, missed, you missed, left out, is missing, are missing, isn't in it, aren't in it, isn't in there, isn't mentioned, what about, where is, where's, there's no, nothing about, no mention of, doesn't mention",
  written:
    '^it says, ^it currently says, ^says, you wrote, you have written, you’ve written, you put, ^it reads',
  want: "make, make it, should, want, would like, i'd like, we'd like, i'd love, need, needs, let, let's, give it, go for, can we have, could we have, can i have, could i have, can it be, could it be, might there be, may we have, prefer, i'd rather, have it, do it, sing it, sung by, more like, in the style of, more of a, want it",
  seems:
    "is, it's, its, that's, thats, are, sounds, sound, feels, feel, seems, reads, comes across, looks, bit, a bit, a little, kind of, sort of, rather, quite, really, way, so, was, isn't, feels like, sounds like",
  only: 'only, just a, just the, just one, nothing else, nothing but, just, solely, on its own, by itself, no other',
  speakTo: `talk to him directly, talk to her directly, talk to them directly, talks to him, talks to her,
      speak to him directly, speak to her directly, speak directly to, talk directly to, speak straight to,
      talk straight to, sing it to him, sing it to her, address him, address her, address them, say you instead of,
      in the second person, second person, like a letter to, as a letter to, as if i were talking to,
      like i'm talking to, as if i'm talking to, like i’m speaking to, speak to them directly, address her directly,
      address him directly, sing to her directly, you instead of she, you instead of he, you not she, you not he,
      in second person, she to you, he to you`,
  view: 'point of view, perspective, pov, through the eyes of, through her eyes, through his eyes, from the view of, as if, as though, be the one singing, is the one singing, be the singer, be the narrator, tells the story, tell the story, tells it, tell it from, in the voice of, in her own words, in his own words, sings about himself, sings about herself, speaks to, written by',
  together: `we instead of i, we not i, we rather than i, our not my, our instead of my, i to we, in the we form`,
  translate:
    'in english, in german, in chinese, in mandarin, in arabic, into english, into german, into chinese, into arabic, translate',

  // words that join
  to: "to, into, with, for, by, should be, could be, can be, needs to be, should say, should read, should go, must be, ought to be, ought to say, can say, can it say, could say, could go, must say, has to be, to say, to read, say, says, read, goes, becomes, become, like this, ->, =>, →, =, to be, make that, make it say, it's, would be better as, as",
  about:
    'about, on the subject of, on how, telling how, that tells, that talks about, describing, of when, of how, where she, where he, where we, dedicated to, that says how, about how, talks about, tells about, sings about, that mentions, mentioning, refers to, to do with',
  instead: 'instead of, rather than, in place of, over the',
  not: "not, isn't, aren't, wasn't, never, ain't, not called, isn't called, doesn't, don't, didn't, won't, no longer, instead",
  except:
    'except, except for, apart from, but not, all but, anything but, everything but, other than, besides, any but, not that one, bar',
  after: 'after, below, under, following, behind',
  before: 'before, above, ahead of, in front of',
  front:
    'at the start, at the beginning, to the start, to the front, to the beginning, at the top, up front, to the top, at the very start, right at the start, upfront',
  end: 'at the end, to the end, at the very end, at the bottom, last of all, to finish, right at the end, as an ending, as the ending, to close',
  rather:
    "but, it's actually, actually, rather, the right one is, the correct one is, should have been",
  because:
    "because, since, as it's, as he, as she, as we, so that, so we, so i, so he, so she, so they, for the, it's for, its for, cos, coz, cause, otherwise, the thing is",

  more: 'more, a bit more, a little more, much more, some more, way more, extra, very, really, properly',
  less: "less, fewer, not so, not as, not too, a bit less, tone down, tone it down, cut down on, go easy on, stop being, don't make it, not that, not so much, don't be, don't want it, not be",
  too: 'too, too much, too many, far too, way too, much too, overly, a bit too, a little too, so much, so many, so very, over the top',
  enough: 'enough',

  good: "cry, cries, wow, just wow, chills, hits home, on point, right on, made my mum cry, good, great, love, love it, loved, like, like it, lovely, perfect, beautiful, wonderful, amazing, brilliant, awesome, fantastic, nice, cute, sweet, gorgeous, favourite, favorite, spot on, made me cry, made me laugh, made my day, everyone sang, everybody sang, we sang it, we played it, they loved it, he loved it, she loved it, cried, in tears, crying, well done, happy with it, happy with that, ace, superb, best, not bad, magic, goosebumps, exactly right, that's it",
  bad: "not so much, not as much, not what i wanted, not what i asked for, not what we wanted, not what i meant, not what i had in mind, not quite right, not quite it, not there yet, missing something, hard to sing, doesn't do him justice, doesn't do her justice, doesn't do it justice, doesn't do them justice, not right for, bad, awful, terrible, horrible, rubbish, crap, shit, weak, lame, meh, naff, silly, stupid, dumb, weird, odd, strange, ugly, clunky, awkward, clumsy, forced, wrong, off, doesn't work, does not work, isn't working, not working, don't like, do not like, didn't like, doesn't like, dislike, hate, hates, can't stand, not keen, not a fan, not great, not good, not very good, not nice, not right, isn't right, isn't really, isn't her, isn't him, isn't us, isn't me, not her, not him, not us, not me, isn't very her, isn't very him, doesn't sound like, nothing like, not feeling, just sort of, falls flat, fizzles, trails off, makes no sense, make no sense, don't get, don't understand, confusing, complicated, pretentious, generic, nonsense, so-so, could be better, cringe, cringy, embarrassing, pointless, disappointing, bugs me, annoys me, not convinced, not sure about, doesn't fit, does not fit, doesn't scan, doesn't flow, stumble, disaster, unsingable, cliche, clichéd",

  long: 'text, words too many, long, +longer, lengthy, +lengthen, extended, +extend, drags on, goes on, goes on forever, +another verse, +one more verse, +more verses, +an extra verse, +stretch it, minutes more',
  short:
    '+in half, +cut it in half, +halve it, +halve, +under two minutes, +under a minute, +under three minutes, +two minutes, +fewer words, +less text, +fewer verses, +half the length, +cut to the chase, short, +shorter, brief, +briefer, +shorten, +trim, +trim it, +cut it down, +cut in half, +half as long, +condense, +snappier, concise, +half a minute, +30 seconds, +thirty seconds, +a minute, +one minute, +tighten, +cut it short, abrupt, +boil it down',
  fast: 'fast, +faster, quick, +quicker, +speed up, +speed it up, upbeat, uptempo, up tempo, +pick up the pace, +more tempo, +more pace, rushed, hectic, +more pep, +get a move on, +speedier, danceable, +more energy',
  slow: "dragging, it's dragging, drags a bit, slow, +slower, +slow down, +slow it down, +slow it right down, sluggish, drags, plodding, +take it down, +less speed, +more slowly, slowly, downtempo",
  sad: 'sad, +sadder, gloomy, +gloomier, depressing, dark, +darker, melanchol*, heartbreaking, mournful, funeral, a funeral, miserable, bleak, down, +more melancholy, blue, grim, tearful, heavy, +heavier, morbid, wallowing, tragic',
  happy:
    'happy, +happier, cheerful, +cheerier, joyful, bright, +brighter, +brighten it, light, +lighter, +lighten it, +lighten up, uplifting, sunny, +sunnier, positive, jolly, +jollier, merry, celebratory, +more fun, fun, +cheer it up, +cheer up, +liven it up, festive',
  warm: 'emotion, more emotion, feeling, more feeling, soul, more soul, more love, warm, +warmer, cosy, cozy, +cosier, +cozier, heartfelt, from the heart, +more heart, personal, homely, kind, +kinder, affectionate, loving',
  cold: 'cold, +colder, chilly, distant, impersonal, stiff, formal, dry, clinical, robotic, sterile, wooden, businesslike, like a robot, detached',
  funny:
    'funny, +funnier, humorous, jokey, witty, silly fun, playful, cheeky, +cheekier, laugh, a laugh, joke, jokes, humour, humor, hilarious, comic, tongue in cheek, make them laugh, make people laugh',
  calm: '+tone it down, +toned down, +turn it down, calm, +calmer, quiet, +quieter, soft, +softer, gentle, +gentler, peaceful, soothing, relaxed, chilled, chill, mellow, +mellower, laid back, dreamy, delicate',
  wild: 'wild, +wilder, loud, +louder, noisy, energetic, powerful, punchy, +punchier, +more oomph, +more punch, rowdy, epic, bold, +bolder, strong, +stronger, big, +bigger, aggressive, angry, +angrier, anthemic, shouty, lively, +livelier, harsh, intense',
  tender:
    'tender, romantic, +more romantic, intimate, sweet, +sweeter, loving, sensual, +softer words',
  cheesy:
    'drama, less drama, cliché, clichés, cliche, cliches, pathos, cheesy, corny, soppy, sappy, kitsch, kitschy, sentimental, slushy, dramatic, over dramatic, melodramatic, sugary, tacky, schmaltzy, gushing, flowery, mushy, emotional, overdone, preachy, like a greeting card',
  hopeful: 'hopeful, optimistic, encouraging, +more hope, hope, comforting, reassuring',
  serious:
    'simple, +simpler, simple words, +simpler words, +plainer, plain words, everyday words, +less fancy, serious, +more serious, grown up, grown-up, dignified, respectful, solemn, adult, mature, deep, +deeper, profound',
  boring:
    'boring, dull, flat, bland, bored, tedious, lifeless, predictable, repetitive, monotonous, samey, plain, ordinary',

  man: "man, a man, male, male voice, male singer, a guy, guy, bloke, men, man's voice, baritone, tenor, deep voice, bass voice, boy, dude, my dad's voice",
  woman:
    "woman, a woman, female, female voice, female singer, women, girl, a girl, lady, woman's voice, soprano, alto, girl's voice",
  child:
    "child's voice, a child singing, a child, children singing, kids singing, children's choir, kids choir, kids' choir, kid's voice, children, kids, a kid",
  choir:
    'choir, chorus of people, everybody sings, everyone sings, all sing, all together, singalong, sing along, sing-along, group singing, crowd, gospel choir, everybody joins in, backing singers, backing vocals, harmonies, many voices',
  duet: 'duet, two voices, two people, two singers, both of us, take turns, taking turns, as a duo, duo, sing it together, sing together, he sings, she sings, one verse each, a verse each, call and response, answer each other, and me singing, alternate',
  bare: 'a cappella, acapella, a capella, unaccompanied, voices only, only voices, just voices, no instruments, without instruments, no music behind it',
  wordless:
    'instrumental, instrumentals, no vocals, without vocals, no singing, without singing, no voice, no voices, without a voice, without lyrics, no lyrics, music only, only music, just music, just the music, only the music, karaoke, backing track',
  whisper:
    'whisper, whispered, whispering, whispery, breathy, hum, hummed, humming, murmur, half spoken, spoken, under your breath',
  voice: 'voice, voices, singer, sung, sing, sings, vocals, vocal, singing',
  instrument:
    'guitar, guitars, acoustic guitar, electric guitar, acoustic guitars, bass guitar, bass, piano, keyboard, keys, drums, drum, percussion, strings, violin, violins, fiddle, cello, viola, double bass, ukulele, uke, banjo, mandolin, harp, flute, clarinet, oboe, recorder, trumpet, trumpets, trombone, tuba, french horn, horns, brass, brass band, saxophone, sax, harmonica, accordion, concertina, organ, synth, synths, synthesizer, synthesiser, bells, glockenspiel, xylophone, bagpipes, tambourine, shaker, cymbals, triangle, bongos, handclaps, clapping, claps, finger snaps, whistle, whistling, music box, sitar, oud, orchestra, steel drums, beat, beats, kazoo, harpsichord, lute, tin whistle, pan pipes',

  whose: 'my, his, her, our, their, your',
  age: 'his age, her age, their age, my age, the age, how old he is, how old she is, any age',
  kin: 'mother, mum, mom, mam, mummy, mommy, father, dad, daddy, papa, parents, sister, brother, sis, bro, grandma, grandmother, gran, granny, nan, nana, grandpa, grandfather, grandad, granddad, gramps, daughter, son, baby, wife, husband, girlfriend, boyfriend, partner, fiancé, fiancée, fiance, fiancee, aunt, auntie, aunty, uncle, cousin, niece, nephew, twins, stepdad, stepmum, stepmom, godmother, godfather, mother-in-law, father-in-law, sister-in-law, brother-in-law, grandson, granddaughter, grandchildren, kid, kids, children, neighbour, neighbor, neighbours, neighbors, boss, teacher, coach, captain, roommate, flatmate, dog, puppy, cat, kitten, horse, pony, hamster, rabbit, bunny, guinea pig, parrot, budgie, tortoise, turtle, goldfish, hen, chicken, greyhound',
  friend:
    'friend, friends, best friend, best friends, mate, mates, best mate, buddy, pal, colleague, coworker, co-worker',
  day: "monday, tuesday, wednesday, thursday, friday, saturday, sunday, january, february, march, april, june, july, august, september, october, november, december, spring, summer, autumn, winter, christmas, easter, new year, new year's eve, eid, ramadan, diwali, hanukkah, thanksgiving, halloween, today, tomorrow, yesterday, tonight",
  person:
    "he, she, they, we, i, he's, she's, they're, we're, i'm, he'll, she'll, they've, we've, i've, hes, shes, theyre, im, nobody, everyone, everybody",
  who: "who, who's, whose, whos, that always, that never",

  yes: 'yes, yep, yeah, yup, ok, okay, sure, fine, alright, all right, deal, agreed, sounds good, go on then, works for me, 👍, ❤️, great, perfect',
  thanks: 'thank you, thanks, thx, ty, cheers, much appreciated, bless you',
  now: "just write it, write it, write it now, write it already, write the lyrics, write the song, write the words, just write, just do it, go ahead, surprise me, surprise us, get going, skip the plans, do it now, start writing, let's go, let's hear it, show me the lyrics, go for it, get on with it, just start, crack on",
  any: "you choose, you decide, you pick, u pick, u choose, your choice, up to you, whatever, whatever you think, whichever, any, any of them, i don't mind, i don't care, don't care, don't mind, dont mind, dealer's choice, no preference, pick one, pick for me, choose for me, anything, i trust you, all good, all fine, all the same to me, either, no idea, i have no idea, i don't know, idk, not sure, you're the expert, decide for me, choose one",
  none: 'none, none of them, none of these, none of those, neither, not one of them, no good, nope, not any of them',
  others:
    'other ideas, others, any others, some others, more ideas, more options, other options, other suggestions, different ideas, new ideas, other titles, more titles, another idea, something else, something more, show me more, show me others, what else, anything else, have you any others, got any others, got more, try another idea, a different direction, something different, next ones, more please, more choices, alternatives',
  meant:
    'i meant, i mean, meant, wrong one, wrong button, wrong tap, misclick, misclicked, oops, i wanted, sorry wrong, changed my mind, on second thoughts, on second thought, actually, wait, hang on, no wait',
  nothing:
    "never mind, nevermind, forget it, forget that, leave it, it's fine, no need, don't bother, scratch that, ignore that, doesn't matter, does not matter, later, not now",
  sing: "sing it now, make the song, make the music, create the song, create the music, generate, generate it, generate the song, record it, produce it, is it ready, is the song ready, can i hear it, can we hear it, play it, let me hear it, finish it, finish the song, make the song now, when can i hear it, i want to hear it, i'm done, all done, finished",
  startOver:
    'try again, try it again, give it another go, have another go at it, another attempt, start over, start again, from scratch, rewrite it, rewrite everything, redo it, redo everything, begin again, all over again, completely different, totally different, a whole new version, new version, not it at all, start from zero, throw it away, bin it all',
  newSong:
    "write me a song, write a song, write me another, a song about, a song for, new song, another song, a different song, next song, make a song, make me a song, do a song, do me a song, i need a song, i want a song, i'd like a song, write me one, write another one, write one about, make one about",
  askSong:
    "how long is, how long will, how long does, long enough, how many minutes, what is it called, what's it called, what's the title, what is the title, what style is, what genre is, what's the tempo, how fast is it",
  askOther:
    'emoji, emojis, instructions, weather, what time is it, who are you, your name, are you human, are you real, are you a robot, are you an ai, are you a bot, president, capital of, the news, refund, password, how much is, how much does, how much do, tell me a joke, stock market, meaning of life, who sings this, who is singing, copyrighted, what is the, how old are you, who made you',
  hurt: "i am sad, i'm sad, i feel sad, i feel so sad, i am so sad, i'm so sad, feeling down, i feel down, i feel awful, i feel terrible, i feel lonely, i'm lonely, i'm exhausted, i'm so tired, i'm broken, i'm lost, i'm heartbroken, worst day, terrible day, horrible day, awful day, can't stop crying, i feel so stupid",
  ask: 'song, songs, closing number, opening number, big number, anthem, lullaby, rap, ballad, hymn, jingle, poem, ode, tune, shanty, banger, something about, anything about, something for, anything for, something to, summat about, summat for, one about, one for, write me a, write about, write for, song about, song for, song to, song abowt, something for, something about, make one about, one about, write one for, write one about, a lullaby, a rap, an anthem, a ballad, a poem, a hymn, a jingle, a birthday song, a wedding song, a club song, a goodbye song, a love song, tune for, number for, do a, create a, compose a',

  themes: {
    petGone: 'put to sleep, rainbow bridge, the vet',
    missing:
      "died, dead, passed away, passed last, passed peacefully, passed suddenly, grandpa passed, grandma passed, grandad passed, granddad passed, gran passed, nan passed, nana passed, granny passed, grandmother passed, grandfather passed, mum passed, mom passed, dad passed, mother passed, father passed, passed on, laid to rest, funeral, grave, without mum, without mom, without dad, without him, without her, without grandma, without grandpa, without gran, without nan, christmas without, year without, miss him, miss her, misses him, misses her, miss you, miss them, i miss my, lost my, lost his, lost her, late father, late mother, late husband, late wife, grief, grieving, in memory, heaven, rest in peace, memorial, cemetery, hospice, no longer with us, didn't make it, lost someone, lost somebody",
    apart:
      "ex, my ex, broke up, break up, breakup, breaking up, broke up with me, split up, dumped, left me, cheated, heartbroken, heartbreak, still love him, still love her, needs space, needs time, divorce, divorced, divorcing, separated, it's over between us",
    sorry:
      "sorry, apologise, apologize, apology, forgive, forgive me, my fault, i was wrong, said something awful, make it up to, haven't spoken, not spoken since, fell out with, fell out over, we fell out, had a row, had a fight, shouted at, regret, forgot her birthday, forgot his birthday, i let him down, i let her down",
    comfort:
      "cheer up, cheer him up, cheer her up, chemo, cancer, hospital, ill, sick, operation, surgery, diagnosed, failed, failed his, failed her, didn't get in, lost his job, lost her job, lost my job, made redundant, depressed, anxious, struggling, hard time, tough time, going through, miscarriage, bad day, terrible day, exhausted, burnt out, burned out, feel so stupid, rejected, be there for",
    lullaby:
      "lullaby, go to sleep, fall asleep, falls asleep, won't sleep, only sleeps, bedtime, goodnight song, cot, crib, sleepy",
    little:
      'newborn, was born, is born, baby boy, baby girl, our baby, new baby, days old, weeks old, expecting, pregnant, toddler, first steps, first tooth, tooth fell out, lost a tooth, tooth fairy, wobbly tooth, christening, baptism',
    wedding:
      'wedding, marrying, marries, getting married, get married, got married, gets married, bride, groom, engaged, engagement, best man, propose, proposing, proposal, maid of honour, bridesmaid, first dance, stag do, hen do, tie the knot, say yes',
    anniversary:
      'anniversary, years married, married for, years together, been married, been together for, golden wedding, silver wedding',
    graduation:
      'graduate, graduates, graduating, graduated, graduation, degree, passed her exams, passed his exams, passed my exams, passed her exam, passed his exam, diploma, phd, prom, leavers, leavers assembly, last assembly, school leavers, finished school, got into university, a levels, finals, nursing degree',
    retirement:
      'retire, retires, retired, retiring, retirement, pension, last day at work, hanging up his, hanging up her',
    leaving:
      'moving to, moves to, moving away, moves away, moving out, move to, moved to, emigrate, emigrating, leaving, leaves on, is leaving, is off to, farewell, goodbye, good bye, say goodbye, send off, send-off, new job, starts a new job, joined the navy, joined the army, going abroad, year abroad, for good, far away, last day, airport',
    thanks:
      'thank, thanks to, thank you to, thank you for, grateful, gratitude, thank my, say thank you, thanks for everything, appreciate, looked after, thank him, thank her, never got your name',
    team: 'team, club, football, netball, rugby, hockey, cricket, basketball, volleyball, bowls, swimming club, running club, choir, our band, squad, league, season, cup, match, matches, unbeaten, coach, champions, championship, quiz team, scouts',
    feast:
      "christmas, new year, new year's eve, eid, ramadan, diwali, hanukkah, easter, thanksgiving, halloween, street party, carnival, harvest festival, spring festival, midsummer, feast, village fete, advent",
    birthday:
      'birthday, bday, b-day, turns, turning, is turning, turned, is 30, is 40, is 50, is 60, is 70, is 80, is 90, his 30th, his 40th, his 50th, her 30th, her 40th, her 50th, 18th, 21st, 30th, 40th, 50th, 60th, 70th, 80th, 90th, years old today, 8 today, today he is, today she is',
    hometown:
      "home town, hometown, where i grew up, where i'm from, where im from, i come from, my village, my city, our town, our village, grew up in, born in, the street where, our street, my old street, neighbourhood, neighborhood",
    love: "love, in love, crush, girlfriend, boyfriend, my wife, my husband, fiancé, fiancee, valentine, valentine's, first date, kiss, kissed, darling, soulmate, like this girl, like this boy, theres this girl, there's this girl, there's this boy, there's a girl, there's a boy",
    pet: 'dog, dogs, puppy, cat, cats, kitten, rabbit, bunny, hamster, guinea pig, parrot, budgie, tortoise, turtle, goldfish, pony, horse, chicken, hen, greyhound, gerbil, rat, ferret, donkey',
    work: 'job, boss, office, work, works, working, shift, night shift, overtime, meeting, meetings, deadline, monday, mondays, colleague, colleagues, factory, quit, resign, commute, spreadsheet',
    brave:
      'exam, exams, test, afraid, courage, brave, marathon, start again, starting over, first day, new school, starting school, learn, learned, learnt, never gave up, give up, stage fright, dream, dreams, climb, driving test, recovery, sober, scared',
    night:
      "can't sleep, insomnia, midnight, awake, night bus, at night, lonely, 3am, 4am, 2am, city lights, neon",
    road: 'trip, road, drive, driving, train, trains, beach, sea, summer, holiday, holidays, vacation, ferry, tent, camping, travel, travelling, mountains, bike, cycling, motorbike, hiking, sailing, island, lighthouse, harbour, desert, van',
    party:
      'party, celebrate, celebrating, celebration, champion, won, jubilee, opening, cheers, concert, turns 100',
    friends:
      'friend, friends, best friend, mate, mates, flatmate, flatmates, roommate, roommates, school, classmates, gang, housemates',
    home: 'home, kitchen, mother, mum, mom, father, dad, grandma, grandmother, grandad, grandpa, gran, nan, family, childhood, soup, garden, recipe, parents, sister, brother, daughter, son, aunt, uncle',
  },

  self: "i am, i'm, im, my name is, we are, we're, it is from, it's from, we need a, average age",
  sheet:
    'i have sheet music, have the sheet music, have sheet music, got sheet music, i have the score, musicxml, i wrote the notes, i have the notes',

  numbers: {
    1: 'first, 1st, very first, opening, no 1, number one, number 1, #1',
    2: 'second, 2nd, no 2, number two, number 2, #2',
    3: 'third, 3rd, no 3, number three, number 3, #3',
    4: 'fourth, 4th, forth',
    5: 'fifth, 5th',
    6: 'sixth, 6th',
    7: 'seventh, 7th',
    8: 'eighth, 8th',
    0: 'middle, the middle one, in the middle',
    [-1]: 'last, final, very last, closing',
    [-2]: 'second to last, next to last, second last, penultimate, last but one',
  },
  counts: {
    1: 'one',
    2: 'two',
    3: 'three',
    4: 'four',
    5: 'five',
    6: 'six',
    7: 'seven',
    8: 'eight',
  },
}
