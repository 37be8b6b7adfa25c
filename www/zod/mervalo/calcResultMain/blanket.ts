import { calculationResultData } from '../../calcResult/model/calculationResultData.ts'
import type { BlanketValues } from '../../calcResult/model/records.ts'
import { submitBlanketValues, typedBlanketValues } from '../../calcResult/util/calcResultHelper/blanket.ts'
import { dialogHelper } from '../../calcResult/util/dialogHelper.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { ask } from './requests.ts'
import { state } from './state.ts'

/** Every new result builds the fields anew, from the record. */
export function keepTypedBlanket({ target }: Event): void {
  if (!(target as Element).closest('.calcResultBlanket')) return
  state.typedBlanket = typedBlanketValues('calcResult')
  Object.assign(calculationResultData.blanketCalculation!, state.typedBlanket)
}

async function save(values: BlanketValues): Promise<boolean> {
  const { typedBlanket } = state
  if ((await ask('saveBlanketCalculation', () => ({ data: JSON.stringify(values) }))) === null) return false
  if (state.typedBlanket === typedBlanket) state.typedBlanket = null
  // Whether there is a blanket calculation to print may have changed.
  state.data.printData = null
  zavInstance.showInfo('common.lbl.statusBarHeaderPostSave', false, 3000)
  return true
}

/** The paper is to show the amounts that the page shows. False when they can't be saved, of which the user has been told. */
export async function saveTypedBlanket(typed: BlanketValues): Promise<boolean> {
  const isDrawn = state.area.querySelector('.calcResultBlanket') !== null
  const [values, errors] = isDrawn ? submitBlanketValues('calcResult') : [typed, []]
  if (errors.length === 0) return save(values)
  dialogHelper.showValidationErrors(errors)
  return false
}

export function saveBlanketCalculation(values: BlanketValues, errors: string[]): void {
  if (errors.length > 0) dialogHelper.showValidationErrors(errors)
  else save(values).catch(reportFailure)
}
