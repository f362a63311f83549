/** English texts about those who are close: loves, families, friends, babies, animals, and whoever deserves thanks. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

export const near = {
  love: {
    opening:
      'That’s the kind of love you notice in small things first, so the song will start small.',
    titles: ['Cold feet next to mine', 'Clover in a book', 'By the sleeve', 'Never a yacht'],
    stanzas: `verse
      I saw {who|you} across a puddle
      holding someone’s bike,
      and all of {place|the avenue} went quiet
      to see what that was like.
      verse
      I’ve hidden {time|a Sunday} in my pocket,
      I take it out to look,
      I’m keeping a train ticket near it
      like clover in a book.
      verse
      When {who|you} sang flat, the kettle answered,
      the cat got up to leave,
      and I said {time|evening}, stay a little,
      and caught it by the sleeve.
      verse
      We’ll never own {place|the coastline}, will we,
      we’ll never own a yacht,
      but look at our old table in the sunlight
      and tell me what we’ve not.
      chorus
      {title}, say it slow,
      say it with your mouth full of bread,
      say {hook|good morning}, there’s time to go,
      and we could stay here instead.
      chorus
      {title}, and the roof can leak,
      the bus can come or never come,
      I’ve had {hook|your laugh} inside my ear all week,
      it’s better than a drum.
      chorus
      {title}, one more time around,
      the band’s gone home, the floor’s still warm,
      you hold the quiet, I’ll hold the sound,
      we’ll both hold the umbrella in the storm.
      bridge
      Ask me again when we are eighty.
      I’ll say it louder, you’ll be deaf by then.
      bridge
      There are eight billion people on this planet
      and one of them has cold feet next to mine.`,
  },

  home: {
    opening: 'Some people are a whole house by themselves, and this song will leave the door open.',
    titles: ['Until it’s ready', 'Pencil on the doorframe', 'Toast and marmalade', 'Six again'],
    stanzas: `verse
      The radio knew {who|my mother} by footsteps,
      it cleared its throat and played,
      and all the way from {place|the kitchen}
      came toast and marmalade.
      verse
      We marked up {time|each winter} on the doorframe,
      a pencil line, a date,
      whoever came for gravy got some,
      and no one was too late.
      verse
      I learned from {who|my mother} how to whistle
      and how to mend a chair,
      and how to sit with {time|an evening} quietly
      and simply leave it there.
      verse
      A smell would come from {place|the garden}
      of woodsmoke down the lane,
      just show me that old pan for a minute
      and I am six again.
      chorus
      {title}, the table’s never full,
      pull up whatever you can find,
      there’s {hook|soup}, there’s socks, there’s someone else’s wool,
      and the dog gets what you leave behind.
      chorus
      {title}, and leave your shoes right there,
      the floor remembers every game,
      there’s {hook|a moon} on the wall, there’s flour in the air,
      and no one gets called by their right name.
      chorus
      {title}, it never left my hands,
      I stir the way I saw it done,
      a pinch, a hum, and then it stands,
      and there we are, all of us, in one.
      bridge
      The recipe says “until it’s ready”.
      That’s all it ever said.
      bridge
      I’ve had addresses, I’ve had postcodes.
      I’ve only had one home.`,
  },

  friends: {
    opening:
      'Everybody should have a friendship that deserves its own chorus, and yours just got one.',
    titles: ['Spinach', 'Someone’s cousin’s car', 'A sort of country', 'The last dumpling'],
    stanzas: `verse
      It all began when {who|you} said “Follow”
      and no one asked how far,
      we saw the whole of {place|the seafront} sideways
      from someone’s cousin’s car.
      verse
      We lived off cold pizza and opinions,
      we had them both for free,
      and {time|that August} was a sort of country
      with room for you and me.
      verse
      If {who|you} had been a kind of weather
      we’d all have gone outside,
      I’ve still got {time|that winter} in a photo
      with every mouth stretched wide.
      verse
      They closed the café next to {place|the market},
      they can’t close what we said,
      we argued over one last dumpling
      till both our ears went red.
      chorus
      {title}, ring me when it’s late,
      ring me when there’s nothing to say,
      I’ll bring {hook|the crisps}, I’ll bring the wrong date,
      I’ll bring you home by the longest way.
      chorus
      {title}, and we were never cool,
      we had {hook|one bike} and a borrowed shirt,
      but nobody’s braver than any old fool
      with a friend beside them in the dirt.
      chorus
      {title}, here’s to the ones who stay
      to stack the chairs and sweep the floor,
      who knew {hook|the jokes} and know you anyway,
      and never learned to knock at the door.
      bridge
      You told me the truth with spinach in your teeth.
      I told you the truth about the spinach.
      bridge
      Some people you meet.
      Some people you find you already know.`,
  },

  little: {
    opening: 'Someone that small, and already a whole song long.',
    titles: ['A woolly hat morning', 'Nobody would swap', 'On tiptoe', 'Pebble and feather'],
    stanzas: `verse
      The day that {who|you} first held my finger
      I didn’t breathe at all,
      and all of {place|the house} went by on tiptoe
      from ceiling down to hall.
      verse
      I’m saving a pebble and a feather
      for when your hands are big,
      and {time|this morning} put a woolly hat on
      and did a little jig.
      verse
      I hummed for {who|you} all the songs I know of,
      I ran clean out of words,
      so {time|the evening} made up one or two more
      and taught them to the birds.
      verse
      One day you’ll walk from here to {place|the window}
      without a hand to hold,
      I’ll put this blanket in a drawer somewhere
      and tell you when you’re old.
      chorus
      {title}, close your eyes,
      the moon has got the second shift,
      of feathers and things of any size
      you’re the lightest I’ve had to lift.
      chorus
      {title}, ten small toes,
      I’ve counted them, they’re all still here,
      one for {hook|the wind} and one for your nose
      and one for the freckle by your ear.
      chorus
      {title}, sleep, and I’ll keep guard
      from giants, geese and the tidal wave,
      the world has hills, but it isn’t hard,
      it’s full of people being brave.
      bridge
      You don’t know a single word yet.
      You’ve already changed what all of them mean.
      bridge
      Everyone’s tired.
      Nobody would swap.`,
  },

  pet: {
    opening:
      'Nobody could make that up, and nobody has to behave in this song, so there may be some mischief.',
    titles: ['The ham is gone', 'Ruler of the hallway', 'Hair on the sofa', 'My favourite chair'],
    stanzas: `verse
      The day that {who|the dog} came to live here
      the sofa changed its name,
      there’s hair from here to {place|the kitchen}
      and someone small to blame.
      verse
      I had a sandwich on the table,
      I turned around to sneeze,
      and {time|this morning} held its breath by someone
      who smelled a lot like cheese.
      verse
      I asked if {who|the cat} would pay some rent here,
      I got a yawn, a stare,
      so {time|the evening} curled up in a circle
      and took my favourite chair.
      verse
      The ruler of {place|the hallway} surveyed us,
      one ear up and one down,
      then marched my left slipper through the roses
      and halfway into town.
      chorus
      {title}, one sock on the floor,
      no witness, no reason, no regret,
      you’ve never once looked through a closing door
      like somebody I’d forget.
      chorus
      {title}, you’ve got no shame,
      you’ve got {hook|my dinner}, you’ve got my bed,
      you only come when it isn’t your name,
      and you sleep like a crown on my head.
      chorus
      {title}, who’s a good one, who?
      We’ve talked about {hook|the shoes}. We’re done,
      but nobody’s ever as happy as you
      that I’m back from a two-minute run.
      bridge
      You can’t read, you can’t cook, you can’t count.
      You know exactly when I need you.
      bridge
      If I could learn one word of your language
      it would be “stay”, and I’d say it politely.`,
  },

  lullaby: {
    opening: 'I’ll keep my voice down from here, and the song will take its shoes off.',
    titles: ['Practise being still', 'Beneath a wing', 'Pockets out', 'Softly, said the stairs'],
    stanzas: `verse
      The moon looked in on {who|you},
      it’s leaning on the sill,
      and all of {place|the garden}
      is practising being still.
      verse
      We hung {time|today} up neatly
      and turned its pockets out:
      a stone, a stick, a feather,
      and half a leftover shout.
      verse
      The stairs have promised {who|you}
      to creak some other day,
      and {time|tomorrow} has its socks off
      and both its knees away.
      verse
      The last bus yawned round {place|the corner}
      with no one left to ring,
      the birds have tucked their whistles
      away beneath a wing.
      chorus
      {title}, sleep, there’s nothing to mend,
      the night has it all well in hand,
      it’s rolling the road up from end to end
      and sweeping the stars like sand.
      chorus
      {title}, hush, put your feet away,
      the dark’s only day with its jumper on,
      there’s nothing it wants you to do or to say
      and you won’t even hear when it’s gone.
      chorus
      {title}, there’s a moon in the sink,
      a moon in the spoon and a moon in the cup,
      it takes one slow and silvery blink
      and sleeps till the kettle wakes up.
      bridge
      If you hear humming, that’s just me.
      If you don’t, that’s just sleep.
      bridge
      The ceiling has been a ceiling all day.
      Now it gets to be the sky.`,
  },

  thanks: {
    opening: 'People like that never ask for a song, and that’s why they should get one.',
    titles: ['Try it sideways', 'A bench with your name', 'Before it broke', 'Brass, quite small'],
    stanzas: `verse
      Nobody noticed {who|you} fixing
      the thing before it broke,
      and {time|today} stood up to make a speech, and
      forgot it, and then spoke.
      verse
      There ought to be a bench in {place|the garden},
      your name in brass, quite small,
      so somebody could eat a sandwich
      and thank you for it all.
      verse
      I still hear {who|you} say “Try it sideways”,
      I do, and in it goes,
      and {time|that winter} learned it, too, and tells it
      to everyone it knows.
      verse
      They’ve heard of you in half of {place|the village},
      I can’t keep quiet long,
      I start with “There was this one morning”
      and finish with a song.
      chorus
      {title}, thank you, that’s all,
      it sounds like a sneeze and it lasts like a laugh,
      it’s two little words, and they’re terribly small
      for a thing that’s as tall as a giraffe.
      chorus
      {title}, thank you for the lift,
      for the soup, for the stitch, for the very long loan,
      you never once wrapped it or called it a gift,
      and I never once did it alone.
      chorus
      {title}, thank you out loud,
      with spoons on the pans and a hat in the air,
      you’d rather be somewhere behind the crowd,
      so we’ve come, and we’re singing it there.
      bridge
      You said it was nothing.
      I’ve seen nothing. It’s smaller.
      bridge
      I’d give it all back if I could.
      You’d only lend it to me again.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
