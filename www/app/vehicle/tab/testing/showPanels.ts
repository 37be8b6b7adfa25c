/*
 * Mounts panels on real page state while one object, `stored`, plays the server's vehicle. An edit
 * leaves the page through `server.send`, is noted in `sent` and applied to `stored`, and the
 * answer carries a copy of the result. The caller gets what `showPage` returns, plus the page and
 * the patches sent so far.
 */
import { onTestFinished, vi } from 'vitest'
import { defineComponent, h, provide, reactive, ref, type Component } from 'vue'
import type { DataRecord } from '../../../entities/paths.ts'
import type { PatchOperation } from '../../../shell/types.ts'
import { showPage } from '../../../testing/showPage.ts'
import { useServices } from '../../../useServices.ts'
import { mileageSources } from '../../mileage/readings.ts'
import { withVehicle } from '../../services.ts'
import { vehicleListIds } from '../choices.ts'
import { createVehiclePage } from '../createVehiclePage.ts'
import { vehiclePageKey, type VehicleCase, type VehiclePage } from '../vehiclePage.ts'

const options = ['First', 'Second', 'Third'].map((value, index) => ({ code: String(index + 1), value }))

/** For tests in Chromium: panels of the vehicle page with its real state. `stored` is the vehicle as the server has it, and keeps it. */
export async function showPanels(
  panels: Component[],
  stored: DataRecord = {},
  prepare?: (page: VehiclePage) => unknown,
) {
  const sent: PatchOperation[][] = []
  function store(operations: PatchOperation[]): void {
    sent.push(operations)
    for (const { op, path = '', value } of operations) {
      // The store is flat: `vehicle_data/vehicle_type_code` sets the member `vehicle_type_code`.
      const member = path.replace('vehicle_data/', '')
      if (op === 'remove') delete stored[member]
      else stored[member] = value
    }
  }
  let page!: VehiclePage
  const Page = defineComponent(() => {
    const services = withVehicle(useServices())
    const case2 = reactive(services.caseFactoryService.getCase('C')) as VehicleCase
    // Without the clone, an edit on the screen would write straight into `stored` and hide that no
    // patch was sent.
    void case2.init({ id: 'C', vehicle_data: structuredClone(stored) })
    const comboBoxes = Object.fromEntries(vehicleListIds.map((id) => [id, options]))
    comboBoxes.mileage_source = mileageSources.map((source) => ({ code: source, value: source }))
    const lock = { caseId: 'C', readOnly: ref(false), entered: Promise.resolve() }
    page = createVehiclePage(services, { case2, comboBoxes, paintMethods: options }, lock as never)
    // Runs before the panels are rendered, so their first render already sees what it changes.
    prepare?.(page)
    provide(vehiclePageKey, page)
    return () => panels.map((panel) => h(panel))
  })
  const shown = await showPage(Page, {
    stored: { user: { id: 'anna' } },
    prepare: ({ server }) =>
      vi.spyOn(server, 'send').mockImplementation(async (_method, resource, _parameters, body) => {
        // Any other operation leaves the vehicle unchanged and is still answered with it.
        if (resource === 'casePatch') store(body as PatchOperation[])
        return { resultCode: 'OK', responseStatus: 200, casedata: { id: 'C', vehicle_data: structuredClone(stored) } }
      }),
  })
  onTestFinished(shown.close)
  return { ...shown, page, sent }
}
