import { sayIn } from '../language.ts'
import { createHash, randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { offeredRatesIn } from '../costRates/bodyShops.ts'
import { fail, languageOf, Refusal, success, type Call, type Handlers } from '../handler.ts'
import { contractOf } from '../offlineService/contractOfCalculation.ts'
import { changeContract } from '../offlineService/contracts.ts'
import { showRates } from '../contracts/ratesOfCalculation.ts'
import { existingContract, selectedCalculation } from '../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { optionLists } from '../samples/settings.ts'
import { hasDrawings } from '../vehicleCatalogue/searchTree.ts'
import { newCalculation } from './calculationRates/newCalculation.ts'
import { editCalculation } from './calculationRates/rates.ts'
import { calculateCase } from './calculations.ts'
import { caseOf, casesOf, storeCase } from './cases/access.ts'
import { addCalculation, change } from './cases/calculations.ts'
import { applyEdits, replacing, type Edit } from './cases/edits.ts'
import { pressedIn, readHailFile } from './cases/hailFile.ts'
import { checkLock } from './cases/locks.ts'
import { plain } from './cases/spelling.ts'
import { copyVehicle } from './vehicle/copyVehicle.ts'

type DocumentFlags = Record<'copy' | 'original' | 'inavailable', boolean>

/** What each case knows about the owner's documents, by the documents' codes. */
const checklists = ({ world }: Call) => world.store.collection<Record<string, DocumentFlags>>('checklist')

function checklistOf(call: Call) {
  const { id } = caseOf(call)
  const stored = checklists(call).get(id) ?? {}
  const nothing: DocumentFlags = { copy: false, original: false, inavailable: false }
  return optionLists.document_checklist!.map(([code, english, german]) => ({
    id: code,
    display_name: sayIn(languageOf(call))(english, german),
    ...(stored[code] ?? nothing),
  }))
}

function changeChecklist(call: Call) {
  const record = caseOf(call)
  checkLock(call, record, ['checklist'])
  const entry = checklistOf(call).find(({ id }) => id === call.parameters.docId)
  if (!entry) throw new Refusal(404, fail('document.not.found'))
  const { id, display_name: _, ...flags } = entry
  applyEdits(flags, call.body as Edit[])
  checklists(call).set(record.id, { ...checklists(call).get(record.id), [id]: flags })
  return success(flags)
}

const identities: Record<string, (record: CaseRecord) => unknown> = {
  vin: ({ vehicle_data }) => vehicle_data.vehicle_vin,
  plate_number: ({ vehicle_data }) => vehicle_data.vehicle_plate_number,
  claim_number: ({ admin_data }) => admin_data.claim_number,
}

/** Other cases of the company with the same vehicle or claim. */
function findCommissioned(call: Call) {
  const { caseId, ...query } = call.query
  const wanted = Object.entries(query).flatMap(([name, value]) => (plain(value) ? [{ name, value }] : []))
  const cases = casesOf(call)
    .all()
    .filter(({ id, client_id }) => client_id === call.session.clientId && id !== caseId)
    .filter((record) => wanted.some(({ name, value }) => plain(identities[name]?.(record)) === plain(value)))
    .map(({ id, client_id, admin_data, vehicle_data }) => ({
      id,
      client_id,
      case_no: admin_data.case_no,
      creation_date: admin_data.creation_date,
      vehicle_plate_number: vehicle_data.vehicle_plate_number ?? '',
      vehicle_manufacturer: vehicle_data.vehicle_manufacturer ?? '',
      vehicle_model: vehicle_data.vehicle_model ?? '',
    }))
  return success({ row_count: cases.length, cases })
}

/** The order network hears of the delay; the case remembers it. */
function reportDelay(call: Call) {
  const record = caseOf(call)
  record.dorozodu.delay = call.body
  storeCase(call, record)
  return success()
}

/** Each body shop of the case whose rates the app would offer, as the edits that choose it. */
const shopChoicesIn = (record: CaseRecord): Edit[][] =>
  offeredRatesIn(record).map(({ party, shop }) => [
    replacing(['bodyshop_id', party.id]),
    replacing(['bodyshop_detail_id', shop.id]),
  ])

const importedPositions = ({ world }: Call) => world.store.collection<{ positions: RepairPosition[] }>('importedHail')

/** Whoever imports a corrected list means it to count, unless he has worked on the former one. */
function isFormerImport(call: Call, calculation: Calculation): boolean {
  const former = importedPositions(call).get(calculation.id)
  const contract = existingContract(call.world.store, calculation)
  return former !== undefined && isDeepStrictEqual(contract?.positions, former.positions)
}

/** Makes a calculation of a file with hail positions, for a vehicle of which the parts are known. The same file is taken again only by force. */
function importHail(call: Call) {
  if (call.parameters.service !== 'hast') throw new Refusal(404, fail('import.unknown'))
  const { id, vehicle_data, calculations } = caseOf(call)
  // By the kind that the browser takes it for, a file arrives as bytes or as a text.
  const content = String(call.body)
  const positions = hasDrawings(vehicle_data) ? readHailFile(content) : null
  if (!positions) return fail('hast.import.no-positions')
  const file = createHash('sha256').update(content).digest('hex')
  const imports = call.world.store.collection<{ calculationIds: string[] }>('hailImport')
  const earlier = imports.get(`${id}/${file}`)?.calculationIds ?? []
  if (calculations.calculations.some((own) => earlier.includes(own.id)) && call.query.force !== 'true')
    return fail('hast.import.file-already-exists')
  const displayname = sayIn(languageOf(call))('Hail import', 'Hagelimport')
  const calculationId = change(call, (record) => {
    // One that has no amounts would keep these out of the results and the report.
    const selected = selectedCalculation(record)
    const begun = newCalculation(call, record)
    if (!selected?.calculated || isFormerImport(call, selected)) record.calculations.selected = null
    const calculation = addCalculation(record, { ...begun, displayname })
    const { store } = call.world
    const imported = changeContract(store, contractOf(store, record, calculation).id, (contract) => {
      contract.positions = positions.map((position) => ({
        ...pressedIn(contract, position),
        lnr: (contract.lastNumber += 1),
      }))
    })
    importedPositions(call).set(calculation.id, { positions: imported.positions })
    const { repair_wages } = showRates(store, record, structuredClone(calculation))
    const [shop, ...others] = Object.values(repair_wages).some(Boolean) ? [] : shopChoicesIn(record)
    // It may go into the report before anybody opens it.
    if (shop && others.length === 0) editCalculation({ ...call, body: shop }, record, calculation)
    calculateCase(call, record, calculation)
    // While it has no wages the app offers the rates of the body shops, as with any new calculation.
    if (others.length > 0) calculation.repair_wages = {}
    return calculation.id
  })
  imports.set(`${id}/${file}`, { calculationIds: [...earlier, calculationId] })
  return success()
}

/** Takes the vehicle over as Audatex knows it, with the calculation that was made there. */
function importFromAudatex(call: Call) {
  const { target, action } = call.body as { target?: string; action?: string }
  if (target !== 'vehicle' || action !== 'import') throw new Refusal(404, fail('audatex.action.unknown'))
  const source = 'ZAZ_AX_IMPORT'
  change(call, (record) => {
    const imported = record.sub_vehicles.filter((vehicle) => vehicle.vehicle_identification_source === source)
    record.sub_vehicles.push({
      id: randomUUID(),
      main_vehicle: false,
      exchange_format: 'SAXIF',
      vehicle_identification_source: source,
      display_name: `ZAZ ${imported.length + 1}`,
    })
    addCalculation(record, {
      repair_parameters: {},
      repair_wages: {},
      additional_parameters: {},
      calculation_source: source,
      not_velmora_calculation: true,
    })
  })
  return success()
}

/** What the overview and the information page of a case ask for beside the case itself. */
export const caseViewHandlers: Handlers = {
  caseAudatex: { POST: importFromAudatex },
  caseChecklist: { GET: (call) => success(checklistOf(call)), PATCH: changeChecklist },
  caseVehicleIdentCheck: { GET: findCommissioned, PATCH: copyVehicle },
  dorozoduDelay: { POST: reportDelay },
  importToCaseForService: { POST: importHail },
}
