/** The repairs of the sample car that depend on its equipment: a new windscreen, and a new alloy wheel. */
import type { EquipmentResult } from '../../www/zod/zaziduvarureriv/controller/calculationController/types.ts'
import type { EquipmentEntry } from '../../www/zod/zaziduvarureriv/controller/neighbours.ts'
import { changedFacts } from '../calculation/contractParts.ts'
import type { Language } from '../handler.ts'
import { equipmentChoices } from '../sampleCar/fittedParts.ts'
import { glassOfVin } from '../sampleCar/windscreens.ts'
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
  const asked = equipmentChoices.filter(({ parts }) => parts.some((dvn) => processes.includes(`${dvn}E`)))
  return asked
    .flatMap(({ choices }) => choices)
    .map(({ av, name }) => ({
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
  const denials = equipmentChoices.flatMap(({ choices }) => {
    const [kept, ...others] = choices.filter(({ av }) => equipment.includes(av))
    return others.map((denied) => ({
      deniedAv: denied.av,
      deniedDesc: textIn(language, denied.name),
      reasonType: textIn(language, excluded),
      reasonAv: kept!.av,
      reasonDesc: textIn(language, kept!.name),
    }))
  })
  const deselected = denials.map(({ deniedAv }) => deniedAv)
  if (deselected.length > 0) saveWork(store, id, { equipmentData: { selected: [], deselected } })
  const contract = findContract(store, id)
  const equipmentResult: EquipmentResult = { equipment: contract.equipment, denials }
  // Also of parts that the page doesn't hold now: a device reads them from its own store, which knows nothing of the contract.
  return { equipmentResult, selectablePartsDelta: changedFacts(contract, before) }
}
