/** "member" is for songs that were made with a membership. */
export type PriceGroup = 'member' | 'full'

const product = (group: PriceGroup, price: number) => {
  const id = `CREDIT_EVIDENCE_${group.toUpperCase()}`
  return { group, price, apple_product_id: id, google_play_product_id: id }
}

/** Proofs for sale, with their prices in yuan. */
export const evidenceProducts = [product('member', 10), product('full', 30)]
export const evidenceProduct = (group: PriceGroup) =>
  evidenceProducts.find((candidate) => candidate.group === group)!
