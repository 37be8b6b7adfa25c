/*
 * Mounts the slide of a party while a record held by the test plays the server's part. Operations
 * that the form sends are written into that record, and a later opening starts from it again, so a
 * field that is saved under one path and read from another shows up as a difference.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, provide } from 'vue'
import { writePath, type DataRecord } from '../../entities/paths.ts'
import { entriesIn, fillFields } from '../../testing/fillFields.ts'
import { showPage } from '../../testing/showPage.ts'
import { useServices } from '../../useServices.ts'
import { createParticipantPage, participantPageKey } from './participantPage.ts'
import ParticipantSlide from './ParticipantSlide.vue'

const countries = ['AT', 'CH'].map((code) => ({ code, value: code }))
const address = { street: '', number: '', postalcode: '', city: '', contacts: [] }
const contact_tags = ['vip', 'late', 'dog'].map((code) => ({ code, value: `Has ${code}` }))

/** The slide of a party as the server has it in `stored`, and keeps it. */
async function open(stored: DataRecord) {
  const Page = defineComponent(() => {
    // The slide gets a copy, so `stored` changes only through the operations that are sent, not
    // through edits of the form's own object.
    const values = { participant: structuredClone(stored), comboBoxes: { contact_tags }, countries }
    provide(participantPageKey, createParticipantPage(useServices(), 'C', values as never))
    return () => h(ParticipantSlide)
  })
  const page = await showPage(Page, {
    prepare({ caseParticipantsService, server }) {
      vi.spyOn(server, 'send').mockResolvedValue({ resultCode: 'OK', responseStatus: 200 })
      vi.spyOn(caseParticipantsService, 'updateParticipant').mockImplementation(async (_case, _id, operations) => {
        // Operations name a field as address/city, while `writePath` is given address.city.
        for (const { path = '', value } of operations) writePath(stored, path.replaceAll('/', '.'), value)
        return { resultCode: 'OK', responseStatus: 200 }
      })
    },
  })
  onTestFinished(page.close)
  return page
}

test('each field of a party shows its own entry when the page is opened again', async () => {
  const stored: DataRecord = { id: 'P', address }
  const { root, close } = await open(stored)
  for (const part of root.querySelectorAll<HTMLElement>('.party-form__address, .party-form__rest'))
    await fillFields(part)
  const entered = entriesIn(root)
  close()
  expect(entriesIn((await open(stored)).root)).toEqual(entered)
})

test('the mark that is taken off a party is the one beside the tapped cross', async () => {
  const stored: DataRecord = { id: 'P', address, tags: { vip: 'Has vip', late: 'Has late' } }
  const { root } = await open(stored)
  // The last cross belongs to late, the second of the two marks, so vip has to remain. The save
  // runs after the click returns, hence the poll.
  root.querySelector<HTMLElement>('.party-flags li:last-child button')!.click()
  await expect.poll(() => stored.tags).toEqual({ vip: 'Has vip' })
})
