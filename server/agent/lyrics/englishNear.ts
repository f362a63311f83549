/** English stanzas about love, home, friends, babies and pets. See `book.ts` for how they are written. */
export const englishNear = {
  love: `verse
    I saw {who|you} across a puddle
    holding someone’s bike,
    and all of {place|the avenue} went quiet
    to see what that was like.
    verse
    I’ve hidden {time|a Sunday} in my pocket,
    I take it out to look,
    I’m keeping {thing|a train ticket} near it
    like clover in a book.
    verse
    When {who|you} sang flat, the kettle answered,
    the cat got up to leave,
    and I said {time|evening}, stay a little,
    and caught it by the sleeve.
    verse
    We’ll never own {place|the coastline}, darling,
    we’ll never own a yacht,
    but look at {thing|this table} in the sunlight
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
    you hold {hook|the quiet}, I’ll hold the sound,
    we’ll both hold the umbrella in the storm.
    bridge
    Ask me again when we are eighty.
    I’ll say it louder, you’ll be deaf by then.
    bridge
    There are eight billion people on this planet
    and one of them has cold feet next to mine.`,

  home: `verse
    The radio knew {who|my mother} by footsteps,
    it cleared its throat and played,
    and all the way from {place|the kitchen}
    came toast and marmalade.
    verse
    We marked up {time|each winter} on the doorframe,
    a pencil line, a date,
    whoever came for {thing|the gravy} got some,
    and no one was too late.
    verse
    I learned from {who|my mother} how to whistle
    and how to mend a chair,
    and how to sit with {time|an evening} quietly
    and simply leave it there.
    verse
    A smell would come from {place|the garden}
    of woodsmoke down the lane,
    just show me {thing|that saucepan} for a minute
    and I am six again.
    chorus
    {title}, the table’s never full,
    pull up whatever you can find,
    there’s {hook|soup}, there’s socks, there’s someone else’s wool,
    and the dog gets what you leave behind.
    chorus
    {title}, and take your shoes off, love,
    the floor remembers every game,
    there’s {hook|a moon} on the wall and a paper star above,
    and no one gets called by their right name.
    chorus
    {title}, it never left my hands,
    I stir the way I saw it done,
    a pinch, {hook|a hum}, a thing that nobody plans,
    and there we are, all of us, in one.
    bridge
    The recipe says “until it’s ready”.
    That’s all it ever said.
    bridge
    I’ve had addresses, I’ve had postcodes.
    I’ve only had one home.`,

  friends: `verse
    It all began when {who|you} said “Follow”
    and no one asked how far,
    we saw the whole of {place|the seafront} sideways
    from someone’s cousin’s car.
    verse
    We lived off {thing|cold pizza} and opinions,
    we had them both for free,
    and {time|that August} was a sort of country
    with room for you and me.
    verse
    If {who|you} had been a kind of weather
    we’d all have gone outside,
    I’ve still got {time|that winter} in a photo
    with every mouth stretched wide.
    verse
    They closed the bar across from {place|the market},
    they can’t close what we said,
    we argued over {thing|the last dumpling}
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

  little: `verse
    The day that {who|you} first held my finger
    I didn’t breathe at all,
    and all of {place|the house} went by on tiptoe
    from ceiling down to hall.
    verse
    I’m saving {thing|a pebble} and a feather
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
    I’ll put {thing|this blanket} in a drawer somewhere
    and tell you when you’re old.
    chorus
    {title}, close your eyes,
    the moon has got the second shift,
    of {hook|feathers} and things of any size
    you’re the lightest I’ve had to lift.
    chorus
    {title}, ten small toes,
    I’ve counted them, they’re all still here,
    one for {hook|the wind} and one for your nose
    and one for the freckle by your ear.
    chorus
    {title}, sleep, and I’ll keep guard
    from giants, geese and tidal waves,
    the world has {hook|hills}, but it isn’t hard,
    it’s full of people being brave.
    bridge
    You don’t know a single word yet.
    You’ve already changed what all of them mean.
    bridge
    Everyone’s tired.
    Nobody would swap.`,

  pet: `verse
    The day that {who|the dog} came to live here
    the sofa changed its name,
    there’s hair from here to {place|the kitchen}
    and someone small to blame.
    verse
    I had {thing|a sandwich} on the table,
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
    then marched {thing|my left slipper} through the roses
    and halfway into town.
    chorus
    {title}, four feet on the floor,
    one wet nose, {hook|one sock}, no regret,
    you’ve never once looked through a closing door
    like somebody I’d forget.
    chorus
    {title}, you’ve got no shame,
    you’ve got {hook|my dinner}, you’ve got my bed,
    you only come when it isn’t your name,
    and you sleep like a crown on my head.
    chorus
    {title}, who’s a good one, who?
    We’ve talked about {hook|the ham}. Move on,
    but nobody’s ever as happy as you
    that I’m back from the end of the lawn.
    bridge
    You can’t read, you can’t cook, you can’t count.
    You know exactly when I need you.
    bridge
    If I could learn one word of your language
    it would be “stay”, and I’d say it politely.`,
}
