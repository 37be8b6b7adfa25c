/** Reading, editing, running and deleting the valuation of a case. */
import { sayIn } from '../../language.ts'
import { isDeepStrictEqual } from 'node:util'
import { fail, languageOf, ok, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { numberIn } from '../../results/amounts.ts'
import { noteEntry, noteValued } from '../../results/changedSince.ts'
import { forgetEntry } from '../../results/entries.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { forgetOtherSides, grossIn, type Fields } from '../../valuation/amounts.ts'
import { takeBackCaseResults, writeCaseResults } from '../../valuation/caseResults.ts'
import { forgetDecisions } from '../../valuation/decisions.ts'
import {
  changesInValue,
  corrections,
  dayOfValuation,
  enteredAmounts,
  entriesOf,
  followDetails,
  isBackdated,
  keepShownSides,
  noteDate,
  noteRemarks,
  priceRate,
} from '../../valuation/entries.ts'
import { noteBasis, noteQuestion } from '../../valuation/margin.ts'
import { isHeld, ownEntries } from '../../valuation/ownEntries.ts'
import { noteSource } from '../../valuation/repairCosts.ts'
import { requirementsOf } from '../../valuation/requirements.ts'
import { tradeMarginOf, valuate } from '../../valuation/valuate.ts'
import { offersFor, valuationView, vehicleMembers } from '../../valuation/view.ts'
import { caseOf } from '../cases/access.ts'
import { applyEdits, stampSections, type Edit } from '../cases/edits.ts'
import { lacking } from '../results/access.ts'
import { followVehicleEdits } from '../vehicle/followEdits.ts'
import { changeValuation } from './access.ts'
import { removeDocuments } from './documents.ts'

/**
 * Patches, runs and resets all answer with this view, so a client sees the stored valuation only
 * in the form that `valuationView` gives it.
 */
const viewOf = ({ world }: Call, record: CaseRecord) => valuationView(world.store, record)

/**
 * The spread of `fail` comes first, so the members after it win where the names are the same. The
 * answer is returned and not thrown, and carries in `additional_data` what the client needs to
 * react: the list of missing fields, or the key to send back.
 */
const failed = (code: string, additional_data: unknown, message: string) => ({
  ...fail(code),
  resultCode: 'ValuationFailed',
  responseStatus: 200,
  additional_data,
  message,
})

/**
 * The answer by which a run is turned down, if it is. A back-dated one needs the `key` of this answer in its query, unless the vehicle was
 * valued for that day before.
 */
export function refusalOfRun(call: Call, record: CaseRecord) {
  const { dossier_id } = record.valuation
  // A case without a `dossier_id` skips this test. The id is turned into text for the lookup. This
  // refusal is thrown, so callers get a return value only from the two tests below.
  if (dossier_id && !call.world.store.collection('contract').get(String(dossier_id)))
    throw new Refusal(409, { resultCode: 'ContractNotAvailable' })
  const issues = requirementsOf(record, 'VALUATION')
  // Missing fields are told before the day is looked at, so sending the key does not get an
  // incomplete case past this point.
  if (issues.length > 0) return failed('valuation.mandatory-field-missing', issues, 'valuation.mandatory-field-missing')
  const day = dayOfValuation(record)
  // The day is part of the key. A key that was confirmed for one day therefore does not match once
  // the date of the valuation has been changed.
  const key = `as-of-${day}`
  // Any one of three things lets the run pass: the day is not back-dated, the query repeats the
  // key, or `valued_day` shows that the last run was for this same day.
  if (!isBackdated(record) || call.query.key === key || record.valuation.valued_day === day) return undefined
  const message = sayIn(languageOf(call))('The valuation is back-dated.', 'Die Bewertung ist rückdatiert.')
  return failed('valuation.back-dated', { key }, message)
}

/** Values a case that `refusalOfRun` lets pass. The caller stores it. */
export function runValuation(call: Call, record: CaseRecord): void {
  const results = valuate(record)
  // The results are written to the case before `noteValued` sees it, while the members assigned
  // below, such as `valuated` and `valued_day`, are not yet renewed at that moment. Keep this
  // order when adding a step.
  writeCaseResults(record, results)
  noteValued(call.world.store, record)
  const valuated = new Date().toISOString()
  // `valued_day` is what `refusalOfRun` compares later, so another run for the same back-dated day
  // needs no key. `tax_type_doc` is overwritten with the tax type that the results were worked out
  // with.
  Object.assign(record.valuation, {
    results,
    tax_type_doc: results.tax_type,
    valuated,
    valued_day: dayOfValuation(record),
  })
  delete record.valuation.estimate
  removeDocuments(call, record)
}

function run(call: Call) {
  // The refusal is settled before `changeValuation` is entered, so a run that is turned down does
  // not reach the code that changes the case.
  const refusal = refusalOfRun(call, caseOf(call))
  if (refusal) return refusal
  return ok({
    ...success(),
    content: viewOf(
      call,
      changeValuation(call, (record) => runValuation(call, record)),
    ),
  })
}

/** The names of the edited members, by section. */
function editedMembers(call: Call, record: CaseRecord, edits: Edit[]): Record<'valuation' | 'vehicle', string[]> {
  // These members come from the server, and an edit of one is refused. The names of the offers are
  // worked out for this very case, so the list can differ from case to case.
  const serversOwn = ['results', 'valuated', 'documents', ...Object.keys(offersFor(call.world.store, record))]
  const edited = { valuation: [] as string[], vehicle: [] as string[] }
  for (const { path } of edits) {
    // Both `/valuation/date` and `valuation.date` give the section `valuation` and the name
    // `date`. Empty parts are dropped, and anything deeper than the second level does not count
    // here.
    const [section, name = ''] = path.split(/[/.]/).filter(Boolean)
    // A path that names only the section has an empty name and is refused, so `valuation` cannot
    // be replaced as a whole. One bad path refuses the whole patch, since `patch` calls this
    // before it changes anything.
    if (section === 'valuation' && name && !serversOwn.includes(name)) edited.valuation.push(name)
    else if (section === 'vehicle' && vehicleMembers.includes(name)) edited.vehicle.push(name)
    else throw new Refusal(400, { resultCode: 'FieldNotEditable', message: `The field ${path} cannot be edited.` })
  }
  return edited
}

/** What an assessor has confirmed is this amount, and no other. */
const ownPriceOf = (record: CaseRecord): number | undefined =>
  grossIn(record.valuation, 'sales_price_other', priceRate(record))

function noteOwnEntries({ world }: Call, record: CaseRecord, edited: string[]): void {
  // An entry counts as edited under its own name, under its `_gross` side, or, for a name with
  // `_in_value`, through the `_in_details` member that it is paired with.
  const isEdited = (entry: string): boolean =>
    [entry, `${entry}_gross`, entry.replace('_in_value', '_in_details')].some((name) => edited.includes(name))
  // An edit can also empty an entry. One that still holds something is noted, and one that does
  // not is forgotten, so no note outlives its entry.
  for (const entry of ownEntries.filter(isEdited))
    if (isHeld(record, entry)) noteEntry(world.store, record, entry)
    else forgetEntry(record, entry)
}

function applyToCase(call: Call, record: CaseRecord, edits: Edit[], edited: ReturnType<typeof editedMembers>): void {
  // Edits of the valuation are written straight into the record. Those of the vehicle land in an
  // empty object first, because `vehicle_data` must stay untouched until its former state has been
  // copied further down.
  const sections = { valuation: record.valuation, vehicle: {} as Fields }
  const { product } = entriesOf(record)
  // Product, valuation and price are read before the edits, as the steps below compare with them.
  // The copy is shallow: nested objects are shared with the record, so only members that are
  // replaced as a whole differ from `old`.
  const [old, ownPrice] = [{ ...record.valuation }, ownPriceOf(record)]
  applyEdits(sections, edits)
  if (entriesOf(record).product !== product) removeDocuments(call, record)
  forgetOtherSides(record.valuation, enteredAmounts, edited.valuation)
  if (edited.valuation.includes('date')) noteDate(record)
  if (edited.valuation.includes('tax_type_doc')) delete record.valuation.taxation_is_usual
  if (['repair_costs', 'repair_costs_gross'].some((name) => edited.valuation.includes(name))) noteSource(record)
  keepShownSides(record, edited.valuation)
  followDetails(record, edited.valuation)
  noteRemarks(record, old)
  if (edited.valuation.includes('margin_percentage')) noteBasis(call.world.store, record, old)
  // A confirmation is bound to the amount it was given for. If this patch moves that amount
  // without sending a confirmation of its own, the old one goes.
  if (!edited.valuation.includes('sales_price_assessor_confirmation') && ownPriceOf(record) !== ownPrice)
    delete record.valuation.sales_price_assessor_confirmation
  noteOwnEntries(call, record, edited.valuation)
  if (edited.vehicle.length === 0) return
  const before = structuredClone(record.vehicle_data)
  // The view names the members without the prefix that the record uses: an edited `vin` would be
  // written to `vehicle_vin`.
  for (const name of edited.vehicle) record.vehicle_data[`vehicle_${name}`] = sections.vehicle[name]
  // `followVehicleEdits` recognises edited members by exactly this form of path. The part of the
  // case that it returns is not needed here, as `patch` compares two views instead.
  const paths = edited.vehicle.map((name) => `vehicle_data/vehicle_${name}`)
  followVehicleEdits(call, record, before, paths)
  stampSections(call, record, { vehicle_data: {} })
}

/** The members that the server works out from the edited ones. */
function followersOf(edited: string[]): string[] {
  // An edit of either side of an amount names that amount, and an edit of a change's `_in_details`
  // names its `_in_value`. The originals of the corrections are on the list whatever was edited.
  const amounts = [
    ...enteredAmounts.filter((name) => edited.includes(name) || edited.includes(`${name}_gross`)),
    ...changesInValue.flatMap((change) => (edited.includes(`${change}_in_details`) ? `${change}_in_value` : [])),
    ...corrections.map((name) => `original_${name}`),
  ]
  return ['outdated', 'doubts', 'document_types', ...amounts.flatMap((name) => [name, `${name}_gross`])]
}

/**
 * What was edited and what has followed from it; null for what is gone without having been edited. Followers are told also when they
 * have not changed: an edit that is sent again after a lost answer changes nothing.
 */
function changesIn(before: Fields, after: Fields, edited: string[], followers: string[] = []): Fields {
  const names = [...Object.keys({ ...before, ...after }), ...followers]
  // An edited member is told only if it still exists, since the client knows that it removed it. A
  // follower is told in any case, and any other member only when its value differs.
  const isTold = (name: string) =>
    edited.includes(name) ? name in after : followers.includes(name) || !isDeepStrictEqual(before[name], after[name])
  // With `{ a: 1, b: 2 }` before, `{ a: 1 }` after and nothing edited, the answer is `{ b: null
  // }`. Had `b` been edited, it would be empty. A name listed twice does no harm, as it gives the
  // same pair again.
  return Object.fromEntries(names.filter(isTold).map((name) => [name, after[name] ?? null]))
}

function patch(call: Call) {
  const edits = call.body as Edit[]
  const edited = editedMembers(call, caseOf(call), edits)
  // This view has to be made before the change, because the answer consists of the differences
  // between the two.
  const before = viewOf(call, caseOf(call))
  const after = viewOf(
    call,
    changeValuation(call, (record) => applyToCase(call, record, edits, edited)),
  )
  const valuation = changesIn(before.valuation, after.valuation, edited.valuation, followersOf(edited.valuation))
  return ok({ content: { valuation, vehicle: changesIn(before.vehicle, after.vehicle, edited.vehicle) } })
}

/** What was entered about the vehicle belongs to the case, and stays; so do the findings of the condition report. */
function reset(call: Call, record: CaseRecord): void {
  takeBackCaseResults(record)
  forgetDecisions(record)
  for (const entry of ownEntries) forgetEntry(record, entry)
  removeDocuments(call, record)
  const { condition_beside, dealer_proc_price_considered, taxation_is_usual } = record.valuation
  // Only these three members survive. `valued_day` goes with the rest, so a back-dated run after a
  // reset needs its key again.
  record.valuation = { condition_beside, dealer_proc_price_considered, taxation_is_usual }
}

function calculateMargin(call: Call) {
  const record = caseOf(call)
  const given = { margin: numberIn(call.query.margin), percentage: numberIn(call.query.margin_percentage) }
  // One of the two numbers is enough, and a margin of 0 counts as given because `??` passes over
  // null and undefined only.
  if (call.parameters.action !== 'margin_calculation' || (given.margin ?? given.percentage) === undefined)
    throw new Refusal(400, { message: 'No such calculation' })
  // The margin asks for the requirements of an `ESTIMATE`, so it does not depend on an earlier run
  // of the valuation.
  if (requirementsOf(record, 'ESTIMATE').length > 0)
    throw lacking(
      call,
      'The margin follows from the value. Complete the data of the valuation first.',
      'Die Spanne ergibt sich aus dem Wert. Vervollständigen Sie zuerst die Angaben der Bewertung.',
    )
  noteQuestion(call.world.store, record, given)
  return ok(success(tradeMarginOf(record, given)))
}

function getRequirements(call: Call) {
  const { target } = call.query
  // `ESTIMATE` is a target that the server uses itself; a query for it is refused like any unknown
  // one.
  if (target !== 'VALUATION' && target !== 'TECHNICAL_VALUATION') throw new Refusal(400, { message: 'No such target' })
  return { ...success(), additional_data: requirementsOf(caseOf(call), target) }
}

export const valuationHandlers: Handlers = {
  caseValuation: {
    // Only the exact text `true` starts a run, which changes the case although the request is a
    // GET. Any other value just reads.
    GET: (call) => (call.query.valuate === 'true' ? run(call) : ok({ content: viewOf(call, caseOf(call)) })),
    PATCH: patch,
    DELETE: (call) =>
      ok({
        content: viewOf(
          call,
          changeValuation(call, (record) => reset(call, record)),
        ),
      }),
  },
  caseValuationAction: { GET: calculateMargin },
  caseValuationValidationResource: { GET: getRequirements },
}
