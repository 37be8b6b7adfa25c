/*
 * After each test, empties the shared list of page errors, pictures the open pages if there were
 * errors or the test failed, and fails on errors found.
 */
import { basename } from 'node:path'
import { afterEach, expect } from 'vitest'
import { pictureOpenPages, uncaughtErrors } from './support.ts'

afterEach(async ({ task }) => {
  const errors = uncaughtErrors.splice(0)
  if (errors.length > 0 || task.result?.state === 'fail') {
    const name = `${basename(task.file.name, '.journey.ts')}/${task.name.replaceAll(/[^\p{L}\p{N}]+/gu, '-')}`
    console.error(['The open pages:', ...(await pictureOpenPages(`.cache/failed/${name}`))].join('\n'))
  }
  expect(errors, 'uncaught errors in the pages').toEqual([])
})
