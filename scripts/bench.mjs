/** Measures how fast the app is; see `journeys/bench.ts`. */
import { join } from 'node:path'
import { findChromium, installPackages, root, run } from './setup.mjs'

installPackages()
const env = { CHROMIUM_PATH: findChromium(), APP_DIST: join(root, '.cache', 'bench') }
process.exit(run('node', ['journeys/bench.ts', ...process.argv.slice(2)], { env }))
