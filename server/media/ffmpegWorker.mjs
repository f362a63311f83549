/**
 * Runs one FFmpeg job in a thread of its own, while the server goes on answering. In plain JavaScript, to start fast.
 */
import { parentPort, workerData } from 'node:worker_threads'

// Makes FFmpeg's core believe that it runs in a browser's worker.
globalThis.self = globalThis
globalThis.location = { href: 'file:///' }
const { default: createCore } = await import('@ffmpeg/core')
const { compiled, args, inputs, output } = workerData
const core = await createCore({
  instantiateWasm(imports, ready) {
    WebAssembly.instantiate(compiled, imports).then((instance) => ready(instance, compiled))
    return {}
  },
})

for (const [name, bytes] of Object.entries(inputs)) core.FS.writeFile(name, bytes)
const lines = []
core.setLogger(({ message }) => lines.push(message))
if (core.exec(...args) !== 0) throw new Error(lines.slice(-5).join('\n'))
core.FS.writeFile('log.txt', lines.join('\n'))
parentPort.postMessage(core.FS.readFile(output), [])
