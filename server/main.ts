/** Runs the local server alone: `npx tsx server/main.ts`. PORT chooses the port. */
import { createServer } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { createLocalServer } from './app'

const port = Number(process.env.PORT) || 5251
const local = createLocalServer()
const answer = getRequestListener((request, environment) => local.fetch(request, environment))
const server = createServer((request, response) => void answer(request, response))
local.attachSockets(server)
server.listen(port, 'localhost', () => console.log(`Local server: http://localhost:${port}`))
