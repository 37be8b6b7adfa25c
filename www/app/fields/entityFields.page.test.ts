/*
 * Tests text fields that are bound to a property of an entity and store it when they are left. The
 * tests hold back or refuse the answers of a simulated server, then compare the field, the entity
 * and what was sent. That covers typing during a store, refusals, texts in several languages and a
 * field that changes to another entity while a store runs. Where the order matters, a test waits
 * for entriesSent before it goes on.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive, ref, shallowRef } from 'vue'
import { EntitySkeleton } from '../entities/entitySkeleton.ts'
import { Locale, LocalesCollection } from '../entities/locales.ts'
import { RemoteEntity } from '../entities/remoteEntity.ts'
import { TranslatableEntity } from '../entities/translatableEntity.ts'
import type { PatchOperation } from '../shell/types.ts'
import QvEInput from './QvEInput.vue'
import QvETextarea from './QvETextarea.vue'
import { entriesSent } from './useSaving.ts'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'

let page: TestPage
afterEach(() => page.close())

const stored = { user: { id: 'anna' } }

/** An entity whose server answers with the sent value in capitals, when the test says so. */
async function showTitle(settings: Record<string, unknown> = {}) {
  // Holds one function for each store, in the order of the calls. Calling it with true accepts the
  // sent value, with false it refuses it; awaiting the result also waits for entriesSent.
  const answers: ((isTaken: boolean) => Promise<unknown>)[] = []
  const update = vi.fn(
    ([operation]: PatchOperation[]) =>
      new Promise((resolve, reject) =>
        answers.push((isTaken) => {
          // Capitals tell the server's value apart from the typed one. A null that was sent
          // becomes an empty text.
          const title = String(operation!.value ?? '').toUpperCase()
          if (isTaken) resolve({ status: 'SUCCESS', data: { title } })
          else reject(new Error('refused'))
          return entriesSent()
        }),
      ),
  )
  const entity = new RemoteEntity(reactive({ title: 'old' }), undefined, { update })
  page = await showPage(
    defineComponent(() => () => h(QvEInput, { entity, path: 'title', label: 'Title', ...settings })),
  )
  return { entity, update, answers, input: page.field('Title') }
}

test('text typed while a store runs survives the answer and is stored next', async () => {
  const { entity, update, answers, input } = await showTitle()
  await type(input, 'new')
  await leave(input)
  await type(input, 'newer')
  await answers[0]!(true)
  // The answer to the first store is "NEW", but the field already holds "newer". Taking the answer
  // over would wipe out what the user typed since, in the field and in the entity.
  expect([input.value, entity.getProperty('title')]).toEqual(['newer', 'newer'])
  await leave(input)
  await answers[1]!(true)
  await expect.poll(() => [input.value, entity.getProperty('title')]).toEqual(['NEWER', 'NEWER'])
  // Leaving once more without an edit must not store again, so the list of calls ends at two.
  await leave(input)
  expect(update.mock.calls.map(([[operation]]) => operation!.value)).toEqual(['new', 'newer'])
})

test('an emptied text is stored as null', async () => {
  const { update, answers, input } = await showTitle()
  await type(input, '')
  await leave(input)
  await answers[0]!(true)
  expect(update.mock.calls[0]![0]).toEqual([{ op: 'replace', path: 'title', value: null }])
})

// A refusal is reported in both cases. By default the field and the entity keep "new", so the
// user's text is not lost; with revertModelOnError both return to "old".
test('a refused text stays, or goes back where the page asks for it', async () => {
  for (const revertModelOnError of [false, true]) {
    const { entity, answers, input } = await showTitle({ revertModelOnError })
    await type(input, 'new')
    await leave(input)
    await answers[0]!(false)
    const shown = revertModelOnError ? 'old' : 'new'
    await expect.poll(() => [input.value, entity.getProperty('title')]).toEqual([shown, shown])
    await expect.poll(() => page.root.textContent).toContain('Not saved')
    // Each pass builds a page of its own, and the shared variable remembers just the latest one.
    page.close()
  }
})

test('a text in several languages is edited in one and stored with all', async () => {
  class Letter extends TranslatableEntity(EntitySkeleton) {}
  const data = reactive({ _translated: { text: { t9n: { de_DE: 'Hallo', en_GB: 'Hello' } } } })
  const locales = new LocalesCollection()
  for (const key of ['de_DE', 'en_GB']) locales.appendLocale(new Locale({ key }))
  const entity = new Letter(data).setAvailableLanguages(locales)
  const storeFn = vi.fn(async () => {})
  page = await showPage(
    defineComponent(() => () => h(QvETextarea, { entity, path: 'text', label: 'Text', storeFn, maxlength: 20 })),
  )
  const input = page.field('Text')
  // "Hallo" has 5 letters, which leaves 15 of the 20 allowed.
  expect([input.value, page.root.textContent.includes('15 of 20')]).toEqual(['Hallo', true])
  await type(input, 'Guten Tag')
  await leave(input)
  // The whole set of translations is sent, so the English text must come along unchanged when the
  // German one is edited.
  expect(storeFn).toHaveBeenLastCalledWith('text', { t9n: { de_DE: 'Guten Tag', en_GB: 'Hello' } })

  // Replaces the translation service by a fixed answer. Its texts are stored right after the
  // click, without leaving the field, and the field then shows the one in its own language.
  page.services.messageService.translateProperty = async () => ({ de_DE: 'Moin', en_GB: 'Hi' })
  page.root.querySelector<HTMLButtonElement>('.translate-button')!.click()
  await expect.poll(() => storeFn.mock.lastCall).toEqual(['text', { t9n: { de_DE: 'Moin', en_GB: 'Hi' } }])
  await expect.poll(() => input.value).toBe('Moin')
})

test('a store stays with the entity that it began with', async () => {
  // A store that stays open until the test rejects it, which happens after the field has moved on
  // to the second entity.
  const failing = Promise.withResolvers<never>()
  const update = vi.fn(() => failing.promise)
  const [first, second] = ['A old', 'B old'].map(
    (title) => new RemoteEntity(reactive({ title }), undefined, { update }),
  )
  // A plain ref would wrap the entity in a reactive proxy; shallowRef hands the field the very
  // object that the test checks.
  const entity = shallowRef(first!)
  const props = { path: 'title', label: 'Title', revertModelOnError: true }
  page = await showPage(
    defineComponent(() => () => h(QvEInput, { ...props, entity: entity.value })),
    { stored },
  )
  await type(page.field('Title'), 'A new')
  await leave(page.field('Title'))
  entity.value = second!
  await nextTick()
  failing.reject(new Error('refused'))
  await entriesSent()
  // The revert belongs to the first entity, where the store began. Applied to the one now shown,
  // it would overwrite "B old" with a title of the other.
  expect([first!.getProperty('title'), second!.getProperty('title')]).toEqual(['A old', 'B old'])
  await expect.poll(() => page.field('Title').value).toBe('B old')
})

test('what was refused for one entity neither hides an edit of the next nor is lost', async () => {
  // Here the refusal is an ordinary answer with the status FAIL, not a rejected promise.
  const updates = ['FAIL', 'SUCCESS'].map((status) => vi.fn(async (_operations: PatchOperation[]) => ({ status })))
  const entities = ['', 'B old'].map(
    (title, index) => new RemoteEntity(reactive({ title }), undefined, { update: updates[index]! }),
  )
  const shown = ref(0)
  const props = { path: 'title', label: 'Title' }
  page = await showPage(
    defineComponent(() => () => h(QvEInput, { ...props, entity: entities[shown.value]! })),
    { stored },
  )
  // First "A new" is typed for the first entity and refused, and the field turns to the second.
  // There the text is emptied and stored as null, and the field turns back to the first.
  for (const text of ['A new', '']) {
    await type(page.field('Title'), text)
    await leave(page.field('Title'))
    await entriesSent()
    shown.value = 1 - shown.value
    await nextTick()
  }
  const sent = () => updates.map((update) => update.mock.calls.map(([[operation]]) => operation!.value))
  // The first entity gets "A new" twice: the refused attempt, and another after the field has come
  // back to it, with nothing typed again. The second gets its null once.
  await vi.waitFor(() => expect(sent()).toEqual([['A new', 'A new'], [null]]))
})
