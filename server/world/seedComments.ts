/** Hundreds of comments below one song of the demo account, and ids for all comments. */
import { between, pick, randomFrom } from '../random'
import { remarks, replies } from '../seed/remarks'
import type { Comment, Song, User } from './types'

/**
 * Writes a long, repeatable talk below one song and gives comments their final ids. `longTalk`
 * draws texts, people and times from one generator seeded with the song's id, so an extra draw
 * shifts all that follow. Its comments carry negative ids until `numbered` replaces them.
 * `numbered` needs the whole set at once, as it also points replies to their parents' new ids.
 */
const FIRST_COMMENT_ID = 40_000
/** The number of comments, including replies. */
const LONG_TALK = 640
const MOST_ANSWERS = 60
/** A comment of the greatest length allowed. */
const wholeStory = 'I played it on the night train, then on the platform, then once more. '
  .repeat(8)
  .slice(0, 500)
  .trim()
const signs = [
  '🔥🔥🔥',
  '👨‍👩‍👧‍👦 ❤️',
  '😭',
  'هذه الأغنية تشبه صوت جدّتي وهي تغنّي في المطبخ 🌙',
  wholeStory,
]

export function longTalk(song: Song, everybody: User[], now: number): Comment[] {
  const random = randomFrom(`talk ${song.id}`)
  const comments: Comment[] = []
  function write(text: string, after: number, facts: Partial<Comment> = {}): Comment {
    const comment: Comment = {
      id: -1 - comments.length, // replaced by `numbered`
      songId: song.id,
      userId: pick(random, everybody).id,
      text,
      createdAt: after + random() * (now - after),
      isPinned: false,
      likedBy: new Set(),
      otherLikes: Math.floor(random() * random() * 400),
      ...facts,
    }
    comments.push(comment)
    return comment
  }
  while (comments.length < LONG_TALK) {
    const texts = random() < 0.2 ? signs : remarks
    const top = write(pick(random, texts), song.createdAt)
    const wanted = random() < 0.2 ? Math.floor(between(random, 1, MOST_ANSWERS) * random()) : 0
    let last = top
    // Capped so that the talk ends at exactly 640: with 630 written and 20 wanted, ten replies
    // follow.
    for (let left = Math.min(wanted, LONG_TALK - comments.length); left > 0; left--) {
      const repliedUserId = random() < 0.5 ? last.userId : top.userId
      // Starts from the previous comment's time, so a thread stays in order, and hangs on `top`,
      // so replies are one level deep.
      last = write(pick(random, replies), last.createdAt, { parentId: top.id, repliedUserId })
    }
  }
  return comments
}

/** Gives later comments larger ids, as on every server. */
export function numbered(comments: Comment[]): Comment[] {
  const inTime = comments.toSorted((a, b) => a.createdAt - b.createdAt)
  // Built before any id changes. The old ids must be unique, or two comments would end up with the
  // same number.
  const ids = new Map(inTime.map(({ id }, place) => [id, FIRST_COMMENT_ID + place]))
  for (const comment of inTime) {
    comment.id = ids.get(comment.id)!
    comment.parentId &&= ids.get(comment.parentId)
  }
  return inTime
}
