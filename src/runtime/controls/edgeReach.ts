export interface ScrollState {
  /** Distance scrolled from the start. */
  offset: number
  /** Length of the content. */
  extent: number
  /** Length of the visible part. */
  view: number
}

/**
 * Tells when a scroll comes near an end: once for each approach, and again when the content has
 * grown meanwhile, so that a list that loads its next page can ask for the one after it.
 */
export function createEdgeWatch(onReach: (edge: 'start' | 'end') => void) {
  let nearStart = true
  let nearEnd = false
  let extentAtEnd = -1

  return ({ offset, extent, view }: ScrollState, startThreshold: number, endThreshold: number) => {
    const atStart = offset <= startThreshold
    if (atStart && !nearStart) onReach('start')
    nearStart = atStart

    const atEnd = extent - view - offset <= endThreshold
    if (atEnd && (!nearEnd || extent !== extentAtEnd)) {
      extentAtEnd = extent
      onReach('end')
    }
    nearEnd = atEnd
  }
}
