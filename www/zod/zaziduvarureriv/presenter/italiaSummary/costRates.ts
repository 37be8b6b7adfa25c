/** Saving the summary means changing the cost rates that it shows. */
import { reportFailure } from '../../../global/reportFailure.ts'
import { discountSwitches, wageModes } from '../../../global/wageModesFormula.ts'
import { use } from '../../../modules.ts'
import { activityRelatedController } from '../../controller/activityRelatedController.ts'
import { keepTyped } from '../../controller/mobileController/typedResult.ts'
import { activityRelatedData, type Factor, type FactorValue } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { discountPlaces, percentagePlaces, wagePlaces, type RatePlace } from './ratesFormula.ts'
import { editing, typedRates } from './state.ts'
import { storeWithContract, type ChangedRates } from './storing.ts'

/**
 * The same object as the model, only typed for access by name, so an assignment here changes the
 * cost rates themselves.
 */
const factors = activityRelatedData as unknown as Record<string, Factor | null>

/**
 * The summary shows wages per hour, while a factor may count in smaller units: 50 an hour at 12
 * units is stored as 4.1667 per unit. With one unit per hour, or no number of units, the wage
 * stays as typed.
 */
function wageIn(units: Factor | null, perHour: number | null): FactorValue {
  const unitsPerHour = Number(units?.timeUnitsPerHour)
  const modes: Record<string, number> = { STD: wageModes.perHour, AE: wageModes.perTenth }
  return {
    value: unitsPerHour > 1 ? formattingHelper.round((perHour ?? 0) / unitsPerHour, 4) : perHour,
    mode: modes[String(units?.timeUnit ?? 'STD')] ?? wageModes.perUnit,
  }
}

/** Some lacquer methods count a discount only with its box ticked. The others under that box were not shown, and must not start to count. */
function withBox(lacquer: Factor, box: string): Factor {
  if (lacquer[box]) return {}
  // This takes in the discount being typed as well; putDiscount writes its value over the null
  // afterwards.
  const asleep = Object.keys(discountSwitches).filter((name) => discountSwitches[name] === box)
  return { [box]: true, ...Object.fromEntries(asleep.map((name) => [name, { value: null, mode: 1 }])) }
}

function changedRates(): ChangedRates {
  const lacquer = activityRelatedData.getSelectedLacquerFactor()
  // The chosen method is found by identity, so lacquer has to be the very object that the model
  // holds.
  const lacquerName = lacquer && Object.keys(factors).find((name) => factors[name] === lacquer)
  const changes: ChangedRates = {}
  function put([factor, ...members]: RatePlace, value: unknown): void {
    const name = factor === 'lacquer' ? lacquerName : factor
    // Members that share a value get a copy apiece, so a later change to one can't reach the
    // other.
    if (name) for (const member of members) (changes[name] ??= {})[member] = structuredClone(value)
  }
  function putDiscount(place: RatePlace, value: FactorValue): void {
    const box = discountSwitches[place[1]!]
    if (!box || !lacquer || !lacquerName || !(box in lacquer)) return put(place, value)
    // The order of the spreads matters. If two discounts under one box are typed, withBox empties
    // the first again on the second call, and the changes collected so far put it back. Unlike
    // put, this writes the first member alone.
    changes[lacquerName] = { ...withBox(lacquer, box), ...changes[lacquerName], [place[1]!]: value }
  }
  for (const [identifier, wage] of editing.italiaModifWages) {
    const place = wagePlaces(lacquer)[identifier]
    // Paint wages follow the time unit of the paint method, the others that of the calculation.
    if (place) put(place, wageIn(place[0] === 'lacquer' ? lacquer : activityRelatedData.CalculationFactor, wage))
    else console.warn('unknown wage id', identifier)
  }
  for (const [identifier, { disc, type }] of editing.italiaModifDiscounts) {
    const [percentage, discount] = [percentagePlaces[identifier], discountPlaces(lacquer)[identifier]]
    if (percentage) put(percentage, disc)
    else if (discount) putDiscount(discount, { value: disc, mode: type === '%' ? 1 : 0 })
    else console.warn('unknown discount id', identifier)
  }
  return changes
}

/** On the web the next save takes the rates along; their own page is loaded anew whenever it comes into sight. */
export function updateCostRates(): void {
  const changes = changedRates()
  if (editing.isSaved || Object.keys(changes).length === 0) return
  // Set before storing, so that typedRates is empty at the end unless the user has typed again
  // meanwhile; modify resets the flag.
  editing.isSaved = true
  const before = Object.fromEntries(Object.keys(changes).map((name) => [name, factors[name] ?? null]))
  // The factors are replaced by merged copies and not changed in place. So the objects in before
  // stay as they were and can be put back when storing fails.
  for (const [name, rates] of Object.entries(changes)) factors[name] = { ...factors[name], ...rates }
  if (browserData.mobileMode) {
    // Holds the running save, which ends in true or false and does not reject when storing fails,
    // because the failure is reported and turned into false.
    activityRelatedController.storing = storeWithContract(changes, () => Object.assign(factors, before))
      .catch((error: unknown) => {
        reportFailure(error)
        return false
      })
      .finally(() => {
        activityRelatedController.storing = null
        return keepTyped('rates', typedRates())
      })
  }
  use('zod.controller.mainEventController').activityRelatedDataModified()
}
