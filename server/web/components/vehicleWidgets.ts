/** Tyres, rims and construction time of a contract's vehicle, for the widgets that choose them. */
import type { FittedTires } from '../../../www/zod/mervalo/tiresWidget.ts'
import { changedFacts } from '../../calculation/contractParts.ts'
import type { Language } from '../../handler.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { tyreSizes } from '../../sampleCar/tyres.ts'
import { equippedVehicleOf } from '../../vehicleCatalogue/ofContract.ts'
import { changeOpenContract, contractOf, writableContractOf, type Component } from '../call.ts'
import { equipmentIn, rimOf, rimsIn } from '../../vehicleCatalogue/rims.ts'
import { refusal } from '../../refusals.ts'
import { tireDataOf } from './zidAdRemoteHelper/addDialog.ts'

export const equipmentNames = (contract: Contract, language: Language): string[] =>
  Object.values(equipmentIn(language, equippedVehicleOf(contract)))
    .flat()
    .filter(({ zav_id }) => contract.equipment.includes(zav_id))
    .map(({ description }) => description)

const fittedTires = (contract: Contract): FittedTires => ({ tireData: tireDataOf(contract), axles: contract.tires })

export const vehicleWidgets: Component = {
  getRims: ({ language }) => rimsIn(language),

  getTires: (call) => fittedTires(contractOf(call)),

  /** Brand and typed price belong to a size, and go with it. A price that was typed before any size was chosen is that of the tyre. */
  saveTires(call) {
    const before = contractOf(call)
    const contract = changeOpenContract(call, ({ tires }) => {
      for (const axle of ['0', '1', '100']) {
        const chosen = call.parameters.get(`axle${axle}`)
        if (chosen === null || chosen === String(tires[axle]?.mreiLnr ?? '')) continue
        const size = tyreSizes.find(({ lnr }) => String(lnr) === chosen)
        if (chosen && !size) throw refusal('unknownItem', call.language)
        const unsized = tires[axle]?.mreiLnr ? undefined : tires[axle]
        tires[axle] = size && { ...unsized, mreiLnr: chosen, priceAvg: size.price }
      }
    })
    if (contract.isResultObsolete) recalculateContract(call.store, contract.id)
    return { ...fittedTires(contract), extendedPartInformation: changedFacts(contract, before) }
  },
}

/** The code of the last month of this year. */
const latestConstructionTime = (): number => (new Date().getFullYear() - 1969) * 120

/** Actions of the part selection's helper. */
export const vehicleChoices: Component = {
  getVehicleDataForDialogs(call) {
    const contract = contractOf(call)
    const vehicle = initialData(contract, call.language).vehicleDependentData
    return {
      country: vehicle.dataCountryIso,
      vehicleTypeKey: vehicle.vehicleType,
      manufacturerKey: vehicle.manufacturer,
      mainTypeKey: vehicle.mainType,
      subTypeKey: vehicle.subType,
      constructionTime: contract.constructionTime,
      rimActual: call.parameters.get('getRimActual') === 'true' ? rimOf(contract) : null,
    }
  },

  /** Only says what the choice changes: the page sends that with its next save. */
  updateRimSelection(call) {
    const [fitted, rim] = [rimOf(writableContractOf(call)), Number(call.parameters.get('rim'))]
    if (!rimsIn(call.language).some(({ id }) => id === rim)) throw refusal('unknownItem', call.language)
    return rim === fitted ? { toAdd: [], toRemove: [] } : { toAdd: [rim], toRemove: [fitted] }
  },

  updateConstructionTime(call) {
    const time = Number(call.parameters.get('constructionTime'))
    if (!Number.isInteger(time) || time <= 0 || time > latestConstructionTime())
      throw refusal('unreadable', call.language)
    const { id, result } = changeOpenContract(call, (contract) => (contract.constructionTime = time))
    // Deductions go by the vehicle's age.
    if (result) recalculateContract(call.store, id)
    return {}
  },
}
