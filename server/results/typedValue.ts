/**
 * A vehicle's value that somebody has found elsewhere, such as in a list or among offers, is that of the vehicle as the case knew it then. It is
 * named once that proves to be another model, or so much older or further driven that it is worth another amount, or to have had other damage.
 */
import { memberNamesOf, sidesIn } from '../../www/app/results/taxationFormula.ts'
import { priceOfBlock } from '../../www/app/valuation/priceBlocksFormula.ts'
import { earlierDamageIn } from '../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { outdatedValuesIn, valuesFoundIn } from '../valuation/caseResults.ts'
import { isWorthOther, vehicleOf } from '../valuation/valuedVehicle.ts'
import { noteEstimatedSalvage } from './estimatedSalvage.ts'

type Block = keyof typeof priceOfBlock
const blocks = Object.keys(priceOfBlock) as Block[]

const valueIn = ({ result }: CaseRecord, block: Block): number | undefined => sidesIn(result, block).gross

const damageOf = ({ vehicle_data }: CaseRecord): string => earlierDamageIn(vehicle_data).join()

/** To be called after an edit of the results. */
export function noteTypedValues(record: CaseRecord, before: CaseRecord): void {
  for (const block of blocks.filter((each) => valueIn(record, each) !== valueIn(before, each))) {
    const gross = valueIn(record, block)
    const isTyped = gross !== undefined && gross > 0 && valuesFoundIn(record, [block]).length === 0
    const typed = isTyped ? { gross, vehicle: vehicleOf(record), damage: damageOf(record) } : undefined
    record.typed_values = { ...record.typed_values, [block]: typed }
  }
  noteEstimatedSalvage(record, before)
  // Whoever enters a salvage value anew knows what has become of the bid.
  if (sidesIn(record.result, 'price_salvage').gross !== sidesIn(before.result, 'price_salvage').gross)
    delete record.value_of_former_bid
}

/** The members of the case's results that hold such a value. One that was found here, or rounded from that, goes by the valuation. */
export function outdatedTypedValues(record: CaseRecord): string[] {
  const names = blocks.flatMap((block) => {
    const typed = record.typed_values?.[block]
    if (!typed || typed.gross !== valueIn(record, block)) return []
    const { vehicle, damage = damageOf(record) } = typed
    return damage !== damageOf(record) || isWorthOther(record, vehicle) ? memberNamesOf(block) : []
  })
  if (names.length === 0) return []
  const ofValuation = [...valuesFoundIn(record), ...outdatedValuesIn(record)]
  return names.filter((name) => !ofValuation.includes(name))
}
