/** What the preview shows large, whichever kind of badge it is. */
export interface ShownBadge {
  level: number
  title: string
  name: string
  description: string
  /** Stands in for the model. */
  picture: string
  /** Since when it is theirs. */
  date: string
}
