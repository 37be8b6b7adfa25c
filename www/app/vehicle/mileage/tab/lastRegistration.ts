import dayjs from 'dayjs'
import { isValidDate, readDate } from '../../../case/dates.ts'
import { readStrictly } from '../../../fields/dateFormats.ts'
import type { VehiclePage } from '../../tab/vehiclePage.ts'

/** The form in which the server gets a copied date, and in which it may give it back. */
const copiedFormat = 'MM/DD/YYYY'

/** A date of registration as "YYYY-MM-DD"; the empty text for none. */
export function registrationDay(stored: unknown): string {
  const date = (typeof stored === 'string' && readStrictly(stored, copiedFormat)) || readDate(stored)
  return isValidDate(date) ? dayjs(date).format('YYYY-MM-DD') : ''
}

/** Gives whether the server has the date; the user is told if not. */
export async function copyFirstToLastRegDate(page: VehiclePage): Promise<boolean> {
  const { state, caseErrorHandler } = page.services
  const first = page.vehicleData.vehicle_first_registration
  const day = registrationDay(first)
  if (!day) return false
  state.loading = true
  try {
    await page.saveCaseField('vehicle_data/vehicle_last_registration', dayjs(day).format(copiedFormat))
    page.vehicleData.vehicle_last_registration = first
    return true
  } catch (failure) {
    caseErrorHandler(failure)
    return false
  } finally {
    state.loading = false
  }
}
