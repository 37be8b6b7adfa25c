import type { ContractVehicle } from '../offlineService/contract.ts'
import { eCodeOf } from './searchTree.ts'
import { wordingIn, type CatalogueVehicle } from './types.ts'
import { alvaComfort, catalogue } from './vehicles.ts'

/** A contract's E-code ends with the main type; the sub type goes by its name, which a user may have changed. */
export function catalogueVehicleOf({
  eCode,
  ownECode = eCode,
  vehicle,
}: ContractVehicle): CatalogueVehicle | undefined {
  const ofModel = catalogue.filter((one) => eCodeOf(one).slice(0, 8) === ownECode.replaceAll(' ', ''))
  return ofModel.find((one) => wordingIn('en', one.vehicle_submodel.name) === vehicle.subType) ?? ofModel[0]
}

/** Whose list of equipment the contract's numbers belong to. */
export const equippedVehicleOf = (contract: ContractVehicle): CatalogueVehicle =>
  catalogueVehicleOf(contract) ?? alvaComfort
