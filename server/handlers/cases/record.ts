/*
 * Answers requests for a case as a whole, for extracts of it and for its notes. Handlers fetch the
 * record by the call, and those that change it hand the complete record to storeCase, while single
 * edits go through patchCase. With offline=true a GET also marks the case as lying on a device,
 * and the matching PUT goes to takeFromDevice instead of replacing the record. What GET works out
 * only for its answer, such as doubts and endpoints, is dropped again when a client sends the
 * record back.
 */
import { escape } from '../../escape.ts'
import { fail, FileAnswer, languageOf, ok, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { showRates } from '../../contracts/ratesOfCalculation.ts'
import { resultWithFlags } from '../../results/amounts.ts'
import { doubtsAboutResults, withDoubts } from '../../results/doubts.ts'
import type { CaseRecord, VehicleNote } from '../../samples/caseRecord.ts'
import { caseEndpoints, casePages } from '../../samples/workflow.ts'
import { entriesOf } from '../../valuation/entries.ts'
import { addCalculationMappings } from '../calculationRates/mappings.ts'
import { usualPaintMethod } from '../calculationRates/paintMethod.ts'
import { bidsIn } from '../../results/bids.ts'
import { createCase, type NewCaseData } from '../newCase.ts'
import { rememberView } from '../overview.ts'
import { caseOf, casesOf, findCase, nameOf, participantsFor, storeCase } from './access.ts'
import { takeFromDevice } from './fromDevice.ts'
import { checkLock, markOffline } from './locks.ts'
import { patchCase } from './patch.ts'

/** The parts of a record that can be asked for by a name of their own. */
const parts: Record<string, (record: CaseRecord) => unknown> = {
  id: ({ id }) => id,
  case_no: ({ admin_data }) => admin_data.case_no,
  office_id: ({ office_id }) => office_id,
  calculations_selected: ({ calculations }) => calculations.selected,
  valuation_tax_type_doc: (record) => entriesOf(record).tax_type_doc,
  valuation_tax_type_doc_label: ({ valuation }) => valuation.tax_type_doc_label,
}

/**
 * The keys are the values of the query's blocks. The first can't be asked for alone, as an empty
 * name selects all of them.
 */
const summaries: Record<string, (record: CaseRecord, call: Call) => object> = {
  '': (record, call) => ({
    caseInfoSummary: record.admin_data,
    participantSummary: participantsFor(call, record),
    salvageSummary: { ...record.salvage, ...('bids' in record.salvage && { bids: bidsIn(record) }) },
  }),
  vehicle: ({ vehicle_data }) => ({ vehicleSummary: { ...vehicle_data, photo: vehicle_data.vehicle_foto ?? '' } }),
  calculation: ({ calculations }) => ({
    calculationSummary: { calculations_selected: calculations.selected, calculations: calculations.calculations },
  }),
  valuation: ({ result }) => ({ valuationSummary: result.valuation }),
  // Here files is the number of files, not their list.
  media: ({ media }) => ({
    mediaSummary: { last_modification_date: media.last_modification_date, files: media.files.length },
  }),
}

function getCase(call: Call) {
  const record = caseOf(call)
  record.participants.participants = participantsFor(call, record)
  rememberView(call, record.id)
  const { store } = call.world
  const { calculations, vehicle_data } = record
  // The app takes none for the manufacturer's.
  vehicle_data.vehicle_paint_method_code ||= usualPaintMethod(call, record)
  calculations.calculations = calculations.calculations.map((own) => {
    // Only a calculation that is neither calculated nor has a source gets its rates from
    // showRates. It works on a clone, so the entry in the record stays as it is while the others
    // are gone through.
    const shown = own.calculated || own.calculation_source ? own : showRates(store, record, structuredClone(own))
    return withDoubts(store, record, shown, languageOf(call))
  })
  // This comes after the participants, paint method and calculations are filled in, since
  // markOffline keeps this very record as the base of the device's copy. Earlier, the base would
  // lack what the device receives. If another user has the case on a device, it throws and nothing
  // is answered.
  if (call.query.offline === 'true') {
    addCalculationMappings(record)
    markOffline(call, record)
  }
  // Unless pages are asked for this is false, and spreading false adds no key.
  const pages = call.query.additional_sections === 'pages' && { pages: casePages({ id: record.client_id }) }
  return ok({
    casedata: {
      ...record,
      result: resultWithFlags(record),
      doubts: doubtsAboutResults(store, record),
      endpoints: caseEndpoints({ id: record.client_id }),
      ...pages,
    },
  })
}

function putCase(call: Call) {
  // This has to come before checkLock: the case is still marked as offline, so the device's own
  // return would be refused there with 423.
  if (call.query.offline === 'true') return ok(takeFromDevice(call))
  const before = caseOf(call)
  const { id, client_id } = before
  const {
    pages: _pages,
    endpoints: _endpoints,
    doubts: _doubts,
    ...record
  } = call.body as CaseRecord & Record<string, unknown>
  // A whole record names more than the state, so it is refused while another user holds the case,
  // while it lies on a device or while its state locks it.
  checkLock(call, before, Object.keys(record))
  // The id and company come last and win over the body: a record with the id of another case is
  // still stored under this one.
  return ok({ casedata: storeCase(call, { ...record, id, client_id } as CaseRecord) })
}

/** Answers with the notes of a case after a change of them. */
function changeNotes(call: Call, change: (notes: VehicleNote[]) => VehicleNote[]): void {
  // The case is read anew, so the change applies to the notes as they are stored now.
  const record = caseOf(call)
  record.notes = change(record.notes)
  storeCase(call, record)
}

/** Only the author may change or delete a note. */
function ownNote(call: Call): VehicleNote {
  // An unknown note gives 404 and somebody else's 403. Both are thrown before changeNotes is
  // called, so a refusal leaves the notes untouched.
  const note = caseOf(call).notes.find(({ id }) => id === call.parameters.noteId)
  if (!note) throw new Refusal(404, fail('note.not.found'))
  if (note.created_by_id !== call.session.userId) throw new Refusal(403, fail('note.of.another.user'))
  return note
}

export const recordHandlers: Handlers = {
  case: {
    GET: getCase,
    POST: (call) => ok({ casedata: createCase(call, call.body as NewCaseData) }),
    PUT: putCase,
    PATCH: patchCase,
    DELETE: (call) => {
      casesOf(call).delete(caseOf(call).id)
      return ok({})
    },
  },
  casePart: {
    GET: (call) => {
      const record = findCase(call)
      if (!record) return fail('case.not.found')
      // Unknown names are left out without an error: "id,foo" gives only the id, and no names give
      // an empty object. Object.hasOwn also keeps out names that every object inherits, such as
      // toString.
      const names = (call.query.fieldsToReturn ?? '').split(',').filter((name) => Object.hasOwn(parts, name))
      return success(Object.fromEntries(names.map((name) => [name, parts[name]!(record)])))
    },
  },
  casePatch: { PUT: patchCase },
  caseSummary: {
    GET: (call) => {
      const record = caseOf(call)
      const block = call.query.blocks ?? ''
      // An unknown block matches nothing and gives an empty content.
      const wanted = Object.entries(summaries).filter(([name]) => block === '' || name === block)
      return ok({ content: Object.assign({}, ...wanted.map(([, summary]) => summary(record, call))) as object })
    },
  },
  caseMemo: {
    GET: (call) => {
      const { inbox } = caseOf(call)
      // An empty inbox is answered as FAIL with null, not as an empty memo.
      return Object.keys(inbox).length > 0 ? success(inbox) : { status: 'FAIL', data: null }
    },
  },
  caseCopy: {
    PUT: (call) => {
      const { office_id, admin_data, vehicle_data } = caseOf(call)
      // The number and the opening date belong to the first case alone; without them createCase
      // can give the copy its own.
      const { case_no: _number, creation_date: _opened, ...admin } = admin_data
      // The photos stay with the first case, and so does the one that stands for the vehicle.
      const { vehicle_foto: _photo, ...vehicle } = vehicle_data
      return ok({ casedata: createCase(call, { office_id, admin_data: admin, vehicle_data: vehicle }) })
    },
  },
  caseExportXML: {
    GET: (call) => {
      const { id, admin_data } = caseOf(call)
      // The number can be edited, and a bare & or < in it would break the XML.
      const xml = `<?xml version="1.0" encoding="UTF-8"?>\n<case id="${id}"><number>${escape(admin_data.case_no)}</number></case>\n`
      return new FileAnswer(new TextEncoder().encode(xml), 'application/xml')
    },
  },
  caseBreadCrumbPages: { GET: (call) => success(casePages({ id: caseOf(call).client_id })) },
  caseEndpointTreatments: { GET: (call) => success(caseEndpoints({ id: caseOf(call).client_id })) },
  vehicleNotes: {
    GET: (call) => success(caseOf(call).notes),
    POST: (call) => {
      // Taken once, so that created and modified are equal in a new note.
      const now = new Date().toISOString()
      const note: VehicleNote = {
        id: crypto.randomUUID(),
        vehicle_id: caseOf(call).id,
        note: (call.body as { note: string }).note,
        created: now,
        modified: now,
        created_by: nameOf(call, call.session.userId),
        created_by_id: call.session.userId,
      }
      // The newest note comes first; a later change leaves it in its place.
      changeNotes(call, (notes) => [note, ...notes])
      return success(note)
    },
    PUT: (call) => {
      // Later spreads win: the old note, then the new text, then the time of the change.
      const note = { ...ownNote(call), ...pickNote(call.body), modified: new Date().toISOString() }
      changeNotes(call, (notes) => notes.map((item) => (item.id === note.id ? note : item)))
      return success(note)
    },
    DELETE: (call) => {
      const { id } = ownNote(call)
      changeNotes(call, (notes) => notes.filter((note) => note.id !== id))
      return success(true)
    },
  },
}

/**
 * Only the text is taken from the body. With { note: 'x', created_by_id: 'user-ben' } the note
 * gets the text x and keeps its author, on whom ownNote relies.
 */
const pickNote = (body: unknown): { note: string } => ({ note: (body as { note: string }).note })
