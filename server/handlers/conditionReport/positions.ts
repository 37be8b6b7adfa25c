/** The findings of a check position, and the calculation of its repair. */
import { amounts } from '../../../www/app/conditionReport/findingsFormula.ts'
import type { Amount } from '../../../www/app/conditionReport/types.ts'
import type { Translations } from '../../../www/app/entities/translatableEntity.ts'
import type { PatchOperation } from '../../../www/app/shell/types.ts'
import { cents } from '../../calculation/money.ts'
import { aboveAverageOf, defaultLocaleOf, type Position, type Report } from '../../conditionReport/report.ts'
import {
  followDocuments,
  noteAmounts,
  noteOwnAmount,
  ratesOfNextDefect,
  repairRatesOf,
  typedCostOf,
} from '../../conditionReport/repair.ts'
import { languageIn } from '../../conditionReport/schemes.ts'
import { followEdit } from '../../conditionReport/textAge.ts'
import { positionView } from '../../conditionReport/view.ts'
import { joined } from '../../joined.ts'
import { languageOf, success, type Call, type Handlers } from '../../handler.ts'
import {
  addContract,
  changeContract,
  findContract,
  recalculateContract,
  type Contract,
} from '../../offlineService/contracts.ts'
import { contractData } from '../../contracts/fromCase.ts'
import { takeVehicleWhenEmpty } from '../../offlineService/followVehicle.ts'
import { selectedCalculation } from '../../contracts/toCase.ts'
import { writePdf } from '../../pdf/document.ts'
import { documentOf, printProducts } from '../../print/products.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { contractOf as contractOfCalculation } from '../../offlineService/contractOfCalculation.ts'
import { changeReport, deleteDocuments, invalid, positionIn, storeDocument } from './access.ts'

/** A translated text comes whole; a plain one is meant for the main language. */
function textsIn(report: Report, old: Translations, value: unknown): Translations {
  // With `t9n` the sent texts replace all the old ones; otherwise one language changes. From A 'x'
  // and B 'y' with A as the main language, the plain value 'z' makes A 'z' and B 'y', while a
  // `t9n` of just A 'z' makes B empty. The result has exactly the report's languages: others are
  // dropped, missing ones become empty strings.
  const { t9n } = (value ?? {}) as { t9n?: Record<string, unknown> }
  const sent = t9n ?? { ...old, [defaultLocaleOf(report)]: value }
  return Object.fromEntries(report.locales.map(({ key }) => [key, String(sent[key] ?? '')]))
}

const states = ['GREEN', 'YELLOW', 'RED', 'NONE'] as const
/** The user has found that the texts say the same. */
const isEmptyList = (value: unknown): boolean => Array.isArray(value) && value.length === 0
/**
 * Zero is an amount, which differs from null, the sign for none. Negative numbers and numbers sent
 * as text are refused.
 */
const isAmount = (value: unknown): value is number => typeof value === 'number' && value >= 0

/**
 * Each branch tests path and value together, so a known path with an unfit value falls through to
 * the refusal at the end. Null or an empty string clears an amount. The contract number can be
 * taken off here but not set, since `contractOf` gives it. `still_right` is merely checked here;
 * `patch` carries it out later.
 */
function apply(report: Report, position: Position, { path, value = null }: PatchOperation): void {
  const [amount, state] = [amounts.find((name) => name === path), states.find((name) => name === value)]
  if (amount && (value === null || value === '' || isAmount(value)))
    position[amount] = isAmount(value) ? cents(value) : null
  else if (path === 'title' || path === 'comment') {
    const texts = textsIn(report, position[path], value)
    // Has to come before the new texts are assigned, because `followEdit` is given the old and the
    // new ones.
    position.textAges = { ...position.textAges, [path]: followEdit(position.textAges?.[path], position[path], texts) }
    position[path] = texts
  } else if (path === 'outdated_texts' && isEmptyList(value)) position.textAges = {}
  else if (path === 'state' && state) position.state = state
  else if (path === 'edited') position.edited = value === true
  else if (path === 'zav_contract_number' && value === null) position.zav_contract_number = null
  else if (path === 'still_right' && amounts.some((name) => name === value)) return
  else throw invalid(path)
}

/** A position with an amount is a defect; when its repair cost goes, or its last amount, it is unchecked again. */
function followAmounts(before: Position, position: Position): void {
  // Removing a cost of 500 gives NONE, even if a loss remains. Adding a loss to a position without
  // a cost gives RED. When there was no cost and an existing loss stays, neither branch applies
  // and the state chosen by the user is kept.
  const { repair_cost_total: cost, value_red_there_of_above_average: loss } = position
  const hadLoss = before.value_red_there_of_above_average !== null
  // While there is a cost, this holds after any edit and so overrules another state sent in the
  // same request.
  if (cost !== null || (loss !== null && !hadLoss)) position.state = 'RED'
  else if (before.repair_cost_total !== null || (loss === null && hadLoss)) position.state = 'NONE'
}

const patch = (call: Call) =>
  changeReport(call, (report, record) => {
    const position = positionIn(call, report)
    // A shallow copy is enough, because `apply` replaces the fields of the position and does not
    // alter the objects in them.
    const [before, operations] = [{ ...position }, call.body as PatchOperation[]]
    for (const operation of operations) apply(report, position, operation)
    // Lists the amounts named in the request, whether or not their value has changed.
    const sent = amounts.filter((amount) => operations.some(({ path }) => path === amount))
    const defect = { store: call.world.store, record, report, position }
    noteAmounts(defect, before, sent)
    followAmounts(before, position)
    // The cast holds because `apply` has already refused any value here that is not the name of an
    // amount.
    for (const { path, value } of operations) if (path === 'still_right') noteOwnAmount(defect, value as Amount)
    const isCostSent = sent.includes('repair_cost_total')
    if (isCostSent) followDocuments(call.world.store, position)
    // Goes out with the answer and is not written to the position. Without a sent cost this is
    // `false`, and spreading that adds nothing.
    const proposal = isCostSent && {
      value_red_there_of_above_average_temp: aboveAverageOf(position, report.settings.relative_vehicle_value),
    }
    return success({ ...positionView(call.world.store, record, report, position, languageOf(call)), ...proposal })
  })

/**
 * Finds the contract for this position's repair or adds one, then brings its rates up to date. It
 * changes the position, so it has to run inside `changeReport`.
 */
function contractOf(call: Call, record: CaseRecord, report: Report, position: Position): Contract {
  const { store } = call.world
  const calculation = selectedCalculation(record)
  // It keeps the rates of all defects, also while nobody has worked on it.
  if (calculation && !calculation.zav_contract_number) contractOfCalculation(store, record, calculation)
  const name = joined([record.admin_data.case_no, position.title[defaultLocaleOf(report)]], ' · ')
  // A position without a number gets a new contract with the case's data; one with a number keeps
  // its contract, which may still take over the vehicle.
  const contract = position.zav_contract_number
    ? takeVehicleWhenEmpty(store, record, findContract(store, position.zav_contract_number))
    : addContract(store, { ...contractData(record), ...ratesOfNextDefect(store, record, report), name })
  // Keeping the number is what leads the next call to the same contract instead of adding another.
  position.zav_contract_number = Number(contract.id)
  // Applied to found contracts as well as new ones, so that a change of the case's rates reaches
  // an older contract the next time it is opened.
  const takeRates = (stored: Contract) => Object.assign(stored, repairRatesOf(store, record, report, stored))
  return changeContract(store, contract.id, takeRates, { hasRatesOfCase: true })
}

/**
 * Even calls that just read come through here, since a contract may have to be added and its
 * number stored. They therefore need the lock like any edit.
 */
const withContract = (call: Call) =>
  changeReport(call, (report, record) => ({
    contract: contractOf(call, record, report, positionIn(call, report)),
    locale_key: defaultLocaleOf(report),
  }))

/** The total is only told; the app stores it as the position's repair cost. Without any marked damage there is none. */
async function getCalculation(call: Call) {
  const { store } = call.world
  const { contract: stored, locale_key } = withContract(call)
  const contract = recalculateContract(store, stored.id)
  // No marked position and a net of 0 give null; one marked position with a net of 0 gives 0; no
  // position but a net of 120 gives 120. Null and 0 thus stay apart for the app.
  const repair_cost_total = contract.positions.length > 0 || contract.result.net > 0 ? contract.result.net : null
  const { net, claim } = contract.result
  if (call.query.report !== 'true')
    return changeReport(call, (report) => {
      const position = positionIn(call, report)
      // Brings the position's documents in line before they are sent, as nothing new is printed on
      // this path.
      followDocuments(store, position)
      return success({ repair_cost_total, documents: position.documents })
    })

  // Printing lies between two changes of the report, because a change cannot wait for it. The
  // contract used is the one just recalculated.
  const job = { store, contract, costs: contract.result, language: languageIn(locale_key) }
  const document = await documentOf([printProducts.CalculationResultCommonReportPP], job)
  const printed = { filename: `${document.sections[0]!.title}.pdf`, locale_key, bytes: await writePdf(document) }
  return changeReport(call, (report, record) => {
    // Looked up again, as the position may have gone during the printing. In that case the call
    // ends with 404 before a file is stored.
    const position = positionIn(call, report)
    // The old files go while the position still lists them; after the assignment their ids would
    // be lost.
    deleteDocuments(call, position.documents)
    position.documents = [storeDocument(call, record.id, printed)]
    // Notes the amounts the new document stands for: net and claim from the printed result, and
    // the cost as the position has it now.
    Object.assign(position, { printedTotal: net, printedClaim: claim.net, printedCost: typedCostOf(position) })
    // No total here: the app takes over all of this answer, without storing it.
    return success({ documents: position.documents })
  })
}

export const checkPositionHandlers: Handlers = {
  caseStateAssessmentItem: { PATCH: patch },
  caseStateAssessmentItemContract: {
    // This GET may add the contract it tells about; asking again gives the same number.
    GET: (call) => success({ zav_contract_number: Number(withContract(call).contract.id) }),
  },
  caseStateAssessmentItemCalculation: { GET: getCalculation },
}
