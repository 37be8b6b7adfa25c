/**
 * The whole check: lint, format, types, tests in Node and in Chromium, build, journeys through the built app.
 * The last line tells how many tests passed and failed; a failed step counts as one failed test.
 */
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { findChromium, installPackages, root, run } from './setup.mjs'

installPackages()
const env = { CHROMIUM_PATH: findChromium() }
const reports = join(root, '.cache')
mkdirSync(reports, { recursive: true })

let passed = 0
let failed = 0

function step(name, command, args) {
  console.log(`\n== ${name}`)
  const status = run(command, args, { env })
  if (status !== 0) {
    failed += 1
    console.log(`${name}: failed`)
  }
}

function tests(name, projects) {
  console.log(`\n== ${name}`)
  const report = join(reports, `${name}.json`)
  rmSync(report, { force: true })
  const chosen = projects.flatMap((project) => ['--project', project])
  const status = run(
    'vitest',
    ['run', ...chosen, '--silent=passed-only', '--reporter=dot', '--reporter=json', `--outputFile.json=${report}`],
    {
      env,
    },
  )
  const result = existsSync(report)
    ? JSON.parse(readFileSync(report, 'utf8'))
    : { numPassedTests: 0, numFailedTests: 0 }
  passed += result.numPassedTests
  failed += Math.max(result.numFailedTests, status === 0 ? 0 : 1)
}

step('lint', 'oxlint', [])
step('format', 'oxfmt', ['--check'])
step('types', 'node', ['scripts/types.mjs'])
tests('tests', ['node', 'page'])
step('build', 'vite', ['build', '--logLevel', 'warn'])
tests('journeys', ['journeys'])

console.log(`\n${passed} passed, ${failed} failed`)
process.exit(failed === 0 && passed > 0 ? 0 : 1)
