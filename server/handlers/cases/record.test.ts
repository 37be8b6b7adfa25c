/*
 * Starts one real server for the whole run and checks, over HTTP, what requests for cases do to
 * the store behind it. Requests go out through send, which gives only the status; what they
 * changed is then read directly from server.world.store. The store is shared and most tests use
 * the same sample case, so the order counts: a test that locks the case or takes it onto a device
 * has to release it again, or later edits are refused with 423. The start with a broken case is
 * the exception, with a store of its own in memory.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { door } from '../../calculation/testing/testContract.ts'
import type { Session } from '../../handler.ts'
import type { Contract } from '../../contracts/contract.ts'
import { addContract, changeContract } from '../../offlineService/contracts.ts'
import { fillWithSamples } from '../../samples.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { Collection, Store } from '../../store.ts'

let server: RunningServer
// The sessions are put straight into the store, without a login. The token is the bare name, so
// the header 'Access-Token: ben' is enough to act as user-ben. Both belong to one company and
// differ only as users, which the test of the lock needs.
beforeAll(async () => {
  server = await startServer()
  for (const name of ['anna', 'ben'])
    sessions().set(name, { token: name, userId: `user-${name}`, clientId: 'nordlicht' })
})
afterAll(() => server.close())

const sessions = () => server.world.store.collection<Session>('session')
const cases = () => server.world.store.collection<CaseRecord>('case')
const id = sampleCaseId(1)

/** Gives the status. */
async function send(method: string, path: string, body?: unknown, token = 'anna'): Promise<number> {
  // Without a body neither the content type nor the body is sent: spreading false into the headers
  // adds nothing. A body of null would still be sent, as the text "null".
  const answer = await fetch(server.address + path, {
    method,
    headers: { 'Access-Token': token, ...(body !== undefined && { 'Content-Type': 'application/json' }) },
    body: body === undefined ? undefined : JSON.stringify(body),
  })
  // Who leaves an answer unread keeps the server from closing.
  await answer.text()
  return answer.status
}

/**
 * A patch is a list of edits, also when it has only one.
 */
const edit = (path: string, value: unknown) => [{ op: 'replace', path, value }]

// The rows go from a body that is no case, through single fields of a wrong type deep in the
// record, to identity: another id or company has to be refused although the value itself is well
// formed. The last path begins with a slash, so that this spelling can't get round the check of
// the id.
test.each<[string, unknown]>([
  ['PUT', { x: 1 }],
  ['PATCH', edit('admin_data', null)],
  ['PATCH', edit('admin_data/creation_date', 5)],
  ['PATCH', edit('participants/participants', [null])],
  ['PATCH', edit('participants/participants/0/name1', 5)],
  ['PATCH', edit('vehicle_data/vehicle_equipment/serial', 'x')],
  ['PATCH', edit('vehicle_data/vehicle_equipment/serial/0/included_equipment', { x: 1 })],
  ['PATCH', edit('vehicle_data/vehicle_axle/mounted', { x: 1 })],
  ['PATCH', edit('vehicle_data/vehicle_axle/mounted/0', null)],
  ['PATCH', edit('vehicle_data/vehicle_axle/spare', null)],
  ['PATCH', edit('calculations/calculations/0/repair_wages', null)],
  ['PATCH', edit('salvage/bids', 'x')],
  ['PATCH', edit('client_id', 'alpenblick')],
  ['PATCH', edit('office_id', 'office-wien')],
  ['PATCH', edit('/id', sampleCaseId(2))],
])('%s with %j leaves the case as it was', async (method, body) => {
  const before = cases().get(id)
  expect(await send(method, `/api/cases/${id}`, body)).toBe(400)
  expect(cases().get(id)).toEqual(before)
})

test('the copy of an older case was created today, and has no photo yet', async () => {
  // Both are taken before the request: the copy is then the one case whose id is not among the
  // known ones, and its date can't lie before the noted moment.
  const [known, before] = [cases().all(), new Date().toISOString()]
  expect(await send('PUT', `/api/cases/${sampleCaseId(5)}/copy`, { copy_admin_data: true })).toBe(200)
  const copy = cases()
    .all()
    .find((own) => known.every((other) => other.id !== own.id))!
  // ISO times in UTC sort as text in the order of time, so comparing the strings is enough.
  expect(copy.admin_data.creation_date >= before).toBe(true)
  // The first case must have a photo, or its absence from the copy would prove nothing.
  expect(cases().get(sampleCaseId(5))!.vehicle_data.vehicle_foto).toBeTruthy()
  expect(copy.vehicle_data.vehicle_foto).toBeUndefined()
})

test("a bid needs texts about its bidder: the search for one reads every bid's", async () => {
  const bid = { amount: 100, bidder_name: 'Hansen' }
  // A number is refused, whereas null passes as a text that is not given.
  expect(await send('POST', `/api/cases/${id}/salvage/bids`, { ...bid, bidder_city: 5 })).toBe(400)
  expect(await send('POST', `/api/cases/${id}/salvage/bids`, { ...bid, bidder_city: null })).toBe(200)
})

test('what a device sends back and is no case leaves the case as it was', async () => {
  await send('GET', `/api/cases/${id}?offline=true&transferId=t1`)
  // Read only after the case has gone onto the device, so that the refused PUT alone could make a
  // difference.
  const before = cases().get(id)
  expect(await send('PUT', `/api/cases/${id}?offline=true`, { transferId: 't1' })).toBe(400)
  expect(cases().get(id)).toEqual(before)
  // Without a transferId this takes the case from whoever has it. If the mark stayed, checkLock
  // would refuse later patches as CaseOffline.
  await send('DELETE', `/api/cases/${id}/force-processing`)
})

test('extras that are ticked on the web and on a device which has taken the case along are all fitted', async () => {
  const extras = ({ vehicle_data }: CaseRecord) => vehicle_data.vehicle_equipment!.optionalPossible!
  // An extra that is not found makes Object.assign throw, so a wrong number fails the test instead
  // of ticking nothing.
  const tick = (record: CaseRecord, number: number) =>
    Object.assign(
      extras(record).find(({ zav_id }) => zav_id === number)!,
      { selected: true },
    )
  await send('GET', `/api/cases/${id}?offline=true&transferId=t2`)
  // The device works on a clone, so its tick of 401 reaches the server only by the PUT.
  const sent = structuredClone(cases().get(id)!)
  tick(sent, 401)
  // Written straight into the store, because a PATCH of vehicle_data is refused while the case
  // lies on a device. The device's record knows nothing of 402, so storing it as sent would lose
  // that tick.
  cases().update(id, (record) => void tick(record, 402))
  expect(await send('PUT', `/api/cases/${id}?offline=true`, { ...sent, transferId: 't2' })).toBe(200)
  expect(extras(cases().get(id)!).map(({ zav_id, selected }) => [zav_id, selected])).toEqual([
    [401, true],
    [402, true],
  ])
})

test('marks that turn the text round do not get into a case, and letters of any script do', async () => {
  // U+202E and U+2067 make the text after them run from right to left. Only these two go: the
  // spaces, the comma and the Cyrillic letters stay.
  await send('PATCH', `/api/cases/${id}`, edit('admin_data/claim_location', 'Elbe\u202E 12\u2067, 20457 Гамбург'))
  expect(cases().get(id)!.admin_data.claim_location).toBe('Elbe 12, 20457 Гамбург')
})

test("a case can't be given another company's calculation or files", async () => {
  const { store } = server.world
  const foreign = addContract(store, { clientId: 'alpenblick' })
  // The file does exist, so an unknown id is not the reason for the refusals below.
  store.setFile('foreign', 'image/jpeg', Buffer.from('x'))
  const { calculations, media } = cases().get(id)!
  for (const edits of [
    edit('calculations/calculations', [{ ...calculations.calculations[0], zav_contract_number: Number(foreign.id) }]),
    edit('media/files', [{ ...media.files[0], id: 'foreign' }]),
    edit('valuation/documents', [{ id: 'foreign' }]),
    edit('salvage/ct_protocol_id', 'foreign'),
  ])
    expect(await send('PATCH', `/api/cases/${id}`, edits), edits[0]!.path).toBe(400)
})

test('a case is stored with its calculation or not at all, also when the server fails in between', async () => {
  const before = cases().get(id)!
  const contract = String(before.calculations.calculations[0]!.zav_contract_number)
  const told = vi.spyOn(console, 'error').mockReturnValue()
  // Kept before the spy takes its place; calling the method by its name inside the mock would call
  // the mock again.
  const { set } = Collection.prototype
  const failing = vi.spyOn(Collection.prototype, 'set').mockImplementation(function (
    this: Collection<object>,
    own,
    item,
  ) {
    // All collections share the prototype, so the write is recognised by its key: only storing
    // under the contract's number fails, and the other writes go through.
    if (own === contract) throw new Error('The power fails')
    return set.call(this, own, item)
  })
  expect(await send('PATCH', `/api/cases/${id}`, edit('vehicle_data/vehicle_mileage_read', 987_654))).toBe(500)
  // Restored before anything else, or the contract could not be stored in the later tests either.
  for (const spy of [failing, told]) spy.mockRestore()
  expect(cases().get(id)).toEqual(before)
})

test('a whole case is stored by who holds it, and by nobody else', async () => {
  const record = { ...cases().get(id)!, notes: [] }
  await send('PUT', `/api/cases/${id}/lock`, undefined, 'ben')
  expect(await send('PUT', `/api/cases/${id}`, record)).toBe(423)
  expect(await send('PUT', `/api/cases/${id}`, record, 'ben')).toBe(200)
  // Otherwise the case would stay with ben, and anna's edits of it would be refused.
  await send('PUT', `/api/cases/${id}/unlock`, undefined, 'ben')
})

test('a server starts with a broken case, which it leaves out and names', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue()
  const store = new Store(':memory:')
  fillWithSamples(store)
  const all = store.collection('case').all().length
  // This replaces a sample under its own id, so the count stays the same until the second fill
  // takes the broken case out. That gives one less than before, and the sample is not put back in
  // its place.
  store.collection('case').set(id, { id, client_id: 'nordlicht', x: 1 })
  fillWithSamples(store)
  expect(store.collection('case').all()).toHaveLength(all - 1)
  expect(store.collection('broken case').get(id)).toMatchObject({ x: 1 })
  expect(told).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(id))
  told.mockRestore()
})

test('a calculation says that it has drawings, also once the reference vehicle that lent them is removed, but not without damage', async () => {
  const van = sampleCaseId(5)
  const calculation = cases().get(van)!.calculations.calculations[0]!
  const hasDrawings = async () => {
    const path = `${server.address}/api/cases/${van}/calculations`
    const read = async (address: string) => (await fetch(address, { headers: { 'Access-Token': 'anna' } })).json()
    const [list, one] = (await Promise.all([path, `${path}/${calculation.id}`].map(read))) as [
      { content: Calculation[] },
      { content: Calculation },
    ]
    // The list and the single calculation must agree, hence two values. One missing from the list
    // gives undefined, which equals neither true nor false and so fails the test.
    return [list.content.find(({ id: own }) => own === calculation.id), one.content].map((own) => own?.has_drawings)
  }
  expect(await hasDrawings()).toEqual([false, false])
  const contract = (change: (own: Contract) => void) =>
    changeContract(server.world.store, String(calculation.zav_contract_number), change)
  // Only the contract changes here, not the case: the flag has to follow the contract when the
  // calculation is read.
  contract((own) => void (own.vehicleKey = 'car'))
  expect(await hasDrawings()).toEqual([true, true])
  contract((own) => void (own.positions = []))
  expect(await hasDrawings()).toEqual([false, false])
})

test('a calculation says what is taken off single parts', async () => {
  const calculation = cases().get(id)!.calculations.calculations[0]!
  const path = `/api/cases/${id}/calculations/${calculation.id}`
  async function deducted(more: Parameters<typeof door>[1]): Promise<unknown> {
    changeContract(server.world.store, String(calculation.zav_contract_number), (own) => {
      // The door replaces all positions, so no percentage is carried over from the call before:
      // the third call finds no worn part although the second had one.
      own.positions = [door('E', more)]
    })
    expect(await send('PUT', `${path}/calculate`)).toBe(200)
    const answer = await fetch(server.address + path, { headers: { 'Access-Token': 'anna' } })
    const { has_worn_parts, has_damaged_parts } = ((await answer.json()) as { content: Calculation }).content
    return [has_worn_parts, has_damaged_parts]
  }
  expect(await deducted({})).toEqual([false, false])
  expect(await deducted({ nfaPercentage: 30 })).toEqual([true, false])
  expect(await deducted({ preDamagePercentage: 50 })).toEqual([false, true])
})
