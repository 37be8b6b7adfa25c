/** The work on each wheel. */
import { markup, type Markup } from '../../../../global/markup.ts'
import { colon, message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { enterDiscount, ownDiscountOf } from '../../../model/ownDiscount.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { Dvn, RepairCode, RepairPosition } from '../../../model/records.ts'
import { selectablePartsData } from '../../../model/selectablePartsData.ts'
import { tiresData } from '../../../model/tiresData.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { find, placeOf, tireCodes, type TireRow, type Wheel } from './rows.ts'

/**
 * Undefined when there is no part for this wheel. Such a wheel gets no inputs, so the functions
 * here check this before they look for any.
 */
export const dvnOf = ({ key }: Wheel): Dvn | undefined => tiresData.dvnPos?.[key]

/**
 * Call it only for a wheel with a DVN, since the box of another does not exist and reading it
 * would throw.
 */
const boxOf = ({ suffix }: Wheel, code: RepairCode) => find(`tireRc${code}${suffix}`)

/**
 * The DVN is checked first because a wheel without one has no box. This reads the tick and not the
 * store, so it is already true before OK.
 */
export const isReplaced = (wheel: Wheel): boolean => Boolean(dvnOf(wheel)) && boxOf(wheel, 'E').checked

function createTireRcCheckbox(row: TireRow, wheel: Wheel, code: RepairCode): Markup {
  const work = message(`zozavarudu.lbl.repairCodes.info.${code}`)
  return markup`<label data-title="${work}"><input type="checkbox" id="tireRc${code}${wheel.suffix}" class="zidAdExtSelCheckbox"
    aria-label="${placeOf(row, wheel)}${colon()} ${work}"${configurationData.readOnly && markup` disabled`}>${message(
      `zozavarudu.lbl.repairCodes.${code}`,
    )}</label>`
}

/**
 * False leaves the cell of a wheel without a DVN empty. The discount row starts hidden and is
 * shown by onTireRcChanged once replacement is ticked.
 */
export function createTireRepairOptions(row: TireRow, wheel: Wheel): Markup | false {
  if (!dvnOf(wheel)) return false
  const id = `tireDiscount${wheel.suffix}`
  return markup`<div class="zidAdTireWorks">${tireCodes.map((code) => createTireRcCheckbox(row, wheel, code))}</div>
    <div id="tireOwnPrice${wheel.suffix}" class="zidAdInputHint"></div>
    <div id="tireDiscRow${wheel.suffix}" class="zidAdTireDiscount" hidden><label for="${id}">${message('mervalo.lbl.Discount')}${colon()} </label>${inputHelper.createPercInput(id, null, { disabled: configurationData.readOnly, min: 0, max: 100 })}%</div>`
}

/** A tyre is either replaced or a risk. */
const excluded: Record<RepairCode, RepairCode | undefined> = { E: 'R', R: 'E' }

/**
 * Ticking E clears R and the other way round, while clearing one does not tick the other. Setting
 * checked by script fires no change event, so the two boxes cannot set each other off.
 */
function onTireRcChanged(wheel: Wheel, code: RepairCode): void {
  const other = excluded[code]
  if (other && boxOf(wheel, code).checked) boxOf(wheel, other).checked = false
  find(`tireDiscRow${wheel.suffix}`).hidden = !isReplaced(wheel)
}

/** Shows what has changed in the store since the last look. Else OK would undo what was done in another tab. */
export function showStoredWork(wheel: Wheel): void {
  const dvn = dvnOf(wheel)
  if (!dvn) return
  // defaultChecked remembers the store as last seen. A box that the user has ticked while nothing
  // is stored has false on both sides of the comparison and keeps its tick. If another tab has
  // since added that work, true differs from false and the box follows the store.
  for (const code of tireCodes) {
    const box = boxOf(wheel, code)
    const isStored = Boolean(positionsData.getPositionByDvnAndRc(dvn, code))
    if (isStored === box.defaultChecked) continue
    box.checked = box.defaultChecked = isStored
    // Brings the excluded box and the discount row in line, since the assignment above triggers no
    // listener.
    onTireRcChanged(wheel, code)
  }
  // Works like the boxes: defaultValue holds the discount as last stored, so a typed one stays
  // until the stored one changes.
  const field = find(`tireDiscount${wheel.suffix}`)
  const replacement = positionsData.getPositionByDvnAndRc(dvn, 'E')
  const discount = replacement && ownDiscountOf(replacement)
  const text = String(use('zod.util.formattingHelper').formatFloat(discount, inputHelper.percentageDecimalPlaces, true))
  if (text !== field.defaultValue) field.value = field.defaultValue = text
}

/**
 * Turns both a missing DVN and a missing position into undefined.
 */
const replacementOf = (wheel: Wheel): RepairPosition | undefined => {
  const dvn = dvnOf(wheel)
  return (dvn && positionsData.getPositionByDvnAndRc(dvn, 'E')) || undefined
}

/**
 * A tyre may have a price of its own, from the damage list or an order. The axle's field shows it where each tyre costs that, or would when
 * it is replaced, too.
 */
export function showPrices({ code, axle, wheels }: TireRow): void {
  const { formatCurrency } = use('zod.util.formattingHelper')
  const ofAxle = tiresData.axles?.[axle]?.priceMan ?? null
  const tires = wheels.filter(dvnOf).map((wheel) => ({ wheel, replacement: replacementOf(wheel) }))
  // Holds the different prices that the tyres of the axle come to, with the axle's price for those
  // without their own. With 100 for the axle and 80 for the left tyre it is {80, 100}: the field
  // shows 100 and the hints appear. With 80 for both it is {80}, and the field shows 80 without
  // hints. With no tyres it is empty and the axle's price is shown.
  const prices = new Set(tires.map(({ replacement }) => replacement?.price ?? ofAxle))
  const field = find(`tirePrice${code}`)
  const text = String(formatCurrency(prices.size === 1 ? [...prices][0] : ofAxle))
  // A typed price stays while the stored one is unchanged. Setting both members also makes
  // isPriceTyped false again.
  if (text !== field.defaultValue) field.value = field.defaultValue = text
  for (const { wheel, replacement } of tires) {
    const hint = document.getElementById(`tireOwnPrice${wheel.suffix}`)
    const own = prices.size > 1 ? formatCurrency(replacement?.price) : ''
    if (hint) hint.textContent = own && `${message('vehicleSelection.lbl.tireExFactoryPrice')}${colon()} ${own}`
  }
}

/**
 * Relies on showPrices having set defaultValue to the text that it shows. Typing the same text
 * again does not count as a change.
 */
export function isPriceTyped({ code }: TireRow): boolean {
  const { value, defaultValue } = find(`tirePrice${code}`)
  return value !== defaultValue
}

/** The price that was entered last counts: after that of the axle no tyre has one of its own. */
export function dropOwnPrices(row: TireRow): void {
  if (!isPriceTyped(row)) return
  const { getPositionForModification, modifyPosition } = use('zod.controller.positionsController')
  for (const replacement of row.wheels.map(replacementOf)) {
    // Skips a wheel without a replacement as well as one without its own price. A price of 0 is
    // one of its own and is removed.
    if ((replacement?.price ?? null) === null) continue
    const copy = getPositionForModification(replacement!.internalId!)!
    copy.price = null
    modifyPosition(copy, true)
  }
}

export function initTirePosition(wheel: Wheel): void {
  if (!dvnOf(wheel)) return
  // The markup ticks no box, so defaultChecked starts as false and this first look ticks whatever
  // is stored.
  showStoredWork(wheel)
  for (const code of tireCodes) boxOf(wheel, code).addEventListener('change', () => onTireRcChanged(wheel, code))
}

function createPosition(row: TireRow, wheel: Wheel, dvn: Dvn, code: RepairCode): RepairPosition {
  const { createNewDefaultPosition, updatePartNameAndZodInfo } = use('zod.controller.positionsController')
  // Undefined as long as the part of this DVN has not been loaded. The position is then created
  // without one and skips the names from the part.
  const part = selectablePartsData.partsByDvn[dvn]
  const position = createNewDefaultPosition(part, dvn, code)
  if (part) updatePartNameAndZodInfo(position, null, null, null, part)
  // Only fills a gap: a name that came from the part stays. The text is built from the word for
  // tyre and the place, as in "Tyre Axle 1 left".
  position.processName ??= `${message('vehicleSelection.lbl.tire')} ${placeOf(row, wheel)}`
  return position
}

/** Adds, keeps or removes the positions of a wheel. The caller reports the change. */
export function submitTirePosition(row: TireRow, wheel: Wheel, discount: number | null): void {
  const dvn = dvnOf(wheel)
  if (!dvn) return
  const { addPosition, getPositionForModification, modifyPosition, removePosition } = use(
    'zod.controller.positionsController',
  )
  // Each code is settled by itself from its box and the store. Unticked removes, ticked without a
  // stored position adds, and ticked with one leaves it alone unless the discount of a replacement
  // differs.
  for (const code of tireCodes) {
    const stored = positionsData.getPositionByDvnAndRc(dvn, code)
    if (!boxOf(wheel, code).checked) removePosition(stored?.internalId, true)
    else if (!stored) {
      const position = createPosition(row, wheel, dvn, code)
      // Only a replacement has a discount. The value is null if its field was empty.
      if (code === 'E') enterDiscount(position, discount)
      addPosition(position, true)
    } else if (code === 'E' && (ownDiscountOf(stored) ?? null) !== discount) {
      // Reached only if the discount really differs. A stored replacement without one counts as
      // null, so an empty field changes nothing.
      const copy = getPositionForModification(stored.internalId!)!
      enterDiscount(copy, discount)
      // A copy notices only changes of the members that it has.
      modifyPosition(Object.assign(copy, { modified: true }), true)
    }
  }
}
