/** A contract's parties and vehicle for the panels that only show them. These take their texts as markup. */
import dayjs from 'dayjs'
import type { ContactOutput } from '../../www/zod/mervalo/templates/records.ts'
import type { VehicleRecord } from '../../www/zod/mervalo/vehicleChapter/rows.ts'
import { equipmentListOf } from '../calculation/result/equipment.ts'
import { dayOf, useOf, type Writer } from '../calculation/result/writer.ts'
import { escape } from '../escape.ts'
import type { ContractParty } from '../contracts/contract.ts'
import { deductibleOf } from '../contracts/deductible.ts'
import { addressLinesOf } from '../contracts/partyAddress.ts'
import { profileOf } from '../samples/profiles.ts'
import { catalogueVehicleOf } from '../vehicleCatalogue/ofContract.ts'
import { colourIn } from '../vehicleCatalogue/wordings.ts'
import { vehicleName } from './pages/contractListPage.ts'

/**
 * An absent or empty day is handed back as it is, so dayOf gets only real texts.
 */
export const dayText = (day: string | undefined): string | undefined => day && dayOf(day)

/**
 * Leaves out absent and empty words, joins the rest with spaces and escapes the result. With
 * nothing to say it gives an empty text, not undefined.
 */
const line = (...words: (string | undefined)[]): string => escape(words.filter(Boolean).join(' '))

export function contactOutputOf(party: ContractParty, { contract, language }: Writer): ContactOutput {
  // The lines of the address are escaped one by one before they are joined. Escaping afterwards
  // would turn the breaks between them into visible text.
  return {
    format: addressLinesOf(party, contract, language).map(escape).join('<br>'),
    cpkkTelPrivat: line(party.phone),
    cpkkTelGesch: line(party.officePhone),
    cpkkTelMobil: line(party.mobile),
    cpkkTelFax: line(party.fax),
    cpkkEMail: line(party.email),
  }
}

/** A list under the name of its kind. */
function equipmentsOf(writer: Writer): Record<string, string> {
  // Keyed by the type of an item. A type that is not listed here stands under its own code as the
  // heading.
  const names: Record<string, string> = {
    S: writer.say('Standard equipment', 'Serienausstattung'),
    X: writer.say('Extras', 'Sonderausstattung'),
  }
  // Map.groupBy keeps the order in which the types first appear, and the items keep theirs within
  // a type. The type is made a string so that it can be looked up among the names.
  const byType = Map.groupBy(equipmentListOf(writer), ({ type }) => String(type))
  return Object.fromEntries(
    [...byType].map(([type, items]) => [escape(names[type] ?? type), escape(items.map(({ desc }) => desc).join(', '))]),
  )
}

/**
 * Texts are escaped here because the panels take them as markup. What is absent becomes an empty
 * text in the fields made by line, undefined in the dates and null for the colour. Mileage is
 * compared with undefined, so a mileage of 0 is still shown as 0 km.
 */
export function vehicleRecordOf(writer: Writer): VehicleRecord {
  const { contract, language, number, say } = writer
  const { plate, firstRegistration, mileage, colour, generalInspection, lastMfk, buildYear } = contract.vehicleDetails
  const { iso } = profileOf(contract).country
  // Only these countries have a name for it.
  const typeApproval = ['DE', 'AT', 'CH'].includes(iso) ? catalogueVehicleOf(contract)?.kba : undefined
  return {
    desc: line(vehicleName(contract)),
    vin: line(contract.vin),
    zavECode: line(contract.eCode),
    hasKba: Number(typeApproval !== undefined),
    kba: line(typeApproval),
    isSwitzerlandProcess: iso === 'CH',
    isAustriaProcess: iso === 'AT',
    isGermanyProcess: iso === 'DE',
    regDate: dayText(firstRegistration),
    regNumber: line(plate),
    generalInspection: generalInspection && dayjs(generalInspection).format('MM/YYYY'),
    cafiLastKFM: dayText(lastMfk),
    vehicleBuildYear: buildYear,
    kilometer: mileage === undefined ? '' : line(number(mileage), say('km', 'km')),
    kilometerMilesOpHours: escape(useOf(writer)),
    equipments: equipmentsOf(writer),
    colorList: colour ? { colorData1: { colorName: line(colourIn(language, colour)) } } : null,
  }
}

export function coverText({ contract, say }: Writer): string | undefined {
  const covers: Record<string, string> = {
    0: say('Liability', 'Haftpflicht'),
    1: say('Partial cover', 'Teilkasko'),
    2: say('Comprehensive', 'Vollkasko'),
  }
  // Without a cover type the empty key finds nothing, so the result is undefined, as it is for a
  // code outside 0 to 2.
  return covers[contract.insurance.coverType ?? '']
}

/**
 * A share of 20 percent with an amount of 500 reads as the share, then "at least", then the amount
 * with the currency of the contract's country.
 */
export function deductibleText({ contract, money, number, say }: Writer): string {
  const { amount, percent } = deductibleOf(contract) ?? {}
  // An absent or zero part is falsy and drops out below, together with the words that would join
  // it. With neither part the text is empty.
  const shares = [
    percent && `${number(percent)} %`,
    amount && `${money(amount)} ${profileOf(contract).country.currency}`,
  ]
  return shares.filter(Boolean).join(say(', at least ', ', mindestens '))
}
