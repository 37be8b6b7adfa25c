/** What the form says now. Rules and checks ask each time they run. */
import { byId, selectById } from './elements.ts'
import { contractData, page } from './page.ts'
import type { CountryFlag } from './records.ts'

const isChecked = (id: string): boolean => byId(id)?.checked ?? false

export const formState = {
  getSelectedCountry: (): string => selectById('cboDataCountry').value,
  isSwitzerland: (): boolean => page().getSelectedCountry() === 'CH',
  isPoland: (): boolean => page().getSelectedCountry() === 'PL',
  isGermany: (): boolean => page().getSelectedCountry() === 'DE',

  /** Of the selected data country unless another is named. */
  isCountryDependantFieldEnabled: (flag: CountryFlag, country?: string | null): boolean =>
    contractData().countryDependantConfig[country ?? page().getSelectedCountry()]?.[flag] ?? false,

  isInsEvent: (): boolean => isChecked('rbInsuredEvent1'),
  hasWearCalculation: (): boolean => isChecked('rbWearCalculation1'),
  isFranchiseYes: (): boolean => isChecked('rbsFranchise1'),
}
