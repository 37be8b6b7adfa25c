import type { Content } from 'pdfmake'
import type { Contract } from '../offlineService/contract.ts'
import { otherModelOf } from '../offlineService/followVehicle.ts'
import { notice } from '../pdf/blocks.ts'
import { isOutdated } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { type WrittenLanguage, writtenIn, textIn } from '../language.ts'

const texts: Record<WrittenLanguage, string> = {
  en: 'The calculation is out of date: damage, vehicle or rates were changed after it was made. The repair amounts shown do not include these changes.',
  de: 'Die Kalkulation ist nicht mehr aktuell: Schäden, Fahrzeug oder Sätze wurden danach geändert. Die genannten Reparaturbeträge enthalten diese Änderungen nicht.',
}

const otherModelTexts: Record<WrittenLanguage, (model: string) => string> = {
  en: (model) =>
    `The repair was calculated for another vehicle: ${model}. The repair amounts shown are not those of this vehicle.`,
  de: (model) =>
    `Die Reparatur wurde für ein anderes Fahrzeug kalkuliert: ${model}. Die genannten Reparaturbeträge gelten nicht für dieses Fahrzeug.`,
}

/** Stands above the amounts of a calculation that no longer hold. */
export function outdatedNotice(
  record: CaseRecord,
  contract: Contract | undefined,
  language: WrittenLanguage,
): Content[] {
  const otherModel = otherModelOf(record, contract)
  return [
    ...(otherModel ? [notice(otherModelTexts[writtenIn(language)](otherModel))] : []),
    ...(isOutdated(record, contract) ? [notice(textIn(language, texts))] : []),
  ]
}
