/** The user has chosen another data country: the page follows at once, and the server sends what it knows of it. */
import { action, defineActions } from '../../../global/actions.ts'
import { markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { askUnlessRefused } from '../../../global/tools/askAction.ts'
import { isWebAddress } from '../../../global/webAddress.ts'
import { message } from '../../../global/zavInstance.ts'
import { fillInsurers } from '../chapters/insurance.ts'
import { byId, setValue } from '../elements.ts'
import { contractData, page } from '../page.ts'
import type { CountryAnswer } from '../records.ts'
import { closeWarning, showWarning } from './warning.ts'

const ask = <Reply>(name: string, country: string): Promise<Reply | null> =>
  askUnlessRefused({ componentName: page().pageComponentDef, action: name, country })

/**
 * The number of the newest request for a country.
 */
let latestChange = 0

async function loadCountry(country: string): Promise<void> {
  const own = (latestChange += 1)
  const answer = await ask<CountryAnswer>('getCountryInsurances', country)
  // If "PL" was asked as 1 and "RO" as 2, the late answer for "PL" finds 2 here and is dropped.
  // This stands before the check for a missing answer, so an outdated failure shows no message
  // either.
  if (own !== latestChange) return
  if (!answer) {
    const retry = message('vehicleRepair.reloadInsurances')
    return page().formatErrorMessage(
      markup`<button type="button" class="webButton"${action('contractOpening.loadCountry')}>${retry}</button>`,
    )
  }
  const { options, vehicleFilesUrl, isVinRequired, countryCurrencies, insurant } = answer
  fillInsurers(options)
  // A value that the answer lacks is written as undefined, so the former country's does not stay.
  Object.assign(page(), { vehicleFilesUrl, isVinRequired, countryCurrencies })
  // A policyholder that is already there is kept, also when Germany is chosen a second time.
  if (country === 'DE') contractData().insurance.insurant ??= insurant
  page().switchInsuredEvent()
}

async function reload(): Promise<void> {
  const country = page().getSelectedCountry()
  // The list is not touched before the answer is in, so a failed reload keeps the insurer that was
  // chosen.
  const answer = await ask<Pick<CountryAnswer, 'options'>>('reloadCountryInsurances', country)
  // The status panel tells the reason by now.
  if (!answer) return byId('svTitleLabel')?.replaceChildren(message('vehicleRepair.reloadInsurances.error'))
  if (country !== page().getSelectedCountry()) return
  fillInsurers(answer.options)
  page().showInfo('vehicleRepair.reloadInsurances.ok')
}

/** The server writes the arguments of a call that opens a window. Only the first is taken, and only as an address. */
function openVehicleFiles(entry: HTMLElement): void {
  // The closing quote must be of the same kind as the opening one: `'/files?a=1', "name"` gives
  // `/files?a=1`. Without a quoted text there is no address, and nothing opens.
  const address = /(["'])(.+?)\1/.exec(page().vehicleFilesUrl ?? '')?.[2]
  if (address && isWebAddress(address) && !entry.hasAttribute('disabled')) window.open(address, '_blank', 'noopener')
}

defineActions({
  'contractOpening.loadCountry'() {
    page().hideValidationPanel()
    loadCountry(page().getSelectedCountry()).catch(reportFailure)
  },
  'contractOpening.vehicleFiles': (_args, { element }) => openVehicleFiles(element),
})

export const countryChange = {
  onChangeCountry(select: HTMLSelectElement): void {
    const country = select.value
    // Collected first, because the insurer and the inspection date are emptied further down. The
    // loss of the rates is told only for a country other than the contract's own.
    const losses = [
      ['cboInsurance', 'gInspectionDate'].some((id) => byId(id)?.value) && 'countryChanged',
      country !== contractData().isoDataLkz && contractData().hasOwnRates && 'ratesReplaced',
    ].filter((name) => typeof name === 'string')
    // Although it is called first, its answer is handled only after this method has run to its
    // end, so the real insurers replace the empty option below and not the other way round.
    loadCountry(country).catch(reportFailure)
    // Whatever becomes of the request, no insurer of the former country may be sent.
    fillInsurers([{ name: message('common.lbl.pleaseSelect'), value: '' }])
    page().cbo(country, select)
    page().setupFranchiseType(country)
    page().setupCommitmentToPayCountry(country)
    page().setupWearCalculation(country)
    page().setupETPrices(country)
    page().replacePlaceholder('{0}', page().getActiveContextCurrency())
    page().setOtherCountryComboBoxes(true)
    page().toggleAddressChapters(country)
    page().showHideInsuranceAddressPanel(country)
    // Emptied before the owner's country is handled, so that step no longer finds the former date.
    setValue('gInspectionDate', '')
    page().onChangeOwnerCountry()
    page().toggleCountryDependantFields(country)
    page().toggleSwissFields(country)
    const texts = losses.map((name) => message(`vehicleRepair.message.contractOpening.${name}`))
    // A change that loses nothing shows no warning; two losses share one.
    if (texts.length > 0) showWarning('Country', texts.join(' '))
  },

  reloadInsurances: (): void => void reload().catch(reportFailure),

  closeCountryWarning: (): void => closeWarning('Country'),
}
