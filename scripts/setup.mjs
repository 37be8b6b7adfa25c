/**
 * Makes a fresh clone ready to work: installs the packages and finds a Chromium for the tests. Runs on whatever Node the
 * machine has; everything else runs on the Node that the packages bring along.
 */
import { execFileSync, spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { accessSync, constants, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { delimiter, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = dirname(dirname(fileURLToPath(import.meta.url)))
const bin = join(root, 'node_modules', '.bin')
const stamp = join(root, 'node_modules', '.installed')

/** The environment in which the project's own Node and tools come first, and the app has a key for the stand-in's maps. */
const environment = () => ({
  VITE_MAPS_KEY: 'stand-in',
  ...process.env,
  PATH: bin + delimiter + process.env.PATH,
})

export function installPackages() {
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return
  console.log('Installing packages ...')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { cwd: root, stdio: 'inherit' })
  mkdirSync(dirname(stamp), { recursive: true })
  writeFileSync(stamp, wanted)
}

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
// It has no window, and needs half the time to open a page.
if (!process.env.HEADED) names.unshift('chromium-headless-shell')

/** Path of a Chromium: from CHROMIUM_PATH, else from the PATH. */
export function installedChromium() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  for (const name of names) {
    for (const folder of (process.env.PATH ?? '').split(delimiter)) {
      const file = join(folder, name)
      try {
        accessSync(file, constants.X_OK)
        return file
      } catch {
        // not in this folder
      }
    }
  }
  return undefined
}

/** The same, but without one the system's package manager installs it. */
export function findChromium() {
  const found = installedChromium()
  if (found) return found
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing Chromium ...')
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
    spawnSync('apt-get', ['update'], quiet)
    spawnSync(
      'apt-get',
      ['install', '-y', '--no-install-recommends', 'chromium-headless-shell', 'fonts-liberation'],
      quiet,
    )
    const installed = installedChromium()
    if (installed) return installed
  }
  throw new Error(
    'The tests need a Chromium. Install one with your package manager, or set CHROMIUM_PATH to its program file.',
  )
}

/** Runs one of the project's tools on the project's own Node and gives its exit code. */
export function run(command, args, extra = {}) {
  const { env, ...options } = extra
  const result = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    env: { ...environment(), ...env },
    ...options,
  })
  if (result.error) throw result.error
  return result.status ?? 1
}

/** The same beside others. What the tool prints comes in one piece when it has ended. */
export function runBeside(name, command, args, env) {
  console.log(`${name} ...`)
  const tool = spawn(command, args, { cwd: root, stdio: ['ignore', 'pipe', 'pipe'], env: { ...environment(), ...env } })
  const printed = []
  for (const stream of [tool.stdout, tool.stderr]) stream.on('data', (piece) => printed.push(piece))
  return new Promise((resolve, reject) => {
    tool.on('error', reject)
    tool.on('close', (status) => {
      process.stdout.write(`\n== ${name}: ${status === 0 ? 'passed' : 'failed'}\n${Buffer.concat(printed)}`)
      resolve(status ?? 1)
    })
  })
}

/** The process of npm, where a shell stands between it and this one. */
function npmBehindShell() {
  if (!process.env.npm_lifecycle_event) return undefined
  const { stdout } = spawnSync('ps', ['-o', 'ppid=', '-o', 'comm=', '-p', String(process.ppid)], { encoding: 'utf8' })
  const id = /^\s*(\d+)\s+\S*sh\s*$/.exec(stdout ?? '')?.[1]
  return id ? Number(id) : undefined
}

function isRunning(id) {
  try {
    return process.kill(id, 0)
  } catch (error) {
    return error.code !== 'ESRCH'
  }
}

/** Noted at the start, since npm may be ended while the app is still being built. */
const starters = { parent: process.ppid, npm: npmBehindShell() }
/** npm passes a signal on to its shell only, and none at all when it is killed outright. */
const isLeftBehind = () => process.ppid !== starters.parent || (starters.npm !== undefined && !isRunning(starters.npm))

/** Runs a tool for as long as this process lives: what ends one of the two ends the other. */
export function handOver(command, args) {
  const tool = spawn(command, args, { cwd: root, stdio: 'inherit', env: environment() })
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => tool.kill(signal))
  setInterval(() => isLeftBehind() && tool.kill(), 500)
  tool.on('exit', (status) => process.exit(status ?? 0))
}
