/** The badge that the preview shows, of whichever kind. */
export interface ShownBadge {
  level: number
  title: string
  name: string
  description: string
  /** Replaces the model where there is none. */
  picture: string
  /** The date on which it was earned. */
  date: string
}
