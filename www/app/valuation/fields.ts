/*
 * Connects form fields to single properties of a valuation and derives values such as the number
 * of owners for them. Input goes to setProperty at once, while saving is a separate step that
 * stores the value, or deletes the property when the field was emptied. The claim date comes from
 * the valuation's case and is set and stored in one go.
 */
import dayjs from 'dayjs'
import type { Case } from '../entities/case.ts'
import { readStoredDate } from '../fields/dateFormats.ts'
import type { PopupApi } from '../fields/useDate.ts'
import { savedUnder } from '../fields/useEdit.ts'
import { entriesSent } from '../fields/useSaving.ts'
import type { CaseValuation } from './caseValuation.ts'
import { ownersAfter } from './ownersFormula.ts'

/** What a field binds to edit one property of a valuation: `<NumberField v-bind="fieldOf<number>(valuation, path)" />`. */
export const fieldOf = <Value>(valuation: CaseValuation, path: string) => ({
  modelValue: valuation.getProperty<Value>(path),
  'onUpdate:modelValue': (value: unknown): void => void valuation.setProperty(path, value),
  save: savedUnder(path, (value: unknown) =>
    value === undefined || value === '' ? valuation.deleteProperty(path) : valuation.storeProperty(path, value),
  ),
})

/**
 * Two previous owners give 3. Without a case, or with a count such as "2+", the result is
 * undefined.
 */
export const ownersByVehicle = (case2: Pick<Case, 'getProperty'> | null | undefined): number | undefined =>
  ownersAfter(case2?.getProperty('vehicle_data.vehicle_count_previous_owner'))

/**
 * `|| null` matters: dayjs(undefined) is the present moment, whereas dayjs(null) is invalid and
 * never after anything, so a missing or empty date is not in the future.
 */
export const isFutureDate = (date: Date | string | null | undefined): boolean => dayjs(date || null).isAfter(dayjs())

/** Lets the calendar of the valuation date offer the claim date. It is stored at once. */
export function claimDatePopupApi(
  valuation: CaseValuation,
  tellFailure: (failure: unknown) => void,
): Required<Pick<PopupApi, 'hasClaimDate' | 'setClaimDate'>> {
  function claimDate(): Date | undefined {
    const held = valuation.getCase()?.getProperty<string | Date | null>('admin_data.claim_date')
    return typeof held === 'string' ? readStoredDate(held) : (held ?? undefined)
  }
  return {
    hasClaimDate: () => claimDate() !== undefined,
    async setClaimDate() {
      await entriesSent()
      valuation.setProperty('valuation.date', dayjs(claimDate()).format('YYYY-MM-DD'))
      // Only the path is passed, so the value has to be set on the valuation first.
      await valuation.storeSelfProperty('valuation.date').catch(tellFailure)
    },
  }
}
