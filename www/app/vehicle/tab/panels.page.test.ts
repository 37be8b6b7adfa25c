import { expect, test } from 'vitest'
import { h, type Component } from 'vue'
import { finishEditing } from '../../fields/useSaving.ts'
import { choose, entriesIn, fillFields, write } from '../../testing/fillFields.ts'
import DamageAreasPanel from '../damageAreas/DamageAreasPanel.vue'
import DamageDescriptionsPanel from '../damageAreas/DamageDescriptionsPanel.vue'
import MileagePanel from '../mileage/tab/MileagePanel.vue'
import { setMileage } from '../mileage/tab/oneReading.ts'
import ConditionPanel from './inspections/ConditionPanel.vue'
import FindingsList from './inspections/FindingsList.vue'
import TechnicalDataPanel from './technical/TechnicalDataPanel.vue'
import { showPanels } from './testing/showPanels.ts'

test.each<[string, Component, Record<string, unknown>?]>([
  ['technical data', TechnicalDataPanel],
  ['condition', ConditionPanel],
  ['mileage', MileagePanel],
  ['several readings', MileagePanel, { vehicle_mileage_read: 100, vehicle_mileage_specified: 200 }],
  ['damage', DamageDescriptionsPanel],
])(
  'each field of the panel "%s" shows its own entry when the page is opened again',
  async (_name, panel, stored = {}) => {
    const { root, close } = await showPanels([panel], stored, setMileage)
    await fillFields(root)
    const entered = entriesIn(root)
    close()
    expect(entriesIn((await showPanels([panel], stored, setMileage)).root)).toEqual(entered)
  },
)

test('a finding is chosen from its list, and stored as it is reworded', async () => {
  const { root, sent } = await showPanels([
    () => h(FindingsList, { field: 'vehicle_state_inspection', label: 'vehicle.findings.state' }),
  ])
  await choose(root.querySelector('select')!, 3)
  await write(root.querySelector('input')!, 'muddy')
  expect(sent.map(([operation]) => operation!.value)).toEqual([{ 3: 'Third' }, { 3: 'muddy' }])
})

test('the damage that an area switch shows is what its tap changes', async () => {
  const { root, sent } = await showPanels([DamageAreasPanel])
  const boxes = [...root.querySelectorAll<HTMLInputElement>('.damage-areas__switch input')]
  for (const isOn of [true, false]) {
    boxes[0]!.click()
    await finishEditing()
    await expect.poll(() => boxes.map(({ checked }) => checked)).toEqual(boxes.map((box) => isOn && box === boxes[0]))
  }
  expect(sent.map(([operation]) => operation!.value)).toEqual([true, false])
})
