/** The progress of a download. */
export interface FileSaveProgress {
  /** "preparing", "publishing" while the file moves into its public folder, "saved", or another one. */
  phase: string
  bytesWritten: number
  /** 0 while it isn't known. */
  totalBytes: number
  /** 0 to 100; absent while the size isn't known. */
  percent?: number
}

const byteCount = (value: unknown) => Math.max(0, Number(value) || 0)

function percentOf({ phase, bytesWritten, totalBytes }: FileSaveProgress): number | undefined {
  if (phase === 'saved') return 100
  if (phase === 'publishing') return 99
  return totalBytes > 0 ? Math.min(99, Math.floor((bytesWritten / totalBytes) * 100)) : undefined
}

export function publicFileProgress(raw: {
  phase?: string
  bytesWritten?: unknown
  totalBytes?: unknown
}): FileSaveProgress {
  const progress: FileSaveProgress = {
    phase: raw.phase || 'preparing',
    bytesWritten: byteCount(raw.bytesWritten),
    totalBytes: byteCount(raw.totalBytes),
  }
  return { ...progress, percent: percentOf(progress) }
}
