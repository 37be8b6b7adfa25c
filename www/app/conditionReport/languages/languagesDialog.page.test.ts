/*
 * Mounts the languages dialog on a page, operates its checkboxes, radio buttons and main button
 * like a user, and inspects the collection handed to `close`. The collection that was passed in
 * must come out unchanged.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { LocalesCollection } from '../../entities/locales.ts'
import { showPage } from '../../testing/showPage.ts'
import LanguagesDialog from './LanguagesDialog.vue'

test('the report is written in the ticked languages, and first in the one that was chosen', async () => {
  const given = new LocalesCollection([
    { key: 'en_GB', selected: true, locale_default: true },
    { key: 'de_DE', selected: false },
    { key: 'fr_FR', selected: true },
  ])
  const close = vi.fn<(result: LocalesCollection) => void>()
  const { root, ...page } = await showPage(LanguagesDialog, {
    props: { locales: given, close },
    // Whatever the dialog requests is answered with an empty list, so no template has to exist.
    prepare: ({ server }) => vi.spyOn(server, 'send').mockResolvedValue({ content: [] }),
  })
  onTestFinished(page.close)
  const ticks = root.querySelectorAll<HTMLInputElement>('[type="checkbox"]')
  // The ticks follow the order of the given languages: this one adds German, the next takes French
  // away.
  ticks[1]!.click()
  ticks[2]!.click()
  const choices = () => root.querySelectorAll<HTMLInputElement>('[type="radio"]')
  await vi.waitUntil(() => choices().length === 2)
  choices()[1]!.click()
  root.querySelector<HTMLElement>('.button--main')!.click()
  await vi.waitUntil(() => close.mock.calls.length > 0)
  const chosen = close.mock.lastCall![0]
  expect(chosen.getSelected().map((locale) => locale.getKey())).toEqual(['en_GB', 'de_DE'])
  // The new default shows only in the result; the given collection still has English.
  expect([chosen.getDefault()?.getKey(), given.getDefault()?.getKey()]).toEqual(['de_DE', 'en_GB'])
})
