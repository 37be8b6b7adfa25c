import { isDeepStrictEqual } from 'node:util'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { resultsOf } from '../documents/results.ts'
import type { Call, Method, Operation } from '../handler.ts'
import { templateDocument } from '../handlers/distribution/documents.ts'
import type { Job } from '../handlers/distribution/jobs.ts'
import { printDocuments } from '../handlers/distribution/printing.ts'
import { templateOf, type PrintOrder } from '../handlers/distribution/templates.ts'
import { handlers } from '../handlers.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord, VehicleData } from '../samples/caseRecord.ts'
import { caseField, caseFields } from '../textBlocks/caseFields.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { nameVehicle } from '../vehicleCatalogue/identify.ts'
import { faridBusiness } from '../vehicleCatalogue/vehicles.ts'
import { selectedContract } from './amounts.ts'
import { doubtsAboutResults } from './doubts.ts'
import { workedOut, type Origin } from './workedOut.ts'

const id = sampleCaseId(1)
let server: RunningServer
let untouched: CaseRecord
beforeAll(async () => {
  server = await startServer()
  untouched = cases().update(id, (record) => {
    readyToValue(record).vehicle_data.vehicle_count_owner = 3
    Object.assign(record.result.vehicle, { rental_car_zip: '20095', rental_car_radius: 10 })
  })!
})
beforeEach(() => void cases().set(id, untouched))
afterAll(() => server.close())

const cases = () => server.world.store.collection<CaseRecord>('case')
const stored = (): CaseRecord => cases().get(id)!

function request<Answer>(operation: Operation, method: Method, more: Partial<Call> = {}): Answer {
  const parameters = { id, caseId: id, caseID: id, vehicleId: id, ...more.parameters }
  const session = { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' }
  const call: Call = { world: server.world, query: {}, body: undefined, headers: {}, session, ...more, parameters }
  return handlers[operation]![method]!(call) as Answer
}

const edit = (members: object): unknown =>
  request('case', 'PATCH', {
    body: Object.entries(members).map(([path, value]) => ({ op: 'replace', path, value: value as unknown })),
  })

/** Gives what takes the correction back. */
function correctVehicle(change: (data: VehicleData) => unknown): () => void {
  const before = stored().vehicle_data
  const after = structuredClone(before)
  change(after)
  const names = Object.keys({ ...before, ...after }).filter((name) => !isDeepStrictEqual(before[name], after[name]))
  const write = (data: VehicleData) =>
    edit(Object.fromEntries(names.map((name) => [`vehicle_data/${name}`, data[name] ?? null])))
  write(after)
  return () => void write(before)
}

function correctCalculation(parts: number): () => void {
  const { id: number, positions } = selectedContract(server.world.store, stored())!
  const write = (some: typeof positions) => {
    changeContract(server.world.store, number, (contract) => void (contract.positions = some))
    recalculateContract(server.world.store, number)
  }
  write(positions.slice(0, parts))
  return () => write(positions)
}

/** For each thing that a figure can hang on: it is corrected, or taken out. Both give what takes that back. */
const sources: Record<Origin, { correct(): () => void; remove(): () => void }> = {
  vehicle: {
    correct: () => correctVehicle((data) => nameVehicle(data, faridBusiness, 'en')),
    remove() {
      const { vehicle_data } = stored()
      request('removeVehicle', 'PUT')
      return () => void cases().update(id, (record) => void (record.vehicle_data = vehicle_data))
    },
  },
  registration: {
    correct: () => correctVehicle((data) => (data.vehicle_first_registration = '2019-02-01')),
    remove: () => correctVehicle((data) => (data.vehicle_first_registration = null)),
  },
  mileage: {
    correct: () => correctVehicle((data) => (data.vehicle_mileage_read = 241_280)),
    remove: () => correctVehicle((data) => (data.vehicle_mileage_read = null)),
  },
  owners: {
    correct: () => correctVehicle((data) => (data.vehicle_count_owner = 5)),
    remove: () => correctVehicle((data) => (data.vehicle_count_owner = null)),
  },
  calculation: { correct: () => correctCalculation(1), remove: () => correctCalculation(0) },
}

function chooseBid(): void {
  const { vehicle_model } = stored().vehicle_data
  const amount = 1000 + String(vehicle_model).length
  const { content } = request<{ content: { id: string } }>('caseSalvageBids', 'POST', {
    body: { amount, bidder_name: 'A' },
  })
  request('caseSalvage', 'PATCH', { body: [{ op: 'replace', path: 'bids_selected', value: content.id }] })
}

function chooseRent(): void {
  const { data } = request<{ data: { offer_min: number } }>('rentalPricesOffers', 'GET')
  edit({ 'result/vehicle/costs_rental_car': data.offer_min })
}

/** How a user has each figure worked out. */
const ways: Record<keyof typeof workedOut, Record<string, () => unknown>> = {
  values: {
    'by a run': () => request('caseValuation', 'GET', { query: { valuate: 'true' } }),
    'for the results': () => request('getValuationResults', 'POST'),
  },
  repairDuration: { '': () => request('caseResultWorkingDaysCalc', 'POST') },
  rentalClass: { '': () => request('rentalCarCosts', 'GET') },
  downtime: { '': () => request('downtimeCosts', 'GET') },
  rent: { '': chooseRent },
  salvageValue: { '': chooseBid },
}

/** The results that differ. */
function differences(before: CaseRecord, after: CaseRecord): string[] {
  const all = ({ result }: CaseRecord): Record<string, unknown> => ({ ...result.valuation, ...result.vehicle })
  const [old, now] = [all(before), all(after)]
  return Object.keys({ ...old, ...now }).filter((name) => (old[name] ?? null) !== (now[name] ?? null))
}

const inApp = (): string[] => doubtsAboutResults(server.world.store, stored()).flatMap(({ amounts }) => amounts)

/** Of a repair that was calculated before, both say something else. */
const outOfDate = /The valuation is out of date|Out of date, since/

const inReport = (): string =>
  JSON.stringify(resultsOf({ world: server.world, record: stored(), language: 'en' } as PrintOrder))

/** What the user is told of a letter that quotes all results. */
async function inLetter(): Promise<string> {
  const job = { texts: {} } as unknown as Job
  const document = { ...templateDocument(job, templateOf('cover-letter')!, 'en'), id: 'letter' }
  job.texts = { letter: [...caseFields.keys()].map((path) => caseField(path, 'en')).join('') }
  const participant = stored().participants.participants[0]!
  const run = { world: server.world, record: stored(), job, participant, userId: '', origin: '' }
  return (await printDocuments({ ...run, language: 'en', userLanguage: 'en' }, [document])).state_description
}

const rows = Object.entries(ways).flatMap(([figure, byWay]) =>
  Object.entries(byWay).flatMap(([way, workOut]) =>
    workedOut[figure as keyof typeof workedOut].from.map((origin) => ({ figure, way, origin, workOut })),
  ),
)

const quoted = [...caseFields.values()].flatMap(({ amount }) => amount ?? [])

test.each(rows)(
  '$figure $way: a change of the $origin is told until the figure is new',
  async ({ origin, workOut }) => {
    const empty = stored()
    workOut()
    workOut()
    const first = stored()
    const figures = differences(empty, first)
    expect([inApp(), inReport(), await inLetter()]).toEqual([[], expect.not.stringMatching(outOfDate), ''])

    const putBack = sources[origin].correct()
    const [then, told, report, letter] = [stored(), inApp(), inReport(), await inLetter()]
    workOut()
    const changed = differences(then, stored())
    expect(changed).not.toEqual([])
    expect([told, report]).toEqual([expect.arrayContaining(changed), expect.stringMatching(outOfDate)])
    expect(outOfDate.test(letter)).toBe(changed.some((name) => quoted.includes(name)))
    expect(inApp()).toEqual([])
    putBack()
    expect(inApp()).toEqual(expect.arrayContaining(changed))
    workOut()
    expect([differences(first, stored()), inApp()]).toEqual([[], []])

    sources[origin].correct()()
    expect([differences(first, stored()), inApp()]).toEqual([[], []])
    sources[origin].remove()
    // A bid holds until the case names another vehicle.
    const left = figures.filter(
      (name) => !name.startsWith('price_salvage') && !differences(stored(), first).includes(name),
    )
    expect(inApp()).toEqual(expect.arrayContaining(left))
  },
)
