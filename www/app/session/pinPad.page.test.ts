import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { showPage } from '../testing/showPage.ts'
import PinPad from './PinPad.vue'

test('each key of the PIN pad enters its own digit, by a tap and from a keyboard', async () => {
  const loginModel = reactive({ pin: '' })
  const loginByPin = vi.fn()
  const page = await showPage(PinPad, { props: { login: { page: { loginModel }, canTryPin: () => true, loginByPin } } })
  onTestFinished(page.close)
  const keys = [...page.root.querySelectorAll<HTMLButtonElement>('.pin-pad button')]
  // Skips the delete and submit keys. The digits are tapped in page order, 1 to 9 and then 0.
  for (const key of keys) if (/^\d$/.test(key.innerText.trim())) key.click()
  expect(loginModel.pin).toBe('1234567890')
  page.root.querySelector<HTMLElement>('[aria-label="Delete the last digit"]')!.click()
  document.dispatchEvent(new KeyboardEvent('keydown', { key: '7' }))
  // Deleting took the 0 off the end, and the keyboard's 7 replaced it.
  expect(loginModel.pin).toBe('1234567897')
  page.root.querySelector<HTMLElement>('.pin-pad__submit')!.click()
  expect(loginByPin).toHaveBeenCalledOnce()
})
