/*
 * Checks that `patchCreator` renames one user on the records `mapSong` made, keeping the picture
 * and other users' names, and that `findCreator` gives undefined for a user without songs.
 */
import { expect, it } from 'vitest'
import { mapSong } from './songMapper'
import { findCreator, patchCreator } from './songRecords'

it('changes a creator’s name on their own songs only', () => {
  const [own, other] = [7, 8].map((id) =>
    mapSong({ id, user_id: id, user: { id, nickname: `User ${id}`, avatar: 'a.png' } }),
  )
  patchCreator(7, { nickname: 'Noor' })
  expect(own!.creator).toMatchObject({ id: 7, nickname: 'Noor', avatar: 'a.png' })
  expect(other!.creator).toMatchObject({ nickname: 'User 8' })
  expect([7, 9].map((id) => findCreator(id)?.nickname)).toEqual(['Noor', undefined])
})
