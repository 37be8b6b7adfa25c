/*
 * Mounts the real list component and follows one own item through creation, emptying and
 * rewording, noting in `sent` the texts that would reach the server.
 */
import { expect, onTestFinished, test } from 'vitest'
import { write } from '../../../testing/fillFields.ts'
import { showPage } from '../../../testing/showPage.ts'
import { EquipmentCollection } from '../equipmentCollection.ts'
import EquipmentList from './EquipmentList.vue'

test('an own item is created and reworded when its row is left, and shown again when that was only emptied', async () => {
  const sent: unknown[] = []
  const equipmentCollection = new EquipmentCollection(
    { additional: [] },
    {
      async createFn(_kind, record) {
        sent.push(record.description)
        // The id turns the row into a stored one, so the next change goes to `updateFn`.
        return { status: 'SUCCESS', data: { ...record, zav_id: '1' } }
      },
      async updateFn([operation]) {
        sent.push(operation!.value)
        return { status: 'SUCCESS', data: { description: operation!.value } }
      },
    },
  )
  const kinds = { kind: 'additional', createKind: 'additional', canCreate: true }
  const { root, close } = await showPage(EquipmentList, { props: { equipmentCollection, ...kinds } })
  onTestFinished(close)
  const texts = () => [...root.querySelectorAll<HTMLInputElement>('.field__input')]
  await write(texts()[0]!, 'Ladder')
  // Creation is asynchronous, hence the polling. The second, empty field is the row for the next
  // item.
  await expect.poll(() => texts().map(({ value }) => value)).toEqual(['Ladder', ''])
  await write(texts()[0]!, '')
  expect(texts()[0]!.value).toBe('Ladder')
  await write(texts()[0]!, 'Ramp')
  // Emptying the field in between has sent nothing.
  expect(sent).toEqual(['Ladder', 'Ramp'])
})
