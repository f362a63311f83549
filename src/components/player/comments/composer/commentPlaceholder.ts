/** Texts for the empty field. Each opening of the comments shows one at random. */
import type { PlainMessageKey } from '@/locales/translate'

/**
 * `as const` keeps each key as a literal type, so the compiler can check them against
 * `PlainMessageKey` where one is returned. Keys can be added or removed without touching the
 * function below, as it uses the list's length.
 */
const keys = [
  'ui.comment_placeholder_system.who_do_you_think_of_when',
  'ui.comment_placeholder_system.leave_your_music_story',
  'ui.comment_placeholder_system.do_you_understand_this_lyrics',
  'ui.comment_placeholder_system.is_there_a_sentence_that_stuck',
  'ui.comment_placeholder_system.record_the_heartbeat_at_this_moment',
  'ui.comment_placeholder_system.tell_me_about_you_and_this',
  'ui.comment_placeholder_system.put_your_mood_into_the_song',
  'ui.comment_placeholder_system.the_prelude_sounds_and_memories_appear',
  'ui.comment_placeholder_system.is_this_song_written_about_you',
  'ui.comment_placeholder_system.i_ll_give_you_half_of',
  'ui.comment_placeholder_system.who_do_you_want_to_give',
  'ui.comment_placeholder_system.fall_in_love_with_a_group',
  'ui.comment_placeholder_system.i_am_listening_to_all_your',
  'ui.comment_placeholder_system.it_sounds_great_i_can_t',
  'ui.comment_placeholder_system.with_this_rhythm_i_can_t',
  'ui.comment_placeholder_system.when_a_treasure_is_discovered_a',
  'ui.comment_placeholder_system.this_song_is_my_mood_today',
  'ui.comment_placeholder_system.nice_to_meet_you_here',
  'ui.comment_placeholder_system.music_makes_life_better',
  'ui.comment_placeholder_system.call_this_song',
  'ui.comment_placeholder_system.is_anyone_also_looping_the_single',
  'ui.comment_placeholder_system.at_this_moment_where_are_you',
  'ui.comment_placeholder_system.catch_you_listening_to_the_song',
  'ui.comment_placeholder_system.this_sounds_so_good',
] as const

/**
 * `Math.random()` stays below 1, so the index never reaches the length: with 24 keys, 0.5 gives
 * index 12 and 0.999 gives 23, the last. The result is a key that still has to be translated. Each
 * call draws anew and can repeat a key, so a caller that wants a steady text must keep the result.
 */
export const pickCommentPlaceholder = (): PlainMessageKey =>
  keys[Math.floor(Math.random() * keys.length)]!
