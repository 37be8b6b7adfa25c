/** The facts by which a vehicle is valued, as the content of a dialog. The dialog and the request are the caller's. */
import './evalDataForm.css'
import type { inputFieldsOf } from '../inputFields.ts'
import { createElement, markup } from '../markup.ts'
import { reportFailure } from '../reportFailure.ts'
import { colon, message } from '../zavInstance.ts'
import { dateField } from './dateField.ts'
import { fromShortNotation } from './dateFormat.ts'

export interface EvalData {
  /** Milliseconds, at the local midnight of the day. */
  firstPermission: number
  mileage: number
  container: string
}

type Container = [value: string, label: string]

type Fields = ReturnType<typeof inputFieldsOf>

/** The page's own input helper, so that the form looks and reads numbers like its other forms. */
type EvalDataInputs = Pick<Fields['inputs'], 'createTextInput' | 'createIntegerInput'> &
  Pick<Fields['rows'], 'startInputRow' | 'endInputRow'> &
  Pick<Fields['dropdowns'], 'createDropdown'> &
  Pick<Fields['getters'], 'getIntegerInput'>

export interface EvalDataFormOptions {
  inputs: EvalDataInputs
  readOnly: boolean
  evalRegDate: number | null
  evalMileage: number | null
  evalContainer: string | null
  evalContainers: readonly Container[]
  /** Such as "dd.mm.yy". */
  dateFormat: string
  /** Stands in for a registration date that is not known. */
  proposedDate?: Date | null
  /** Says that the mileage is no whole number. */
  invalidMileageText: string
}

export interface EvalDataForm {
  content: HTMLElement
  /** To be called once the content is in the page. */
  start(): void
  /** The values, or one line for each thing that is wrong with them. */
  read(): { data: EvalData } | { errors: string[] }
}

const labels = {
  date: 'vehicleRepair.lbl.registrationDate',
  mileage: 'vehicleRepair.lbl.mileageTachometer',
  container: 'vehicleSelection.lbl.additionalElement',
}

/** They would spoil the vehicle's age and value without a word. */
const impossibleIn = ({ firstPermission, mileage }: EvalData): string[] =>
  [
    firstPermission > Date.now() && message('vehicleRepair.message.registrationDate.invalid'),
    mileage < 0 && `${message(labels.mileage)}${colon()} ${message('zozavarudu.lbl.msgErrorNumberValidatorNegative')}`,
  ].filter((text) => text !== false)

export function evalDataForm(options: EvalDataFormOptions): EvalDataForm {
  const { inputs, readOnly, evalRegDate } = options
  const marks = { mandatory: true, disabled: readOnly }
  const content = createElement(markup`<div class="evalDataDialog">
    ${inputs.createTextInput('evalFirstPermission', labels.date, marks)}
    ${inputs.createIntegerInput('evalMileage', labels.mileage, { ...marks, value: options.evalMileage })}
    ${inputs.startInputRow('evalContainer', labels.container, marks)}
    ${inputs.createDropdown('evalContainer', { ...marks, value: options.evalContainer, entries: [...options.evalContainers] })}
    ${inputs.endInputRow()}
  </div>`)
  const date = dateField(content.querySelector('#evalFirstPermission')!, {
    format: fromShortNotation(options.dateFormat),
  })
  date.setDate(evalRegDate === null ? (options.proposedDate ?? null) : new Date(evalRegDate))

  return {
    content,
    start() {
      if (evalRegDate === null) date.open().catch(reportFailure)
    },
    read() {
      const day = date.getDate()
      const mileage = inputs.getIntegerInput('evalMileage')
      const container = content.querySelector('select')!.value
      const missing = message('zozavarudu.lbl.msgErrorMandatoryFieldMissing')
      const problems = [
        [labels.date, !day && missing],
        [labels.mileage, mileage === null ? missing : Number.isNaN(mileage) && options.invalidMileageText],
        [labels.container, !container && missing],
      ] as const
      const errors = problems.flatMap(([label, problem]) => (problem ? `${message(label)}${colon()} ${problem}` : []))
      if (errors.length > 0) return { errors }
      const data = { firstPermission: day!.getTime(), mileage: mileage!, container }
      const impossible = impossibleIn(data)
      return impossible.length > 0 ? { errors: impossible } : { data }
    },
  }
}
