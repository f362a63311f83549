/** Runs one FFmpeg job beside the server, which goes on answering. Plain JavaScript, for a thread of its own. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { parentPort, workerData } from 'node:worker_threads'

const require = createRequire(import.meta.url)
// The core believes to be in a browser's worker.
globalThis.self = globalThis
globalThis.location = { href: 'file:///' }
const { default: createCore } = await import('@ffmpeg/core')
const core = await createCore({ wasmBinary: readFileSync(require.resolve('@ffmpeg/core/wasm')) })

const { args, inputs, output } = workerData
for (const [name, bytes] of Object.entries(inputs)) core.FS.writeFile(name, bytes)
const lines = []
core.setLogger(({ message }) => lines.push(message))
if (core.exec(...args) !== 0) throw new Error(lines.slice(-5).join('\n'))
parentPort.postMessage(core.FS.readFile(output), [])
