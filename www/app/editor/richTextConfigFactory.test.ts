/*
 * Checks the configuration builder and the text block settings without a running editor. Each
 * builder comes from a factory whose language is fixed and whose `translate` hands the message key
 * back, so no result depends on real wording.
 */
import { expect, test } from 'vitest'
import { createRichTextConfigService } from './qvRichTextConfigService.ts'
import { createRichTextConfigFactory } from './richTextConfigFactory.ts'

const factoryIn = (locale = 'de_DE') =>
  createRichTextConfigFactory({ getLanguage: () => 'de', getLocale: () => locale, translate: String })
const service = createRichTextConfigService({ getLocale: () => 'de_DE' })

test('plug-ins are listed once, in order, with their last settings or their defaults', () => {
  const { extraPlugins, pluginSettings } = factoryIn()
    .create()
    .addPlugin('own', '/own/', { round: 1 })
    .addPlugin(service.CONST.EXTERNAL_RESOURCE.HORIZONTAL_SEPARATOR, () => undefined)
    .addPlugin('own', '/own/', () => ({ round: 2 }))
    .make()
  // `own` keeps its first place because the names sit in a Set, while its settings come from the
  // second call. `make` adds `qv-save` at the end.
  expect(extraPlugins).toBe('own,qv-horizontal-separator,qv-save')
  expect(pluginSettings).toMatchObject({
    own: { round: 2 },
    'qv-horizontal-separator': { availableStyles: { length: 4 } },
  })
})

test.each([
  ['de_DE', 'de_DE'],
  ['it_IT', 'en_US'],
  ['de', 'en_US'],
])('the locale %s is checked as %s', (locale, language) => {
  expect(factoryIn(locale).create().make().spellCheckLanguage).toBe(language)
})

test('what one builder changes does not reach the next', () => {
  const factory = factoryIn()
  const first = factory
    .create()
    .disableSpellChecker()
    .update({ toolbarGroups: [{ name: 'own' }] })
    .make()
  // Lists merge by index, so the new entry renames the `clipboard` group at index 0 and leaves its
  // `groups` alone.
  expect(first.toolbarGroups[0]).toEqual({ name: 'own', groups: ['document', 'clipboard', 'undo'] })
  expect(first).not.toHaveProperty('spellCheckAtStart')
  const next = factory.create().set('spellCheckLanguage', 'fr_FR').make()
  expect(next).toMatchObject({ spellCheckAtStart: true, spellCheckLanguage: 'fr_FR' })
  expect(next.toolbarGroups[0]).toMatchObject({ name: 'clipboard' })
})

test('of two text blocks with one title both are listed, with the later text', () => {
  const groups = ['A', '__proto__'].map((caption) => ({ caption, entries: [{ title: 'T', content: caption }] }))
  const settings = service.preparePluginSettings_CaseDistributionTextBlocksCombo(groups)
  // `__proto__` must become a key of its own; a plain assignment would set the prototype and
  // `Object.values` would list one block.
  expect(Object.values(settings.textblockTitles)).toEqual([[['T']], [['T']]])
  expect(settings.textblockContents.T).toEqual([['__proto__']])
})
