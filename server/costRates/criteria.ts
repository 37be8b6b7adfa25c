/** What the wear tab and the tab of a set's scope choose from. */
import type { AdditionalData, SelectItem } from '../../www/zod/mervalo/costrates/base/records.ts'
import { sayIn } from '../language.ts'
import { carNames } from '../sampleCar/sampleCar.ts'
import { parties } from '../samples/parties.ts'
import type { RateScope } from './additionalData.ts'
import type { RateSet } from './rateSets.ts'

/**
 * Keys count from 1 in the order of the names: numbered('A', 'B') gives A the key 1 and B the key
 * 2. Inserting or reordering a name changes which entry a key stands for.
 */
const numbered = (...names: string[]): SelectItem[] => names.map((value, index) => ({ key: index + 1, value }))

/**
 * Shared by the list on offer and by insurerOf, which takes 1 off the key in restriction 983 to
 * get the index here. Without that restriction the index is NaN, and the result is undefined.
 */
const insurers = [parties.hafenstern.name, parties.birkental.name]

/** The one whose claims the set is restricted to. */
export const insurerOf = ({ restrictions = {} }: RateSet): string | undefined => insurers[Number(restrictions[983]) - 1]

/**
 * Only the labels follow the language. The keys are the same in both, so a choice keeps its
 * meaning when the language changes.
 */
export function criteria({ language }: Pick<RateScope, 'language'>): AdditionalData {
  const say = sayIn(language)
  const years = (count: number): string => `${say('up to', 'bis')} ${count} ${say('years', 'Jahre')}`
  return {
    allTyresAge: numbered(years(2), years(4), years(6), say('older', 'älter')),
    insuranceCompanies: numbered(...insurers),
    serviceProviders: numbered('Schadenhilfe Nord', 'Glasdienst Elbe'),
    vehicleTypes: numbered(
      say('Car', 'Pkw'),
      say('Van', 'Transporter'),
      say('Motorbike', 'Kraftrad'),
      say('Lorry', 'Lkw'),
    ),
    manufacturer: numbered(carNames.manufacturer),
    fleets: numbered('Kurierdienst Alster', 'Pflegedienst Weserland'),
    insuranceTypes: numbered(
      say('Liability', 'Haftpflicht'),
      say('Partial cover', 'Teilkasko'),
      say('Comprehensive', 'Vollkasko'),
    ),
    vehicleAgeOrigins: [
      { key: '', value: say('Any', 'Beliebig') },
      ...numbered(say('Since first registration', 'Seit Erstzulassung'), say('Since it was built', 'Seit Herstellung')),
    ],
  }
}
