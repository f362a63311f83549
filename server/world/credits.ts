/**
 * Credits. While the server runs, balances change through this file only: every credit lies in a batch, and each change
 * is recorded.
 */
import { Refusal } from '../answers'
import { between, randomFrom } from '../random'
import type { User } from './types'
import { type Text, texts } from '../texts'

const DAY = 86_400_000

/**
 * `initial` stays as granted while `balance` falls with spending and rises again with refunds. A
 * batch without `expiresAt` has no end and is spent last.
 */
export interface CreditBatch {
  id: number
  source: string
  text: Text
  initial: number
  balance: number
  grantedAt: number
  expiresAt?: number
}

export interface CreditEntry {
  id: number
  action: string
  text: Text
  credit: number
  at: number
}

interface Ledger {
  batches: CreditBatch[]
  /** Newest first. */
  entries: CreditEntry[]
  /**
   * One counter numbers both batches and entries, so an id is unique across the two lists.
   */
  nextId: number
}

/**
 * Remembers how much came from which batch, so that a refund returns the credits to the same
 * batches, with their original expiry.
 */
export interface CreditCharge {
  user: User
  taken: { batch: CreditBatch; amount: number }[]
  action: string
  text: Text
  isRefunded: boolean
}

const systemGift = texts('System gift', '系统赠送', 'Geschenk von QOVA', 'هدية من QOVA')
export const dailyTasks = texts('Daily tasks', '每日任务', 'Tägliche Aufgaben', 'المهام اليومية')
export const musicGeneration = texts(
  'Music generation',
  '音乐创作',
  'Musik erzeugt',
  'إنشاء موسيقى',
)
export const creditPack = texts('Credit pack', '积分包', 'Credit-Paket', 'حزمة أرصدة')
export const membershipText = texts(
  '{0} membership',
  '{0}会员',
  'Mitgliedschaft {0}',
  'عضوية «{0}»',
)

const ledgers = new WeakMap<User, Ledger>()

/** The user's ledger. Credits from before its first use count as a gift at sign-up. */
function ledgerOf(user: User): Ledger {
  const known = ledgers.get(user)
  if (known) return known
  const ledger: Ledger = { batches: [], entries: [], nextId: 1 }
  // Must come before the grant below, which calls `ledgerOf` again. Otherwise that call would
  // create a second ledger, and the caller here would be handed the empty first one.
  ledgers.set(user, ledger)
  const { credit: amount, createdAt: at } = user
  if (amount > 0) {
    user.credit = 0 // the grant adds them again
    grantCredits(user, { amount, at })
  }
  return ledger
}

const write = (ledger: Ledger, entry: Omit<CreditEntry, 'id'>) =>
  ledger.entries.unshift({ id: ledger.nextId++, ...entry })

export interface CreditGrant {
  amount: number
  source?: string
  text?: Text
  expiresAt?: number
  at: number
}

/**
 * Raises the batch total and `user.credit` by the same amount; the two must stay equal, as
 * `spendCredits` checks one and takes from the other. The source doubles as the action in the
 * history.
 */
export function grantCredits(user: User, grant: CreditGrant): void {
  const { amount, source = 'system_gift', text = systemGift, at } = grant
  // Fetched before the balance is raised, since a first call turns whatever `user.credit` holds
  // into a gift.
  const ledger = ledgerOf(user)
  const { expiresAt } = grant
  const batch = { source, text, initial: amount, balance: amount, grantedAt: at, expiresAt }
  ledger.batches.push({ id: ledger.nextId++, ...batch })
  write(ledger, { action: source, text, credit: amount, at })
  user.credit += amount
}

/** Takes the whole amount or nothing, from the batches that expire first. */
export function spendCredits(
  user: User,
  {
    amount,
    action = 'music_generation',
    text = musicGeneration,
    at,
  }: { amount: number; action?: string; text?: Text; at: number },
): CreditCharge {
  // Checked before anything is changed, so a refusal leaves batches, balance and history as they
  // were.
  if (user.credit < amount) {
    throw new Refusal('INSUFFICIENT_CREDIT', { http: 402, data: { required_credit: amount } })
  }
  const ledger = ledgerOf(user)
  const charge: CreditCharge = { user, taken: [], action, text, isRefunded: false }
  let left = amount
  // Sorts a copy, leaving the ledger's own order alone. Two batches without an end give NaN, which
  // sorting treats as equal.
  const byEnd = ledger.batches.toSorted(
    (a, b) => (a.expiresAt ?? Infinity) - (b.expiresAt ?? Infinity),
  )
  for (const batch of byEnd) {
    // With batches of 20 and 60 in this order, spending 70 takes 20 from the first and 50 from the
    // second, leaving 10.
    const part = Math.min(left, batch.balance)
    // Skips rather than stops, because a used-up batch may come before one that still has credits.
    if (part === 0) continue
    batch.balance -= part
    left -= part
    charge.taken.push({ batch, amount: part })
  }
  user.credit -= amount
  // Spending 0 returns a valid charge but leaves no line in the history.
  if (amount > 0) write(ledger, { action, text, credit: -amount, at })
  return charge
}

/** Refunds a charge only once, however often this is called. */
export function refundCredits(charge: CreditCharge, at: number): void {
  if (charge.isRefunded) return
  charge.isRefunded = true
  const { user, taken, action, text } = charge
  // Summed from the parts taken, so balance and batches rise by the same amount. The refund
  // becomes a new entry with the charge's action and text, and the earlier negative one stays.
  const amount = taken.reduce((sum, part) => sum + part.amount, 0)
  for (const part of taken) part.batch.balance += part.amount
  user.credit += amount
  if (amount > 0) write(ledgerOf(user), { action, text, credit: amount, at })
}

export const creditBatches = (user: User): CreditBatch[] => ledgerOf(user).batches
export const creditEntries = (user: User): CreditEntry[] => ledgerOf(user).entries

const earlier = [
  ['music_generation', musicGeneration, -20],
  ['daily_task', dailyTasks, 10],
  ['music_generation', musicGeneration, -20],
  ['aigc_cover_generate', texts('Cover art', '封面创作', 'Coverbild', 'صورة الغلاف'), -10],
  ['credit_pack', creditPack, 100],
  ['midi', texts('MIDI file', 'MIDI 文件', 'MIDI-Datei', 'ملف MIDI'), -50],
] as const

/** Gives the demo account credits that expire in an hour, in six days and with its plan, and a long history. */
export function seedCredits(user: User, now: number): void {
  // Fills the ledger directly, because `user.credit` already contains these credits and
  // `grantCredits` would add them a second time. It replaces a ledger that the user may already
  // have, so it belongs before any other use.
  const ledger: Ledger = { batches: [], entries: [], nextId: 1 }
  ledgers.set(user, ledger)
  const batch = (balance: number, initial: number, facts: Partial<CreditBatch>) =>
    ledger.batches.push({
      id: ledger.nextId++,
      source: 'system_gift',
      text: systemGift,
      grantedAt: now - 24 * DAY,
      balance,
      initial,
      ...facts,
    })
  const month = {
    source: 'membership',
    text: membershipText.with(texts('Artist', '音乐人', 'Künstler', 'فنان')),
  }
  batch(20, 30, { source: 'daily_task', text: dailyTasks, expiresAt: now + 3_600_000 })
  batch(60, 100, { source: 'credit_pack', text: creditPack, expiresAt: now + 6 * DAY })
  // 80 is the 20 and 60 of the two batches above, which makes the three balances add up to
  // `user.credit`. The account needs at least 80 credits, or this balance turns negative.
  batch(user.credit - 80, 600, { ...month, expiresAt: now + 71 * DAY })
  const random = randomFrom('credit history')
  let at = now
  for (let row = 0; row < 50; row++) {
    // Walks back in time by 0.1 to 1.6 days a row, so `push` yields the newest-first order for
    // which `write` uses `unshift`.
    at -= between(random, 0.1, 1.6) * DAY
    const [action, text, credit] = earlier[row % earlier.length]!
    ledger.entries.push({ id: ledger.nextId++, action, text, credit, at })
  }
}
