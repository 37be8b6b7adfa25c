import { expect, test } from 'vitest'
import type { Services } from '../services.ts'
import { showNewAmounts } from './showNewAmounts.ts'

test('a page is not built anew over what was entered while its values were fetched, but after that', async () => {
  const rebuilt: boolean[] = []
  const navigation = {
    caseId: 'case',
    current: 'inner.case-edit-results-data',
    async reload(mayReplace: () => boolean) {
      if (rebuilt.length === 0) document.body.dispatchEvent(new Event('input', { bubbles: true }))
      rebuilt.push(mayReplace())
      await Promise.resolve()
    },
  }
  await showNewAmounts(navigation as unknown as Services['navigation'], 'case')
  expect(rebuilt).toEqual([false, true])
})
