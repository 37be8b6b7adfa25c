/** Checks the types: everything outside the app with the fast native compiler, the app's pages with vue-tsc. */
import { run } from './setup.mjs'

const native = run('node', ['node_modules/typescript-native/bin/tsc', '-p', 'tsconfig.plain.json'])
const pages = process.argv.includes('--fast') ? 0 : run('vue-tsc', ['--noEmit'])
process.exit(native || pages)
