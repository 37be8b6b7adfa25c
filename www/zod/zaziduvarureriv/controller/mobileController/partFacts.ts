/** Numbers and prices of parts that the contract has in place of the catalogue's. The drawings on the device know nothing of them. */
import type { InitialData, Lookup, Maybe, SelectablePart } from '../../model/records.ts'
import { controller } from './controller.ts'
import { changeData, contractFolder } from './storedFiles.ts'

export type PartFacts = Maybe<Lookup<SelectablePart>>

/** Drawings that are opened later, or on another day, show them as well. */
export async function keepPartFacts(changed: PartFacts): Promise<void> {
  if (!changed) return
  const extendedPartInformation = { ...controller.partFacts, ...changed }
  controller.partFacts = extendedPartInformation
  await changeData<InitialData>(contractFolder(controller.contractId), 'global', (global) => ({
    ...global,
    extendedPartInformation,
  }))
}
