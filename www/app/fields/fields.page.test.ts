/*
 * Drives the input fields on small pages and checks what is shown, what is sent and which failures
 * are told. Most tests hand the fields a `save` from `slowServer`, whose requests stay open until
 * the test answers or fails them, so that typing, leaving and answering can be put in any order.
 * `page.failures` holds what the user was told, while the text of `page.root` carries the marks at
 * the field. `finishEditing` and `saveRefusedAgain` work without being handed a field or page, so
 * an open save can outlast the page that began it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive, ref } from 'vue'
import FieldGroup from './FieldGroup.vue'
import SavingMark from './SavingMark.vue'
import SelectField from './SelectField.vue'
import TextAreaField from './TextAreaField.vue'
import TextField from './TextField.vue'
import TypeaheadField from './TypeaheadField.vue'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { finishEditing, saveRefusedAgain, type SavingState } from './useSaving.ts'

let page: TestPage
afterEach(() => page.close())

/** A request that the test answers. */
function slowServer(refusal: Error = new Error('refused')) {
  // The requests in the order in which they were sent: `waiting[1]` exists only once a second save
  // has really gone out, so its length shows whether a save was held back.
  const waiting: { sent: unknown; answer: (value?: unknown) => Promise<void>; fail: () => Promise<void> }[] = []
  const settle = async (end: () => void): Promise<void> => {
    end()
    // A turn of the timer lets the promise callbacks behind the answer run first. Without it, a
    // save that was queued behind this one would not be in `waiting` yet when the test goes on.
    await new Promise((resolve) => setTimeout(resolve))
  }
  const save = vi.fn(
    (sent: unknown) =>
      new Promise((resolve, reject) => {
        waiting.push({
          sent,
          answer: (value) => settle(() => resolve(value)),
          fail: () => settle(() => reject(refusal)),
        })
      }),
  )
  return { save, waiting }
}

/** A page as a case page writes it: a record, fields bound to its members, and one function that saves. */
async function showCasePage(save: (value: unknown) => unknown, readOnly = false) {
  // Reactive, so that a test can write to it as a server's answer or another case would, and the
  // bound fields follow after the next tick.
  const record = reactive({ claim_number: 'A 1', assessor_id: 'u1' })
  const assessors = [
    { code: 'u1', value: 'Anna' },
    { code: 'u2', value: 'Ben' },
  ]
  const CasePage = defineComponent(
    () => () =>
      h(FieldGroup, { readOnly }, () => [
        h(TextField, {
          label: 'Claim number',
          modelValue: record.claim_number,
          'onUpdate:modelValue': (text: string) => (record.claim_number = text),
          save,
        }),
        h(SelectField, {
          label: 'Assessor',
          options: assessors,
          modelValue: record.assessor_id,
          'onUpdate:modelValue': (code: string) => (record.assessor_id = code),
          save,
        }),
      ]),
  )
  page = await showPage(CasePage)
  return record
}

test('text typed while a save runs stays, although the answer is merged over it, and is saved next', async () => {
  const { save, waiting } = slowServer()
  // The answer puts 'A 2' into the record while the field already holds 'A 23'. This is the moment
  // at which typed text could be lost.
  const record = await showCasePage((text) => save(text).then(() => (record.claim_number = 'A 2')))
  const input = page.field('Claim number')
  await type(input, 'A 2')
  await leave(input)
  expect(page.root.textContent).toContain('Saving')

  await type(input, 'A 23')
  await waiting[0]!.answer()
  expect(input.value).toBe('A 23')

  await leave(input)
  // This has to be checked before the second answer, because `save` writes 'A 2' into the record
  // after that one, too.
  expect(record.claim_number).toBe('A 23')
  await waiting[1]!.answer()
  expect(waiting.map(({ sent }) => sent)).toEqual(['A 2', 'A 23'])
})

test.each([TextField, TextAreaField, TypeaheadField])(
  'marks that turn a text round do not get into a field',
  async (field) => {
    const save = vi.fn()
    page = await showPage(() => h(field as never, { label: 'Name', suggestions: [], save }))
    const input = page.field('Name')
    // U+202E turns the direction of the text that follows, and U+202C ends that. Both must be
    // missing from the field as well as from the value that is sent.
    await type(input, 'Elbe\u202E 12\u202C, Köln')
    await leave(input)
    expect(input.value).toBe('Elbe 12, Köln')
    expect(save).toHaveBeenCalledExactlyOnceWith('Elbe 12, Köln')
  },
)

test.each([TextField, TextAreaField, TypeaheadField])(
  'a text is saved, too, when the clock of the device was set back since the page was opened',
  async (field) => {
    const save = vi.fn()
    page = await showPage(() => h(field as never, { label: 'Name', suggestions: [], save }))
    // The page was opened by the true time. From here on the clock stands still one hour earlier,
    // so the edit seems older than the page.
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() - 3_600_000)
    try {
      await type(page.field('Name'), 'Köln')
      await leave(page.field('Name'))
    } finally {
      clock.mockRestore()
    }
    expect(save).toHaveBeenCalledExactlyOnceWith('Köln')
  },
)

test("the server's form of the sent text replaces it, and a later save waits for the one before", async () => {
  const { save, waiting } = slowServer()
  const record = await showCasePage((text) => save(text).then(() => (record.claim_number = String(text).toUpperCase())))
  const input = page.field('Claim number')
  await type(input, 'b')
  await leave(input)
  await type(input, 'c')
  await leave(input)
  // 'c' has been left as well, but its save waits while that of 'b' is open.
  expect(waiting).toHaveLength(1)
  await waiting[0]!.answer()
  // The first answer has written 'B' into the record. The field keeps 'c', since its save is still
  // to come; only the answer to that one may turn it into 'C'.
  expect(input.value).toBe('c')
  await waiting[1]!.answer()
  expect(input.value).toBe('C')
  expect(page.root.textContent).toContain('Saved')
})

test.each(['fail', 'answer'] as const)('a refused save (%s) keeps the text and can be tried again', async (way) => {
  const { save, waiting } = slowServer()
  await showCasePage(save)
  const input = page.field('Claim number')
  await type(input, 'B')
  await leave(input)
  // A save can fail in two ways: its promise is rejected, or it is fulfilled with an answer that
  // reports a failure. Only the rejection adds an entry to `page.failures`, but both leave the
  // text in place and offer the button.
  await (way === 'fail' ? waiting[0]!.fail() : waiting[0]!.answer({ status: 'FAIL' }))
  expect(page.failures).toHaveLength(way === 'fail' ? 1 : 0)
  expect(input.value).toBe('B')
  page.root.querySelector<HTMLButtonElement>('.field__fault button')!.click()
  await waiting[1]!.answer()
  expect(waiting[1]!.sent).toBe('B')
  expect(page.root.textContent).not.toContain('Not saved')
})

test.each([
  ['Failed', 'Not saved', 1],
  ['CaseNoDuplicated', 'Saved', 0],
])('an answer with the result code %s leaves the field "%s"', async (resultCode, mark, told) => {
  // The two rows differ in nothing but the result code, so neither the status 500 nor the message
  // decides whether the save counts as done.
  await showCasePage(async () => ({ resultCode, responseStatus: 500, message: 'No space left' }))
  await type(page.field('Claim number'), 'B')
  await leave(page.field('Claim number'))
  // Upper and lower case matter: 'Saved' is not found in 'Not saved', so neither mark can pass for
  // the other.
  await vi.waitFor(() => expect(page.root.textContent).toContain(mark))
  expect(page.failures).toMatchObject(Array.from({ length: told }, () => ({ data: { message: 'No space left' } })))
})

/**
 * Both are errors for `slowServer` to reject with, not flags. The first has the status 0, which
 * stands for a lost connection in these tests; the second is a plain refusal.
 */
const [isDead, isRefused] = [new FailedRequest(0, ''), new Error('refused')]
test.each([
  ['told when the user has ended typing in the next field', 1, isDead, undefined],
  ['past when another save has shown that the line is back', 0, isDead, 'Town'],
  ['told, whatever else is saved, when the server has refused it', 1, isRefused, 'Town'],
  ['past when the user has corrected what the server refused', 0, isRefused, 'Plate'],
])('a failed save is %s', async (_, told, refusal, savedMeanwhile) => {
  const { save, waiting } = slowServer(refusal)
  page = await showPage(() => ['Plate', 'Town', 'Colour'].map((label) => h(TextField, { label, save })))
  async function enter(label: string): Promise<void> {
    await type(page.field(label), 'HH')
    // Moving the focus leaves the field and thereby saves it, but the cursor is in a field again
    // at once. To the page the user is still typing.
    page.field('Colour').focus()
  }
  await enter('Plate')
  await waiting[0]!.fail()
  if (savedMeanwhile) {
    await enter(savedMeanwhile)
    await waiting[1]!.answer()
  }
  // As long as the cursor stands in 'Colour', the failure is neither told nor allowed to take the
  // focus away. `finishEditing` then brings out what is still worth telling.
  expect([document.activeElement, page.failures]).toEqual([page.field('Colour'), []])
  await finishEditing()
  expect(page.failures).toHaveLength(told)
})

test('who is being told that the connection is gone needs no second message for the field', async () => {
  await showCasePage(() => Promise.reject(new FailedRequest(0, '')))
  const input = page.field('Claim number')
  page.services.messageService.isBreakShown = true
  await type(input, 'B')
  await leave(input)
  await vi.waitFor(() => expect(page.root.textContent).toContain('Not saved'))
  expect(page.failures).toEqual([])
})

test('who closes the message about the connection while a save fails needs no second one when he has ended typing', async () => {
  const { save, waiting } = slowServer(isDead)
  page = await showPage(() => ['Plate', 'Colour'].map((label) => h(TextField, { label, save })))
  const { messageService } = page.services
  async function enter(text: string): Promise<void> {
    await type(page.field('Plate'), text)
    page.field('Colour').focus()
  }
  await enter('H')
  await waiting[0]!.answer()
  await enter('HH')
  // The message is open only while the save fails. When editing ends it is closed again, so the
  // field has to go by what was shown at the time of the failure.
  messageService.isBreakShown = true
  await waiting[1]!.fail()
  messageService.isBreakShown = false
  await finishEditing()
  expect(page.failures).toEqual([])
})

test('text that was refused for one record never reaches the next one shown', async () => {
  const { save, waiting } = slowServer()
  const record = await showCasePage(save)
  const input = page.field('Claim number')
  await type(input, 'B')
  await leave(input)
  await waiting[0]!.fail()
  record.claim_number = 'of another case'
  await nextTick()
  await leave(input)
  // The refused 'B' gave way to the value of the other record, and leaving the field has sent
  // nothing more: the one request is still that of 'B'.
  expect([input.value, waiting.length]).toEqual(['of another case', 1])
  expect(page.root.textContent).not.toContain('Not saved')
})

test('a dead line is told once, until something is saved again', async () => {
  let isDead = true
  // `isDead` is read at each call, so the test can cut and mend the line between two entries.
  await showCasePage(async () => {
    if (isDead) throw new FailedRequest(0, '')
  })
  const input = page.field('Claim number')
  async function enter(text: string): Promise<void> {
    await type(input, text)
    await leave(input)
    await finishEditing()
  }
  await enter('A 2')
  await enter('A 3')
  expect(page.failures).toHaveLength(1)
  await vi.waitFor(() => expect(page.root.textContent).toContain('Not saved'))
  isDead = false
  await enter('A 4')
  isDead = true
  // The success of 'A 4' ended the silence. This failure is therefore told again and makes the
  // second message, after the single one for 'A 2' and 'A 3'.
  await enter('A 5')
  expect(page.failures).toHaveLength(2)
})

test('what could not be saved is saved later, also when another choice has closed its field since', async () => {
  const { save, waiting } = slowServer(isDead)
  const isUnknown = ref(false)
  page = await showPage(() => h(TextField, { label: 'Owners', disabled: isUnknown.value, save }))
  await type(page.field('Owners'), '3')
  await leave(page.field('Owners'))
  await waiting[0]!.fail()
  isUnknown.value = true
  await nextTick()
  // Not awaited here, because the promise settles only after the second request, which the test
  // has yet to answer.
  const saved = saveRefusedAgain()
  await vi.waitFor(() => expect(waiting).toHaveLength(2))
  await waiting[1]!.answer()
  expect(await saved).toBe(true)
})

test('what was refused is not tried again once its correction is on the way', async () => {
  const { save, waiting } = slowServer(isDead)
  page = await showPage(() => h(TextField, { label: 'Town', save }))
  // 'Kiel' fails and 'Köln' stays unanswered. When the retry starts, the field has both a refused
  // value and a newer one on its way, and only the two requests may ever be seen.
  for (const town of ['Kiel', 'Köln']) {
    await type(page.field('Town'), town)
    await leave(page.field('Town'))
    if (town === 'Kiel') await waiting[0]!.fail()
  }
  // The connection is back.
  void saveRefusedAgain()
  await waiting[1]!.answer()
  expect(waiting.map(({ sent }) => sent)).toEqual(['Kiel', 'Köln'])
})

test('a choice that the server has not answered holds up no entry on the next page', async () => {
  const { save, waiting } = slowServer()
  for (const turn of ['choice', undefined]) {
    // The save of the first page carries the mark `turn: 'choice'`; that of the second has none
    // and must go out although the first was never answered.
    page = await showPage(() =>
      h(TextField, { label: 'Name', save: Object.assign((text: string) => save(text), { turn }) }),
    )
    await type(page.field('Name'), 'B')
    await leave(page.field('Name'))
    // `afterEach` closes only the page that `page` holds last, so the first one is closed here,
    // with its save still open.
    if (turn) page.close()
  }
  try {
    await vi.waitFor(() => expect(waiting).toHaveLength(2))
  } finally {
    // Runs also when the wait above fails, so that no open save is left to hold up the tests that
    // follow.
    for (const { answer } of waiting) await answer()
  }
})

test('a choice is saved at once, with the whole entry', async () => {
  const save = vi.fn()
  const record = await showCasePage(save)
  const select = page.field('Assessor')
  select.value = 'u2'
  select.dispatchEvent(new Event('change'))
  expect(record.assessor_id).toBe('u2')
  // The record takes only the code, but `save` gets code and text. Nothing is awaited before this
  // line: the choice is sent within the event itself.
  expect(save).toHaveBeenCalledExactlyOnceWith({ code: 'u2', value: 'Ben' })
})

test('a read-only group lets nobody change or save anything', async () => {
  const { save } = slowServer()
  await showCasePage(save, true)
  // A `select` knows no `readonly` in HTML, so it has to be disabled instead.
  expect([page.field('Claim number').readOnly, page.field('Assessor').disabled]).toEqual([true, true])
  await leave(page.field('Claim number'))
  expect(save).not.toHaveBeenCalled()
})

test('text under the cursor is saved when the app goes to the background', async () => {
  const save = vi.fn(() => Promise.resolve())
  await showCasePage(save)
  await type(page.field('Claim number'), 'A 7')
  // The page counts as hidden only while the event is dispatched, so the state must be read within
  // the handler. The field is never left: hiding the page alone has to save its text.
  const screen = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  screen.mockRestore()
  await vi.waitFor(() => expect(save).toHaveBeenCalledExactlyOnceWith('A 7'))
})

test('leaving a page ends the edit under the cursor and waits until it is saved', async () => {
  const { save, waiting } = slowServer()
  await showCasePage(save)
  await type(page.field('Claim number'), 'C')
  let isFinished = false
  const finished = finishEditing().then(() => (isFinished = true))
  await nextTick()
  // The text has been sent although nobody left the field, and `finishEditing` is still waiting
  // for the answer.
  expect([waiting[0]!.sent, isFinished]).toEqual(['C', false])
  await waiting[0]!.answer()
  await finished
})

test('a value that was refused twice is not sent again once the field shows another', async () => {
  // Fulfilled with `false`, which counts as a refusal just as a rejection does.
  const save = vi.fn(() => Promise.resolve(false))
  const record = await showCasePage(save)
  const input = page.field('Claim number')
  await type(input, 'A 2')
  await leave(input)
  await finishEditing()
  expect(await saveRefusedAgain()).toBe(false)

  record.claim_number = 'B 7'
  await nextTick()
  expect(input.value).toBe('B 7')
  // True, because nothing refused is left to send. The two calls counted below are the first save
  // and the retry before the record changed.
  expect(await saveRefusedAgain()).toBe(true)
  expect(save).toHaveBeenCalledTimes(2)
})

test('the sign of a save leaves the page, so that no other look at its tab shows it again', async () => {
  const state = ref<SavingState>('saving')
  page = await showPage({ render: () => h(SavingMark, { state: state.value }) })
  // Waits a tick first, so that the page is drawn with the new state before its text is read.
  const hasSign = async () => (await nextTick(), page.root.textContent.includes('Saved'))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  try {
    state.value = 'saved'
    expect(await hasSign()).toBe(true)
    // `state` stays 'saved' throughout; the sign has to go by its own timer.
    vi.runAllTimers()
    expect(await hasSign()).toBe(false)
  } finally {
    vi.useRealTimers()
  }
})
