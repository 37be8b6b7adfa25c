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

export function setClaimAside(): void {
  const fields = all('#pnlInsurance :is(input, select)')
  const entries = fields.map((field) => ({ field, value: field.value, checked: field.checked }))
  aside = { country: page().getSelectedCountry(), entries }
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
  page().onClickPOBox('insurance')
  page().updateInsuranceQuery()
}
