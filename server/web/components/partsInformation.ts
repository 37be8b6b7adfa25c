/** The vehicles between which the user of the parts-information edition switches. */
import { profileOf } from '../../samples/profiles.ts'
import { changeOpenContract, contractOf, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'

const vehiclesOf = (call: WebCall) => profileOf(contractOf(call)).vehicles ?? []

const digitsOf = (eCode: string | null): string | undefined => eCode?.replaceAll(' ', '')

export const partsInformation: Component = {
  getVehicleInformation: (call) => ({ listOfVehicles: vehiclesOf(call) }),

  /** All of them have the parts of the sample car, so the positions stay. */
  changeVehicle(call) {
    const chosen = vehiclesOf(call).find(
      ({ zavEcode }) => digitsOf(zavEcode) === digitsOf(call.parameters.get('ecode')),
    )
    if (!chosen) throw refusal('unknownItem', call.language)
    if (chosen.zavEcode !== contractOf(call).eCode)
      changeOpenContract(call, (contract) => {
        contract.eCode = chosen.zavEcode
        contract.vehicle.subType = chosen.typ
      })
    return {}
  },

  /** A conversation keeps no copy of its contract, so all that has arrived is stored already. */
  saveZOD: (call) => ({ storedPositions: contractOf(call).positions.length }),
}
