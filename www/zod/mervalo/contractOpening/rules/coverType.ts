/** What follows from the kind of cover: the deductible, the other party's part, and the damage types. */
import { message } from '../../../global/zavInstance.ts'
import { byId, enable, markValid, selectById, setValue } from '../elements.ts'
import { page } from '../page.ts'
import type { DamageType } from '../records.ts'
import { bringDeductibleBack, setDeductibleAside } from './claimAside.ts'

/**
 * Swaps the whole content of the label, so a second call with the other role leaves no trace of
 * the first.
 */
export function nameOpponent(role: 'opponent' | 'policyholder'): void {
  byId('lblOpponent')?.replaceChildren(message(`vehicleRepair.lbl.${role}`))
}

/**
 * The order matters: the deductible is set aside before disableFranchise can empty its fields, and
 * brought back before onChangeFranchise reads the answer to decide which amounts are open.
 */
function followCover(type: string, keepsValues: boolean): void {
  const isLiability = Number(type) === 0
  enable('#cboDamageType', true)
  if (!keepsValues) setDeductibleAside(type)
  if (isLiability) page().disableFranchise(keepsValues)
  if (!keepsValues) bringDeductibleBack()
  // Under liability the fields reopen just where the country's flag allows it. For type '2' the
  // first half is true already and the flag is not asked.
  if (!isLiability || page().enableDeductibleField()) {
    enable('.rbsFranchise', true)
    page().onChangeFranchise(keepsValues)
  }
  // Germany has a panel of its own for the policyholder.
  if (!page().isGermany()) nameOpponent(isLiability ? 'opponent' : 'policyholder')
  // The plate row goes when both hold: the cover is not liability and the country has the
  // additional addresses.
  const isPlateAsked = isLiability || !page().isCountryDependantFieldEnabled('showAdditionalAddressesForInsurance')
  page().toggleRow('#opponenttxtRegistrationNumber', isPlateAsked)
}

/** What the new cover knows too stays chosen. */
function offerDamageTypes(items?: DamageType[]): void {
  // Read first, because setupDamageTypes empties the list. From cover 2 with 'hail' to a cover
  // that knows just 'parking', the choice falls back to the first entry.
  const { value: chosen } = selectById('cboDamageType')
  page().setupDamageTypes(items)
  if (items?.some(({ value }) => value === chosen)) setValue('cboDamageType', chosen)
}

export const coverType = {
  /** With `onLoad` all entries stay as they are. */
  onChangeInsuranceCoverType(radio: HTMLInputElement | undefined, onLoad = false): void {
    if (!radio) return
    const { value } = radio
    // Number('') is 0 too, so without the first test a radio with no value would count as
    // liability.
    const isLiability = value !== '' && Number(value) === 0
    page().initAsterix(isLiability, '.required3')
    if (value === '') page().initAsterix(false, '.requiredFlat, .requiredPercent')
    else {
      markValid('.rbsCoverType')
      followCover(value, onLoad)
      if (!onLoad) offerDamageTypes(page().damageTypesJSON[value])
      page().updateNavigationMenu()
    }
    if (page().isCountryDependantFieldEnabled('insuranceFieldsOptional'))
      page().initAsterix(false, '#opponenttxtRegistrationNumberLabel')
  },

  emptyDamageType(): HTMLOptionsCollection {
    const select = selectById('cboDamageType')
    // Cutting to length 1 keeps the first entry, and new types are added behind it.
    select.length = 1
    select.selectedIndex = 0
    return select.options
  },

  setupDamageTypes(items: DamageType[] = []): void {
    const options = page().emptyDamageType()
    for (const { text, value } of items) options.add(new Option(text, value))
  },
}
