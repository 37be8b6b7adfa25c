/*
 * Runs the text dialog in a real browser and follows a letter from typing to the server, or back
 * to the device when saving fails. The tests share two variables: shown, the page on screen, and
 * onDevice, the draft that a device would keep. The helper open shows the dialog with a store
 * function that the test controls and returns the spy for closing. A test then types, taps buttons
 * by name and checks what has reached store, close and onDevice.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h, shallowRef } from 'vue'
import type { EditorConfig } from '../../richText/config.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { showPage, type TestPage } from '../testing/showPage.ts'
import type { KeptText } from './keptText.ts'
import QvRichText from './QvRichText.vue'
import TextEditDialog from './TextEditDialog.vue'
import { useTextEditing } from './useTextEditing.ts'

const editorOptions: EditorConfig = { language: 'en', toolbarGroups: [], extraPlugins: 'qv-save' }
let shown: TestPage
let onDevice: ReturnType<KeptText['find']>
const kept: KeptText = {
  find: () => onDevice,
  note: (draft) => (onDevice = draft),
  drop: () => (onDevice = undefined),
}
// The clock test has closed its page already, so close has to bear a second call. A leftover draft
// or fake timers would carry over into the next test.
afterEach(() => {
  shown.close()
  onDevice = undefined
  vi.useRealTimers()
})

const area = page.getByRole('textbox')
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
async function write(text: string): Promise<void> {
  await area.click()
  await userEvent.keyboard(`{End}${text}`)
}
async function open(store: (html: string) => unknown, text = '<p>a</p>') {
  const close = vi.fn()
  shown = await showPage(TextEditDialog, { props: { title: 'Letter', text, editorOptions, kept, store, close } })
  // The long letter is measured against this height; without it, the dialog could grow with its
  // text instead of scrolling.
  shown.root.style.height = '600px'
  await expect.element(area).toBeVisible()
  return close
}

test.each([
  ['gets no answer', () => Promise.reject(new FailedRequest(0, ''))],
  ['is refused inside the answer', async () => ({ status: 'FAIL' })],
])('when the save %s, the letter stays on screen and on the device until OK works', async (_, fail) => {
  // Only the first save fails. Later calls return undefined, which counts as saved.
  const store = vi.fn().mockImplementationOnce(fail)
  const close = await open(store)
  await write('b')
  await tap('OK')
  await expect.element(page.getByText(/^Not saved/)).toBeVisible()
  expect(close).not.toHaveBeenCalled()
  expect(onDevice?.value).toBe('<p>ab</p>')

  await write('c')
  await tap('OK')
  await expect.poll(() => close.mock.calls).toEqual([['<p>abc</p>']])
  expect(onDevice).toBeUndefined()
})

test('OK waits for the fields beside the letter, and leaves alone what the editor has not shown yet', async () => {
  const [store, close] = [vi.fn(), vi.fn()]
  // False for the first OK, which therefore must not reach store, and true for the second. No
  // editorOptions are given, so the text that was passed in is stored unchanged.
  const isComplete = vi.fn(async () => true).mockResolvedValueOnce(false)
  shown = await showPage(TextEditDialog, {
    props: { title: 'Letter', text: '<p>a</p>', kept, store, close, isComplete },
  })
  await tap('OK')
  expect(store).not.toHaveBeenCalled()
  await tap('OK')
  await expect.poll(() => close.mock.calls).toEqual([['<p>a</p>']])
  expect(store).toHaveBeenCalledExactlyOnceWith('<p>a</p>', true)
})

test('OK takes along a photo that was pasted just before', async () => {
  const close = await open(vi.fn())
  const canvas = new OffscreenCanvas(2000, 1500)
  canvas.getContext('2d')!.fillText('Door', 100, 100)
  const photo = await canvas.convertToBlob()
  await area.click()
  const clipboardData = new DataTransfer()
  clipboardData.items.add(new File([photo], 'a.png', { type: photo.type }))
  area.element().dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  // Clicked directly, right after the paste event: awaiting tap could give the photo time to
  // arrive by itself, and the test would prove nothing.
  document.querySelector<HTMLElement>('.button--main')!.click()
  await expect.poll(() => close.mock.lastCall?.[0]).toContain('<img src="data:image/')
})

test('a late notice of what has been saved does not count as new typing', async () => {
  const parameters = { title: '', text: '<p>a</p>', editorOptions, kept, store: vi.fn(), close: vi.fn() }
  let editing!: ReturnType<typeof useTextEditing>
  shown = await showPage({
    setup() {
      editing = useTextEditing(parameters, () => ({
        getData: () => '<p>abc</p>',
        pasted: async () => {},
        setData() {},
      }))
      return () => null
    },
  })
  editing.onChange('<p>ab</p>')
  editing.saveFn('<p>ab</p>')
  await expect.poll(() => editing.state.value).toBe('saved')
  editing.onChange('<p>ab</p>')
  expect([onDevice, editing.state.value]).toEqual([undefined, 'saved'])

  // The editor lives on while its dialog fades.
  await editing.ok()
  editing.onChange('<p>abc</p>')
  // This differs from what OK has stored and still must not become a draft.
  editing.onChange('<p>abc<br></p>')
  expect(onDevice).toBeUndefined()
})

test('what is typed during a save stays on the device, and OK waits for that save', async () => {
  const first = Promise.withResolvers<void>()
  // The first save hangs until first.resolve() and the second fails, so that a draft is still
  // there to check at the end.
  const store = vi.fn().mockReturnValueOnce(first.promise).mockRejectedValue(new FailedRequest(0, ''))
  await open(store)
  await write('b')
  await tap('Save')
  await write('c')
  await tap('OK')
  // OK has been tapped, yet only the first save has gone out. The second argument is false for
  // Save and true for OK.
  expect(store.mock.calls).toEqual([['<p>ab</p>', false]])
  first.resolve()
  await expect.poll(() => store.mock.lastCall).toEqual(['<p>abc</p>', true])
  // The finished save is the new base: replaces holds ab, no longer the a with which the dialog
  // opened.
  expect(onDevice).toMatchObject({ value: '<p>abc</p>', replaces: '<p>ab</p>' })
})

test('a letter whose page has gone comes back, says that the server has another text, and can be given up', async () => {
  await open(vi.fn())
  await write('b')
  shown.close()

  // The draft replaces a, but the server now has new, and this difference brings up the notice.
  const close = await open(vi.fn(), '<p>new</p>')
  await expect.element(area).toHaveTextContent('ab')
  await expect.element(page.getByText(/has changed since/)).toBeVisible()
  await tap('Cancel')
  await shown.dialogs.answer('USER_CANCEL')
  await tap('Discard')
  expect(close).not.toHaveBeenCalled()
  await shown.dialogs.answer('USER_OK')
  await expect.element(area).toHaveTextContent('new')
  expect(onDevice).toBeUndefined()
  await tap('Cancel')
  expect(close.mock.calls).toEqual([[]])
})

test('a text that is given up after a save without an answer is taken back from the server', async () => {
  const lost = new FailedRequest(0, '')
  // The first failure leaves open whether ab has arrived, and the second hits the attempt to put a
  // back. The draft is then a itself and the dialog stays open, until the third call, from OK,
  // succeeds.
  const store = vi.fn().mockRejectedValueOnce(lost).mockRejectedValueOnce(lost)
  const close = await open(store)
  await write('b')
  await tap('OK')
  await expect.poll(() => onDevice?.isInDoubt).toBe(true)
  await tap('Cancel')
  await shown.dialogs.answer('USER_OK')
  await expect.poll(() => store.mock.calls.length).toBe(2)
  await expect.element(page.getByText(/^Not saved/)).toBeVisible()
  expect([close.mock.calls, onDevice?.value]).toEqual([[], '<p>a</p>'])

  await tap('OK')
  await expect.poll(() => close.mock.calls).toEqual([['<p>a</p>']])
  expect(onDevice).toBeUndefined()
})

test('a kept text that the server turns out to have counts as saved', async () => {
  // The draft's value equals the text that the dialog is opened with, so there is nothing left to
  // save or to ask.
  onDevice = { value: '<p>ab</p>', replaces: '<p>a</p>', isInDoubt: true }
  await open(vi.fn(), '<p>ab</p>')
  expect([onDevice, page.getByText(/not saved/).query()]).toEqual([undefined, null])
})

test('a long letter scrolls below its toolbar', async () => {
  await open(vi.fn(), '<p>line</p>'.repeat(100))
  const { clientHeight, scrollHeight } = area.element()
  expect(clientHeight).toBeGreaterThan(400)
  expect(clientHeight).toBeLessThan(600)
  expect(scrollHeight).toBeGreaterThan(2000)
})

test('the editor is made once, when its options arrive, and saves by the clock until it goes', async () => {
  // Only intervals are faked; whatever waits with setTimeout goes on in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const options = shallowRef<EditorConfig>()
  const autoSave = { fn: vi.fn(), interval: 2 }
  shown = await showPage({ render: () => h(QvRichText, { editorOptions: options.value, autoSave }) })
  options.value = editorOptions
  await area.click()
  options.value = { ...editorOptions }
  await area.click()
  vi.advanceTimersByTime(4 * 60_000)
  shown.close()
  vi.advanceTimersByTime(4 * 60_000)
  // The interval of 2 counts minutes: the first 4 minutes give two calls, and the 4 after closing
  // give none. A second timer from the replaced options, or one that outlives the page, would
  // raise the count.
  expect(autoSave.fn).toHaveBeenCalledTimes(2)
})
