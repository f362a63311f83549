/** English stanzas about leaving, travelling, separation and loss. See `book.ts` for how they are written. */
export const englishAway = {
  leaving: `verse
    I folded shirts with {who|you} till midnight,
    we hummed to keep the pace,
    and someone said {place|the harbour} softly,
    and light went up one face.
    verse
    We wrote {time|the day} on every cupboard
    in chalk, so it would show,
    you wrapped {thing|the teapot} in a jumper
    and tied it with a bow.
    verse
    The neighbours gave {who|you} a sandwich,
    a map, a paper crown,
    and {time|tomorrow} waited by the bus stop
    with all its windows down.
    verse
    They say the light of {place|the harbour} travels
    for miles before it lands,
    we’ll know it when it finds {thing|a postcard}
    still warm between our hands.
    chorus
    {title}, and leave the door ajar,
    I’ll learn {hook|the tram}, I’ll learn the tune,
    it’s only two good songs by car
    from your side to my side of the moon.
    chorus
    {title}, go on and take the sun,
    take {hook|the plums}, there’s some to spare,
    the road’s a string, and I’ve got one
    end of it here, you’ve got one there.
    chorus
    {title}, wave till the corner turns,
    then turn around and wave once more,
    there’s {hook|soup}, there’s a stove, there’s a lamp that burns
    and your own bad paint on the kitchen door.
    bridge
    And if the map runs out one evening,
    hum, and I’ll hum back.
    bridge
    I counted all the miles between us,
    laughed, and put the kettle on.`,

  road: `verse
    The map was upside down when {who|you} read it,
    so that’s the way we went,
    we sang to {place|the ocean} through the windscreen
    with half the bumper bent.
    verse
    We gave {thing|the melon} the front seat,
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
    and all I’d packed was {thing|a toothbrush},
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

  apart: `verse
    I thought I’d seen {who|you} this morning,
    it was a stranger’s coat,
    I crossed one half of {place|the city} backwards
    with your name in my throat.
    verse
    You left {thing|a toothbrush} and an apple,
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
    I gave {thing|your records} to a neighbour
    and knocked again next day.
    chorus
    {title}, that’s how it goes,
    the tap still drips, the kettle sings,
    I’ve put {hook|mint} on a list for spring, who knows,
    you’d be surprised what winter brings.
    chorus
    {title}, I’m nearly fine,
    I thought of {hook|you} just twice today,
    the bed’s a field, and all of it is mine,
    and half of it is in the way.
    chorus
    {title}, keep the good guitar,
    keep {hook|the books}, I’ll keep the key it’s in,
    I hope they’re kind there, where you are,
    I’m learning where the days begin.
    bridge
    I wrote you something long and clever.
    The paper made a better boat.
    bridge
    One day I’ll pass your street and only
    think of what to cook.`,

  missing: `verse
    I still save news for {who|you} on Sundays,
    the small things, what I ate,
    and the wind that comes from {place|the garden}
    still doesn’t shut the gate.
    verse
    I came across {thing|your glasses}
    and had to find a seat,
    and {time|the winter} came and sat beside me
    and warmed my hands and feet.
    verse
    The songs that {who|you} got wrong are right now,
    that’s how we sing them here,
    and {time|October} came with muddy boots on
    and asked for you this year.
    verse
    The road that runs to {place|the river}
    still bends the way you said,
    I look after {thing|your tomatoes}, badly,
    and talk to you instead.
    chorus
    {title}, I’m doing alright,
    I do {hook|your laugh}, I do your walk,
    you left on every single light
    inside the way I talk.
    chorus
    {title}, stay as long as you like,
    there’s {hook|tea}, there’s the step, there’s time,
    I’ll tell you who married and who fell off a bike,
    you hum, and I’ll find the rhyme.
    chorus
    {title}, and the tune goes on
    in people who can’t hold a note,
    there’s {hook|snow}, there’s a hum when the cold comes along,
    I’ve still got your mints in my coat.
    bridge
    They say that it gets smaller.
    It doesn’t. You build a bigger house around it.
    bridge
    I asked the sky a question.
    It sent a blackbird, which is what you’d have said.`,
}
