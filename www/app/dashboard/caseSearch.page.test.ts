/*
 * Checks when a user hears that search suggestions have failed. The service rejects at once, yet
 * the notice has to wait until typing has ended, and it is dropped if a search was started by
 * then. Fake timers skip the waiting.
 */
import { expect, test, vi } from 'vitest'
import { Config } from '../shell/config.ts'
import { caseSearch } from './caseSearch.ts'

test.each([
  ['who leaves the field is told', 'Tab', 1],
  ['who searches without them is not held up', 'Enter', 0],
])('of suggestions that fail while a search is typed %s', async (_, key, notices) => {
  const messageService = { error: vi.fn(async () => {}) }
  const { getSearchSuggestions, doSearch } = caseSearch({
    config: Config,
    events: { broadcast: vi.fn() },
    i18nService: { translate: (text = '') => text },
    messageService,
    searchSuggestionsService: { get: () => Promise.reject(new Error('No answer')) },
  })
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  field.dispatchEvent(new InputEvent('input', { bubbles: true }))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  try {
    expect(await getSearchSuggestions('Weid')).toEqual([])
    // The focus is still in the field, so even two seconds without a key bring no notice.
    await vi.advanceTimersByTimeAsync(2000)
    expect(messageService.error).not.toHaveBeenCalled()
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    // The search is counted before the field loses focus, so the pending notice finds a changed
    // count and stays away.
    if (key === 'Enter') doSearch('cases')
    // A key event made by a script doesn't move the focus, so leaving the field needs a call of
    // its own.
    field.blur()
    await vi.advanceTimersByTimeAsync(2000)
    expect(messageService.error).toHaveBeenCalledTimes(notices)
  } finally {
    vi.useRealTimers()
  }
})
