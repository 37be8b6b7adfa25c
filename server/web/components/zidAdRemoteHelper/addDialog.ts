/** What the dialog for adding positions asks. */
import type { TireData } from '../../../../www/zod/zaziduvarureriv/model/addDialogData.ts'
import type { Contract } from '../../../contracts/contract.ts'
import { initialData } from '../../../offlineService/contractData.ts'
import { brandsOf, tyreMakers, tyreSizes } from '../../../sampleCar/tyres.ts'
import { contractOf, type Component } from '../../call.ts'

/**
 * The size is converted to a number because the axles hold it in another form than the list. An
 * axle without a size gives NaN and matches nothing. As the list of sizes is what gets filtered, a
 * size on two axles appears once.
 */
export function tireDataOf({ tires: axles }: Contract): TireData {
  const fitted = tyreSizes.filter(({ lnr }) => Object.values(axles).some((axle) => Number(axle?.mreiLnr) === lnr))
  return {
    tires: tyreSizes,
    selectedTires: Object.fromEntries(fitted.map((tire) => [tire.lnr, tire])),
    tireBrandData: Object.fromEntries(fitted.map(({ lnr }) => [lnr, brandsOf(lnr)])),
    manufacturers: tyreMakers,
  }
}

export const addDialogActions: Component = {
  getAddDialogData(call) {
    const contract = contractOf(call)
    const tireData: TireData = { ...tireDataOf(contract), axles: contract.tires }
    // The tyre data is spread last and replaces that of the start data. All of it is put together
    // first and then cut down to the names asked for, so unknown names are ignored and no names
    // give an empty answer.
    const all = { ...initialData(contract, call.language).addDialogData, tireData }
    const wanted = call.parameters.getAll('requiredData[]')
    return Object.fromEntries(Object.entries(all).filter(([name]) => wanted.includes(name)))
  },

  getTireBrandData: ({ parameters }) => brandsOf(parameters.get('lnr')),
}
