/*
 * Runs a real server and uses it as another site would: a login by GET on `post.external`, then
 * pages fetched by a `Visitor` that carries the returned session as its `cid`, then the result.
 * `ask` unwraps the callback answers and `logIn` fills in a login that a test may change field by
 * field. The tests share one server and one store, with one contract per company made beforehand;
 * a test that needs other positions adds its own contract.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from './app.ts'
import { door, newDoor } from './calculation/testing/testContract.ts'
import { accountOf } from './offlineService/accounts.ts'
import { addContract, listContracts } from './offlineService/contracts.ts'
import { windscreenDvn } from './sampleCar/windscreens.ts'
import { Visitor } from './web/testing/visitor.ts'

let server: RunningServer
let own: string
let foreign: string
beforeAll(async () => {
  server = await startServer()
  own = addContract(server.world.store, { clientId: 'nordlicht', positions: newDoor }).id
  foreign = addContract(server.world.store, { clientId: 'alpenblick' }).id
})
afterAll(() => server.close())

/**
 * Each request comes from a new visitor, so nothing but the given fields ties it to an earlier
 * one.
 */
async function ask<Answer>(fields: Record<string, string>): Promise<Answer> {
  const text = await (await new Visitor(server).request('post.external', fields, 'GET')).text()
  // The answer is a script such as `quenta.getData(null)`. The slice starts behind the first
  // bracket and drops the last character, so brackets inside the JSON do no harm.
  return JSON.parse(text.slice(text.indexOf('(') + 1, -1)) as Answer
}
/**
 * The given fields come last and so replace the defaults. A refused login carries `error` and no
 * session.
 */
const logIn = (fields: Record<string, string>) =>
  ask<{ session: string; redirect?: string; error?: string }>({
    ZEX: `<data><az>${own}</az></data>`,
    clientLocation: 'https://host.example/',
    ...fields,
  })
const accountFor = (company: string) => {
  const { customerNumber, customerLogin, interfacePartnerSignature, password } = accountOf(server.world.store, company)
  return {
    account: { custNumber: customerNumber, login: customerLogin },
    signature: interfacePartnerSignature,
    password,
  }
}
/**
 * Leaves out the password, so that a login with these fields rests on the signature alone.
 */
const signed = (company = 'nordlicht') => {
  const { account, signature } = accountFor(company)
  return { ...account, signature }
}

test('a site gets the pages without a cookie, then the result, and ends its session', async () => {
  // First and last page are the same, which is why the button that ends the work is expected on
  // the first page already.
  const { session: cid, redirect } = await logIn({
    ...signed(),
    firstPage: 'GraphicalPartSelection',
    lastPage: 'GraphicalPartSelection',
  })
  expect(redirect).toBe('/vehicleRepair/graphicalPartSelectionPage.tmpl')
  // The visitor is handed the session from the login instead of signing in.
  const frame = Object.assign(new Visitor(server), { cid })
  expect(await frame.page('graphicalPartSelectionPage')).toMatchObject({
    lastCallData: { clientLocation: 'https://host.example/', caktAz: own, cid },
    data: { rightButtons: [{ id: 'btnGoEnd' }] },
  })
  expect(await ask({ cid, callback: 'quenta.getData' })).toContain('<gross>1507.02</gross>')
  await frame.request('sessionKill', { sessionId: cid })
  // With the conversation gone, `ready` is refused by a status, while the request for the result
  // is still answered, with null.
  expect((await frame.request('post.external', { ready: 'true' }, 'GET')).status).toBe(404)
  expect(await ask({ cid, callback: 'quenta.getData' })).toBeNull()
})

// The first value only names the case. Both cases have the same positions and differ in the
// calculation that the site has shown.
test.each([
  ['with alternative parts', 'spo', '1969.53'],
  ['by its glass, which is only a part of it', 'glass', '2303.82'],
])('a site that has shown a repair %s gets the total that is billed', async (_, calcTypeName, total) => {
  const { id } = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: [...newDoor, door('E', { processNumber: windscreenDvn })],
    chosenAlternatives: ['RK-50510100'],
  })
  const { session: cid } = await logIn({ ...signed(), ZEX: `{"az":"${id}"}`, firstPage: 'GraphicalPartSelection' })
  const frame = Object.assign(new Visitor(server), { cid })
  // The choice is made through the frame and the total is asked for by a fresh visitor, so the
  // choice has to be kept on the server.
  await frame.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName })
  expect(await ask({ cid, callback: 'quenta.getData' })).toContain(`<gross>${total}</gross>`)
})

// The fields are functions because the table is built before `beforeAll` has run: `accountFor`
// needs the started server. An expected `undefined` stands for a login that succeeds.
test.each<[string, () => Record<string, string>, string | undefined]>([
  [
    'with the password',
    () => ({ ...accountFor('nordlicht').account, pwd: accountFor('nordlicht').password }),
    undefined,
  ],
  ['with a wrong password', () => ({ ...accountFor('nordlicht').account, pwd: 'other' }), 'Unknown account'],
  ['without a password', () => accountFor('nordlicht').account, 'Unknown account'],
  ["with another company's account", () => signed('alpenblick'), 'Unknown contract'],
  ['for no contract', () => ({ ...signed(), ZEX: '{"az":"none"}' }), 'Unknown contract'],
  ['from a script', () => ({ ...signed(), clientLocation: 'javascript:alert(1)' }), 'Unknown client location'],
])('a login %s is answered with the error %3$s', async (_way, fields, error) => {
  expect((await logIn(fields())).error).toBe(error)
})

test("a token opens one contract of the user's company, once", async () => {
  const anna = await new Visitor(server).signIn()
  const getToken = (contractId: string) => anna.call('standIn.outsidePage', 'getToken', { contractId })
  // Fetches a new token at each call, since a token is good for one login only.
  const login = async () => ({ 'ZAV-AuthorizationToken': await (await getToken(own)).text() })
  expect((await getToken(foreign)).status).toBe(404)
  // The token is genuine but was given for `own`, so naming another contract in `ZEX` must not
  // open that one.
  expect((await logIn({ ...(await login()), ZEX: `{"az":"${foreign}"}` })).error).toBe('Unknown contract')
  const token = await login()
  // The entries are awaited in order: the first login uses the token up, and the second finds it
  // unknown.
  expect([(await logIn(token)).error, (await logIn(token)).error]).toEqual([undefined, 'Unknown account'])
})

test("a token does not get round another user's hold on the case", async () => {
  const { store } = server.world
  const { id, caseId } = listContracts(store, 'nordlicht').find(({ name }) => name === 'HH-4102')!
  // The hold is written straight into the store under the case of this contract, for a user other
  // than the one who fetches the token.
  store.collection('caseLock').set(caseId!, { userId: 'user-ben' })
  const anna = await new Visitor(server).signIn()
  const token = await (await anna.call('standIn.outsidePage', 'getToken', { contractId: id })).text()
  const { session: cid } = await logIn({ 'ZAV-AuthorizationToken': token, ZEX: `{"az":"${id}"}` })
  const { data } = await Object.assign(new Visitor(server), { cid }).page('graphicalPartSelectionPage')
  // The page still opens, but read-only, and its reason names the holder.
  expect(data.readOnlyReason).toContain('Ben Okafor')
})
