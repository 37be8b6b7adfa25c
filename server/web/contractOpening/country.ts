/** What the contract page asks when its data country is changed, before that is stored. */
import type { CountryAnswer } from '../../../www/zod/mervalo/contractOpening/records.ts'
import { colonIn, sayIn, writtenIn } from '../../language.ts'
import type { Contract } from '../../contracts/contract.ts'
import { paragraph, table } from '../../pdf/blocks.ts'
import { pdfAnswer } from '../../pdf/document.ts'
import { isVinRequiredIn } from '../../samples/dataCountries.ts'
import { countries, profileFor } from '../../samples/profiles.ts'
import { eCodeOf } from '../../vehicleCatalogue/searchTree.ts'
import { levels, wordingIn } from '../../vehicleCatalogue/types.ts'
import { catalogue, isDrawn } from '../../vehicleCatalogue/vehicles.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { companyOf } from '../company.ts'
import { refusal } from '../../refusals.ts'
import { addressRecordOf } from './addresses.ts'
import { insurerOptions } from './insurers.ts'
import { countryCurrencies, vehicleFilesUrlOf } from './pageData.ts'

/**
 * Answers the page with what depends on an asked data country. Each action takes the country from
 * the call's parameters through the same check, so an unknown one ends in a refusal before
 * anything is built. The two insurer actions then work on a changed copy of the contract, while
 * the third prints the vehicle catalogue as a PDF in which the country is only a label.
 */
function countryIn({ parameters, language }: WebCall): string {
  const iso = parameters.get('country') ?? ''
  // Only own keys of countries pass, so an inherited name such as toString is refused like any
  // unknown country.
  if (!Object.hasOwn(countries, iso)) throw refusal('unreadable', language)
  return iso
}

/** The contract as it would be in the asked country, where it has no insurer yet. */
function movedContract(call: WebCall): Contract {
  const contract = contractOf(call)
  const profile = profileFor({ locale: { country: countryIn(call) } })
  // The spreads copy just the contract and its parties. Deeper objects such as insurance are still
  // shared with the contract of the call, so changing them in place here would change that one
  // too.
  return { ...contract, profile, parties: { ...contract.parties, insurer: undefined } }
}

function getCountryInsurances(call: WebCall): CountryAnswer {
  const iso = countryIn(call)
  const contract = movedContract(call)
  return {
    options: insurerOptions(contract, call.language),
    vehicleFilesUrl: vehicleFilesUrlOf(call, iso),
    isVinRequired: isVinRequiredIn(iso),
    countryCurrencies,
    insurant: iso === 'DE' ? addressRecordOf(contract, 'insurant', call.language) : undefined,
  }
}

/** The stand-in has one catalogue for all countries. */
function vehicleFiles(call: WebCall) {
  const { language } = call
  const say = sayIn(language)
  // With its default fallback, of() gives back the code itself when it has no name for a region,
  // so the result is not undefined.
  const country = new Intl.DisplayNames(language, { type: 'region' }).of(countryIn(call))!
  const columns = [
    { title: say('Vehicle', 'Fahrzeug'), isWide: true },
    { title: 'E-Code' },
    { title: say('Drawings', 'Zeichnungen') },
  ]
  // Each row has its cells in the order of the columns above. The name joins all levels but the
  // first.
  const rows = catalogue.map((vehicle) => [
    levels
      .slice(1)
      .map((level) => wordingIn(language, vehicle[level].name))
      .join(' '),
    eCodeOf(vehicle),
    isDrawn(vehicle) ? say('yes', 'ja') : say('no', 'nein'),
  ])
  const content = [paragraph(`${say('Data country', 'Datenland')}${colonIn(language)}${country}`), table(columns, rows)]
  const sections = [{ title: say('Vehicles with data', 'Fahrzeuge mit Daten'), content }]
  return pdfAnswer({
    language: writtenIn(language),
    sender: companyOf(call).fields.txtNameShort ?? '',
    reference: country,
    sections,
  })
}

export const countryActions: Component = {
  getCountryInsurances,
  // Gives the options alone. The country is still checked, since movedContract reads it.
  reloadCountryInsurances: (call) => ({ options: insurerOptions(movedContract(call), call.language) }),
  vehicleFiles,
}
