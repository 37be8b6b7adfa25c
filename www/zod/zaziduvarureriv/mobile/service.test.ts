/*
 * Runs the controller of the part selection against a service that is started anew for each test,
 * and compares what goes over the wire with what lies on the device afterwards. A fault is handed
 * to `service.server.control` before the call that shall meet it, and is used up by that call.
 * Where the timing of an answer matters, `fetch` itself is replaced, and has to be restored before
 * the next test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { forgetModules, load, loadAll } from '../../modules.ts'
import type { ContractInfo, MobileController } from '../controller/mobileController.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import type { InitialData } from '../model/records.ts'
import { graphical, loadPositions } from '../testing/positions.ts'
import { positionsController } from '../controller/positionsController.ts'
import { startTestService, type TestService } from '../testing/testService.ts'

let service: TestService
let contract: MobileController
beforeEach(async () => {
  service = await startTestService()
  contract = service.partSelection.mobileController
})
afterEach(async () => {
  // The loaded modules keep state such as the flags of the calculation, so the next test has to
  // load them afresh.
  forgetModules()
  await service.close()
})

describe('a call', () => {
  it('goes to the service that it names, with a token of its own', async () => {
    expect(await contract.getServerVersion()).toBe('Stand-in 1.0')
    expect(await contract.getServerVersion()).toBe('Stand-in 1.0')
    const [token, version, ...others] = service.server.control.requests
    // Two calls make one request for a token and one for the version; the second call is answered
    // without any request.
    expect(others).toEqual([])
    expect(token!.body).toMatchObject({
      action: 'generateToken',
      user: contract.customerLogin,
      productVariant: 'pellucor',
    })
    expect(version).toMatchObject({ operation: 'getProductVersion', body: { clientVersion: contract.clientVersion } })
    expect(version!.token).toMatch(/./)
  })

  // A failure is a plain text of up to three lines: the name of the service, the reason if the
  // body holds one, and the status if there was an answer. After a broken connection the first
  // line stands alone.
  it.each([
    ['a refusal', { kind: 'fail', status: 500, body: '' }, 'Error invoking service getContractInfoList\nStatus:500'],
    [
      'a refusal with a reason',
      { kind: 'fail', status: 409, body: 'Closed' },
      'Error invoking service getContractInfoList\nClosed\nStatus:409',
    ],
    ['a broken connection', { kind: 'break' }, 'Error invoking service getContractInfoList'],
  ] as const)('tells %s', async (_name, fault, failure) => {
    service.server.control.disturb('getContractInfoList', fault)
    await expect(contract.invokeService('getContractInfoList', {})).rejects.toBe(failure)
  })

  it('counts as lost when nothing comes for half a minute, but not while the answer trickles in', async ({
    onTestFinished,
  }) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void (vi.useRealTimers(), vi.restoreAllMocks()))
    let answer!: ReadableStreamDefaultController<Uint8Array>
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
      if (String(address).includes('token')) return new Response('token')
      // The replaced `fetch` does not heed the signal by itself. Without passing the abort on to
      // the stream, the reading would wait for ever.
      request!.signal!.addEventListener('abort', () => answer.error(new Error('Broken off')))
      return new Response(new ReadableStream({ start: (stream) => void (answer = stream) }))
    })
    const failed = vi.fn()
    // Catching at once keeps the rejection from going unhandled while the clock is moved, and lets
    // `await call` below go through.
    const call = contract.invokeService('getContractInfoList', {}).catch(failed)
    await vi.waitUntil(() => answer)
    // The parts come at 0, 20 and 40 seconds. At 60 seconds the whole call has taken longer than
    // half a minute, but the silence has lasted only 20 seconds, so it goes on. At 80 seconds the
    // silence has reached 40, and the call fails.
    for (let part = 0; part < 3; part += 1) {
      answer.enqueue(new Uint8Array(1))
      await vi.advanceTimersByTimeAsync(20_000)
    }
    expect(failed).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(20_000)
    await call
    expect(failed).toHaveBeenCalledWith('Error invoking service getContractInfoList')
  })

  it('is not made without a connection, nor with an account that the service refuses', async () => {
    contract.isOffline = true
    await expect(contract.invokeService('getContractInfoList')).rejects.toBe('tamberil.noConnection')
    // Not even a token is asked for while the controller is offline.
    expect(service.server.control.requests).toEqual([])
    contract.isOffline = false
    contract.password = 'wrong'
    await expect(contract.invokeService('getContractInfoList')).rejects.toMatchObject({ status: 401 })
    // A wrong password is refused before the service itself is called, so its list of calls stays
    // empty.
    expect(service.calls()).toEqual([])
  })

  it('sends the account to no address without encryption but the own device', async () => {
    const send = vi.spyOn(globalThis, 'fetch')
    contract.authURL = 'http://service.example/token'
    await expect(contract.invokeService('getContractInfoList')).rejects.toThrow('https')
    // The request for the token carries the login, so that one must not go out either.
    expect(send).not.toHaveBeenCalled()
    send.mockRestore()
  })
})

it('the progress of a download follows the bytes, and never passes 100', async () => {
  const seen: number[] = []
  // The text has 1005 bytes: 24 before the filler, 979 in it and 2 behind it.
  const body = new TextEncoder().encode(JSON.stringify({ byGroup: {}, filler: 'x'.repeat(979) }))
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    if (String(address).includes('token')) return new Response('token')
    // The reader has got 500, then 1005, then 10005 bytes. The blanks at the end push the count
    // far past the expected size, and JSON allows them there, so the body can still be parsed.
    const parts = [body.subarray(0, 500), body.subarray(500), new TextEncoder().encode(' '.repeat(9000))]
    const stream = new ReadableStream(
      {
        pull(controller) {
          // With a `highWaterMark` of 0 the stream pulls only when the reader asks, so each look
          // at the progress falls after the part before it has been counted.
          seen.push(contract.getGraphicsProgress(1))
          const part = parts.shift()
          if (part) controller.enqueue(part)
          else controller.close()
        },
      },
      { highWaterMark: 0 },
    )
    return new Response(stream, { headers: { 'Gzip-Content-Length': '1000' } })
  })
  await contract.saveGroupsForOffline(1, 'graphics_1', {})
  // 500 bytes show as 9 and not as 50, so the length in the header is not itself taken for the
  // whole. The last value is held at 100.
  expect(seen).toEqual([0, 9, 19, 100])
  vi.restoreAllMocks()
})

describe('an open contract', () => {
  beforeEach(async () => {
    await service.partSelection.saveContract(1)
    // Nothing starts the page here, so the stored info is put on the controller by hand.
    contract.info = await contract.getGlobalData<ContractInfo>('info')
  })

  // The kind is 0 for a text, 1 for a number and -1 when none is chosen. Numbers may come as text
  // or as numbers, and a blank at the end does no harm. 5011 finds the part through its right
  // side, although `dvnLeft` is 5010.
  it.each([
    ['text in any case', 0, 'BONNET HINGE', 3020],
    ['number', '1', '3010', 3010],
    ['number of the right side', -1, 5011, 5010],
    ['text, when no kind is chosen', -1, 'bonnet hinge ', 3020],
  ])('finds parts on the device by %s', async (_name, kind, wanted, dvnLeft) => {
    // Empties the list of calls, so that the look at the end shows those of the search alone.
    service.calls()
    const found = await contract.searchParts(kind, wanted)
    expect(found?.map((part) => part.dvnLeft)).toContain(dvnLeft)
    // A search that returned the whole group would contain the wanted part, too; the small number
    // shows that it selects.
    expect(found!.length).toBeLessThan(6)
    expect(service.calls()).toEqual([])
  })

  it('asks the server for a spare-part number', async () => {
    const { partNo } = (await contract.getGroupData('graphics_910042_en_GB', 3)).parts![0]!
    // The number is found also when it is typed without blanks, and an unknown one gives an empty
    // list instead of a failure.
    expect(await contract.searchParts(2, partNo!.replaceAll(' ', ''))).toHaveLength(1)
    expect(await contract.searchParts(2, '0')).toEqual([])
  })

  it('loses no equipment when two changes come at once', async () => {
    await loadAll(['zod.controller.calculationController'])
    // Both calls read and write the same stored info. If they overlapped, the later writing would
    // undo the earlier one. Taking away 999, which isn't there, changes nothing, and 205 appears
    // once.
    await Promise.all([contract.updateEquipmentsInInfo([7], [101]), contract.updateEquipmentsInInfo([8, 205], [999])])
    expect((await contract.getGlobalData<ContractInfo>('info')).equipments).toEqual([205, 500, 7, 8])
    await contract.updateEquipment('3010', JSON.stringify({ selected: [9], deselected: [7] }))
    await vi.waitFor(async () =>
      expect((await contract.getGlobalData<ContractInfo>('info')).equipments).toEqual([205, 500, 8, 9]),
    )
    // `updateEquipmentsInInfo` has changed the copy on the device alone: the server still has 101
    // and has never heard of 8.
    expect(service.contract(1).equipment).toEqual([101, 205, 9])
  })

  it('keeps what comes after the user has gone on to another contract', async () => {
    await loadAll(['zod.controller.calculationController'])
    await service.partSelection.saveContract(2)
    contract.contractId = 1
    const answer = contract.updateEquipment('44910', JSON.stringify({ selected: [250], deselected: [] }))
    // The number changes before the call has got its answer. It must have noted its contract at
    // the start, or the answer would be stored with contract 2.
    contract.contractId = 2
    await answer
    const stored = async (contractId: number) => {
      // `getGlobalData` reads from the contract whose number is set at the moment, so each look
      // has to set it first.
      contract.contractId = contractId
      const { extendedPartInformation } = await contract.getGlobalData<InitialData>('global')
      const { equipments } = await contract.getGlobalData<ContractInfo>('info')
      return [equipments.includes(250), extendedPartInformation?.[44910]?.price]
    }
    await vi.waitFor(async () => expect(await stored(1)).toEqual([true, 512]))
    expect(await stored(2)).toEqual([false, undefined])
  })

  it('takes its result for old once the equipment is changed', async () => {
    const calculation = await load('zod.controller.calculationController')
    calculation.uncalculatedModifications = false
    calculationResultData.hasCalcResult = true
    await contract.updateEquipment('3010', JSON.stringify({ selected: [9], deselected: [] }))
    expect([calculation.uncalculatedModifications, calculationResultData.hasCalcResult]).toEqual([true, false])
    // The info is written on its own time; waiting for it keeps the writing from running into the
    // end of the test.
    await vi.waitFor(async () => expect((await contract.getGlobalData<ContractInfo>('info')).equipments).toContain(9))
  })

  it('previews the result of its unsaved positions without storing them', async () => {
    await loadAll(['zod.controller.calculationController'])
    loadPositions()
    positionsController.addPosition(graphical(3010, 'E'), true)
    const result = await contract.getCalcResultData()
    expect(result.stickyTotalNet).toBeGreaterThan(result.stickyParts as number)
    expect(result.stickyParts).toBeGreaterThan(300)
    // The position counts in the amounts above, yet the contract on the server must remain without
    // it.
    expect(service.contract(1).positions).toEqual([])
  })

  it('stores cost rates once the server has taken them', async () => {
    service.server.control.disturb('saveZidadOfflineCostRates', { kind: 'fail', status: 500 })
    const costRates = { costRateFactors: { SparePartFactor: { smallSparePartPercentOfWage: 5 } } }
    await expect(contract.saveCostRates(costRates)).rejects.toContain('saveZidadOfflineCostRates')
    // The server is asked first. Had the device stored the rates before the refusal, the two would
    // differ from now on.
    expect(await contract.getGlobalData('costRatesData')).not.toEqual(costRates)
    await contract.saveCostRates(costRates)
    expect(await contract.getGlobalData('costRatesData')).toEqual(costRates)
    expect(service.contract(1).costRateFactors).toMatchObject(costRates.costRateFactors)
  })
})

it('lists the contracts of the server, and which of them are here', async () => {
  await service.partSelection.saveContract(2)
  const listed = async (withStored: boolean) => {
    const contracts = await service.partSelection.getOnlineContracts(100, 0, null, withStored)
    return contracts.filter(({ contractId }) => [1, 2].includes(Number(contractId)))
  }
  // `toMatchObject` compares the length of a list as well, so this shows that contract 2, which is
  // on the device, is left out unless asked for.
  expect(await listed(false)).toMatchObject([{ contractId: 1, isOffline: false }])
  expect(await listed(true)).toMatchObject([
    { contractId: 1, isOffline: false },
    { contractId: 2, isOffline: true },
  ])
})
