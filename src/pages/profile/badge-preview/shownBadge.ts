/** A badge of any kind, as the preview shows it. */
export interface ShownBadge {
  level: number
  title: string
  name: string
  description: string
  /** Shown until the 3D model has loaded, or if there is none. */
  picture: string
  /** The date on which the badge was earned. */
  date: string
}
