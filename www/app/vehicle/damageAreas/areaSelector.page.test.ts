import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import { AreaSelector } from './areaSelector.ts'
import DamageAreaSelector from './DamageAreaSelector.vue'

const area = (code: string) => ({ code, width: 50, height: 50 })

test('a tap marks an area and a second one unmarks it; on a case of somebody else none can be tapped', async () => {
  const api = reactive(new AreaSelector()) as AreaSelector
  const handlers = { onAreaChanged: vi.fn(), onVehicleChanged: vi.fn() }
  api.setHandlers(handlers)
  api.vehicles = [
    { graphic_key: 'CAR', graphic_key_translated: 'Car', areas: [area('FRONT_LEFT'), area('ROOF')] },
  ] as never
  for (const disabled of [false, true]) {
    const page = await showPage(DamageAreaSelector, { props: { api, disabled } })
    onTestFinished(page.close)
    const areas = () => [...page.root.querySelectorAll<HTMLButtonElement>('[role=group] button')]
    const marked = () => areas().map((button) => button.getAttribute('aria-pressed'))
    expect(areas().map((button) => button.disabled)).toEqual([disabled, disabled])
    areas()[1]!.click()
    if (disabled) continue
    await vi.waitUntil(() => marked().join() === 'false,true')
    areas()[1]!.click()
    await vi.waitUntil(() => marked().join() === 'false,false')
  }
  expect(handlers.onAreaChanged.mock.calls.map(([, isSelected]) => isSelected as boolean)).toEqual([true, false])
})
