/** English texts about farewells, losses, quarrels and hard days. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

export const partings = {
  leaving: {
    opening:
      'One person packs and the other one holds the tape, and this song stands in the doorway between them.',
    titles: [
      'Hum, and I’ll hum back',
      'A map, a paper crown',
      'Chalk on the cupboard',
      'Ring when you get there',
    ],
    stanzas: `verse
      We heard it from {who|you} on the staircase,
      two bags, one boot untied,
      and someone said {place|the harbour} softly,
      and nobody replied.
      verse
      We wrote {time|the day} on every cupboard
      in chalk, so it would show,
      you wrapped your teacup in a jumper
      and tied it with a bow.
      verse
      Somebody gave {who|you} a sandwich,
      a map, a paper crown,
      and {time|tomorrow} waited by the bus stop
      with all its windows down.
      verse
      They say the light of {place|the harbour} travels
      for miles before it lands,
      we’ll know it when it finds a postcard
      still warm between our hands.
      chorus
      {title}, and leave the door ajar,
      I’ll learn the tram, I’ll learn the tune,
      it’s only two good songs by car
      from your side to my side of the moon.
      chorus
      {title}, go on and take the sun,
      take the plums, there’s some to spare,
      the road’s a string, and I’ve got one
      end of it here, you’ve got one there.
      chorus
      {title}, wave till the corner turns,
      then turn around and wave once more,
      there’s soup, there’s a chair, there’s a lamp that burns
      and your own bad drawing on the door.
      bridge
      And if the map runs out one evening,
      hum, and I’ll hum back.
      bridge
      I counted all the miles between us,
      laughed, and put the kettle on.`,
  },

  missing: {
    opening: 'I’m sorry, and I’m glad you told me; we’ll write it so that it keeps them company.',
    titles: ['A bigger house', 'Blackbird', 'News for Sunday', 'Muddy boots'],
    stanzas: `verse
      I still save news for {who|you} on Sundays,
      the small things, what I ate,
      and the wind that comes from {place|the garden}
      still doesn’t shut the gate.
      verse
      I came across your winter mittens
      and had to find a seat,
      and {time|the evening} came and sat beside me
      and warmed my hands and feet.
      verse
      The songs that {who|you} got wrong are right now,
      that’s how we sing them here,
      and {time|October} came with muddy boots on
      and asked for you this year.
      verse
      The road that runs to {place|the river}
      still bends the way you said,
      I water all your plants, but badly,
      and talk to you instead.
      chorus
      {title}, I’m doing alright,
      I do your laugh, I do your walk,
      you left on every single light
      inside the way I talk.
      chorus
      {title}, stay as long as you like,
      there’s tea, there’s the step, there’s time,
      I’ll tell you who married and who fell off a bike,
      you hum, and I’ll find the rhyme.
      chorus
      {title}, and the tune goes on
      in people who can’t hold a note,
      you’d laugh at us, half of the words are gone,
      I’ve still got your mints in my coat.
      bridge
      They say that it gets smaller.
      It doesn’t. You build a bigger house around it.
      bridge
      I asked the sky a question.
      It sent a blackbird, which is what you’d have said.`,
  },

  petGone: {
    opening:
      'I’m sorry; an animal like that leaves a big quiet behind, and we’ll give it some room.',
    titles: ['A square of empty sun', 'I’m just slow', 'Five more minutes', 'Scratch at the door'],
    stanzas: `verse
      I stepped round {who|you} this morning,
      there wasn’t anyone,
      and right across {place|the kitchen}
      a square of empty sun.
      verse
      I washed your bowl and dried it
      and couldn’t think where to,
      and {time|the evening} scratched the door once
      and looked around for you.
      verse
      At five, when {who|you} got hungry,
      the whole house used to know,
      I still get up, I’m coming,
      I’m coming. I’m just slow.
      verse
      The lady down by {place|the corner}
      came over to her gate,
      she never knew my name, just yours,
      we stood there until eight.
      chorus
      {title}, the sofa’s too wide,
      I sweep, and there’s nothing to sweep,
      I open the door, and it’s only outside,
      and the whole of the carpet’s asleep.
      chorus
      {title}, you were good,
      you were dreadful, you ate the post,
      you heard every word, and you understood
      the ones about dinner the most.
      chorus
      {title}, you taught me to sit
      in the one warm patch on the floor,
      I’ve stayed there all morning. I’m learning it.
      I keep one eye on the door.
      bridge
      I said “Five more minutes” every morning.
      You knew what five minutes were worth.
      bridge
      The vacuum cleaner has nobody to fight.
      It stays in the cupboard out of respect.`,
  },

  apart: {
    opening:
      'That’s a hard thing to put into words, and you just did; the song can carry some of it for you.',
    titles: ['The better boat', 'Half the bed', 'A stranger’s coat', 'The apple first'],
    stanzas: `verse
      I thought I’d seen {who|you} this morning,
      it was a stranger’s coat,
      I crossed one half of {place|the city} backwards
      with your name in my throat.
      verse
      You left a toothbrush and an apple,
      I ate the apple first,
      it’s {time|the evenings} that I can’t get rid of,
      the dishes aren’t the worst.
      verse
      The chair that {who|you} liked was wobbly,
      I fixed it by myself,
      and {time|September} went into a shoebox
      up on the highest shelf.
      verse
      They’ve changed the lights around {place|the station},
      I hardly lose my way,
      I gave your keys back to a neighbour
      and knocked again next day.
      chorus
      {title}, that’s how it goes,
      one message, and the kettle sings,
      I’ve put mint on a list for spring, who knows,
      you’d be surprised what winter brings.
      chorus
      {title}, I’m nearly fine,
      I looked at my phone just twice today,
      the bed’s a field, and all of it is mine,
      and half of it is in the way.
      chorus
      {title}, keep the good guitar,
      and keep the key you had it in,
      I’ve read your text from near and far,
      it’s where the quiet days begin.
      bridge
      I wrote you something long and clever.
      The paper made a better boat.
      bridge
      One day I’ll pass your street and only
      think of what to cook.`,
  },

  sorry: {
    opening:
      'Sorry is a small word with a long walk to the door, so the song can go part of the way.',
    titles: ['The pie did nothing wrong', 'X for what I did', 'A chair for it', 'If and but'],
    stanzas: `verse
      I’ve rung the bell for {who|you} and run twice,
      the third time I stayed put,
      and {time|the whole week} stood there right behind me
      and trod upon my foot.
      verse
      I’ve marked it on the map: {place|the kitchen},
      an X for what I did,
      there’s no gold there, there’s just the sentence
      I should have said, and hid.
      verse
      I wrote to {who|you}, I wrote it badly,
      I crossed out “if” and “but”,
      and {time|yesterday} sat on the suitcase
      and would not let it shut.
      verse
      I’ve brought a pie. The pie’s not guilty,
      the pie did nothing wrong,
      I carried it from {place|the corner},
      it’s cold, it took so long.
      chorus
      {title}, I’m sorry, full stop,
      no “sorry you felt”, no “sorry, but you”,
      I’ve turned it all over from bottom to top,
      and it’s mine, and I’m sorry, it’s true.
      chorus
      {title}, I got it wrong,
      I’m sorry in every room of the house,
      I’m sorry in whispers, I’m sorry in song,
      I’m one very large, sorry mouse.
      chorus
      {title}, you don’t have to smile,
      you don’t have to open the door,
      I’m sorry, I’ll stay on the step for a while,
      and I won’t do the speech any more.
      bridge
      I can’t take it back.
      I asked. They only take shoes.
      bridge
      You can be cross with me as long as you like.
      I’ll bring a chair for it.`,
  },

  comfort: {
    opening: 'That’s a rotten thing to carry, and a song can at least hold one of the handles.',
    titles: ['What boats are for', 'No fun with you', 'One sock on', 'I’ve come to do the plates'],
    stanzas: `verse
      I haven’t come to cheer {who|you} up,
      I’ve come to do the plates,
      and {time|tomorrow} can sit in the hallway,
      it’s good for it. It waits.
      verse
      We’ll make a boat of all the blankets,
      you needn’t hold an oar,
      we’ll float as far as {place|the window},
      and that’s what boats are for.
      verse
      They’ll send {who|you} cards with little sayings
      and sunsets on the front,
      and {time|Sunday} comes around with soup, and
      says hello with a grunt.
      verse
      Some days the staircase is a mountain,
      the socks are far away,
      you got one on. I saw you do it.
      That’s plenty for today.
      chorus
      {title}, you don’t have to be brave,
      you can be a coat on the back of a chair,
      there’s nothing to win, there is no one to save,
      and I’m only a coat over there.
      chorus
      {title}, cry if you must,
      cry on the phone, on the cat, on the bread,
      I’ve got pockets of tissues and biscuits and dust,
      and I’ll sit on the end of the bed.
      chorus
      {title}, it hurts, and it’s true,
      I haven’t a trick and I haven’t a cure,
      I’ve got an umbrella too little for two,
      and you’re having the dry half, for sure.
      bridge
      It won’t be fixed by a song.
      It can be sat next to by one.
      bridge
      You’re allowed to be no fun at all.
      I’ll be no fun with you.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
