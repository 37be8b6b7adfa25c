/** The deductible: one amount, or in Spain a flat amount or a percentage. With `keepsValues` a rule changes no entry. */
import { createElement, markup } from '../../../global/markup.ts'
import { all, byId, check, checkedOf, enable, markValid, show } from '../elements.ts'
import { page } from '../page.ts'

const amounts = '.txtInsuranceSelf, .txtInsuranceSelfFlat, .txtInsuranceSelfPercent'
const markers = '.required2, .requiredFlat, .requiredPercent'
const kinds = '[name="rbsInsuranceSelf"]'

/**
 * Closing also takes back an error mark, as a disabled field can no longer be corrected by the
 * user.
 */
function close(selector: string, keepsValues: boolean): void {
  markValid(selector)
  enable(selector, false)
  if (!keepsValues) for (const field of all(selector)) field.value = ''
}

export const deductible = {
  isInsuranceSelfExtend: (): boolean => page().getSelectedCountry() === 'ES',
  isInsuranceSelfFlat: (): boolean => checkedOf('rbsInsuranceSelf')?.value === '0',
  /** Whether liability cover can have a deductible. */
  enableDeductibleField: (): boolean => page().isCountryDependantFieldEnabled('deductibleEnabledOnLiabilitySelected'),

  // With a yes all amounts are opened first, and onChangeInsuranceSelf then closes the flat amount
  // or the percentage. The other way round both would stay open. With a no it finds them closed
  // and leaves them so.
  onChangeFranchise(keepsValues = false): void {
    const isYes = page().isFranchiseYes()
    enable(kinds, isYes)
    if (isYes) {
      enable(amounts, true)
      if (!page().isCountryDependantFieldEnabled('insuranceFieldsOptional')) page().initAsterix(true, '.required2')
    } else {
      close(amounts, keepsValues)
      page().initAsterix(false, markers)
    }
    page().onChangeInsuranceSelf(keepsValues)
    page().renderDeductibleInvoiceOption(keepsValues)
  },

  onChangeInsuranceSelf(keepsValues = false): void {
    const isYes = page().isFranchiseYes()
    // Flat is the default: it counts as chosen also when neither radio is checked.
    const [chosen, other] = byId('rbsInsuranceSelf1')?.checked ? ['Percent', 'Flat'] : ['Flat', 'Percent']
    close(`.txtInsuranceSelf${other}`, keepsValues)
    enable(`.txtInsuranceSelf${chosen}`, isYes)
    page().initAsterix(false, `.required${other}`)
    page().initAsterix(isYes, `.required${chosen}`)
  },

  disableFranchise(keepsValues = false): void {
    // Where liability can have a deductible, the plain amount is disabled but keeps its value,
    // since the caller may open it again. Poland thus keeps its yes and 300,00. Elsewhere the
    // answer set to 0 below lets onChangeFranchise empty the amount.
    close('.txtInsuranceSelf', keepsValues || page().enableDeductibleField())
    close('.txtInsuranceSelfFlat, .txtInsuranceSelfPercent', keepsValues)
    enable(`.rbsFranchise, ${kinds}`, false)
    if (!keepsValues && !page().isPoland()) check('rbsFranchise', 0)
    page().initAsterix(false, markers)
    page().renderDeductibleInvoiceOption(keepsValues)
  },

  renderDeductibleInvoiceOption(keepsValues = false): void {
    const isOffered =
      page().isInsEvent() &&
      page().isFranchiseYes() &&
      page().isCountryDependantFieldEnabled('showDeductibleValueInInvoiceSelector')
    page().toggleRow('#rbsDeductibleInvoice1', isOffered)
    // An unanswered question becomes 0. A stored 1 that is not offered is reset too, unless
    // entries must be kept, as when a contract opens.
    if (!checkedOf('rbsDeductibleInvoice') || (!isOffered && !keepsValues)) check('rbsDeductibleInvoice', 0)
  },

  setupFranchiseType(country: string): void {
    const isExtended = country === 'ES'
    // Earlier flags are removed first, so that a second call adds no duplicate and a change away
    // from Spain leaves none behind.
    for (const field of all('[name="isFranchiseExtended"]')) field.remove()
    show('.tblInsuranceSelfExtend', isExtended)
    show('.tblInsuranceSelfDefault', !isExtended)
    const flag = markup`<input type="hidden" name="isFranchiseExtended" class="tblInsuranceSelfExtend" value="1">`
    if (isExtended) byId('pnlContractOpeningInsurance')?.append(createElement(flag))
  },
}
