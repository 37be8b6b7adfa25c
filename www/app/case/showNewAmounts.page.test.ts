/*
 * Checks when `showNewAmounts` may rebuild a page, with plain objects for the services and the
 * real waiting for typing, dialogs and entries. Each test compares the answers that `reload` got
 * from `mayReplace`.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Services } from '../services.ts'
import { showNewAmounts } from './showNewAmounts.ts'

/** `during` happens while the values of the page are fetched for the first time. */
function openPage(during = () => {}) {
  // One entry for each reload: false for a page kept, true for one replaced. An empty list means
  // that no reload was tried yet.
  const rebuilt: boolean[] = []
  const services = {
    dialogs: { openCount: 0 },
    state: { loading: false },
    navigation: {
      caseId: 'case',
      current: 'inner.case-edit-results-data',
      async reload(mayReplace: () => boolean) {
        // Only the first fetch is disturbed; otherwise the loop in `showNewAmounts` would never
        // end. `during` has to run before `mayReplace` is asked, as on a page used while its
        // values load.
        if (rebuilt.length === 0) during()
        rebuilt.push(mayReplace())
        await Promise.resolve()
      },
    },
  }
  return { ...services, rebuilt, show: () => showNewAmounts(services as unknown as Services, 'case') }
}

test('a page is not built anew over what was entered while its values were fetched, but after that', async () => {
  const { rebuilt, show } = openPage(() => document.body.dispatchEvent(new Event('input', { bubbles: true })))
  await show()
  expect(rebuilt).toEqual([false, true])
})

test('a page is not built anew under a dialog that opened while its values were fetched', async () => {
  const { dialogs, rebuilt, show } = openPage(() => {
    dialogs.openCount = 1
    // Closes the dialog in a later task, so the first reload still finds it open.
    setTimeout(() => (dialogs.openCount = 0))
  })
  await show()
  expect(rebuilt).toEqual([false, true])
})

test('a page stays until it has what is chosen in its dialog, and the server, too', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { dialogs, state, rebuilt, show } = openPage()
  dialogs.openCount = 1
  const shown = show()
  // Simulated time lets two waits of five seconds pass at once: first the dialog holds the page,
  // then `loading` alone does.
  await vi.advanceTimersByTimeAsync(5000)
  dialogs.openCount = 0
  state.loading = true
  await vi.advanceTimersByTimeAsync(5000)
  expect(rebuilt).toEqual([])
  state.loading = false
  await vi.advanceTimersByTimeAsync(5000)
  await shown
  expect(rebuilt).toEqual([true])
})
