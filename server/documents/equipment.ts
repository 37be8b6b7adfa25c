import type { Content } from 'pdfmake'
import { passages, type Fact } from '../pdf/blocks.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { joined } from '../joined.ts'
import type { WrittenLanguage } from '../language.ts'

const titles = { en: ['Standard equipment', 'Extras'], de: ['Serienausstattung', 'Sonderausstattung'] }

/** Unless all is wanted, only what bears on the appraisal and what the user has typed. */
export function equipmentOf(
  { vehicle_data }: CaseRecord,
  language: WrittenLanguage,
  isAll: unknown,
  separator = ', ',
): Fact[] {
  const listed = (isSerial: boolean): string =>
    joined(
      Object.entries(vehicle_data.vehicle_equipment ?? {})
        .flatMap(([kind, items]) => (kind.startsWith('serial') === isSerial ? items : []))
        .filter((item) => item.selected && (isAll || item.restriction_appraisal || item.user_input))
        .map(({ description }) => description),
      separator,
    )
  return titles[language].map((title, index) => [title, listed(index === 0)])
}

/** As the options of the calculation want it printed; without a choice, not at all. */
export function calculationEquipmentOf(
  record: CaseRecord,
  calculation: Calculation,
  language: WrittenLanguage,
): Content[] {
  const { equipmentPrintOption: layout, printAllEquipment } = calculation.additional_parameters
  if (layout !== 'DETAILED' && layout !== 'BLOCK') return []
  return passages(equipmentOf(record, language, printAllEquipment, layout === 'DETAILED' ? '\n' : ', '))
}
