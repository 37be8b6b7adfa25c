/** A contract's parties and vehicle for the panels that only show them. These take their texts as markup. */
import dayjs from 'dayjs'
import type { ContactOutput } from '../../www/zod/mervalo/templates/records.ts'
import type { VehicleRecord } from '../../www/zod/mervalo/vehicleChapter/rows.ts'
import type { Writer } from '../calculation/result/writer.ts'
import { escape } from '../escape.ts'
import type { ContractParty } from '../offlineService/contract.ts'
import { addressLinesOf } from '../offlineService/partyAddress.ts'
import { profileOf } from '../samples/profiles.ts'
import { colourIn } from '../vehicleCatalogue/wordings.ts'
import { vehicleName } from './pages/contractListPage.ts'

export const dayText = (day: string | undefined): string | undefined => day && dayjs(day).format('DD.MM.YYYY')

const line = (...words: (string | undefined)[]): string => escape(words.filter(Boolean).join(' '))

export function contactOutputOf(party: ContractParty): ContactOutput {
  return {
    format: addressLinesOf(party).map(escape).join('<br>'),
    cpkkTelPrivat: line(party.phone),
    cpkkTelGesch: line(party.officePhone),
    cpkkTelMobil: line(party.mobile),
    cpkkTelFax: line(party.fax),
    cpkkEMail: line(party.email),
  }
}

export function vehicleRecordOf({ contract, language, number }: Writer): VehicleRecord {
  const { plate, firstRegistration, mileage, colour, generalInspection, lastMfk, buildYear } = contract.vehicleDetails
  const { iso } = profileOf(contract).country
  const kilometer = mileage === undefined ? '' : line(number(mileage), 'km')
  return {
    desc: line(vehicleName(contract)),
    vin: line(contract.vin),
    zavECode: line(contract.eCode),
    isSwitzerlandProcess: iso === 'CH',
    isAustriaProcess: iso === 'AT',
    isGermanyProcess: iso === 'DE',
    regDate: dayText(firstRegistration),
    regNumber: line(plate),
    generalInspection: generalInspection && dayjs(generalInspection).format('MM/YYYY'),
    cafiLastKFM: dayText(lastMfk),
    vehicleBuildYear: buildYear,
    kilometer,
    kilometerMilesOpHours: kilometer,
    colorList: colour ? { colorData1: { colorName: line(colourIn(language, colour)) } } : null,
  }
}

export function coverText({ contract, say }: Writer): string | undefined {
  const covers: Record<string, string> = {
    0: say('Liability', 'Haftpflicht'),
    1: say('Partial cover', 'Teilkasko'),
    2: say('Comprehensive', 'Vollkasko'),
  }
  return covers[contract.insurance.coverType ?? '']
}

export function deductibleText({ contract, money, number, say }: Writer): string {
  const { amount, percent } = contract.insurance.deductible ?? {}
  const shares = [
    percent && `${number(percent)} %`,
    amount && `${money(amount)} ${profileOf(contract).country.currency}`,
  ]
  return shares.filter(Boolean).join(say(', at least ', ', mindestens '))
}
