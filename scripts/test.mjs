/**
 * The whole check: lint, format, tests in Node and in Chromium, build, journeys through the built app, and the types beside them, since the
 * journeys leave a processor free. The last line tells how many tests passed and failed; a failed step counts as one failed test.
 */
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { findChromium, installPackages, root, runBeside } from './setup.mjs'

installPackages()
const env = { CHROMIUM_PATH: findChromium() }
const reports = join(root, '.cache')
mkdirSync(reports, { recursive: true })

let passed = 0
let failed = 0

async function step(name, command, args) {
  const status = await runBeside(name, command, args, env)
  if (status !== 0) failed += 1
}

async function tests(name, projects) {
  const report = join(reports, `${name}.json`)
  rmSync(report, { force: true })
  const chosen = projects.flatMap((project) => ['--project', project])
  const reporters = ['--silent=passed-only', '--reporter=dot', '--reporter=json', `--outputFile.json=${report}`]
  const status = await runBeside(name, 'vitest', ['run', ...chosen, ...reporters], env)
  const result = existsSync(report)
    ? JSON.parse(readFileSync(report, 'utf8'))
    : { numPassedTests: 0, numFailedTests: 0 }
  passed += result.numPassedTests
  failed += Math.max(result.numFailedTests, status === 0 ? 0 : 1)
}

async function journeys() {
  await step('build', 'vite', ['build', '--logLevel', 'warn'])
  await tests('journeys', ['journeys'])
}

await step('lint', 'oxlint', [])
await step('format', 'oxfmt', ['--check'])
await tests('tests', ['node', 'page'])
await Promise.all([journeys(), step('types', 'node', ['scripts/types.mjs'])])

console.log(`\n${passed} passed, ${failed} failed`)
process.exitCode = failed === 0 && passed > 0 ? 0 : 1
