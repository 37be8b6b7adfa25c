import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { suggest } from './suggestions.ts'

test.each([
  ['{ArrowDown}', 'Bonnet'],
  ['{ArrowUp}', 'Roof'],
  ['{ArrowUp}{ArrowDown}', 'Bonnet'],
])('%s and Enter take "%s"', async (keys, text) => {
  document.body.innerHTML = '<input>'
  const input = document.querySelector('input')!
  suggest(input, ['Bonnet', 'Door', 'Roof'])
  await userEvent.type(input, `${keys}{Enter}`)
  expect(input.value).toBe(text)
})
