import type { Rim } from '../../www/zod/standIn/records.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { equipmentOf } from './equipment.ts'
import { alvaComfort } from './vehicles.ts'

/** All drawn vehicles have the rims of the sample car. */
export const equipmentIn = (language: Language, vehicle = alvaComfort) =>
  equipmentOf(vehicle, { caseId: '', language, byVin: false })

/** What a vehicle has that has no other. */
const standardRim = { id: 500, en: 'Steel wheels, 16 inch', de: 'Stahlräder 16 Zoll' }

export const rimsIn = (language: Language): Rim[] => [
  { id: standardRim.id, name: textIn(language, standardRim) },
  ...(equipmentIn(language).optionalRim ?? []).map(({ zav_id, description }) => ({ id: zav_id, name: description })),
]

export const rimOf = ({ equipment }: Contract): number =>
  rimsIn('en').findLast(({ id }) => equipment.includes(id))?.id ?? standardRim.id
