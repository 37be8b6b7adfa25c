/** Starts app and stand-in server at one address: `npm start` serves the built app, `npm run dev` reloads while you edit. */
import { existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { handOver, installPackages, root, run } from './setup.mjs'

const dev = process.argv.includes('--dev')

function newest(path) {
  const entry = statSync(path)
  if (!entry.isDirectory()) return entry.mtimeMs
  return Math.max(0, ...readdirSync(path).map((name) => newest(join(path, name))))
}

function isBuildOutdated() {
  const built = join(root, 'dist', 'index.html')
  if (!existsSync(built)) return true
  const sources = ['www', 'scripts', 'vite.config.ts', 'package-lock.json'].map((name) => newest(join(root, name)))
  return Math.max(...sources) > statSync(built).mtimeMs
}

installPackages()
if (!dev && isBuildOutdated()) {
  console.log('Building the app ...')
  const status = run('vite', ['build', '--logLevel', 'warn'])
  if (status !== 0) process.exit(status)
}
handOver('node', ['server/main.ts', ...process.argv.slice(2)])
