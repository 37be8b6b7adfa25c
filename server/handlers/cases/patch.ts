/** Changes fields of a case, with all that follows from it. */
import { correspondingPower } from '../../../www/app/vehicle/powerFormula.ts'
import { languageOf, ok, Refusal, unreadable, type Call } from '../../handler.ts'
import { filled, sayIn } from '../../language.ts'
import { doubtsAboutResults } from '../../results/doubts.ts'
import { noteEntry } from '../../results/changedSince.ts'
import { entryOf, isEntered } from '../../results/entries.ts'
import { changesIn, followResults } from '../../results/follow.ts'
import { takeCalculation } from '../../results/takeCalculation.ts'
import { isCaseRecord, type CaseRecord, type VehicleData } from '../../samples/caseRecord.ts'
import { nextNumberOf } from '../newCase.ts'
import { noteRent } from '../results/rental.ts'
import { followVehicleEdits } from '../vehicle/followEdits.ts'
import { caseOf, casesOf, storeCase } from './access.ts'
import { applyEdits, levelsOf, mergeInto, stampSections, type Edit, type Holder } from './edits.ts'
import { checkLock, liftStateLock, renewStateLock } from './locks.ts'

interface Patch {
  call: Call
  record: CaseRecord
  paths: string[]
  vehicleBefore: VehicleData
}

interface Rule {
  /** Before anything is written: refuses the patch, or leaves out this edit and gives what the answer says about it. */
  check?(patch: Patch, edit: Edit): object | undefined
  /** Changes what hangs on the field, and gives that part of the record. They follow each other as in the table. */
  follow?(patch: Patch): Holder
  /** Once the case is stored. */
  afterwards?(call: Call, record: CaseRecord): void
  /** What the answer says besides, also by what is looked up in the stored case. */
  tell?(call: Call, record: CaseRecord): Holder
  /** The path is no field but asks for this, which is done last. */
  command?(call: Call, record: CaseRecord): void
}

const othersOf = (call: Call, { id, client_id }: CaseRecord): CaseRecord[] =>
  casesOf(call)
    .all()
    .filter((other) => other.client_id === client_id && other.id !== id)

function checkNumber({ call, record }: Patch, edit: Edit): object | undefined {
  if (typeof edit.value === 'string') edit.value = edit.value.trim()
  const wanted = String(edit.value)
  // Nobody could tell "hb-7" from "HB-7" on the phone; but 1-11 is not 11-1.
  const isSame = ({ admin_data }: CaseRecord): boolean =>
    String(admin_data.case_no).trim().toLowerCase() === wanted.toLowerCase()
  if (!othersOf(call, record).some(isSame)) return undefined
  const message = sayIn(languageOf(call))(
    'The number {0} belongs to another case. This case keeps its number.',
    'Die Nummer {0} gehört zu einem anderen Fall. Dieser Fall behält seine Nummer.',
  )
  return { resultCode: 'CaseNoDuplicated', message: filled(message, wanted) }
}

/** Calculations are based on the field: with one it can only be changed by force. A vehicle that is identified anew needs it. */
function checkCalculated({ call, record }: Patch): undefined {
  const isCalculated = record.calculations.calculations.length > 0 && record.vehicle_data.vehicle_locked
  if (isCalculated && call.query.forceCalculationDeletion !== 'true')
    throw new Refusal(409, { resultCode: 'CannotModifyCalculationRelevantField' })
}

function followPower({ record }: Patch): Holder {
  const power = correspondingPower(record.vehicle_data)
  Object.assign(record.vehicle_data, power)
  return { vehicle_data: power }
}

function followResult({ call, record }: Patch): Holder {
  const before = caseOf(call)
  noteRent(call, record, before)
  return { result: followResults(call.world.store, record, before) }
}

/** Another amount may be too old for the edited one, or hold again, or be worked out by now. */
const tellDoubts = ({ world }: Call, { id }: CaseRecord): Holder => {
  const record = casesOf({ world }).get(id)!
  const { entered = {}, entered_amounts = {} } = record
  return { doubts: doubtsAboutResults(world.store, record), entered, entered_amounts }
}

/** For amounts by which somebody stands although the figures behind them have changed. One that was worked out is entered by that. */
function confirmEntries(call: Call, record: CaseRecord): void {
  const confirmed = (call.body as Edit[]).flatMap(({ path, value }) =>
    levelsOf(path).join('/') === 'still_right' ? entryOf(String(value)) : [],
  )
  const { store } = call.world
  casesOf(call).update(record.id, (stored) => {
    const workedOut = doubtsAboutResults(store, stored).flatMap(({ kind, amounts }) =>
      kind === 'oldFigure' ? amounts : [],
    )
    for (const entry of confirmed)
      if (isEntered(stored, entry) || workedOut.includes(entry)) noteEntry(store, stored, entry)
  })
}

/** By the path of the field; what follows from it follows from a field below it too. */
const rules: Record<string, Rule> = {
  case_state: { afterwards: (call, { id }) => renewStateLock(call, id) },
  state_locked: { command: liftStateLock },
  'admin_data/case_no': { check: checkNumber },
  vehicle_data: {
    follow: ({ call, record, vehicleBefore, paths }) => followVehicleEdits(call, record, vehicleBefore, paths),
  },
  'vehicle_data/vehicle_marketindex_code': { check: checkCalculated },
  'vehicle_data/vehicle_power': { follow: followPower },
  'vehicle_data/vehicle_power_unit_code': { follow: followPower },
  'calculations/selected': {
    follow: ({ call, record }) => ({ result: { calculation: takeCalculation(call.world.store, record) } }),
    // Also when the case had that kind before, as after a lost answer: the app may not know it yet.
    tell(call, record) {
      const { claim_type, claim_type_id, claim_type_code } = casesOf(call).get(record.id)!.admin_data
      return { ...tellDoubts(call, record), admin_data: { claim_type, claim_type_id, claim_type_code } }
    },
  },
  result: { follow: followResult, tell: tellDoubts },
  still_right: { command: confirmEntries },
  calculation_values_source: {
    follow(patch) {
      const followed = followResult(patch)
      mergeInto(followed, { result: { calculation: patch.record.result.calculation } })
      return followed
    },
    tell: tellDoubts,
  },
}

function giveNextNumber(call: Call, record: CaseRecord): Holder {
  const case_no = nextNumberOf(call.world.store, record.office_id, othersOf(call, record))
  Object.assign(record.admin_data, { case_no })
  return { admin_data: { case_no } }
}

export function patchCase(call: Call) {
  const record = caseOf(call)
  const edits = (call.body as Edit[]).map((edit) => ({ ...edit, path: levelsOf(edit.path).join('/') }))
  const paths = edits.map(({ path }) => path)
  checkLock(call, record, paths)

  const patch: Patch = { call, record, paths, vehicleBefore: structuredClone(record.vehicle_data) }
  const notes: object[] = []
  const written = edits.filter((edit) => {
    const note = rules[edit.path]?.check?.(patch, edit)
    if (note) notes.push(note)
    return !note && !rules[edit.path]?.command
  })
  const { id, client_id } = record
  const changed = applyEdits(record, written)
  // Under another id or company it would replace or enter another company's cases.
  if (!isCaseRecord(record) || record.id !== id || record.client_id !== client_id) throw unreadable(call)

  const touched = Object.entries(rules)
    .filter(([field]) => paths.some((path) => `${path}/`.startsWith(`${field}/`)))
    .map(([, rule]) => rule)
  for (const { follow } of touched) if (follow) mergeInto(changed, follow(patch))
  if (call.query.updateCaseNo === 'true') mergeInto(changed, giveNextNumber(call, record))
  stampSections(call, record, changed)
  const followed = changesIn(storeCase(call, record), record)
  if (Object.keys(followed).length > 0) mergeInto(changed, { result: followed })
  for (const { afterwards } of touched) afterwards?.(call, record)
  for (const { tell } of touched) if (tell) mergeInto(changed, tell(call, record))
  for (const { command } of touched) command?.(call, record)
  return Object.assign(ok({ casedata: changed }), ...notes) as object
}
