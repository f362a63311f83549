/** The lasting half of the file store: one record per file or folder in IndexedDB. */

export interface MirrorRecord {
  /** Absent for a folder. A Blob, because the browser reads its bytes only when they are wanted. */
  content?: Blob
  modifiedAt: number
}

const STORE = 'entries'

let database: Promise<IDBDatabase> | undefined

function answer<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.addEventListener('success', () => resolve(request.result))
    request.addEventListener('error', () => reject(request.error))
  })
}

function open(): Promise<IDBDatabase> {
  if (!database) {
    const request = indexedDB.open('qova-files', 1)
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(STORE))
    database = answer(request)
  }
  return database
}

/** Settles when the change is on the disk. Without a database the files last until the reload. */
async function change(run: (entries: IDBObjectStore) => void): Promise<void> {
  const opened = typeof indexedDB === 'undefined' ? undefined : await open().catch(() => undefined)
  if (!opened) return
  await new Promise<void>((resolve, reject) => {
    const transaction = opened.transaction(STORE, 'readwrite')
    transaction.addEventListener('complete', () => resolve())
    transaction.addEventListener('abort', () => reject(transaction.error))
    run(transaction.objectStore(STORE))
  })
}

export const mirror = {
  async list(): Promise<[string, MirrorRecord][]> {
    if (typeof indexedDB === 'undefined') return []
    const entries = (await open()).transaction(STORE).objectStore(STORE)
    const [paths, records] = await Promise.all([
      answer(entries.getAllKeys()),
      answer<MirrorRecord[]>(entries.getAll()),
    ])
    return paths.map((path, index) => [String(path), records[index]!])
  },
  put: (path: string, record: MirrorRecord) => change((entries) => entries.put(record, path)),
  remove: (paths: string[]) =>
    change((entries) => {
      for (const path of paths) entries.delete(path)
    }),
  clear: () => change((entries) => entries.clear()),
}
