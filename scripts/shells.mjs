/**
 * Makes the projects from which Xcode and Android Studio build the app for phones and tablets, and brings them up to date:
 * `ios/` and `android/`. What was set in them by hand, such as who signs, stays.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { installPackages, root, run } from './setup.mjs'

/** The stand-in's maps are none of theirs. */
const env = { VITE_MAPS_KEY: process.env.VITE_MAPS_KEY ?? '' }

function step(command, ...args) {
  const status = run(command, args, { env })
  if (status !== 0) process.exit(status)
}

installPackages()
console.log('Building the app ...')
step('vite', 'build', '--mode', 'shell', '--outDir', join(root, '.cache/shell'), '--logLevel', 'warn')
for (const platform of ['ios', 'android']) {
  if (!existsSync(join(root, platform))) step('cap', 'add', platform)
}
step('node', 'scripts/shells/complete.ts')
step('cap', 'sync')
console.log(`
The projects are ready. The warnings about the versions of Capacitor and its plug-ins are expected.
Next, on a machine with their tools: "npx cap open ios" (Xcode) or "npx cap open android" (Android Studio).`)
