/*
 * Drives the page object in a real document, from a call on it to the text that the user sees in
 * the dialog. Each test starts with an empty body and a page object made anew by `preparePage`;
 * afterwards the loaded modules are dropped and the former global instance is put back.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import '../../../../styles/theme.css'
import { message } from '../../../global/zavInstance.ts'
import { forgetModules } from '../../../modules.ts'
import { mobileController } from '../mobileController.ts'

const ownPage = globalThis.zavInstance
const shown = (): string[] =>
  [...document.querySelectorAll<HTMLElement>('.messageDialogLayout')].map((text) => text.innerText)

beforeEach(() => {
  document.body.replaceChildren()
  mobileController.preparePage()
})
afterEach(() => {
  forgetModules()
  globalThis.zavInstance = ownPage
})

it('shows input errors as the text that they are', () => {
  zavInstance.showValidationErrors({}, [])
  expect(shown()).toEqual([])
  // The dialog must show "<b>" literally, and both a bare string and an object with a message give
  // one line each.
  zavInstance.showValidationErrors({}, ['Time <b>', { message: 'Price' }])
  expect(shown()).toEqual(['Time <b>\nPrice'])
  document.querySelector<HTMLElement>('#btnRimOK')!.click()
  expect(shown()).toEqual([])
})

it('says that a function needs the web, and fails', async () => {
  await expect(zavInstance.ajaxCall({ action: 'print' })).rejects.toBeTruthy()
  expect(shown()).toEqual([message('common.message.needsWeb')])
})
