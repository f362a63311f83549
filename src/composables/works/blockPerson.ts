import { unwrap } from '@/services/base/unwrap'
import { dropSongsBy } from '@/services/songRecords'
import { userService } from '@/services/userService'

/** Blocks a person, whose songs then are neither shown nor played. */
export async function blockPerson(userId: number): Promise<void> {
  unwrap(await userService.blockUser(userId))
  dropSongsBy(userId)
}
