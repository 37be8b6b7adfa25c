/** Prepares, checks and saves the form for the valuation data, in whichever dialog it stands. */
import { dialogOf } from '../../global/dialog.ts'
import { postAction } from '../../global/postAction.ts'
import { addValidationMethod } from '../../global/validation.ts'
import { dateField, dateFieldOf } from '../../global/widgets/dateField.ts'
import { message } from '../../global/zavInstance.ts'
import './form.css'
import type { EvalStart } from './records.ts'

interface EvalFormState {
  prepareMask(): void
  /** The dialog stays until the server has the data. Rejects after telling the user of a failure. */
  handleOk(closes?: boolean): Promise<void>
}

export interface EvalFormHost {
  editEvalRelevantData?: EvalFormState
  recalculateForce(options: { showEvalResultAsInfo: true }, withDisplay: true): unknown
}

const noContainer = '-'
const mileageFormat = { min: 0, max: 1_000_000, decimalPlaces: 0, withGrouping: true }

const validationRules = {
  dpRegDate: { pastDate: true },
  txtMileage: { validateNumber: mileageFormat },
}

const validationMsgs = () => ({
  dpRegDate: message('vehicleRepair.message.registrationDate.invalid'),
  txtMileage: message('vehicleRepair.lbl.mileageTachometerVm'),
})

addValidationMethod('pastDate', (text, field) => {
  const date = dateFieldOf(field)!.getDate()
  return text.trim() === '' || (date !== null && date <= new Date())
})

/** There is nothing to choose among less than two. */
function prepareContainers(form: HTMLFormElement, chosen: string | undefined): void {
  const select = form.querySelector<HTMLSelectElement>('#container')!
  const options = [...select.options].slice(1)
  select.closest('tr')!.hidden = options.length < 2
  form.querySelector<HTMLElement>('#trNotEvaluable')!.hidden = options.length > 0
  const preselected = options.length === 1 ? options[0] : options.find(({ value }) => value === chosen)
  if (preselected) preselected.selected = true
}

type Fields = Record<string, string | number | null | undefined>

function fieldsOf(form: HTMLFormElement): Fields {
  const valueOf = (id: string): string => form.querySelector<HTMLInputElement>(`#${id}`)!.value.trim()
  const [mileage, container] = [valueOf('txtMileage'), valueOf('container')]
  return {
    dpRegDate: valueOf('dpRegDate'),
    txtMileage: mileage && zavInstance.parseNumber(mileage, null, mileageFormat),
    ...(container !== noContainer && { container }),
  }
}

/** Without a start record the form keeps the values that it was drawn with. */
export function onOpenEditEvalRelevantData(host: EvalFormHost, start: EvalStart = {}): void {
  const form = document.querySelector<HTMLFormElement>('#frmEditEvalRelevantData')!
  let seen: Fields = {}
  host.editEvalRelevantData = {
    prepareMask() {
      prepareContainers(form, start.cafhCont)
      const date = form.querySelector<HTMLInputElement>('#dpRegDate')!
      dateField(date, { format: start.dateMask1, hint: start.dateMask2, maxDate: new Date() })
      if (start.initialRegistrationDate) date.value = start.initialRegistrationDate
      // The only container is chosen by the form, not yet by the record.
      seen = { ...fieldsOf(form), container: start.cafhCont }
      zavInstance.setValidateOptions(form, validationRules, validationMsgs())
    },

    async handleOk(closes = true) {
      if (!(await zavInstance.isFormValid(form))) return
      const request = { componentName: 'vehicleRepair.calculationResultRemoteHelper', action: 'editEvalRelevantData' }
      const fields = fieldsOf(form)
      // Somebody else may have changed them since.
      const untouched = Object.keys(seen).filter((name) => fields[name] === seen[name])
      await postAction({ ...request, mode: 'save', ...fields, untouched: JSON.stringify(untouched) })
      if (closes) dialogOf(form)?.close()
      await host.recalculateForce({ showEvalResultAsInfo: true }, true)
    },
  }
  host.editEvalRelevantData.prepareMask()
}
