/*
 * Checks that work which creates something takes effect once although its request reaches the
 * server twice. Each test prepares its data, then replaces the global fetch with one that doubles
 * requests, does the work through the app's own calls and looks at what was stored or answered.
 * The order matters: whatever runs after the replacement is doubled too.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { withDistribution } from '../distribution/services.ts'
import { openOffice } from '../testing/office.ts'
import { send } from '../../zod/global/requests.ts'
import { invokeService } from '../../zod/zaziduvarureriv/controller/mobileController/serviceClient.ts'
import { manual } from '../../zod/zaziduvarureriv/testing/positions.ts'
import { startTestService } from '../../zod/zaziduvarureriv/testing/testService.ts'
import type { Contract } from '../../../server/offlineService/contracts.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { Visitor } from '../../../server/web/testing/visitor.ts'

let office: Awaited<ReturnType<typeof openOffice>>
let app: Awaited<ReturnType<typeof office.signIn>>
const id = sampleCaseId(1)
const cases = () => office.world.store.collection<CaseRecord>('case').all()
const stored = () => cases().find((record) => record.id === id)!

/** As a browser does when the first answer is lost with its connection. */
function repeatEachRequest(): void {
  // Taken before the stub is set; looked up later, the name would lead to the stub itself, which
  // would call itself without end.
  const sendOnce = fetch
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    // Reading the answer to its end keeps the two requests one after the other. The caller sees
    // only the second answer, so a refusal of the repetition would reach it. A request that names
    // no method is doubled as well.
    if (request[1]?.method !== 'GET') await (await sendOnce(...request)).arrayBuffer()
    return sendOnce(...request)
  })
}

beforeEach(async () => {
  office = await openOffice()
  app = await office.signIn()
})
// Without this the next test's sign-in would be doubled too, and a stub laid over this one would
// send each changing request four times.
afterEach(() => void vi.unstubAllGlobals())

test.each<[string, () => number, () => Promise<unknown>]>([
  ['case', () => cases().length, () => app.services.caseService.create({ office_id: stored().office_id })],
  ['copy of a case', () => cases().length, () => app.services.caseService.copy(id)],
  [
    'calculation',
    () => stored().calculations.calculations.length,
    () => app.services.caseCalculationsService.createCaseCalculation(id),
  ],
  [
    'inspection',
    () => stored().vehicle_data.vehicle_inspection.length,
    () => app.services.caseService.createInspection(id),
  ],
  [
    'dispatch',
    () => office.world.store.collection('distributionJob').all().length,
    () =>
      withDistribution(app.services).caseDocumentsService.createNewDistribution(
        id,
        stored().participants.participants[0]!.id,
        { channel: 'Print', channel_value: 'Print' },
      ),
  ],
])('one tap makes one %s when the browser repeats the request; a second tap makes another', async (_, count, make) => {
  const before = count()
  repeatEachRequest()
  await make()
  expect(count()).toBe(before + 1)
  // The same call with the same arguments must count again: from 3 records the first tap leads to
  // 4 and this one to 5, so equal content alone must not pass for a repetition.
  await make()
  expect(count()).toBe(before + 2)
})

test('the user’s own import of an order is not told as that of somebody else', async () => {
  const { inboxService } = app.services
  const { data } = await inboxService.getTableData({ columns: 'id', from: 0, limit: 1, context: 'dashboard' })
  // Set only after the entry was looked up, so the import is what gets doubled; its second answer
  // must still be a result, not a refusal.
  repeatEachRequest()
  await expect(inboxService.postEntryData({ id: data!.inboxEntries![0]!.id })).resolves.toBeDefined()
})

test('one tap makes one contract on the web', async () => {
  const contracts = () => office.world.store.collection<Contract>('contract').all().length
  const address = app.services.server.resolve('[ws_domain]')
  const { cookie, cid } = await new Visitor({ address } as never).signIn()
  // Counted after the sign-in, which is sent once, so the difference comes from the newContract
  // call alone.
  const before = contracts()
  repeatEachRequest()
  const fields = { componentName: 'standIn.contractListPage', action: 'newContract', cid }
  await send({ url: `${address}/web/dispatcher--/call`, type: 'POST', headers: { cookie } }, fields)
  expect(contracts()).toBe(before + 1)
})

test('damage marked on a phone is stored once, and its user hears of no failure', async () => {
  const { contract, close } = await startTestService()
  onTestFinished(close)
  const none = { removed: [], modified: [], italiaOverwritesRemoved: [], italiaOverwritesModified: [] }
  const positionsData = { ...none, italiaOverwritesAdded: [], added: [manual('Plug', 'E')] }
  repeatEachRequest()
  await invokeService('saveOfflineModifications', { contractId: 1, modifications: { positionsData } })
  // An absolute length, not a difference: it also relies on contract 1 having no positions at the
  // start.
  expect(contract(1).positions).toHaveLength(1)
})
