import { expect, test, vi } from 'vitest'
import { endOfTyping } from './endOfTyping.ts'

test('whoever types into a field is left alone until he has left it', async () => {
  document.body.innerHTML = '<button></button><textarea></textarea>'
  const [button, field] = [...document.body.children] as [HTMLButtonElement, HTMLTextAreaElement]
  button.focus()
  await endOfTyping()

  field.focus()
  const ended = vi.fn()
  void endOfTyping().then(ended)
  await Promise.resolve()
  expect(ended).not.toHaveBeenCalled()
  button.focus()
  await vi.waitFor(() => expect(ended).toHaveBeenCalled())
})
