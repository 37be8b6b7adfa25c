/*
 * Tests the controller behind date and delete dialogs without a page: the test sets the date,
 * presses OK and looks at what the notice and `close` receive. Both carry the answer, so callers
 * may listen or await.
 */
import { expect, test, vi } from 'vitest'
import { AppEvents } from '../shell/events.ts'
import { ModalDialogCtrl, type ModalDialogParameters } from './modalDialogCtrl.ts'

function open(parameters: ModalDialogParameters) {
  const events = new AppEvents()
  const ok = vi.fn()
  const cancel = vi.fn()
  // The opener may name its own OK notice; without one "modal:ok" is heard.
  events.on(parameters.events?.ok ?? 'modal:ok', ok)
  events.on('modal:cancel', cancel)
  const close = vi.fn()
  return { controller: new ModalDialogCtrl(parameters, events, close), ok, cancel, close }
}

// Without a format the date is written as a full ISO time with milliseconds; "DD.MM.YYYY" turns
// 2026-05-01 into 01.05.2026.
test.each([
  { format: undefined, selectedDate: '2026-05-01T10:00:00Z', written: '2026-05-01T10:00:00.000Z' },
  { format: 'DD.MM.YYYY', selectedDate: '2026-05-01', written: '01.05.2026' },
])('OK tells the chosen date as $written, with what the opener wants back', ({ format, selectedDate, written }) => {
  const returnData = { bidId: 7 }
  const { controller, ok, close } = open({
    format,
    returnData,
    events: { ok: 'preview-salvage-request:valid-until' },
    caseId: 'c1',
  })
  controller.data.selectedDate = selectedDate
  controller.okButton()
  const data = { selectedDate: written, returnData, answer: 'USER_OK', parameters: { caseId: 'c1' } }
  // `parameters` is loosened here because a nested object would have to match completely; the next
  // line checks its `caseId`.
  expect(ok).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ ...data, parameters: expect.anything() }))
  expect(ok.mock.lastCall![0].parameters.caseId).toBe('c1')
  expect(close).toHaveBeenCalledExactlyOnceWith(ok.mock.lastCall![0])
})

test('an unreadable date cancels', () => {
  const { controller, ok, cancel, close } = open({})
  // No date can be read from "soon", so OK ends as a cancel and no listener receives an invalid
  // day.
  controller.data.selectedDate = 'soon'
  controller.okButton()
  expect(ok).not.toHaveBeenCalled()
  expect(cancel).toHaveBeenCalledOnce()
  expect(close).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ answer: 'USER_CANCEL' }))
})

test('the page shows the OK button unless the opener wants to continue', () => {
  expect(open({ title: 'a' }).controller.modalData).toMatchObject({ title: 'a', okButton: true })
  const { modalData } = open({ continueButton: true, continueButtonTranslationKey: 'common.Yes' }).controller
  expect(modalData).toMatchObject({ okButton: false, continueButtonTranslationKey: 'common.Yes' })
  expect(modalData).not.toHaveProperty('events')
})
