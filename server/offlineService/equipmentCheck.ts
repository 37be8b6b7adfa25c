/** The one repair of the sample car that depends on its equipment: a new windscreen. */
import type { EquipmentResult } from '../../www/zod/zaziduvarureriv/controller/calculationController/types.ts'
import type { EquipmentEntry } from '../../www/zod/zaziduvarureriv/controller/neighbours.ts'
import { changedFacts } from '../calculation/contractParts.ts'
import type { Language } from '../handler.ts'
import {
  glassOfVin,
  heatedWindscreen,
  reflectingWindscreen,
  windscreenDvn,
  windscreens,
} from '../sampleCar/windscreens.ts'
import type { Store } from '../store.ts'
import { findContract, type Contract } from './contracts.ts'
import { saveWork, type SentWork } from './work.ts'
import { textIn } from '../language.ts'

/** `processes` are DVNs, each with its repair code. */
export function equipmentQuestions(
  contract: Contract,
  processes: readonly string[],
  language: Language,
): EquipmentEntry[] {
  if (!processes.includes(`${windscreenDvn}E`)) return []
  return windscreens.map(({ av, name }) => ({
    av,
    name: textIn(language, name),
    selected: contract.equipment.includes(av),
    fromVin: glassOfVin(contract.vin).includes(av),
  }))
}

const excluded = { en: 'Not available together with', de: 'Nicht zusammen lieferbar mit' }

export function updateEquipment(
  store: Store,
  id: unknown,
  equipmentData: SentWork['equipmentData'],
  language: Language,
) {
  const before = findContract(store, id)
  const { equipment } = saveWork(store, id, { equipmentData })
  const [kept, denied] = [heatedWindscreen, reflectingWindscreen]
  const hasBoth = equipment.includes(kept.av) && equipment.includes(denied.av)
  if (hasBoth) saveWork(store, id, { equipmentData: { selected: [], deselected: [denied.av] } })
  const denial = {
    deniedAv: denied.av,
    deniedDesc: textIn(language, denied.name),
    reasonType: textIn(language, excluded),
    reasonAv: kept.av,
    reasonDesc: textIn(language, kept.name),
  }
  const contract = findContract(store, id)
  const equipmentResult: EquipmentResult = { equipment: contract.equipment, denials: hasBoth ? [denial] : [] }
  // Also of parts that the page doesn't hold now: a device reads them from its own store, which knows nothing of the contract.
  return { equipmentResult, selectablePartsDelta: changedFacts(contract, before) }
}
