import { expect, test } from 'vitest'
import { createTranslation, translate } from './translation.ts'

test('keys are translated, finished texts stay as they are', () => {
  const german = createTranslation('de')
  expect(translate(german, 'common.Cancel')).toBe('Abbrechen')
  expect(translate(german, 'Contact info@example.org {now} | later')).toBe('Contact info@example.org {now} | later')
  expect(translate(createTranslation('fr'), 'common.Cancel')).toBe('Cancel')
  expect(german.global.t('no.such.key')).toBe('no.such.key')
})
