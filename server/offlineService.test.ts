import { afterAll, beforeAll, expect, it } from 'vitest'
import { startServer, type RunningServer } from './app.ts'
import { offlineAccount, offlineService } from './offlineService.ts'
import { createContract } from './offlineService/contracts.ts'

let server: RunningServer
beforeAll(async () => {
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

async function download(encodings: string) {
  const account = { ...offlineAccount, action: 'generateToken', user: offlineAccount.customerLogin }
  const token = await (await post(offlineService.authURL, account)).text()
  const answer = await post(
    `${offlineService.serviceURL}getZidAdOfflineData`,
    { contractId: 1, group: 'all', data: 'global' },
    { 'ZAV-AuthorizationToken': token, 'Accept-Encoding': encodings },
  )
  const [sent, told] = ['Content-Length', 'Gzip-Content-Length'].map((name) => Number(answer.headers.get(name)))
  return { encoding: answer.headers.get('Content-Encoding'), sent, told, text: await answer.text() }
}

it('sends the sample car in a second of a slow line, and tells the same size for the progress however it is packed', async () => {
  const [gzip, brotli] = [await download('gzip'), await download('gzip, deflate, br')]
  expect(gzip).toMatchObject({ encoding: 'gzip', told: gzip.sent })
  expect(brotli).toMatchObject({ encoding: 'br', told: gzip.sent })
  expect(brotli.text === gzip.text).toBe(true)
  expect(brotli.sent).toBeLessThan(200_000)
})
