/*
 * Checks how an entity keeps its texts by language, how a collection passes languages on to its
 * items, and how the list of languages itself is searched, copied and shortened. The entity tests
 * go from a plain value to a translated one and look at the document after the change, because the
 * place of the translations in it is part of what is promised.
 */
import { describe, expect, it } from 'vitest'
import { EntitySkeleton } from './entitySkeleton.ts'
import { LocalesCollection } from './locales.ts'
import { TranslatableEntity } from './translatableEntity.ts'
import { TranslatablesCollection } from './translatablesCollection.ts'

class Scheme extends TranslatableEntity(EntitySkeleton) {}

/**
 * Builds new records on each call, so a test can change its languages without touching another's.
 * English is neither selected nor given a template.
 */
const locales = (): LocalesCollection =>
  new LocalesCollection([
    { key: 'de_DE', selected: true, locale_default: true, template_code: 'T1' },
    { key: 'fr_FR', selected: true, template_code: null },
    { key: 'en_GB' },
  ])

describe('a text in several languages', () => {
  it.each([
    ['title', { _translated: { title: { t9n: { de_DE: 'Titel' } } }, title: 'plain' }],
    ['inner.title', { inner: { _translated: { title: { t9n: { de_DE: 'Titel' } } }, title: 'plain' } }],
  ])('takes the place of the plain %s', (path, document) => {
    // Without an entry for translations the language is ignored and the text is written as the
    // plain value.
    const entity = new Scheme({}).setDefaultLanguage('fr_FR').setProperty(path, 'plain', 'de_DE')
    expect(entity.getProperty(path, 'de_DE')).toBe('plain')

    // This first translation creates the entry. From here on the plain value stays in the document
    // but is no longer read.
    entity.setPropertyTranslation(path, 'Titel', 'de_DE')
    expect(entity.getJSON()).toEqual(document)
    // The default language, French, has no text yet, so the result is undefined and not the German
    // title.
    expect([entity.getProperty(path), entity.getProperty(path, 'de_DE')]).toEqual([undefined, 'Titel'])
    entity.setProperty(path, 'Titre')
    expect(entity.getPatchValueForProperty(path)).toEqual({ t9n: { de_DE: 'Titel', fr_FR: 'Titre' } })
  })

  it('is complete when every language of the entity has a text', () => {
    const entity = new Scheme({}).setAvailableLanguages(locales().getSelectedAsCollection())
    // An empty text counts as missing, so French keeps the title incomplete.
    entity.setPropertyTranslations('title', { de_DE: 'Titel', fr_FR: '' })
    expect(entity.isPropertyComplete('title')).toBe(false)
    entity.setPropertyTranslation('title', 'Titre', 'fr_FR')
    expect(entity.isPropertyComplete('title')).toBe(true)
    expect(entity.getPatchValueForProperty('other')).toEqual({ t9n: {} })
  })
})

it('hands the languages of a collection to every item', () => {
  const languages = locales()
  const collection = new TranslatablesCollection<Scheme>(languages, 'de_DE')
  const [first, second, third] = [new Scheme({}), new Scheme({}), new Scheme({})]
  // Appending and prepending give second, first; position 1 then puts the third between them.
  collection.appendItem(first!).prependItem(second!).addItem(third!, 1)
  expect(collection.getList()).toEqual([second, third, first])
  for (const item of [first, second, third]) expect(item!.getAvailableLanguages()).toBe(languages)
  collection.setDefaultLanguage('fr_FR')
  expect(third!.getDefaultLanguage()).toBe('fr_FR')
})

describe('the languages of a document', () => {
  it('are chosen on a copy', () => {
    const all = locales()
    const selected = all.getSelectedAsCollection()
    // The template is set on the copy's French locale only, so the original still has a selected
    // language without one.
    selected.getLocaleByKey('fr_FR')!.setProperty('template_code', 'T2')
    expect([selected.allSelectedHasTemplate(), all.allSelectedHasTemplate()]).toEqual([true, false])
    expect(selected.getLocales().map((locale) => locale.getKey())).toEqual(['de_DE', 'fr_FR'])
  })

  it('have one default, marked by true and nothing else', () => {
    const all = locales()
    expect(all.getDefault()?.getKey()).toBe('de_DE')
    // The search for the default wants exactly true, while the locale's own check is content with
    // "yes".
    all.getDefault()!.setDefault('yes')
    expect([all.getDefault(), all.getLocale(0)!.isDefault()]).toEqual([undefined, true])
  })

  it('are found, listed and deleted by key', () => {
    // Deleting a key that is not in the list changes nothing.
    const all = locales().deleteLocaleByKey('it_IT').deleteLocaleByKey('de_DE')
    expect(Object.keys(all.getLocalesAsObject())).toEqual(['fr_FR', 'en_GB'])
    // A template code of null becomes the key "null"; a locale that has no such member is listed
    // under its own key.
    expect(Object.keys(all.getLocalesAsObject('template_code'))).toEqual(['null', 'en_GB'])
  })
})
