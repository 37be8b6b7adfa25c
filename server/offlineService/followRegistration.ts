/** When a vehicle was built of which nobody has named the month: its VIN tells, or else its first registration, wherever they are entered. */
import { builtOn, vehicleOfVin } from '../vehicleCatalogue/candidates.ts'
import { monthBuilt } from '../vehicleCatalogue/identify.ts'
import { constructionTimeOf, unknownConstructionTime } from '../contracts/constructionTime.ts'
import type { Contract } from '../contracts/contract.ts'

function likelyConstructionTimeOf({ vin, vehicleDetails: { buildYear, firstRegistration } }: Contract): number {
  const year = /^(19|20)\d\d$/.test(String(buildYear)) ? String(buildYear) : ''
  const vehicle = vehicleOfVin(vin)
  const month = vehicle && monthBuilt(vehicle, builtOn(vin))
  // A VIN can name the model year, which begins in the autumn before.
  if (month?.startsWith(year)) return constructionTimeOf(month)
  const day = year ? `${year}-01-01` : firstRegistration
  return day ? constructionTimeOf(day) : unknownConstructionTime
}

export function followRegistration(before: Contract, contract: Contract): void {
  // That of a case follows its case.
  if (contract.caseId !== null || contract.constructionTime !== before.constructionTime) return
  if (before.constructionTime === likelyConstructionTimeOf(before))
    contract.constructionTime = likelyConstructionTimeOf(contract)
}
