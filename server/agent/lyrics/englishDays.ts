/** English stanzas about parties, work, nights and courage. See `book.ts` for how they are written. */
export const englishDays = {
  party: `verse
    We hid, and {who|you} walked in whistling
    and didn’t see at all,
    and then the whole of {place|the staircase} heard us,
    balloons against the wall.
    verse
    They’ll talk about {thing|the trifle} for decades,
    the stories will get worse,
    and {time|tonight} got a ribbon round its middle
    and rhymed in every verse.
    verse
    Somebody handed {who|you} the microphone
    and no one got it back,
    so here’s to {time|tonight} and all its candles,
    two straight, one bent, one black.
    verse
    We’ve strung the lights from here to {place|the chimney},
    the fuse went twice, who cares,
    we’re passing {thing|the olives} hand to hand now
    and dancing on the stairs.
    chorus
    {title}, everybody up,
    the chairs can have a little rest,
    there’s {hook|cake}, and there’s bubbles in a coffee cup,
    and glitter on my one good vest.
    chorus
    {title}, and make it a loud one,
    sing {hook|it all} with the windows wide,
    you’ve been a small one, you’ve been a proud one,
    now have the whole street on your side.
    chorus
    {title}, blow, and make a wish,
    and don’t you dare to say it out,
    there’s {hook|one more song}, there’s one more dish,
    and that’s what being here’s about.
    bridge
    You’re no older than the song we’re singing,
    and we only made it up just now.
    bridge
    Tomorrow there’ll be plates to wash.
    Tomorrow’s very far from here.`,

  work: `verse
    The clock across from {place|the office}
    was always five to nine,
    I’d look at {who|my neighbour} through a coffee
    and say that I was fine.
    verse
    I gave them {time|my Mondays} in a folder,
    I gave them half my sleep,
    they gave me {thing|a lanyard} and a handshake,
    they said it’s mine to keep.
    verse
    I rang up {who|my mother} from the stairwell,
    I said it all in one,
    and {time|that morning} took its tie off slowly
    and stood there in the sun.
    verse
    Now half of {place|the building} wants to know it,
    how anybody dares,
    I’m carrying {thing|a cactus} in a cardboard box
    and whistling down the stairs.
    chorus
    {title}, put it in the minutes:
    there’s {hook|a bird}, and the sky is blue,
    I’ve got an hour with nothing in it
    and I’ve got nothing else to do.
    chorus
    {title}, let the telephone ring,
    let {hook|the letters} pile up to the brim,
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

  night: `verse
    The last tram out of {place|the city}
    took one man and a rose,
    I waved it on for {who|you}, slowly,
    as far as waving goes.
    verse
    I’ve counted {thing|the streetlights} twice over,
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
    for me, {thing|a fox}, and a paper bag dancing
    with nowhere much to go.
    chorus
    {title}, hush, the town’s asleep,
    I’ve got {hook|the sky} all to myself,
    there are some hours you don’t have to keep,
    you can put them back on the shelf.
    chorus
    {title}, and I’m wide awake
    with a head like a train full of bees,
    but there’s {hook|bread} on its way, and the day’s going to break
    like an egg in a pan, with ease.
    chorus
    {title}, one by one they’re gone,
    the bars, {hook|the buses} and the rest,
    I leave a little lamp turned on
    for anybody else who’s dressed.
    bridge
    Nobody tells you the dark has a smell.
    It’s oranges, and warm machines.
    bridge
    If you’re awake too,
    tap on the wall, I’ll tap back.`,

  brave: `verse
    I fell in front of {who|the neighbours},
    I bowed and took a seat,
    then somewhere out by {place|the bus stop}
    I noticed I had feet.
    verse
    I’ve written {time|tomorrow} on my trainers,
    one letter for each toe,
    and {thing|the mountain} looked a good deal smaller
    the moment I said go.
    verse
    A voice like {who|my teacher} said “Slower”,
    a voice like mine said “Now”,
    and {time|this morning} held the door wide open
    and made a little bow.
    verse
    They’ll hear my knees from here to {place|the harbour},
    they’re playing castanets,
    but I’ve shaken hands with {thing|the problem}
    and nobody’s fainted yet.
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
}
