/*
 * Mounts a whole page over a reactive case record and collects the patches that its fields send.
 * Three fields are worked in turn, and each edit has to come out as a patch of its own, in the
 * order in which it was made. The record itself is checked as well, since a choice must reach it
 * and not only the server.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, reactive } from 'vue'
import type { PatchOperation } from '../shell/types.ts'
import ExamplePage from './ExamplePage.vue'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'

let page: TestPage
afterEach(() => page.close())

test('a page of fields sends each edit as a patch of its case', async () => {
  const caseData = reactive({
    admin_data: { claim_number: 'A 1', assessor: 'Carla, who left', assessor_id: 'gone' },
    vehicle_data: { vehicle_mileage_read: '120500' },
  })
  const sent: PatchOperation[][] = []
  const patch = vi.fn(async (operations: PatchOperation[]) => void sent.push(operations))
  const assessors = [{ code: 'u1', value: 'Anna' }]
  page = await showPage(defineComponent(() => () => h(ExamplePage, { caseData, assessors, patch })))
  const [claim, assessor, mileage] = ['Claim number', 'Assessor', 'Mileage'].map((label) => page.field(label))
  expect(assessor!.value).toBe('gone')
  expect(page.root.textContent).toContain('Carla, who left')

  // Nothing was typed here, yet leaving the field sends its stored value 'A 1' again as the first
  // patch.
  await leave(claim!)
  // An emptied field gives a `remove`, whereas the '0' typed next is a value like any other and
  // gives a `replace`.
  await type(mileage!, '')
  await leave(mileage!)
  await type(mileage!, '0')
  await leave(mileage!)
  assessor!.value = 'u1'
  assessor!.dispatchEvent(new Event('change'))
  await vi.waitUntil(() => sent.length === 4)
  expect(caseData.admin_data).toMatchObject({ assessor: 'Anna', assessor_id: 'u1' })
  expect(sent).toEqual([
    [{ op: 'replace', path: 'admin_data/claim_number', value: 'A 1' }],
    [{ op: 'remove', path: 'vehicle_data/vehicle_mileage_read', value: '' }],
    [{ op: 'replace', path: 'vehicle_data/vehicle_mileage_read', value: '0' }],
    [
      { op: 'replace', path: 'admin_data/assessor', value: 'Anna' },
      { op: 'replace', path: 'admin_data/assessor_id', value: 'u1' },
    ],
  ])
})
