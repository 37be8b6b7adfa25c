import { globSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

// With such a rule, every change anywhere in the page makes the browser style thousands of a drawing's shapes anew.
test('no style depends on what the whole page holds', () => {
  const sheets = globSync(`${import.meta.dirname}/../{styles,zod}/**/*.css`)
  const costly = sheets.filter((sheet) => /(^|[\s,(])(html|body|:root)[^\s,{]*:has\(/.test(readFileSync(sheet, 'utf8')))
  expect(sheets).not.toEqual([])
  expect(costly).toEqual([])
})
