import { reportFailure } from '../../../../global/reportFailure.ts'
import { RequestFailure } from '../../../../global/requests.ts'
import { load } from '../../../../modules.ts'
import { askForSet } from '../page/setActions.ts'
import { ratePage } from '../page/types.ts'
import { notifyChangeToPartsSelection } from './hostEvent.ts'

let changes = 0

/** The server can't read a rate such as "abc". The page marks it, which says more than the refusal. */
async function marksUnreadRate(error: unknown): Promise<boolean> {
  if (!(error instanceof RequestFailure) || error.status !== 400) return false
  const validator = await load('vehicleRepair.costRates.validator')
  return !validator.validate({ costRateFactors: ratePage().fulfillFactors(true) }, false, false, true)
}

/** The server converts what the form holds. Until it has, the record is not touched, so amounts and unit always belong together. */
export async function handleTimeUnitChange(select: HTMLSelectElement): Promise<void> {
  const page = ratePage()
  const own = (changes += 1)
  // The select is gone when another set has been loaded meanwhile.
  const isWanted = (): boolean => own === changes && select.isConnected
  const { typeSpecificCdData, lkz } = page.currentAdditionalData
  const asking = askForSet('onTimeUnitChange', {
    convertFactor: typeSpecificCdData?.workTimeUnitsPerHour,
    countryZavCode: lkz,
    timeUnit: select.value,
    costRateId: page.data.contextLnr,
    factors: JSON.stringify(page.fulfillFactors(true)),
  })
  notifyChangeToPartsSelection()
  try {
    const reply = await asking
    if (!isWanted()) return
    await page.refreshChapters(reply)
    document.getElementById(select.id)?.focus()
  } catch (error) {
    if (isWanted()) for (const option of select.options) option.selected = option.defaultSelected
    if (!isWanted() || !(await marksUnreadRate(error))) reportFailure(error)
  }
}
