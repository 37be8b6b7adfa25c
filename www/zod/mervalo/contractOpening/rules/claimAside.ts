/** A slip of the finger on "no" must not cost what was typed: who goes back to "yes" finds the claim as it was. */
import { selectMenuOf } from '../../../global/widgets/selectMenu.ts'
import { all, checkedOf, setValue } from '../elements.ts'
import { page } from '../page.ts'
import { followInsurerAddress } from './insurerAddress.ts'

interface Claim {
  country: string
  entries: { field: HTMLInputElement; value: string; checked: boolean }[]
}

let aside: Claim | undefined
let deductible: Claim | undefined

function entriesIn(selector: string): Claim {
  const entries = all(selector).map((field) => ({ field, value: field.value, checked: field.checked }))
  return { country: page().getSelectedCountry(), entries }
}

export const setClaimAside = (): void => void (aside = entriesIn('#pnlInsurance :is(input, select)'))

const deductibleFields =
  '[name^="rbsFranchise"], [name^="rbsInsuranceSelf"], [name^="txtInsuranceSel"], [name="rbsDeductibleInvoice"]'

/** For liability cover, which has none. */
export function setDeductibleAside(): void {
  if (page().isFranchiseYes()) deductible = entriesIn(deductibleFields)
}

/** One that was saved before the kind of cover, by the names of its fields. */
export function startWithDeductibleAside(saved: Record<string, string>): void {
  const { country, entries } = entriesIn(deductibleFields)
  const entryOf = ({ field, value }: Claim['entries'][number]) => {
    const own = saved[field.name]
    return field.type === 'radio'
      ? { field, value, checked: value === own }
      : { field, value: own ?? value, checked: false }
  }
  deductible = { country, entries: entries.map(entryOf) }
}

export function bringDeductibleBack(): void {
  const { country, entries = [] } = deductible ?? {}
  deductible = undefined
  if (country === page().getSelectedCountry()) for (const { field, ...entry } of entries) Object.assign(field, entry)
}

export function bringClaimBack(): void {
  const claim = aside
  aside = undefined
  // Another country has other insurers and other questions.
  if (!claim?.entries[0]?.field.isConnected || claim.country !== page().getSelectedCountry()) return
  const valueOf = (id: string): string => claim.entries.find(({ field }) => field.id === id)?.value ?? ''
  setValue('cboInsurance', valueOf('cboInsurance'))
  followInsurerAddress()
  for (const { field, checked } of claim.entries) field.checked = checked
  page().setupDamageTypes(page().damageTypesJSON[checkedOf('rbsCoverType')?.value ?? ''])
  for (const { field, value } of claim.entries) {
    if (field.type === 'radio' || field.type === 'checkbox') continue
    field.value = value
    selectMenuOf(field)?.refresh()
  }
  const title = valueOf('opponentcboTitle')
  page().onChangeTitle('opponent', title, false, title, true)
  for (const prefix of ['insurance', 'opponent']) page().onClickPOBox(prefix)
  page().updateInsuranceQuery()
}
