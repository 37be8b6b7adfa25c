/*
 * Takes one button through being blocked, rendered again, disabled for its own reason and
 * released, and checks after each step that its state, title and class fit together.
 */
import { expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, ref, resolveDirective, withDirectives } from 'vue'
import { showPage } from '../testing/showPage.ts'

test('a control follows the workflow and its own condition', async () => {
  const explained = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const [isReadOnly, label] = [ref(false), ref('Markets')]
  const page = defineComponent(() => () => {
    const value = { endpoint: 'CASE_SALVAGE_MARKET_SELECTION', disabled: isReadOnly.value, debugging: true }
    return withDirectives(h('button', { title: 'Choose' }, label.value), [[resolveDirective('wf-disabled')!, value]])
  })
  const { services, root, close } = await showPage(page)
  const button = root.querySelector('button')!
  const look = () => [button.disabled, button.title, button.className]
  const blocked = 'Choose (Your company does not allow this for this case)'
  // Observers are told synchronously, so the look can be checked right after this without waiting
  // for a tick.
  const treat = (treatment: string) =>
    services.disabledByWorkflowService.setCaseEndPointItemCollection('c', [
      { id: 'CASE_SALVAGE_MARKET_SELECTION', treatment },
    ])

  expect(look()).toEqual([false, 'Choose', ''])
  treat('BLOCKED')
  // A repeated block must not add the hint to the title a second time.
  treat('BLOCKED')
  expect(look()).toEqual([true, blocked, 'wf-disabled'])
  label.value = 'Salvage markets'
  await nextTick()
  expect(look()).toEqual([true, blocked, 'wf-disabled'])
  isReadOnly.value = true
  await nextTick()
  // The button's own condition goes before the workflow: it stays disabled, but without hint and
  // class.
  expect(look()).toEqual([true, 'Choose', ''])
  isReadOnly.value = false
  await nextTick()
  treat('UNTREATED')
  expect(look()).toEqual([false, 'Choose', ''])
  expect(explained).toHaveBeenCalledWith('wf-disabled: case CASE_SALVAGE_MARKET_SELECTION checks the workflow', {
    isBlocked: true,
  })
  close()
})
