/** English texts about days that are celebrated. */
import type { Theme } from '../../types'
import type { ThemeTexts } from '../texts'

export const days = {
  birthday: {
    opening: 'Somebody got a whole year older and hardly spilled a drop, so that wants singing.',
    titles: [
      'It suits you, by the way',
      'One candle lying down',
      'The answer is cake',
      'Hair combed for today',
    ],
    stanzas: `verse
      We practised it for {who|you} in whispers,
      it still came out all wrong,
      and {time|today} came early with its hair combed
      to hear us do the song.
      verse
      There’s icing all the way to {place|the hallway},
      the knife has gone astray,
      you’ve never been this old before, and
      it suits you, by the way.
      verse
      They asked {who|you} the usual question:
      so how does it feel, then?
      and {time|today} said “Cake”, and that’s the answer
      until they ask again.
      verse
      The paper hat has reached {place|the garden},
      the wind would like a turn,
      some candles stand, and one lies down a bit,
      and all of them still burn.
      chorus
      {title}, blow, and make a wish,
      and don’t you dare to say it out,
      there’s {hook|one more song}, there’s one more dish,
      and that’s what being here’s about.
      chorus
      {title}, one more ring on the tree,
      one more line on the kitchen wall,
      you’re exactly as old as you ought to be,
      and the cake doesn’t mind it at all.
      chorus
      {title}, many happy returns,
      we’ve sung it flat, we’ve sung it twice,
      there’s a finger of frosting that no one earns
      and everybody gets a slice.
      bridge
      You’re no older than the song we’re singing,
      and we only made it up just now.
      bridge
      Somewhere in the middle we lost the tune.
      You were laughing. We left it there.`,
  },

  wedding: {
    opening: 'Two people saying yes out loud, that’s already half a chorus.',
    titles: [
      'A boot behind the taxi',
      'Petals at the weather',
      'Two stood still',
      'The shoes are off',
    ],
    stanzas: `verse
      When {who|you} got to the bit with “I do”,
      the organ lost its place,
      and {time|today} threw petals at the weather
      and got some in its face.
      verse
      They tied a boot behind the taxi,
      it hopped the whole way down,
      you’d hear it out beyond {place|the river},
      through every street in town.
      verse
      Somebody’s speech had {who|you} in it,
      a goat, a broken heel,
      and {time|the evening} laughed so hard it had to
      sit down beside its meal.
      verse
      They’ll hang a photo of {place|the garden},
      with everybody blurred,
      but two stood still, because they’d stopped there
      to hear a single word.
      chorus
      {title}, two people, one key,
      two toothbrushes, one cold floor,
      there were a million ways it could be,
      and this one came through the door.
      chorus
      {title}, everyone dance,
      the uncles, {hook|the aunts}, and the folding chairs,
      it’s half good sense and it’s half pure chance
      and somebody waltzing a cake down the stairs.
      chorus
      {title}, for better, for worse,
      for richer, for rain on the tent,
      for somebody humming the second verse
      long after the taxis went.
      bridge
      The rings cost less than the shoes.
      The shoes are already off.
      bridge
      I had a speech. It was very good.
      Then the music started.`,
  },

  anniversary: {
    opening: 'After that many breakfasts together, two people have a tune of their own already.',
    titles: [
      'One coat for two',
      'Jam on the map',
      'The answer was the bins',
      'It was always breakfast',
    ],
    stanzas: `verse
      They asked {who|you} what the secret was once,
      the answer was “the bins”,
      and {time|today} put on its wedding jacket
      and held it shut with pins.
      verse
      It rained so hard around {place|the seaside}
      they shared one coat for two,
      and ever since there’s been a question
      of who leaned first on who.
      verse
      The way that {who|you} hummed with the kettle,
      it drove the whole house mad,
      and {time|one Sunday}, when the kettle broke, well,
      the quiet was that bad.
      verse
      They still can’t find their way round {place|the city},
      they still won’t ask a soul,
      they’ve got one map with jam on both sides
      and folded round a hole.
      chorus
      {title}, another year,
      one says a word, and the other one’s laughed,
      there’s {hook|toast}, there’s the radio, somebody near,
      and a window that lets in the draught.
      chorus
      {title}, paper, tin and pearl,
      they name the years like a hardware store,
      but give the two of them one more whirl
      and nobody counts any more.
      chorus
      {title}, same side of the bed,
      same song in the car, same wrong words,
      same “mind the step” that always gets said,
      same crumbs on the sill for the birds.
      bridge
      It wasn’t always easy.
      It was always breakfast.
      bridge
      Ask which of the two is the tidy one.
      Both will point.`,
  },

  graduation: {
    opening: 'Somebody passed the lot of it, so the song may throw its hat as well.',
    titles: ['Due back by four', 'Draw a little horse', 'Eight good reasons', 'Borrowed light'],
    stanzas: `verse
      The gown they gave to {who|you} was rented,
      it’s due back in by four,
      and {time|today} forgot its own last question
      and walked straight through the door.
      verse
      We learned it all around {place|the library}
      on crisps and borrowed light,
      the last exam asked eight good reasons,
      and three of ours were right.
      verse
      I saw what {who|you} wrote on a napkin
      the night before it all:
      “If stuck, then draw a little horse there.”
      It’s hanging in the hall.
      verse
      They’ll give our seats in {place|the back row}
      to someone small and new,
      who’ll find our names below the table,
      and chewing gum there, too.
      chorus
      {title}, throw the hat up high,
      somebody’s bound to catch the thing,
      we passed the exam, and we don’t know why,
      and there’s {hook|cake}, and the telephones ring.
      chorus
      {title}, they called out your name,
      they said it wrong, and we cheered it right,
      you tripped on the gown, and you bowed all the same,
      and you slept in the thing all night.
      chorus
      {title}, out of the gate,
      with a stamp on the paper and ink on the chin,
      we were early for once, we were terribly late,
      and somehow it all got handed in.
      bridge
      I can’t remember the date of the battle.
      I can remember who lent me the pen.
      bridge
      There’s no bell tomorrow.
      I’ll have to get hungry by myself.`,
  },

  party: {
    opening: 'Then somebody has to turn the lights off and light the candles.',
    titles: [
      'Two straight, one bent',
      'The fuse went twice',
      'The coat that danced',
      'Ribbon round tonight',
    ],
    stanzas: `verse
      We hid, and {who|you} walked in whistling
      and didn’t see at all,
      and then the whole of {place|the staircase} heard us,
      balloons against the wall.
      verse
      They’ll talk about the trifle for decades,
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
      we’re passing olives hand to hand now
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
      {title}, don’t go home yet,
      there’s {hook|one more song}, there’s an aunt on the drums,
      there’s a tie on the lamp and a one-string duet,
      and the neighbours can have all the crumbs.
      bridge
      Tomorrow there’ll be plates to wash.
      Tomorrow’s very far from here.
      bridge
      Somebody’s coat is dancing by itself.
      We’ve agreed to let it.`,
  },

  feast: {
    opening: 'I can smell that from here, so let’s find the tune before it’s all eaten.',
    titles: ['Three doors and some boxes', 'One bulb won’t play', 'Forty pairs of feet', 'Bedtime'],
    stanzas: `verse
      Whatever {who|you} put in that big pot,
      the whole street followed it,
      and {time|tonight} wore shoes it couldn’t walk in
      and asked us where to sit.
      verse
      The table starts inside {place|the kitchen}
      and ends out in the street,
      it’s three doors laid across some boxes
      and forty pairs of feet.
      verse
      They told the kids and {who|an uncle} “Bedtime”,
      we found them by the cake,
      and {time|tomorrow} stood outside and wondered
      who’d still be there, awake.
      verse
      The lights were strung as far as {place|the corner},
      one bulb won’t play along,
      so every time it’s dark, we hum there,
      and that became the song.
      chorus
      {title}, pull up a crate,
      there’s {hook|rice}, there are stories, there’s somebody’s hat,
      it’s never too crowded, it’s never too late,
      and you’re taking some home, and that’s that.
      chorus
      {title}, the lamps are all lit,
      the old ones are dancing, the small ones can’t stop,
      there’s a step that goes sideways, you’ll get used to it,
      and there’s sugar from bottom to top.
      chorus
      {title}, one for us here,
      and one for the chair by the wall,
      we’ll tell the same story we told them last year,
      and we won’t have improved it at all.
      bridge
      Nobody knows who started it.
      That’s how you know it’s old.
      bridge
      There’s a dish that nobody likes.
      It has to be there.`,
  },
} satisfies Partial<Record<Theme, ThemeTexts>>
