/*
 * Mounts the app with one button whose click passes a mocked piece of work to `waitFor`, and
 * counts how often that work starts while an earlier run is pending and after it has ended.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h } from 'vue'
import App from './App.vue'
import { startTestApp } from './testing/startTestApp.ts'
import { waitFor } from './shell/waitFor.ts'

test('a double tap starts only once what the user has to wait for', async () => {
  const answer = Promise.withResolvers<void>()
  const work = vi.fn(() => answer.promise)
  const { state } = startTestApp(App, {
    render: () => h('button', { class: 'start', onClick: () => waitFor(state, work) }, 'Start'),
  })
  await vi.waitFor(() => expect(document.querySelector('.start')).not.toBeNull())
  await userEvent.dblClick(document.querySelector('.start')!)
  expect(work).toHaveBeenCalledOnce()

  answer.resolve()
  // A click made while `loading` still holds could be dropped like the second tap, so the next one
  // waits for it.
  await vi.waitFor(() => expect(state.loading).toBe(false))
  await userEvent.click(document.querySelector('.start')!)
  expect(work).toHaveBeenCalledTimes(2)
})
