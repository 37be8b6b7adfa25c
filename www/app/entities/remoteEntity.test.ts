/*
 * Checks how an entity talks to its server, with one mock standing in for the read, update and
 * delete requests. Each test fixes the answer first, calls the entity, and then looks at what was
 * sent, what came back and what the document holds. The thread through the tests is that the
 * payload of the answer decides: without one, neither the document nor the final state changes.
 */
import { describe, expect, it, vi } from 'vitest'
import { RemoteEntity, RemoteResponseScheme, type RemoteFns } from './remoteEntity.ts'

/**
 * An answer in the default scheme, with its payload under `data`.
 */
const success = (data: unknown): unknown => ({ status: 'SUCCESS', data })

/**
 * The three requests share one mock, so its calls are counted together. There is no create
 * request.
 */
function remote(answer: unknown) {
  const request = vi.fn<(...values: unknown[]) => Promise<unknown>>(async () => answer)
  const fns: Partial<RemoteFns> = { read: request, update: request, delete: request }
  return { request, entity: new RemoteEntity({ valuation: { service: 'old', note: 'x' } }, undefined, fns) }
}

describe('storing', () => {
  // The value sent and the value answered differ on purpose: the document must end with the
  // server's text, while `note`, which the answer does not name, stays.
  it('sends one operation, takes over only what the answer carries and gives the answer', async () => {
    const answer = success({ valuation: { service: 'as the server has it' } })
    const { entity, request } = remote(answer)
    expect(await entity.storeProperty('valuation.service', 'sent')).toBe(answer)
    expect(request).toHaveBeenCalledWith([{ op: 'replace', path: 'valuation/service', value: 'sent' }], entity)
    expect(entity.getJSON()).toEqual({ valuation: { service: 'as the server has it', note: 'x' } })
  })

  // The removal waits for a payload too, so a refused delete leaves `old` in place.
  it('changes nothing by an answer without a payload, but hands it to the caller', async () => {
    const refusal = { status: 'FAIL', additional_code: 'no' }
    const { entity } = remote(refusal)
    expect(await entity.deleteProperty('valuation.service')).toBe(refusal)
    expect(entity.getProperty('valuation.service')).toBe('old')
  })

  // `a.b.c` is sent but missing from the answer, so it does not appear in the document.
  // `valuation.note` goes because it was sent as null and the answer has a payload.
  it('stores several values in one request, where null removes', async () => {
    const { entity, request } = remote(success({ added: 1 }))
    await entity.storeProperties({ 'a.b.c': 1, 'valuation.note': null })
    const operations = [
      { op: 'replace', path: 'a/b.c', value: 1 },
      { op: 'remove', path: 'valuation/note' },
    ]
    // The operations are the only argument here; the entity is passed along just for a single
    // property.
    expect(request.mock.calls).toEqual([[operations]])
    expect(entity.getJSON()).toEqual({ valuation: { service: 'old' }, added: 1 })
    // Nothing to store means no request, hence still one call.
    await entity.storeProperties({})
    expect(request).toHaveBeenCalledTimes(1)
  })

  // Capitals in a row form one word, except the last when a small letter follows: `KBANumbers`
  // splits into `KBA` and `Numbers`, `zavECode2` into `zav`, `E`, `Code` and `2`. The filters run
  // in list order, each on the result before it: `v`, `v1`, `v12`.
  it.each([
    ['locked', 'Locked'],
    ['vehicle.mileage_read', 'VehicleMileageRead'],
    ['zavECode2', 'ZavECode2'],
    ['KBANumbers', 'KbaNumbers'],
  ])('passes the value of %s through the filters of its own chain', async (path, suffix) => {
    const { entity, request } = remote(success(null))
    entity.setFilters({ [`beforeUpdateProperty${suffix}`]: [(value) => `${value}1`, (value) => `${value}2`] })
    await entity.storeProperty(path, 'v')
    expect(request.mock.calls[0]![0]).toMatchObject([{ value: 'v12' }])
  })

  // A rejected request passes through unchanged. An entity built without requests rejects as well,
  // instead of throwing at the call, because storeProperty is async.
  it('fails with the request and says which one is missing', async () => {
    const { entity, request } = remote(undefined)
    request.mockRejectedValue(new Error('offline'))
    await expect(entity.storeProperty('a', 1)).rejects.toThrow('offline')
    await expect(new RemoteEntity({}).storeProperty('a', 1)).rejects.toThrow('no update request')
  })
})

describe('reading and deleting', () => {
  it('goes through its states and leaves the document to the caller', async () => {
    const { entity } = remote(success({ id: 1 }))
    // `MINE` joins `INIT`, and both vanish on reading, since setState replaces the whole list.
    entity.addFilter('afterRead', (data) => ({ ...(data as object), read: true })).addState('MINE')
    const reading = entity.retrieveData()
    // Checked before the await: the state is set synchronously, ahead of the request.
    expect(entity.getState()).toEqual(['LOADING'])
    expect(await reading).toEqual({ id: 1, read: true })
    expect(entity.getState()).toEqual(['LOADED'])
    expect(await entity.delete()).toEqual({ id: 1 })
    // The note is still there because neither reading nor deleting writes the payload into the
    // document.
    expect([entity.getState(), entity.getProperty('valuation.note')]).toEqual([['DELETED'], 'x'])
  })

  // Without a payload, reading gives undefined but deleting gives the whole answer, so the caller
  // can see why.
  it('stays on the way when the answer carries nothing', async () => {
    const { entity } = remote({ status: 'SUCCESS' })
    expect([await entity.retrieveData(), entity.hasState('LOADING')]).toEqual([undefined, true])
    expect([await entity.delete(), entity.hasState('DELETING')]).toEqual([{ status: 'SUCCESS' }, true])
  })
})

// `INIT` is replaced where it stands, which puts `C` before `A`. Unknown names must change
// nothing: removing by a position of -1 would drop the last state.
it('keeps each state once', () => {
  const entity = new RemoteEntity().addState('A').addState('A').replaceState('missing', 'B').replaceState('INIT', 'C')
  expect(entity.removeState('missing').getState()).toEqual(['C', 'A'])
})

it('reads answers of another form by another scheme', async () => {
  const scheme = new RemoteResponseScheme({
    dataProperty: 'content',
    statusProperty: 'responseStatus',
    successStatus: 200,
    codeProperty: 'resultCode',
    successCode: 'OK',
  })
  const answer = { content: { price: 1 }, responseStatus: 200, resultCode: 'OK' }
  const { entity } = remote(answer)
  expect(await entity.setResponseScheme(scheme).retrieveData()).toEqual({ price: 1 })
  // retrieveData looks only at the payload; these marks are for the caller to test.
  expect([scheme.isSuccessStatus(answer), scheme.isSuccessCode(answer)]).toEqual([true, true])
  // By default `codeProperty` is false, meaning no code at all. It must not be taken for a member
  // called `false`, even one holding the success code 200.
  expect(new RemoteResponseScheme().isSuccessCode({ false: 200 })).toBe(false)
})
