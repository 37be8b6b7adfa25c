/*
 * Calls the offline service over HTTP, on one server that all tests here share and with contract 1
 * created in its store. `call` first fetches a token, because each is used up by one request, and
 * then sends the operation with it. The tests look at the packing of answers, at refusals and at
 * which company's contracts can be reached.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startServer, type RunningServer } from './app.ts'
import { offlineService } from './offlineService.ts'
import { accountOf } from './offlineService/accounts.ts'
import { createContract, findContract } from './offlineService/contracts.ts'
import { operations } from './offlineService/operations.ts'

let server: RunningServer
beforeAll(async () => {
  // The server runs in this process, so tests can prepare and read its store directly.
  server = await startServer()
  createContract(server.world.store, '1')
})
afterAll(() => server.close())

const post = (address: string, body: object, headers = {}): Promise<Response> =>
  fetch(server.address + address, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
  })

/** A call with a token of the company, as its devices make it. */
async function call(company: string, operation: string, request: object, encodings = 'gzip'): Promise<Response> {
  // The password and signature are random and made on first use, so they have to be read from the
  // store.
  const account = accountOf(server.world.store, company)
  // The service expects the login under the name `user`; the other fields go by the names that
  // they have in the account.
  const login = { ...account, action: 'generateToken', user: account.customerLogin }
  const token = await (await post(offlineService.authURL, login)).text()
  const headers = { 'ZAV-AuthorizationToken': token, 'Accept-Encoding': encodings }
  return post(offlineService.serviceURL + operation, request, headers)
}

async function download(encodings: string) {
  const request = { contractId: 1, group: 'all', data: 'global' }
  const answer = await call('nordlicht', 'getZidAdOfflineData', request, encodings)
  // `fetch` unpacks the body but leaves the headers alone, so the size on the line has to come
  // from them. A missing header would count as 0.
  const [sent, told] = ['Content-Length', 'Gzip-Content-Length'].map((name) => Number(answer.headers.get(name)))
  return { encoding: answer.headers.get('Content-Encoding'), sent, told, text: await answer.text() }
}

it('sends the sample car in a second of a slow line, and tells the same size for the progress however it is packed', async () => {
  const [gzip, brotli] = [await download('gzip'), await download('gzip, deflate, br')]
  expect(gzip).toMatchObject({ encoding: 'gzip', told: gzip.sent })
  expect(brotli).toMatchObject({ encoding: 'br', told: gzip.sent })
  // Compared outside `toBe`, as a failure would otherwise print both long texts.
  expect(brotli.text === gzip.text).toBe(true)
  // 200,000 bytes in a second are 1.6 megabits per second.
  expect(brotli.sent).toBeLessThan(200_000)
})

it.each(Object.keys(operations))("%s does not reach another company's contract", async (operation) => {
  const { store } = server.world
  const before = JSON.stringify(findContract(store, '1'))
  const modifications = { orderComment: 'theirs' }
  // The contract is checked before the other fields, so the answer is 409 even where something
  // else is missing, such as `request` for `getVehicleRimImages`.
  const request = { contractId: 1, data: 'info', modifications, costRateFactors: '{}', equipment: '{}', processes: [] }
  const answer = await call('alpenblick', operation, request)
  expect([answer.status, await answer.json()]).toEqual([409, { resultCode: 'ContractNotAvailable' }])
  expect(JSON.stringify(findContract(store, '1'))).toBe(before)
})

// Contract 1 belongs to the calling company here, so these requests pass that check and fail at
// the next, on what the operation itself needs. The lone "{" is no valid JSON, which is refused
// like equipment of the wrong shape.
it.each<[string, object]>([
  ['saveOfflineModifications', {}],
  ['saveOfflineModifications', { modifications: { positionsData: { added: [null] } } }],
  ['getCalculationPreview', { modifications: { equipmentData: 5 } }],
  ['getCalculationPreview', { modifications: { costRateFactors: { CalculationFactor: 5 } } }],
  ['checkEquipmentOffline', {}],
  ['updateEquipmentOffline', { equipment: '{' }],
  ['getVehicleRimImages', {}],
])('%s refuses the request %j', async (operation, request) => {
  const answer = await call('nordlicht', operation, { contractId: 1, ...request })
  expect([answer.status, await answer.text()]).toEqual([400, 'The request could not be read'])
})

it('lists the contracts of the own company', async () => {
  const list = async (company: string) =>
    ((await (await call(company, 'getContractInfoList', {})).json()) as { contractId: number }[]).map(
      ({ contractId }) => findContract(server.world.store, contractId).clientId,
    )
  // Sets ignore how many contracts there are, but an empty list would still fail.
  for (const company of ['nordlicht', 'alpenblick']) expect(new Set(await list(company))).toEqual(new Set([company]))
})
