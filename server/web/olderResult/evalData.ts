/** The facts by which the vehicle is valued, as the older pages write them. Each may be left empty. */
import dayjs from 'dayjs'
import customParseFormat from 'dayjs/plugin/customParseFormat.js'
import type { EvalStart } from '../../../www/zod/mervalo/editEvalRelevantData/records.ts'
import { containersOf } from '../../results/evaluation.ts'
import { sayIn, textIn } from '../../language.ts'
import { changeOpenContract, contractOf, untouchedIn, type Action, type WebCall } from '../call.ts'
import { Flow } from '../flow.ts'
import { refusal } from '../../refusals.ts'

// The plugin is needed for parsing by given formats in editEvalRelevantData. Without it dayjs
// would not read the typed days by these patterns.
dayjs.extend(customParseFormat)

const dayFormat = 'DD.MM.YYYY'

/**
 * Fills the form with the stored values. A first registration that is not set stays empty, and a
 * stored one is written in the format that editEvalRelevantData reads back.
 */
export function startEditEvalRelevantData(call: WebCall): EvalStart {
  const contract = contractOf(call)
  const { firstRegistration, mileage } = contract.vehicleDetails
  return {
    mileage,
    containers: containersOf(contract).map((container) => ({
      key: container.key,
      value: textIn(call.language, container),
    })),
    cafhCont: contract.evalContainer,
    can2VehicleSelection: new Flow(call).offered('flow').some(({ name }) => name === 'modelPage'),
    dateMask1: 'dd.MM.yyyy',
    dateMask2: sayIn(call.language)(dayFormat, 'TT.MM.JJJJ'),
    initialRegistrationDate: firstRegistration && dayjs(firstRegistration).format(dayFormat),
  }
}

export const editEvalRelevantData: Action = (call) => {
  const { parameters, language } = call
  // An empty field becomes undefined and so clears its value, while a mileage of '0' is kept as
  // text and stored as 0.
  const [date, mileage, key] = ['dpRegDate', 'txtMileage', 'container'].map((name) => parameters.get(name) || undefined)
  // Strict parsing refuses days that do not exist, such as 31.02.2020, while the further formats
  // admit single digits, as in 1.2.2020.
  const day = date === undefined ? undefined : dayjs(date, [dayFormat, 'D.M.YYYY', 'D.MM.YYYY', 'DD.M.YYYY'], true)
  // An absent day passes, as only false is refused. The mileage may have at most seven digits.
  if (day?.isValid() === false || !/^\d{0,7}$/.test(mileage ?? '')) throw refusal('unreadable', language)
  const untouched = untouchedIn(call)
  // The container is checked before the first assignment, so a refusal leaves all three values as
  // they were.
  changeOpenContract(call, (contract) => {
    if (key && !containersOf(contract).some((container) => container.key === key))
      throw refusal('unknownItem', language)
    // Fields in untouched keep what is stored, and the others are written even when empty. The day
    // is stored as YYYY-MM-DD, unlike the form's format.
    if (!untouched.has('dpRegDate')) contract.vehicleDetails.firstRegistration = day?.format('YYYY-MM-DD')
    if (!untouched.has('txtMileage'))
      contract.vehicleDetails.mileage = mileage === undefined ? undefined : Number(mileage)
    if (!untouched.has('container')) contract.evalContainer = key
  })
  return {}
}
