import type { ContractVehicle } from '../contracts/contract.ts'
import type { Language } from '../handler.ts'
import { eCodeOf } from './searchTree.ts'
import { wordingIn, type CatalogueVehicle } from './types.ts'
import { alvaComfort, catalogue } from './vehicles.ts'

/** A contract's E-code ends with the main type. */
const ofModelIn = (eCode: string): CatalogueVehicle[] =>
  catalogue.filter((one) => eCodeOf(one).slice(0, 8) === eCode.replaceAll(' ', ''))

/** The sub type goes by its name, which a user may have changed. */
export function catalogueVehicleOf({
  eCode,
  ownECode = eCode,
  vehicle,
}: ContractVehicle): CatalogueVehicle | undefined {
  const ofModel = ofModelIn(ownECode)
  return ofModel.find((one) => wordingIn('en', one.vehicle_submodel.name) === vehicle.subType) ?? ofModel[0]
}

/** Whose parts and times are charged, where they are not the vehicle's own. */
export function referenceModelOf({ eCode, ownECode }: ContractVehicle, language: Language): string | undefined {
  const [reference] = ownECode === undefined ? [] : ofModelIn(eCode)
  if (!reference) return undefined
  return [reference.vehicle_manufacturer, reference.vehicle_model]
    .map(({ name }) => wordingIn(language, name))
    .join(' ')
}

/** Whose list of equipment the contract's numbers belong to. */
export const equippedVehicleOf = (contract: ContractVehicle): CatalogueVehicle =>
  catalogueVehicleOf(contract) ?? alvaComfort
