/** Runs FFmpeg in a worker, as it would block the page. */

export interface FfmpegRequest {
  /** Addresses of the program and its WebAssembly part. */
  core: { program: string; wasm: string }
  args: string[]
  inputs: { path: string; content: Blob }[]
  /** The file to hand back, if the job writes one. */
  output?: string
}

export type FfmpegMessage =
  | { log: string }
  | { exitCode: number; output?: Blob }
  | { failure: string }

/** The part of the core's interface that is used here. */
interface Core {
  exec(...args: string[]): number
  reset(): void
  setLogger(log: (entry: { message: string }) => void): void
  FS: {
    mkdirTree(path: string): void
    writeFile(path: string, content: Uint8Array): void
    readFile(path: string): Uint8Array
    unlink(path: string): void
  }
}

let loading: Promise<Core> | undefined

const answer = (message: FfmpegMessage) => postMessage(message)

async function loadCore({ program, wasm }: FfmpegRequest['core']): Promise<Core> {
  const { default: createCore } = await import(/* @vite-ignore */ program)
  // The core reads the address of its WebAssembly part from the text after the "#".
  const places = btoa(JSON.stringify({ wasmURL: wasm }))
  return createCore({ mainScriptUrlOrBlob: `${program}#${places}` })
}

function remove(core: Core, path: string): void {
  try {
    core.FS.unlink(path)
  } catch {
    // Never written.
  }
}

async function run({ core: places, args, inputs, output }: FfmpegRequest): Promise<void> {
  const core = await (loading ??= loadCore(places))
  const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/')) || '/'
  for (const { path, content } of inputs) {
    core.FS.mkdirTree(folderOf(path))
    core.FS.writeFile(path, new Uint8Array(await content.arrayBuffer()))
  }
  if (output) core.FS.mkdirTree(folderOf(output))
  core.setLogger(({ message }) => answer({ log: message }))
  const exitCode = core.exec(...args)
  core.reset()
  // Sent as a Blob, so that the page doesn't copy the bytes.
  const written =
    output && exitCode === 0 ? new Blob([core.FS.readFile(output) as BlobPart]) : undefined
  for (const { path } of inputs) remove(core, path)
  if (output) remove(core, output)
  answer({ exitCode, output: written })
}

addEventListener('message', ({ data }: MessageEvent<FfmpegRequest>) => {
  run(data).catch((error: unknown) => answer({ failure: String(error) }))
})
