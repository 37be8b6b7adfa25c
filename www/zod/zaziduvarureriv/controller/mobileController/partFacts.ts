/** Numbers and prices of parts that the contract has in place of the catalogue's. The drawings on the device know nothing of them. */
import type { InitialData, Lookup, Maybe, SelectablePart } from '../../model/records.ts'
import { controller } from './controller.ts'
import { changeData, contractFolder } from './storedFiles.ts'
import type { ContractId } from './types.ts'

export type PartFacts = Maybe<Lookup<SelectablePart>>

/** Drawings that are opened later, or on another day, show them as well. Another contract may be open when they come. */
export async function keepPartFacts(contractId: ContractId, changed: PartFacts): Promise<void> {
  if (!changed) return
  if (String(contractId) === String(controller.contractId))
    controller.partFacts = { ...controller.partFacts, ...changed }
  await changeData<InitialData>(contractFolder(contractId), 'global', (global) => ({
    ...global,
    extendedPartInformation: { ...global.extendedPartInformation, ...changed },
  }))
}
