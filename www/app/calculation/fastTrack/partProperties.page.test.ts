import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage, type as typeInto } from '../../testing/showPage.ts'
import PartPropertiesDialog from './PartPropertiesDialog.vue'

/**
 * Without `stored` the dialog gets no damage position, as for a part that is still whole.
 */
async function openPart(stored?: { type: string; comment: string }) {
  const close = vi.fn()
  const page = await showPage(PartPropertiesDialog, {
    props: {
      close,
      modalData: {
        calculationId: '1',
        fastTrackPartInstance: { id: 'ZAVID_3010', getDamageTypes: () => ['DENT', 'SCRATCH'] },
        damagePositionInstance: stored && { getDamageType: () => stored.type, getComment: () => stored.comment },
      },
    },
  })
  onTestFinished(page.close)
  const buttons = [...page.root.querySelectorAll('button')]
  // Buttons that are no toggles yield null and drop out, while the string 'false' is truthy and
  // stays. Two damage types thus give two entries.
  const pressed = () => buttons.map((button) => button.getAttribute('aria-pressed')).filter(Boolean)
  const button = (text: string) => buttons.find(({ textContent }) => textContent.trim() === text)!
  return {
    close,
    pressed,
    buttons,
    button,
    comment: page.field('Comment'),
    hint: page.root.querySelector('.part-properties > p')!,
  }
}

test('a part has one kind of damage; a second tap takes it back, and OK brings what is shown', async () => {
  const { close, pressed, buttons, button, comment, hint } = await openPart()
  expect([pressed(), hint.textContent]).toEqual([['false', 'false'], ''])
  await typeInto(comment as HTMLInputElement, 'left half')
  await expect.poll(() => hint.textContent).toContain('Choose a damage')
  buttons[0]!.click()
  // The second choice must release the first, hence 'false,true' below.
  buttons[1]!.click()
  await vi.waitUntil(() => pressed().join() === 'false,true')
  expect(hint.textContent).toBe('')
  // What follows too fast counts as the second half of a double tap.
  await vi.waitUntil(() => {
    button('OK').click()
    return close.mock.calls.length > 0
  })
  expect(close).toHaveBeenCalledWith({ selectedDamageType: 'SCRATCH', comment: 'left half' })
})

test('stored damage is shown, and goes with a second tap', async () => {
  const { close, pressed, buttons, button, hint } = await openPart({ type: 'DENT', comment: 'old' })
  expect(pressed()).toEqual(['true', 'false'])
  buttons[0]!.click()
  await vi.waitUntil(() => pressed()[0] === 'false')
  await expect.poll(() => hint.textContent).toContain('removes the damage')
  button('OK').click()
  // The comment still comes along after the damage is taken back; `false` alone marks the removal.
  expect(close).toHaveBeenCalledWith({ selectedDamageType: false, comment: 'old' })
})
