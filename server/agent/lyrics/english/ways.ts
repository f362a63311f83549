/** English texts about journeys, work and its end, nights, courage, teams and home towns. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

/**
 * Holds song texts keyed by theme, each with a spoken-style opening line, four candidate titles
 * and one template string of stanzas. Inside that string a bare line reading verse, chorus or
 * bridge starts each stanza, so a lyric line must not consist of such a word alone. Slots such as
 * {who|you} pair a kind with wording that fits the line, and each chorus begins with {title}
 * before a comma, so a title must read well there. Indentation after the first line is part of the
 * string. The satisfies clause checks keys and shape while keeping the inferred type, and Partial
 * lets themes be absent.
 */
export const ways = {
  road: {
    opening: 'I’ve already rolled the window down, because this one wants to move.',
    titles: ['Missing the turn', 'Half the bumper bent', 'Unpaid bills', 'The melon in front'],
    stanzas: `verse
      The map was upside down when {who|you} read it,
      so that’s the way we went,
      we sang to {place|the ocean} through the windscreen
      with half the bumper bent.
      verse
      We gave the melon the front seat,
      the rest of us sat tight,
      and {time|the summer} hung an arm out the window
      and waved at every light.
      verse
      The signal died, and {who|you} got funny,
      the hills went rolling by,
      I swear that {time|July} stopped to listen
      and leaned down from the sky.
      verse
      You hear {place|the water} first, then see it,
      a coin between two hills,
      and all I’d packed was one old toothbrush,
      a hat, and unpaid bills.
      chorus
      {title}, windows all the way down,
      one hand flying in the breeze,
      there’s a rumour of {hook|peaches} in the very next town
      and sand where there used to be keys.
      chorus
      {title}, we’re not lost, we’re late,
      and nobody’s waiting but the sea,
      with {hook|the gulls} for company, it can wait
      for salt-haired people like you and me.
      chorus
      {title}, take the smaller road,
      the one with grass along its spine,
      we’ll carry it all, it’s a featherweight load,
      {hook|a song}, and the end of your sandwich, and mine.
      bridge
      We never took the picture.
      We were in it at the time.
      bridge
      Every place I ever loved
      I found by missing the turn.`,
  },

  work: {
    opening:
      'I can hear the clock on that wall, and I can hear somebody getting up from the chair.',
    titles: ['The world had lunch', 'Five to nine', 'A cactus in a box', 'Tie off, sun on'],
    stanzas: `verse
      The clock across from {place|the office}
      was always five to nine,
      I’d look at {who|my neighbour} through a coffee
      and say that I was fine.
      verse
      I gave them {time|my Mondays} in a folder,
      I gave them half my sleep,
      they gave me a lanyard and a handshake,
      they said it’s mine to keep.
      verse
      I rang up {who|my mother} from the stairwell,
      I said it all in one,
      and {time|that morning} took its tie off slowly
      and stood there in the sun.
      verse
      Now half of {place|the building} wants to know it,
      how anybody dares,
      I’m carrying my cactus in a box now
      and whistling on the stairs.
      chorus
      {title}, put this in the book:
      there’s {hook|a bird}, and the sky is blue,
      I’ve got an hour to sit and look
      and I’ve got nothing else to do.
      chorus
      {title}, let the telephone ring,
      let the letters pile up to the brim,
      I used to know how to whistle and sing,
      I used to know how to swim.
      chorus
      {title}, slower than before,
      one foot, and then the other one,
      there’s {hook|grass}, and no one’s keeping score
      and no one’s timing how you run.
      bridge
      The world did not end.
      It had lunch.
      bridge
      I asked my hands what they’d been meaning to do.
      They said: bread. A garden. Nothing. You.`,
  },

  retirement: {
    opening: 'All those early mornings, and now one of them gets a song instead of an alarm.',
    titles: ['A good strong lock', 'Parsley in the mug', 'September can knock', 'Toast and jam'],
    stanzas: `verse
      They gave {who|you} a clock on the last day,
      of all the things, a clock,
      it’s living in the shed with {time|Monday}
      behind a good strong lock.
      verse
      Your mug has moved across to {place|the window},
      there’s parsley in it now,
      it leans towards the morning meeting
      and takes a little bow.
      verse
      They’ll still ring {who|you} about the boiler,
      it only minds one voice,
      and {time|this summer} has no plans whatever,
      and that will be by choice.
      verse
      The biggest meeting round {place|the garden}
      is you and toast and jam,
      the only item is the weather
      and “Look how late I am”.
      chorus
      {title}, let the alarm clock sleep,
      it’s rung all the things that it had to ring,
      there’s {hook|toast}, and the grass is ankle-deep,
      and Tuesday’s a beautiful thing.
      chorus
      {title}, hand in the keys,
      the last day’s as short as the first one was long,
      you can work in your slippers, get mud on your knees,
      and be wonderfully, usefully wrong.
      chorus
      {title}, what will you do?
      Well, first there’s the window, and then there’s the chair,
      on Wednesday the window, for something new,
      and on Thursday you might not be there.
      bridge
      The card had everybody’s name on it.
      You read it out like a register. All here.
      bridge
      You’ve got nothing on until September.
      September’s been told to knock.`,
  },

  night: {
    opening: 'There’s a quiet in that which only the small hours have, so I’ll leave it some room.',
    titles: ['Lights green for show', 'Tap on the wall', 'Second midnight', 'Warm machines'],
    stanzas: `verse
      The last tram out of {place|the city}
      took one man and a rose,
      I waved it on for {who|you}, slowly,
      as far as waving goes.
      verse
      I’ve counted the streetlights twice over,
      the fridge has hummed along,
      and {time|tomorrow} leaned against the window
      and asked me for a song.
      verse
      There’s one lit window, maybe {who|a baker},
      or someone’s midnight bread,
      and {time|the morning} is a rumour, nothing
      that anybody’s said.
      verse
      The whole of {place|the high street} was dreaming,
      the lights went green for show,
      for me, a fox, and a paper bag dancing
      with nowhere much to go.
      chorus
      {title}, hush, the town’s asleep,
      I’ve got the sky all to myself,
      there are some hours you don’t have to keep,
      you can put them back on the shelf.
      chorus
      {title}, and I’m wide awake
      with a head like a train full of bees,
      but there’s bread on its way, and the day’s going to break
      like an egg in a pan, with ease.
      chorus
      {title}, one by one they’re gone,
      the bars, the buses and the rest,
      I leave a little lamp turned on
      for anybody else who’s dressed.
      bridge
      Nobody tells you the dark has a smell.
      It’s oranges, and warm machines.
      bridge
      If you’re awake too,
      tap on the wall, I’ll tap back.`,
  },

  brave: {
    opening: 'It takes some nerve to do that, and a little more to sing about it.',
    titles: ['Castanet knees', 'One letter for each toe', 'I had feet', 'Pleased to meet you'],
    stanzas: `verse
      I fell in front of {who|the neighbours},
      I bowed and took a seat,
      then somewhere out by {place|the bus stop}
      I noticed I had feet.
      verse
      I’ve written {time|tomorrow} on my trainers,
      one letter for each toe,
      and the mountain looked a good deal smaller
      the moment I said go.
      verse
      A voice like {who|my teacher} said “Slower”,
      a voice like mine said “Now”,
      and {time|this morning} held the door wide open
      and made a little bow.
      verse
      They’ll hear my knees from here to {place|the harbour},
      they’re playing castanets,
      I told the problem “Pleased to meet you”,
      and I have no regrets.
      chorus
      {title}, one more time from the top,
      there’s {hook|a floor}, there’s me, and there’s this:
      you learn to fly by learning to drop
      and laughing when you miss.
      chorus
      {title}, look at me go,
      past {hook|the gate}, to the left, and a bit too loud,
      nobody tells you the thing that they know:
      it’s only a sky, it’s only a cloud.
      chorus
      {title}, watch me, I’ll be small,
      a dot, a flicker, then a spark,
      there’s {hook|a ladder}, there’s you, and you don’t need it all,
      just one good match in the dark.
      bridge
      Here’s what I know about falling:
      the ground’s been very nice about it.
      bridge
      My hands are shaking.
      Good. They’re awake.`,
  },

  team: {
    opening:
      'Any team can sing when it wins, so let’s write one that works on the way home as well.',
    titles: ['One too many on the bus', 'More snacks', 'We had a think', 'The one with the map'],
    stanzas: `verse
      You’ll hear {who|this lot} before you see us,
      we know one song, it’s loud,
      and {time|Saturday} has brought a saucepan
      and calls itself a crowd.
      verse
      We’ve lost in sun, we’ve lost near {place|the river},
      we’ve lost by two, by ten,
      we had a think, we had a sandwich,
      and off we went again.
      verse
      When {who|one of us} fell, then we all fell,
      it looked like it was planned,
      and {time|Saturday} jumped up to cheer us
      and landed on the band.
      verse
      There’s one of us who brings the oranges,
      and one who brings the map,
      one’s always lost around {place|the entrance},
      and one just likes to clap.
      chorus
      {title}, win it or lose,
      we go home in the same three cars,
      with {hook|cake} in the back and with mud on our shoes,
      and we sing like we’re all of us stars.
      chorus
      {title}, nobody quits,
      not the short one, the late one, the one with the cough,
      we are tape, we are string, we are odds, we are bits,
      and the whole thing has never come off.
      chorus
      {title}, again from the start,
      left foot, wrong foot, everyone spin,
      it’s nine parts noise and it’s one part art,
      and one day by accident we’ll win.
      bridge
      The other side had better shoes.
      We had more snacks.
      bridge
      Somebody counted us on the bus.
      One too many. We kept them.`,
  },

  hometown: {
    opening: 'A place like that gets into the way you talk, so it may as well get into a song.',
    titles: ['An hour ago', 'The last bit slow', 'Both its shoes untied', 'A baker’s van'],
    stanzas: `verse
      I got off one stop after {place|the station}
      to walk the last bit slow,
      and {who|someone} waved as if I’d only
      popped out an hour ago.
      verse
      The chip shop knows who’s getting married,
      it knows before the bride,
      and {time|Saturday} sits there on the railing
      with both its shoes untied.
      verse
      The bus will wait if {who|someone} whistles,
      the driver knows your gran,
      and {time|winter} comes in through the market
      inside a baker’s van.
      verse
      They shut the pool, they shut the music shop,
      they’ve opened something grey,
      but kids still race around {place|the fountain}
      and fall the same old way.
      chorus
      {title}, it isn’t much,
      a wall and a bus stop, a chip shop, a hill,
      but the kerbs know the shape of my feet by touch,
      and I think that the pigeons do, still.
      chorus
      {title}, I could walk it asleep,
      left at the dog, at the smell of bread right,
      there’s {hook|a lane}, there’s a wall that was far too steep,
      and it comes to my knees tonight.
      chorus
      {title}, everyone leaves,
      and everyone’s back by the end of the year,
      with somebody’s accent rolled up in their sleeves,
      and it’s gone by the time they get here.
      bridge
      I gave a stranger directions today.
      All of them by things that aren’t there any more.
      bridge
      It’s not on the way to anything.
      It’s what the way was from.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
