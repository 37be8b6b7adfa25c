/*
 * Checks what becomes of an entry when its page dies before the server has it. `start` plays the
 * restart: it copies what the device holds, closes the open page and shows a new one with that
 * copy and with the value in `onServer`. Each test chooses through `answer` how the server behaves
 * and reads from `sent` what the page has sent since the last `start`. Time is faked, so waits and
 * late arrivals are played by moving the clock with `settle`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, onMounted, ref, type Component } from 'vue'
import { FailedRequest } from '../shell/serverRequests.ts'
import type { DeviceStorage } from '../shell/storageService.ts'
import { noteUnstored } from '../shell/unstored.ts'
import DateField from './DateField.vue'
import FieldGroup from './FieldGroup.vue'
import SelectField from './SelectField.vue'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'
import TextField from './TextField.vue'
import { finishEditing, saveRefusedAgain } from './useSaving.ts'

let page: TestPage | undefined
let onServer: string
let answer: (value: string) => unknown
const sent: string[] = []
/**
 * Stores the value and also returns it, so the save is fulfilled with what was sent.
 */
const take = (value: string): unknown => (onServer = value)
const neverAnswer = (): Promise<never> => new Promise(() => {})
const settle = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)

beforeEach(() => {
  vi.useFakeTimers()
  onServer = 'old'
})
afterEach(() => {
  page?.close()
  // `start` takes over the storage of whatever `page` still holds, so without this the next test
  // would begin with the entries of this one.
  page = undefined
  vi.useRealTimers()
})

interface Opening {
  user?: string
  target?: string
  readOnly?: boolean
  field?: Component
  props?: () => object
}

/** Kills the page that is open, and starts the app anew with what the device held at that moment. */
async function start({ user = 'anna', target, readOnly, field = TextField, props }: Opening = {}) {
  // Copied before the old page is shut down, so nothing that it writes while it closes reaches the
  // new one. Without an open page the device starts out empty.
  const held = JSON.parse(JSON.stringify(page?.services.storage.getStorage() ?? {})) as DeviceStorage
  // Whatever the dying page still sends gets no answer and leaves `onServer` alone. From `answer =
  // take` on, saves succeed, so a test that wants another server has to set `answer` after
  // `start`.
  answer = neverAnswer
  await page?.services.navigation.reload()
  page?.close()
  await settle()
  answer = take
  sent.length = 0
  const modelValue = ref(onServer)
  function save(edited: string | { code: string } | undefined): unknown {
    // A choice arrives as an object and counts by its code; an undefined value counts as empty
    // text.
    const value = typeof edited === 'object' ? edited.code : (edited ?? '')
    sent.push(value)
    return answer(value)
  }
  const bound = () => ({
    modelValue: modelValue.value,
    'onUpdate:modelValue': (value: string) => (modelValue.value = value),
  })
  page = await showPage(
    defineComponent(
      () => () =>
        h(FieldGroup, { target, readOnly }, () => h(field, { label: 'Entry', save, ...bound(), ...props?.() })),
    ),
    { stored: { ...held, user: { id: user } } },
  )
  // An element misses events from the millisecond in which it was made.
  await settle(1)
  return page.field('Entry')
}

async function enter(text: string): Promise<void> {
  await type(page!.field('Entry'), text)
  await leave(page!.field('Entry'))
  await settle()
}
async function press(name: string): Promise<void> {
  const buttons = [...page!.root.querySelectorAll('button')]
  buttons.find((button) => button.textContent.trim() === name)!.click()
  await settle()
}
const keptKeys = (): string[] =>
  Object.keys(page!.services.storage.getStorage()).filter((key) => key.startsWith('kept'))

test('text under the cursor outlives the page, is sent when it opens again, and is then forgotten', async () => {
  await type(await start(), 'mine')
  // The field was never left, so only the restart can have sent 'mine'. An empty list of keys
  // shows that the device has let go of it.
  expect([(await start()).value, sent, keptKeys()]).toEqual(['mine', ['mine'], []])
})

test('entries of several fields are sent in the order in which they were made', async () => {
  const names = ['Entry', 'Other']
  const field = defineComponent({
    inheritAttrs: false,
    props: ['save'],
    // `start` passes a label and a model value, too, but here each of the two fields has its own;
    // only `save` is shared.
    setup(props: { save: (value: string) => unknown }) {
      const values = ref<Record<string, string>>({})
      return () =>
        names.map((label) =>
          h(TextField, {
            label,
            save: props.save,
            modelValue: values.value[label] ?? '',
            'onUpdate:modelValue': (value: string) => (values.value[label] = value),
          }),
        )
    },
  })
  // The second round enters the fields from last to first. An order taken from their place on the
  // page would fail there.
  for (const order of [names, names.toReversed()]) {
    await start({ field })
    answer = () => Promise.reject(new FailedRequest(500, ''))
    for (const name of order) {
      await type(page!.field(name), name)
      await leave(page!.field(name))
      // The clock moves between the entries, so that no two are made at the same time.
      await settle(5)
    }
    sent.length = 0
    await saveRefusedAgain()
    expect(sent, 'while the page is open').toEqual(order)
    await start({ field })
    expect(sent, 'when it opens again').toEqual(order)
  }
})

test.each([
  ['Save my entry', 'mine'],
  ['Discard', 'of Ben'],
])('over the work of another only the user decides: %s', async (button, end) => {
  await start()
  answer = () => Promise.reject(new FailedRequest(500, ''))
  await enter('mine')
  // The server no longer has 'old', the value that the entry was meant to replace. Sending 'mine'
  // unasked would wipe out the work of another.
  onServer = 'of Ben'
  const input = await start()
  await leave(input)
  expect([input.value, sent]).toEqual(['mine', []])
  expect(page!.root.textContent).toMatch(/Not saved.*The server has: of Ben/)
  await press(button)
  expect([input.value, onServer, keptKeys()]).toEqual([end, end, []])
})

test.each<[string, Opening, string]>([
  ['another user', { user: 'ben' }, 'old'],
  ['another target', { target: 'axle/2' }, 'old'],
  ['a page that is only to be read', { readOnly: true }, 'mine'],
])('an entry is not sent for %s, and stays', async (_, opening, shown) => {
  await type(await start(), 'mine')
  expect([(await start(opening)).value, sent]).toEqual([shown, []])
  // Opened as at first, by the same user and for the same target, the page sends the entry, which
  // shows that it was still on the device.
  await start()
  expect(onServer).toBe('mine')
})

test.each([
  ['while the page is open', () => settle(10_000)],
  // The saves of the killed page never end.
  ['when the page is left', () => Promise.race([finishEditing(), settle()])],
  ['when the page opens again', () => start()],
])('a slow save that arrives after a newer one is undone %s', async (_, goOn) => {
  await start()
  answer = neverAnswer
  await enter('FIRST')
  await start()
  await enter('SECOND')
  // Plays the request of the killed page, which reaches the server only now and overwrites the
  // newer 'SECOND'.
  onServer = 'FIRST'
  await goOn()
  expect([page!.field('Entry').value, onServer]).toEqual(['SECOND', 'SECOND'])
  await settle(200_000)
  expect(keptKeys()).toEqual([])
})

test('a slow save is undone in time, too, when the clock of the device was set back', async () => {
  await start()
  answer = neverAnswer
  await enter('FIRST')
  // Set back by an hour between the two entries, so by the device's clock 'SECOND' is older than
  // 'FIRST' and yet has to win.
  vi.setSystemTime(Date.now() - 3_600_000)
  await start()
  await enter('SECOND')
  onServer = 'FIRST'
  await settle(10_000)
  expect(onServer).toBe('SECOND')
})

test('what the server has already need not come back in its answer, as a change must', async () => {
  await start()
  // The answer reports success, but the object handed over with it lacks `entry`. For 'new' that
  // means it was not stored; 'old' is what the server had from the start, so its absence proves
  // nothing.
  answer = (value) => noteUnstored({ resultCode: 'OK' }, {}, [{ op: 'replace', path: 'entry', value }])
  const states: boolean[] = []
  for (const text of ['new', 'old']) {
    await enter(text)
    states.push(page!.root.textContent!.includes('Saved'))
  }
  expect(states).toEqual([false, true])
})

test('an entry is sent also when the stored value reaches its field while the page is being built', async () => {
  const field = defineComponent((_, { attrs }) => {
    const [isOpen, shown] = [ref(false), ref('')]
    // Drawn after the field, so the field is made with an empty text and gets the stored value by
    // a later update. That change must not pass for the work of another.
    const Reader = () => void (shown.value = onServer)
    onMounted(() => (isOpen.value = true))
    return () => isOpen.value && [h(TextField, { ...attrs, modelValue: shown.value }), h(Reader)]
  })
  await type(await start({ field }), 'mine')
  expect([(await start({ field })).value, sent]).toEqual(['mine', ['mine']])
})

test('a kept choice waits for its list', async () => {
  const options = ref([{ code: 'u2', value: 'Ben' }])
  const opening = { field: SelectField as Component, props: () => ({ options: options.value }) }
  const select = await start(opening)
  // Refuses the choice, so that it stays on the device for the next start.
  answer = () => false
  select.value = 'u2'
  select.dispatchEvent(new Event('change'))
  const list = options.value
  options.value = []
  await start(opening)
  // With an empty list 'u2' can't be matched to an entry yet. It is sent as soon as the list is
  // back.
  expect(sent).toEqual([])
  options.value = list
  await nextTick()
  await settle()
  expect(sent).toEqual(['u2'])
})

test('a date that may be half typed comes back, but is not sent unasked', async () => {
  onServer = ''
  const opening = { field: DateField, props: () => ({ modelFormat: 'YYYY-MM-DD' }) }
  await type(await start(opening), '24/12/2025')
  const input = await start(opening)
  // Even leaving the field sends nothing: the date was never left before the restart, so only the
  // button may send it, in the form that `modelFormat` asks for.
  await leave(input)
  expect([input.value, sent]).toEqual(['24/12/2025', []])
  await press('Save my entry')
  expect(sent).toEqual(['2025-12-24'])
})
