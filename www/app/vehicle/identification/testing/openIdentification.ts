import { vi } from 'vitest'
import { openVehiclePage } from '../../tab/testing/openVehiclePage.ts'
import type { VehicleIdentification } from '../identification.ts'
import { identificationPanelOf } from '../panel/identificationPanel.ts'

const emptyCase = 12
export const march2022 = { repair: '2022-03-01', appraisal: '2022-03-01', vehicle_construction_time_by: 'manual' }

/** Waits until nothing runs by itself any more; an open question counts as running. */
export const settled = (identification: VehicleIdentification): Promise<unknown> =>
  vi.waitUntil(() => !identification.isBusy(), { timeout: 15_000, interval: 5 })

/** Picks an option as the screen does. */
export function pick(identification: VehicleIdentification, key: string, code: number): void {
  const field = identification.fields.getField(key)!
  field.setSelected(field.options.find((option) => option.key === code))
  identification.runDetached(identification.handleFieldSelected(field))
}

/** The vehicle page with its identification loaded, by default of a case that knows nothing yet. */
export async function openIdentification(visit: Parameters<typeof openVehiclePage>[0] = {}) {
  const opened = await openVehiclePage({ sample: emptyCase, ...visit })
  const vehicle = opened.page.case2.getVehicle()
  const main = vehicle.getMainIdentification()
  await main.init(vehicle)
  return {
    ...opened,
    vehicle,
    main,
    panel: identificationPanelOf(opened.page),
    /** Picks one option after the other; what follows the last is still running. */
    async choose(codes: Record<string, number>): Promise<void> {
      for (const [name, code] of Object.entries(codes)) {
        await settled(main)
        pick(main, `vehicle_${name}`, code)
      }
    },
    /** The chosen texts by field. */
    shown: () => Object.fromEntries(main.fields.getFields().map((field) => [field.key, field.getStoredText()])),
  }
}
