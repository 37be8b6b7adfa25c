/*
 * Mounts the types dialog with one role that is free and one that is taken, and checks what it
 * hands to `close`.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../../testing/showPage.ts'
import ParticipantTypesDialog from './ParticipantTypesDialog.vue'

test('a role that another party has cannot be given twice', async () => {
  const general = ['owner', 'insurer'].map((code) => ({
    code,
    label: code,
    selected: false,
    available: code === 'owner',
  }))
  const close = vi.fn()
  const parameters = { participantsTypes: { general }, title: 'Roles', returnData: { participantId: 'P' } }
  const page = await showPage(ParticipantTypesDialog, { props: { parameters, close } })
  onTestFinished(page.close)
  // Clicks the box of the insurer too; since that role is not available, only the owner may reach
  // the answer.
  for (const box of page.root.querySelectorAll('input')) box.click()
  const ok = page.root.querySelector<HTMLButtonElement>('.button--main')!
  // The button becomes usable only after Vue has rendered the ticks.
  await vi.waitUntil(() => !ok.disabled)
  ok.click()
  const chosen = { participantTypesSelection: ['owner'], typeLabel: 'owner', participantId: 'P' }
  expect(close.mock.calls).toEqual([[chosen]])
})
