/** English texts that fit every theme. */
import type { CommonTexts } from '../texts'

/**
 * Holds the English wording as plain data, sorted by the job that a text does in a song; nothing
 * is computed here. Closings and mentions begin with a lower-case "and", because they carry on a
 * sentence that is already under way. In the four-line texts the second and fourth lines rhyme, as
 * in "twice" and "nice", so a placeholder must stay inside a line or end one that needs no rhyme.
 * The text after a bar has to suit its own sentence: "let {who|me} get", but "If {who|I} could".
 * `{about}` and the placeholders in titles carry no such text, so they need a word from the idea.
 */
export const common: CommonTexts = {
  moods: {
    sad: [
      ['I kept my coat on the whole evening.', 'I thought that if I sat down, I’d cry.'],
      ['Some doors you close so gently', 'that nobody hears you go.'],
    ],
    happy: [
      ['The sun came in without knocking.', 'We gave it a chair.'],
      ['Somebody opened the curtains.', 'Even the dust looked pleased.'],
    ],
    warm: [
      ['Somebody left the oven door open,', 'and we all stood closer than we had to.'],
      ['Take the scarf, it’s warm already.', 'I’ve been wearing it for you.'],
    ],
    funny: [
      ['This bit was going to be profound.', 'Then I found half a biscuit.'],
      ['There should be a very high note here.', 'Let’s all just look up.'],
    ],
    calm: [
      ['Nothing has to happen now.', 'The spoon can lie where it lies.'],
      ['Let the minute be a minute long.', 'It usually is.'],
    ],
    wild: [
      ['Take the lid off, take the door off,', 'let the whole street hear it in the wrong key!'],
      ['I’m going to sing this bit to the hills.', 'The hills have had it coming.'],
    ],
    tender: [
      ['I’ll say it very quietly,', 'the way snow does a street.'],
      ['I moved your cup in from the edge.', 'You didn’t see. That’s fine.'],
    ],
    hopeful: [
      ['I’ve planted something. I’ve forgotten what.', 'We’ll both find out.'],
      ['I’ve left one page without a word.', 'You never know.'],
    ],
    serious: [
      ['I’m not joking now, you’ll notice.', 'I’ve put down the spoon.'],
      ['There are things you only say once.', 'I’m saying this one twice.'],
    ],
  },
  closings: {
    light: [
      ['and I wouldn’t change a thing,', 'not for the world.'],
      ['and if that isn’t worth a verse,', 'I don’t know what is.'],
      ['and somebody ought to put that on a plate', 'and hang it in the hall.'],
      ['and it’s all true, you can ask the neighbours,', 'they’ll tell you the same, but longer.'],
      ['and that’s the whole of the evidence,', 'I rest my case on a cushion.'],
    ],
    heavy: [
      ['and some of it I can say out loud,', 'and some of it I hum.'],
      ['and I go round that, like a stair that creaks,', 'and then I tread on it.'],
      ['and that’s the part that wakes me up,', 'so I get up and sing it.'],
      ['and I’ve folded that up very small,', 'and the drawer still won’t shut.'],
    ],
  },
  subjects: {
    light: [
      [
        'Now let me sing of {about},',
        'I’ve told it more than twice,',
        'it gets a little longer every time',
        'and every time it’s nice.',
      ],
      [
        'There’s one more thing to sing of: {about},',
        'it never made the news,',
        'but I would trade the moon for it',
        'and half my Sunday shoes.',
      ],
      [
        'And don’t let me leave out {about},',
        'I wrote it on my hand,',
        'the washing-up has taken half,',
        'the rest of it will stand.',
      ],
      [
        'If someone ever paints {about},',
        'I’d like it six feet wide,',
        'I’d hang it where the coats go now',
        'and leave the coats outside.',
      ],
    ],
    heavy: [
      [
        'I still remember {about},',
        'I keep it like a light,',
        'I take it out when evenings get too long',
        'and then they are all right.',
      ],
      [
        'I always end up at {about},',
        'I’ve worn a little track,',
        'it starts at almost anywhere',
        'and doesn’t quite lead back.',
      ],
      [
        'I can’t quite put down {about},',
        'it weighs about a plum,',
        'I hold it while the kettle boils',
        'and let the evening come.',
      ],
    ],
  },
  views: [
    [
      'Now let {who|me} get a word in edgeways,',
      'I was there, after all,',
      'you’ve got most of it right, I’d say, and',
      'you’ve made me nice and tall.',
    ],
    [
      'Hand {who|me} the song for half a minute,',
      'I’ll give it back, I will,',
      'I only want to say I heard you,',
      'and that I’m listening still.',
    ],
    [
      'If {who|I} could have a verse, it’s this one,',
      'I’ve waited at the side,',
      'I’d say: it’s true, it’s nearly all true,',
      'and one part I’ll let slide.',
    ],
  ],
  letters: [
    [
      'Listen, {who|you}, I’m done with talking round it,',
      'I’ll say it to your face:',
      'the best of what I sing, I know you found it',
      'and put it back in place.',
    ],
  ],
  mentions: ['and right in the middle of it: {about}', 'and there it is again: {about}'],
  pronouns: {
    I: /\b(?:I|me|my|mine|myself)\b/,
    you: /\b(?:you|your|yours)\b/i,
  },
  company: [
    'And there is room for {more|one more} beside us,',
    'pull up another chair,',
    'and there is room for {more|the others} also,',
    'and room for room to spare.',
  ],
  endings: [
    ['There.', 'Now it’s been sung.'],
    ['And that’s the end of the tape.', 'The rest is humming.'],
    ['If you need me,', 'I’m in the second verse.'],
    ['I’d go on,', 'but the kettle’s started.'],
  ],
  // Each begins with "I", so that it fits both after a full stop and after a comma.
  lines: [
    'I left the hall light on for this',
    'I can hear it from the stairs',
    'I kept the window open',
    'I wrote it on the back of my hand',
    'I put the kettle on and waited',
    'I know it by the sound of the door',
    'I had to put my teacup down',
    'I still have the button from that coat',
    'I’ve got it in a jam jar somewhere',
    'I told it to the garden gate',
    'I walked the long way round for it',
    'I counted every step, then lost count',
    'I could draw it with my eyes shut',
    'I saved the corner piece for last',
    'I looked up, and the birds had noticed',
    'I hummed it all the way back home',
  ],
  titles: [
    'What {who} said',
    'One for {who}',
    'As told to {who}',
    'Postcards from {place}',
    'All the way to {place}',
    'The long way round {place}',
    'Somewhere near {place}',
    'Half past {time}',
    'Ask me about {time}',
    'All of {time}',
  ],
}
