/** What is heard while somebody speaks. */
export interface RecognitionPreview {
  confirmedText: string
  /** May still change. */
  draftText: string
  displayText: string
}

export const nothingHeard: RecognitionPreview = {
  confirmedText: '',
  draftText: '',
  displayText: '',
}
