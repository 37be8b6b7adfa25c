/** When a vehicle was built of which nobody has said that: it goes by its first registration, wherever that is entered. */
import { constructionTimeOf } from './constructionTime.ts'
import type { Contract } from './contract.ts'
import { sampleVehicle } from './fromCase.ts'

function likelyConstructionTimeOf({ vehicleDetails: { buildYear, firstRegistration } }: Contract): number {
  const day = /^(19|20)\d\d$/.test(String(buildYear)) ? `${buildYear}-01-01` : firstRegistration
  return day ? constructionTimeOf(day) : sampleVehicle().constructionTime
}

export function followRegistration(before: Contract, contract: Contract): void {
  // That of a case follows its case.
  if (contract.caseId !== null || contract.constructionTime !== before.constructionTime) return
  if (before.constructionTime === likelyConstructionTimeOf(before))
    contract.constructionTime = likelyConstructionTimeOf(contract)
}
