/** `npm start`: the app and its local server in one process. PORT chooses the port. */
import { installPackages } from './install.mjs'
import { root, stopWithNpm } from './run.mjs'

stopWithNpm()
try {
  await installPackages()
  const { register } = await import('tsx/esm/api')
  register()
  const { serveApp } = await import('./serve.ts')
  const { loadEnv } = await import('vite')
  const { PORT } = loadEnv('development', root, 'PORT')
  const { address } = await serveApp({ from: 'source', port: Number(PORT) || undefined })
  // All data is in memory, so an unexpected error must not end the process.
  process.on('uncaughtException', (error) => console.error(error))
  console.log(`\n  QOVA is running:  ${address}\n  Stop it with Ctrl+C.\n`)
} catch (error) {
  console.error(`\n  ${error.message}\n`)
  process.exit(1)
}
