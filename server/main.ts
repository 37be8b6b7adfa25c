/** Starts the stand-in server with the app. `--dev` serves the sources with hot reload, `--fresh` forgets earlier work. */
import { mkdirSync, rmSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { startServer } from './app.ts'
import { failingAddress } from './samples/recipients.ts'
import { samplePassword, sampleUsers } from './samples/users.ts'
import { codesToTry } from './vehicleCatalogue/candidates.ts'
import { serverBasePath } from './webAddresses.ts'

const dev = process.argv.includes('--dev')
const folder = fileURLToPath(new URL('../.cache/', import.meta.url))
const file = `${folder}server.sqlite`
mkdirSync(folder, { recursive: true })
// SQLite keeps recent writes in a `-wal` file and the index to them in `-shm`, so both must go
// with the database, and before the server opens it. `force` lets files pass that don't exist.
if (process.argv.includes('--fresh')) for (const end of ['', '-wal', '-shm']) rmSync(file + end, { force: true })

async function sourcePages() {
  // Imported here and not at the top, so that a start without `--dev` does not load Vite. In
  // middleware mode Vite opens no port for pages of its own; its handlers go to the server as
  // `pages`.
  const { createServer } = await import('vite')
  const vite = await createServer({ server: { middlewareMode: true }, appType: 'spa' })
  return vite.middlewares
}

/**
 * Only an unset PORT gives 8080; an empty one becomes 0.
 */
const port = Number(process.env.PORT ?? 8080)
const server = await startServer({
  file,
  port,
  host: process.env.HOST ?? '127.0.0.1',
  pages: dev ? await sourcePages() : undefined,
}).catch((error: NodeJS.ErrnoException) => {
  // Only a port in use gets a friendly message and exit code 1. Any other error is thrown again,
  // so that its stack is not lost.
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`\nPort ${port} is in use, perhaps by this app in another window. Set PORT to take another one.\n`)
  process.exit(1)
})

console.log(`\nMotor claims runs at ${server.address}`)
console.log(`Its web pages are at ${server.address}${serverBasePath}`)
console.log(`What is sent lands in the outbox at ${server.address}${serverBasePath}vehicleRepair/outboxPage.tmpl`)
console.log(`Mail to ${failingAddress} always fails.\n`)
console.log(`Sign in with the password "${samplePassword}" as one of these users:`)
for (const { email, purpose } of sampleUsers) console.log(`  ${email.padEnd(20)} ${purpose}`)
console.log('\nIdentify the vehicle of a new case with one of these:')
for (const [kind, code, finds] of codesToTry) console.log(`  ${kind.padEnd(8)} ${code.padEnd(18)} ${finds}`)
console.log('\nSign in as anna, open HH-4102, then Calculation 1. Ctrl+C stops.\n')
