/*
 * Loads tables through loadTranslation and checks how translate tells message keys from finished
 * texts.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { loadTranslation, translate } from './translation.ts'

test('keys are translated, finished texts stay as they are', async () => {
  const german = await loadTranslation('de')
  expect(translate(german, 'common.Cancel')).toBe('Abbrechen')
  expect(translate(german, 'Contact info@example.org {now} | later')).toBe('Contact info@example.org {now} | later')
  expect(translate(await loadTranslation('fr'), 'common.Cancel')).toBe('Annuler')
})

test('a key without a text shows as it is and is reported', async () => {
  const reportError = vi.fn()
  vi.stubGlobal('reportError', reportError)
  onTestFinished(() => void vi.unstubAllGlobals())
  const german = await loadTranslation('de')
  expect(german.global.t('no.such')).toBe('no.such')
  // The first has three parts like a key but no text, so it is reported. The second has a text.
  // 'front.jpg' has a single dot and does not begin with `common.`, so it passes as a finished
  // text.
  for (const text of ['errors.page.Titel', 'errors.page.Title', 'front.jpg']) translate(german, text)
  expect(reportError.mock.calls.join()).toBe(
    'Error: No text for the key "no.such",Error: No text for the key "errors.page.Titel"',
  )
})
