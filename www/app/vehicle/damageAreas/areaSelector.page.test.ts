/*
 * Mounts the damage picture on a reactive `AreaSelector` with mock handlers and clicks its second
 * button, once on an editable case and once on a disabled one.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import { AreaSelector } from './areaSelector.ts'
import DamageAreaSelector from './DamageAreaSelector.vue'

test('a tap marks an area and a second one unmarks it; on a case of somebody else none can be tapped', async () => {
  const api = reactive(new AreaSelector()) as AreaSelector
  const handlers = { onAreaChanged: vi.fn(), onVehicleChanged: vi.fn() }
  // Must come before the clicks, since `toggleArea` ignores a tap while there are no handlers.
  api.setHandlers(handlers)
  api.vehicles = [{ graphic_key: 'car', graphic_key_translated: 'Car' }]
  for (const disabled of [false, true]) {
    const page = await showPage(DamageAreaSelector, { props: { api, disabled } })
    onTestFinished(page.close)
    const areas = () => [...page.root.querySelectorAll<HTMLButtonElement>('[role=group] button')]
    const marked = () => areas().flatMap((button, index) => (button.ariaPressed === 'true' ? index : []))
    expect(areas().every((button) => button.disabled === disabled)).toBe(true)
    areas()[1]!.click()
    // The click above must have had no effect here. The handlers serve both passes, so the exact
    // list of two calls at the end would expose a third.
    if (disabled) continue
    await vi.waitUntil(() => marked().join() === '1')
    areas()[1]!.click()
    await vi.waitUntil(() => marked().length === 0)
  }
  expect(handlers.onAreaChanged.mock.calls.map(([, isSelected]) => isSelected as boolean)).toEqual([true, false])
})
