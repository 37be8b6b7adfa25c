import { isValidDate, readDate } from '../../../case/dates.ts'
import type { CaseAnswer } from '../../../entities/case.ts'
import type { DataRecord } from '../../../entities/paths.ts'
import { readStrictly } from '../../../fields/dateFormats.ts'
import { Config } from '../../../shell/config.ts'
import type { Option } from '../../../shell/types.ts'
import { followsFirstRegistration } from '../../caseCommonHelperService.ts'
import { bodiesOf } from '../../bodies/panel/bodiesPanel.ts'
import type { VehiclePage } from '../vehiclePage.ts'

const defaultPaintMethod = 'manufacturer'

export const paintMethodOf = (paintMethods: Option[], code: unknown): Option | undefined =>
  paintMethods.find((method) => method.code === code) ??
  paintMethods.find((method) => method.code === defaultPaintMethod)

function toDate(value: unknown): Date | undefined {
  const date = readDate(value)
  if (isValidDate(date)) return date
  const pattern = Config.dateConvertFormats.find(({ regex }) => new RegExp(regex).test(String(value)))
  return pattern && readStrictly(String(value), pattern.format)
}

/** When the model was built, from and to; a value that is no date in any known form stays as it is. */
export const specialDates = (vehicleData: DataRecord): unknown[] =>
  [vehicleData.vehicle_construction_time_from, vehicleData.vehicle_construction_time_to].map(
    (value) => toDate(value) ?? value,
  )

export async function saveVehicleFirstRegistration(
  page: VehiclePage,
  name: string,
  value: unknown,
): Promise<CaseAnswer | false> {
  const { caseCommonHelperService, reportFailure } = page.services
  // Without a date the construction time stays as it is.
  const movesConstructionTime = Boolean(value) && followsFirstRegistration(page.case2)
  if (movesConstructionTime) await caseCommonHelperService.preSaveVehicleFirstRegistrationConditionsCheck(page.case2)
  // The date is stored by then, whatever becomes of the reading.
  const readAgain = () => page.getCase().catch(reportFailure)
  const saved = await page.save(name, value, undefined, movesConstructionTime ? readAgain : undefined)
  bodiesOf(page).readBodiesAgain().catch(console.warn)
  return saved
}
