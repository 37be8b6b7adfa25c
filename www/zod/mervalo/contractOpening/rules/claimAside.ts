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
/** By the kind of cover where each has its own, else one for "". */
let deductibles: Record<string, Claim> = {}
let cover = ''

function entriesIn(selector: string): Claim {
  const entries = all(selector).map((field) => ({ field, value: field.value, checked: field.checked }))
  return { country: page().getSelectedCountry(), entries }
}

export const setClaimAside = (): void => void (aside = entriesIn('#pnlInsurance :is(input, select)'))

const deductibleFields =
  '[name^="rbsFranchise"], [name^="rbsInsuranceSelf"], [name^="txtInsuranceSel"], [name="rbsDeductibleInvoice"]'

const canHaveDeductible = (): boolean => cover !== '0' || page().enableDeductibleField()
/** What the page began with is that of another kind, or of none. */
const isAmountTyped = (): boolean =>
  all('[name^="txtInsuranceSel"]').some(({ value, defaultValue }) => value !== defaultValue)
const keyOf = (type: string): string => (type in deductibles ? type : '')

/** To be called before the fields change for another kind of cover. */
export function setDeductibleAside(chosen: string): void {
  if (canHaveDeductible()) deductibles[keyOf(cover)] = entriesIn(deductibleFields)
  // What was typed before anybody has chosen one is for that.
  if (!cover && page().isFranchiseYes() && isAmountTyped()) deductibles[keyOf(chosen)] = entriesIn(deductibleFields)
  cover = chosen
}

/** Those that were saved, by the names of their fields. */
export function startWithDeductibles(saved: Record<string, Record<string, string>> = {}): void {
  const { country, entries } = entriesIn(deductibleFields)
  const claimOf = (form: Record<string, string>): Claim => ({
    country,
    entries: entries.map(({ field, value }) => {
      const own = form[field.name]
      return field.type === 'radio'
        ? { field, value, checked: value === own }
        : { field, value: own ?? value, checked: false }
    }),
  })
  deductibles = Object.fromEntries(Object.entries(saved).map(([type, form]) => [type, claimOf(form)]))
  cover = checkedOf('rbsCoverType')?.value ?? ''
}

export function bringDeductibleBack(): void {
  // Without one of its own, liability has none, or keeps what is in its field.
  const key = cover === '0' ? cover : keyOf(cover)
  const { country, entries = [] } = (canHaveDeductible() && deductibles[key]) || {}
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
