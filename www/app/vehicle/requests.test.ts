/*
 * Pins down what the services around a case send to the server and how they shape some of the
 * answers. The services run for real on one shared `ServerRequests`; `fetch` alone is replaced, so
 * addresses and the order of sending are seen where they leave the program. The first table
 * compares single calls with their address, the second lets several pages read and change the same
 * case at once, and the last tests look at returned data.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { caseVehicleRequests } from '../case/caseService/vehicle.ts'
import { createTextBlocksService } from '../case/textBlocks/textBlocksService.ts'
import { createCaseDocumentsService } from '../distribution/caseDocumentsService.ts'
import { DistributionJob } from '../distribution/job/distributionJob.ts'
import { createSalvageService } from '../salvage/salvageService.ts'
import { ServerRequests } from '../shell/serverRequests.ts'
import { createVehicleBodyService } from './bodies/vehicleBodyService.ts'
import { createCaseEditService } from './caseEditService.ts'
import { equipmentRequests } from './equipment/tab/requests.ts'

/**
 * The domain reappears in the prefix that `answerWith` cuts off, so both must change together.
 */
const server = new ServerRequests({ selectedApiDomain: 'claims.example' })
const cases = caseVehicleRequests({ server })
const edit = createCaseEditService(server)
const blocks = createTextBlocksService(server, { getLanguage: () => 'de', translate: String, qvDate: String })

/** Gives the requests that go out from now on, as method and address. */
function answerWith(answer: (address: string) => object): string[] {
  // Returned while still empty: the stub goes on pushing into this very array, so a test reads it
  // after its calls.
  const sent: string[] = []
  vi.stubGlobal('fetch', async (url: string, { method }: RequestInit) => {
    // The pattern removes everything from `requestId` to the end, because that id is no part of
    // what the tables expect.
    const address = url.replace('https://claims.example/api', '').replace(/[?&]requestId=.+/, '')
    sent.push(`${method} ${address}`)
    // Each call gets a fresh `Response`, since a body can be read just once.
    return Response.json(answer(address))
  })
  return sent
}
afterEach(() => vi.unstubAllGlobals())

// The expected request doubles as the name of the test. The row with `constructor` uses a key that
// plain objects inherit, so a careless lookup in a table would find a function there instead of
// `types`.
test.each<[string, () => Promise<unknown>]>([
  ['PATCH /cases/C/axles-patch/mounted/2', () => cases.patchAxles('C', 'mounted', 2, [])],
  ['PUT /cases/C/axles-reset/serial', () => cases.resetAxles('C', 'serial', { serial: [] })],
  ['PUT /cases/C/axles-copy/mounted/1', () => cases.copyAxleFields('C', 'mounted', 1)],
  ['PUT /cases/C/axles-copy-kind/serial/mounted', () => cases.copyAxleKind('C', 'serial', 'mounted')],
  ['GET /cases/C/damage-areas', () => edit.getDamageAreaMetadata('C')],
  ['GET /cases/C/vehicle/options/types', () => edit.getOptionsBy('constructor', { id: 'C' })],
  ['PUT /cases/C/equipment/serial/7', () => edit.equipmentPatch({ id: 'C', kind: 'serial', zav_id: 7 }, [])],
  ['GET /text-blocks?preview=true&context=CASE', () => blocks.getTextBlocks(undefined, '')],
  ['POST /text-blocks', () => blocks.addTextBlock({ key: 'hail' })],
  ['GET /cases/C/text-blocks', () => blocks.getCaseTextBlocks('C')],
  ['GET /cases/C/text-blocks?preview=false', () => blocks.getCaseTextBlocks('C', true)],
  ['POST /cases/C/text-blocks?sort_order=0', () => blocks.addTextBlockToCase2('C', { sort_order: 0 }, {})],
  ['PUT /text-block-groups/4', () => blocks.updateGroup(4, {})],
  ['GET /text-block-fields/translated?locale=de', () => blocks.getTextBlocksFieldsTranslated()],
])('%s', async (request, call) => {
  // An exact list of one also fails when a call sends a second request.
  const sent = answerWith(() => ({}))
  await call()
  expect(sent).toEqual([request])
})

// Each `open` builds its own service or job for case C, as a newly opened page would, and pairs a
// change with a read of the same data.
test.each([
  [
    'tyres',
    () => {
      const service = caseVehicleRequests({ server })
      return { change: () => service.patchAxles('C', 'mounted', 1, []), read: () => service.getAxles('C') }
    },
  ],
  [
    'a body',
    () => {
      const service = createVehicleBodyService(server, {} as never)
      return { change: () => service.updateBody('C', 'B', []), read: () => service.getBody('C', 'B') }
    },
  ],
  [
    'salvage',
    () => {
      const service = createSalvageService(server, String)
      return { change: () => service.patch('C', []), read: () => service.getSalvage('C') }
    },
  ],
  [
    'equipment',
    () => {
      const { readAll, saveManual } = equipmentRequests(edit, 'C')
      return { change: () => saveManual({}), read: () => readAll(false) }
    },
  ],
  [
    'a letter',
    () => {
      const caseDocumentsService = createCaseDocumentsService({ server } as never, {} as never)
      const job = new DistributionJob({ caseDocumentsService } as never, {
        id: 'J',
        vehicle_id: 'C',
        participant_id: 'P',
      })
      return { change: () => job.storeProperty('email_subject', 'T'), read: () => job.retrieveData() }
    },
  ],
])(
  'a page with %s opens while one out of sight is still sending, and its own changes go after that',
  async (_, open) => {
    // Holds back the answer to every change until `line.resolve()`, while reads are answered at
    // once.
    const line = Promise.withResolvers<void>()
    const sent: string[] = []
    vi.stubGlobal('fetch', async (_address: string, { method }: RequestInit) => {
      // Noted before the wait, so `sent` gives the order of departure and not that of the answers.
      sent.push(method === 'GET' ? 'read' : 'change')
      if (method !== 'GET') await line.promise
      return Response.json({ status: 'SUCCESS', data: {} })
    })
    const [unseen, shown] = [open(), open()]
    // Not awaited, because it cannot finish before the line is released further down.
    const unseenChange = unseen.change()
    // Would hang until the test times out if reading had to wait for the other page's change.
    await shown.read()

    const own = [shown.change(), shown.read()]
    await open().read()
    // The change of the shown page has been asked for by now but must still be queued behind the
    // unseen one.
    expect(sent.filter((kind) => kind === 'change')).toHaveLength(1)
    line.resolve()
    await Promise.all([unseenChange, ...own])
    // With `change, read, read, change, read` the slice starts at the fourth entry and still holds
    // a read: the page's own read went out after its own change.
    expect(sent.slice(sent.lastIndexOf('change'))).toContain('read')
  },
)

test('several option lists come in the order of their fields', async () => {
  // Each list consists of the last part of its address, so the result shows which request filled
  // which place.
  answerWith((address) => ({ content: [address.split('/').at(-1)] }))
  expect(await edit.getSome(['vehicle_model', 'vehicle_engine'], { id: 'C' })).toEqual([['models'], ['engines']])
})

const [listed, typed] = [{ description: 'Tow bar' }, { description: 'Dog guard', user_input: true }]
/**
 * Expected at the end of the typed equipment, even where the case has none.
 */
const emptyRow = { kind: 'additional', description: '' }

test.each([
  [[listed, typed], { additional: [listed], additionalUserEquipment: [typed, emptyRow] }],
  [[], { additionalUserEquipment: [emptyRow] }],
])('equipment that users have typed stands apart (%#)', async (additional, content) => {
  answerWith(() => ({ content: { serial: [], additional } }))
  // `toEqual` treats a key with the value `undefined` like a missing one, so the second row
  // accepts either for `additional`.
  expect((await edit.getCaseEquipmentFormatted('C')).content).toEqual({ serial: [], ...content })
})

test('what a record says about its vehicles', () => {
  const main = { id: 'C', main_vehicle: true }
  const records = [{}, { sub_vehicles: [main] }, { sub_vehicles: [main, { id: 'S' }] }]
  // The main vehicle may be listed among the sub-vehicles and does not count as one; it takes
  // another entry, here S, to give true.
  expect(records.map((record) => cases.hasSubVehicles(record))).toEqual([false, false, true])
  expect(cases.getSelectedVehicleId({ id: 'C' })).toBe('C')
  expect(cases.getSelectedVehicleId({ id: 'C', vehicles_selected: 'S' })).toBe('S')
  const allowed = { restriction_available_appraisal: true }
  // The result is a truthy or falsy value and no strict boolean: with the permission given, the
  // market index code itself comes back.
  expect(cases.vehicleIsValuatable({ ...allowed, vehicle_data: {} })).toBeFalsy()
  expect(cases.vehicleIsValuatable({ ...allowed, vehicle_data: { vehicle_marketindex_code: 'DE' } })).toBe('DE')
})
