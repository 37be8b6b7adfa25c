/*
 * Follows salvage bids from the request to a market, through the remarks they earn when the case
 * changes, to the salvage value and the printed report. The tests open the page with `sentTo`,
 * `withOwnBid` or `openSalvage`, act through the tab or the services, and compare the page with
 * what `stored` returns. Some changes are written straight into the store, past the page;
 * `tab.init` then reads the page again before its bids are looked at. Actions that wait for a
 * dialog run side by side with its answer.
 */
import { expect, test, vi } from 'vitest'
import { bidsOf } from '../../../../server/documents/results.ts'
import type { PrintOrder } from '../../../../server/documents/template.ts'
import { otherVehicleOf, vehicleToOffer } from '../../../../server/results/bids.ts'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import { doubtsAboutResults } from '../../../../server/results/doubts.ts'
import { newCaseRecord, type CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { nameVehicle } from '../../../../server/vehicleCatalogue/identify.ts'
import { alvaComfort, faridBusiness } from '../../../../server/vehicleCatalogue/vehicles.ts'
import type { Doubt } from '../../calculation/doubts.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { keptDraft } from '../../fields/keptDraft.ts'
import type { MarketId } from '../marketsFormula.ts'
import type { BidRecord } from '../records.ts'
import type { BidDialogParameters, BidDraft } from '../tab/steps.ts'
import { flawsOf, remarksOn } from '../bidFlawsFormula.ts'
import { offerTo, openSalvage } from '../testing/openSalvage.ts'
import { createRegionalBids } from './regionalBids.ts'

/**
 * Without these, `vi.waitUntil` gives up after one second.
 */
const patient = { timeout: 15_000, interval: 5 }

/**
 * Returns when the market has the request but before it has answered, so a test chooses itself
 * whether to go on to `READY` or to a failure. `prepare` is applied on opening, so the request is
 * already made for the changed case.
 */
async function sentTo(id: MarketId, prepare?: (record: CaseRecord) => unknown) {
  const page = await openSalvage({ salvage: offerTo(id), prepare })
  await page.services.salvageService.scheduleSalvageRequest(page.caseId)
  await page.advanceTo(id, 'TRANSFERRED')
  // Nothing is shown; the spy only records the entries that the page would offer.
  const setup = vi.spyOn(page.services.luvanActionSheet, 'setup').mockImplementation(() => {})
  function menu() {
    // Opens the menu anew at each call, so its entries fit the state the market has by then.
    page.tab.openMarketContextMenu(page.market(id))
    return setup.mock.lastCall![0]
  }
  return { ...page, menu }
}

/** A user who types the same into every bid dialog. */
function typing(members: BidRecord, favorite: boolean) {
  // Sets the given members on the bid that the dialog was opened with, so the others stay: `{
  // amount: 750 }` typed over a bid by Hahn leaves the name. Being a mock, it can be given another
  // behaviour later and asked for its calls.
  return vi.fn(async ({ bid }: BidDialogParameters) => ({ bid: bid.setProperties(members), favorite }))
}

/**
 * Starts with one bid entered by hand, 1190 from Lorenz, chosen as the favourite unless told
 * otherwise. `steps` comes after the spread, so steps given in `opening` are replaced.
 */
async function withOwnBid(favorite = true, opening = {}) {
  const askForBid = typing({ bidder_name: 'Lorenz', amount: 1190, bidder_fax: '040 1' }, favorite)
  const page = await openSalvage({ ...opening, steps: { askForBid } })
  await page.tab.addRegionalBuyerBid()
  return { ...page, askForBid, bid: page.bids()[0]! }
}

test('bids arrive by push, below the replacement value, and the favourite becomes the salvage value', async () => {
  const { tab, bids, advanceTo, stored, market, services, menu, dialogs } = await sentTo('cartv')
  await advanceTo('cartv', 'READY')
  const amounts = bids().map((bid) => bid.getAmount()!)
  // The number of bids varies, but there are at least three, so the second one used below exists.
  expect([3, 4, 5]).toContain(amounts.length)
  expect(Math.max(...amounts)).toBeLessThan(Number(stored().result.valuation.replacement_value_gross))
  expect(stored().salvage).toMatchObject({ ct_sent: true, ct_received: true })

  // Fetching by hand after the push must not add the same bids a second time.
  await tab.getBidsManual('cartv')
  expect(bids()).toHaveLength(amounts.length)
  await tab.salvage.toggleFavouriteBid(bids()[1]!.getId()!)
  expect(stored().result.vehicle.price_salvage_gross).toBe(amounts[1])
  // The same call on the chosen bid takes the choice back. No salvage value was entered before, so
  // none remains.
  await tab.salvage.toggleFavouriteBid(bids()[1]!.getId()!)
  expect([tab.salvage.hasFavouriteBid(), stored().result.vehicle.price_salvage_gross]).toEqual([false, null])

  const list = await services.server.getFile(market('cartv').getBidsDocuments()[0]!.url)
  expect((await readPdf(await list.arrayBuffer())).join()).toContain(bids()[0]!.data.bidder_name)
  expect(menu().map(({ text }) => text)).toEqual(['Cancel request'])
  // The entry asks before it cancels, and the answer here declines.
  menu()[0]!.callback!()
  expect((await dialogs.answer('USER_CANCEL')).text).toContain('CarTV')
})

test('the results say when a higher bid has come than the chosen one, until its user chooses again', async () => {
  const { tab, bid, services, caseId } = await withOwnBid()
  const isHigherTold = async () => {
    // Asks the server again each time, since the doubts depend on the bids it has by then.
    const doubts = (await services.caseService.get(caseId)).casedata!.doubts as Doubt[]
    return doubts.some(({ since }) => since?.figure === 'bestBid')
  }
  const add = (amount: number) => services.salvageService.addSalvageBid(caseId, { bidder_name: 'Petersen', amount })
  await add(1150)
  // 1150 is below the chosen 1190 and gives no reason to doubt; 1750 is above it.
  expect(await isHigherTold()).toBe(false)
  await add(1750)
  expect(await isHigherTold()).toBe(true)
  // Its bidder may be too far away.
  await tab.salvage.storeFavouriteBid('')
  await tab.salvage.storeFavouriteBid(bid.getId()!)
  // Choosing the 1190 anew, with 1750 already in the list, settles the doubt. Only a bid that
  // comes later raises it again, as 1900 does.
  expect(await isHigherTold()).toBe(false)
  const { id } = (await add(1900)).content!
  expect(await isHigherTold()).toBe(true)
  await tab.salvage.storeFavouriteBid(id!)
  expect(await isHigherTold()).toBe(false)
})

test('bids for a vehicle that the case no longer has say so, and their list keeps its name', async () => {
  const { advanceTo, bids, market, services, tab, world, caseId, stored } = await sentTo('cartv')
  await advanceTo('cartv', 'READY')
  expect(market('cartv').data.other_vehicle).toBeUndefined()
  await tab.salvage.toggleFavouriteBid(bids()[0]!.getId()!)
  const outdated = async () => {
    const doubts = (await services.caseService.get(caseId)).casedata!.doubts as Doubt[]
    // A doubt may come without amounts, hence the default.
    return doubts.flatMap(({ amounts = [] }) => amounts)
  }
  expect(await outdated()).toEqual([])
  // The bids were made for the Norvan Alva, and the case now gets another vehicle. From here on
  // `other_vehicle` holds the name of the one that was offered.
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ vehicle_data }) => nameVehicle(vehicle_data, faridBusiness, 'en'))
  // Read from the server, as the page has not been read again since the change.
  const { other_vehicle } = (await services.salvageService.getSalvageMarket(caseId, 'cartv')).content!
  expect(other_vehicle).toContain('Norvan Alva')
  expect(await outdated()).toContain('price_salvage_gross')
  const { salvageSummary } = (await services.caseService.getSummary(caseId)).content!
  expect(salvageSummary!.bids![0]).toMatchObject({ other_vehicle })
  // The printed report has to name the former vehicle as well, not only the page and the summary.
  expect(JSON.stringify(bidsOf({ world, record: stored(), language: 'en' } as PrintOrder))).toContain(other_vehicle)
  const list = await services.server.getFile(market('cartv').getBidsDocuments()[0]!.url)
  expect((await readPdf(await list.arrayBuffer())).join(' ')).toContain(other_vehicle)

  const { salvageService } = services
  await salvageService.salvageCancelMarket(caseId, 'cartv')
  // After the cancellation the market is selected again, so that the next request goes to it, this
  // time for the new vehicle.
  await salvageService.patch(caseId, [replaceOperation('ct_selected', true)])
  await salvageService.scheduleSalvageRequest(caseId)
  await advanceTo('cartv', 'TRANSFERRED')
  await advanceTo('cartv', 'READY')
  const vehicles = (await salvageService.getSalvageBids(caseId, false)).content!.map((bid) => bid.other_vehicle)
  // The earlier bids stay in the list beside the new ones. Theirs is the former vehicle's name,
  // while the new ones have none because they fit the case.
  expect(new Set(vehicles)).toEqual(new Set([other_vehicle, undefined]))
  const newList = await services.server.getFile(market('cartv').getBidsDocuments()[0]!.url)
  expect((await readPdf(await newList.arrayBuffer())).join(' ')).toContain(`For ${other_vehicle}`)
})

test('bids for another mileage or to a cancelled request say so, and leave the report unless they are chosen', async () => {
  const { advanceTo, bids, market, services, tab, world, caseId, stored } = await sentTo('cartv')
  await advanceTo('cartv', 'READY')
  const [chosen, ...others] = bids().map((bid) => bid.getId())
  await tab.salvage.toggleFavouriteBid(chosen!)
  const setMileage = (mileage: number) =>
    world.store
      .collection<CaseRecord>('case')
      .update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_mileage_read = mileage))
  // Kept because the report has to name this mileage, and to return to it later.
  const before = Number(stored().vehicle_data.vehicle_mileage_read)
  // Gathers what a user learns in four places: the flaws shown on the page, the bids that will be
  // printed, the notice in the report and whether the results are in doubt. The page is read again
  // first, so that the bids carry the flaws of the present case.
  async function told() {
    await tab.init()
    const report = JSON.stringify(bidsOf({ world, record: stored(), language: 'en' } as PrintOrder))
    return {
      flaws: [...new Set(bids().flatMap(({ data }) => flawsOf(data)))],
      printed: bids().flatMap((bid) => (bid.isPrint() ? bid.getId() : [])),
      notice: /made for another mileage: [\d.]+ km|request for some bids was cancelled/.exec(report)?.[0],
      isDoubted: doubtsAboutResults(world.store, stored()).length > 0,
    }
  }
  // As long as nothing speaks against the bids, all of them are printed.
  const holding = { flaws: [], printed: [chosen, ...others], notice: undefined, isDoubted: false }
  expect(await told()).toEqual(holding)
  // Half a percent more does not count as another mileage.
  setMileage(before * 1.005)
  expect(await told(), 'it was estimated before').toEqual(holding)

  setMileage(114_280)
  // Once the mileage differs, only the chosen bid is still printed by default, and the notice
  // gives the mileage that the bids were made for.
  expect(await told()).toEqual({
    flaws: ['salvage.bid.otherMileage'],
    printed: [chosen],
    notice: `made for another mileage: ${before.toLocaleString('de')} km`,
    isDoubted: true,
  })
  expect(market('cartv').data.other_mileage).toBe(true)
  // A bid that the user ticks for printing appears in spite of its flaw. The tick is still
  // respected after the request has been cancelled further down.
  await bids()[1]!.patchProperty('print', true)
  expect((await told()).printed).toEqual([chosen, others[0]])
  // With the former mileage the flaw is gone and all bids are printed again, so the flaw follows
  // the present state of the case.
  setMileage(before)
  expect(await told()).toEqual(holding)

  await services.salvageService.salvageCancelMarket(caseId, 'cartv')
  expect(await told()).toEqual({
    flaws: ['salvage.bid.withdrawn'],
    printed: [chosen, others[0]],
    notice: 'request for some bids was cancelled',
    isDoubted: true,
  })
})

test('bids for a vehicle that proves to be older say so; a corrected day changes nothing', async () => {
  const { advanceTo, bids, market, tab, world, caseId, stored } = await sentTo('cartv')
  await advanceTo('cartv', 'READY')
  await tab.salvage.toggleFavouriteBid(bids()[0]!.getId()!)
  async function toldWhenRegistered(day: string) {
    world.store.collection<CaseRecord>('case').update(caseId, ({ vehicle_data }) => {
      vehicle_data.vehicle_first_registration = day
    })
    await tab.init()
    const flaws = new Set(bids().flatMap(({ data }) => flawsOf(data)))
    const about = { world, record: stored(), language: 'en' } as PrintOrder
    // Doubts about other amounts do not count here, only those that concern the salvage value.
    const isDoubted = doubtsAboutResults(world.store, stored()).some(({ amounts }) =>
      amounts.includes('price_salvage_gross'),
    )
    const isOnPaper = JSON.stringify(bidsOf(about)).includes('another first registration')
    // The flaws are spread in front, so a result without any has three entries and one with a
    // single flaw has four.
    return [...flaws, market('cartv').data.other_age, isDoubted, isOnPaper]
  }
  // Keeps year and month, so that `2016-04-19` would give `2016-04` and the date set next differs
  // in its day alone.
  const month = String(stored().vehicle_data.vehicle_first_registration).slice(0, 7)
  expect(await toldWhenRegistered(`${month}-03`)).toEqual([false, false, false])
  expect(await toldWhenRegistered('2013-01-03')).toEqual(['salvage.bid.otherAge', true, true, true])
})

test('bids for a lorry with its body say so as soon as only the lorry is valued, and regional buyers can be asked again', async () => {
  const box = { id: 'box', locked: true, body_type: 'Box', manufacturer: 'Hollvik', aggregate: {}, equipment: {} }
  const { advanceTo, bids, market, services, tab, world, caseId, stored } = await openSalvage({
    salvage: { ...offerTo('cartv', 'regional'), rr_selected_buyers: [{ code: 'NATIONAL' }] },
    // The body is on the vehicle before the request, so the bids include it.
    prepare: ({ vehicle_data }) =>
      void Object.assign(vehicle_data, { vehicle_type_code: 4, vehicle_truck_bodies: [box] }),
  })
  await services.salvageService.scheduleSalvageRequest(caseId)
  await advanceTo('regional', 'TRANSFERRED')
  await advanceTo('cartv', 'READY')
  // With a bid chosen there is a salvage value that the results can doubt.
  await tab.salvage.toggleFavouriteBid(bids()[0]!.getId()!)
  async function toldWhenValued(valuate: boolean) {
    world.store.collection<CaseRecord>('case').update(caseId, ({ vehicle_data }) => {
      vehicle_data.vehicle_truck_bodies![0]!.valuation = { valuate }
    })
    await tab.init()
    const flaws = new Set(bids().flatMap(({ data }) => flawsOf(data)))
    const isDoubted = doubtsAboutResults(world.store, stored()).length > 0
    // The third entry tells whether the regional buyers may be asked again, which is refused while
    // their request still fits the case.
    return [...flaws, market('cartv').data.other_bodies, market('regional').canPrepare(), isDoubted]
  }
  expect(await toldWhenValued(true)).toEqual([false, false, false])
  // The bids were for lorry and body together, so leaving the body out of the valuation makes them
  // bids for something else.
  expect(await toldWhenValued(false)).toEqual(['salvage.bid.otherBodies', true, true, true])
})

test('bidders who know of less damage are named; the salvage value stays, and regional buyers can be asked again', async () => {
  const salvage = { ...offerTo('cartv', 'regional'), rr_selected_buyers: [{ code: 'NATIONAL' }] }
  const { advanceTo, bids, market, services, tab, world, caseId, stored } = await openSalvage({
    salvage,
    steps: { askForBid: typing({ bidder_name: 'Lorenz', amount: 1190 }, true) },
  })
  await services.salvageService.scheduleSalvageRequest(caseId)
  await advanceTo('regional', 'TRANSFERRED')
  await advanceTo('cartv', 'READY')
  await tab.salvage.toggleFavouriteBid(bids()[0]!.getId()!)
  async function told() {
    await tab.init()
    // `flawsOf` would stay empty here: another repair cost is a remark but not a flaw, so the bid
    // remains open. That is also why the results are not in doubt below.
    const remarks = new Set(bids().flatMap(({ data }) => remarksOn(data)))
    const isDoubted = doubtsAboutResults(world.store, stored()).length > 0
    return [...remarks, market('cartv').data.other_repair_cost, market('regional').canPrepare(), isDoubted]
  }
  expect(await told()).toEqual([false, false, false])
  // Changes only the gross repair cost in the store. The bidders were told of 3516.19, which is
  // what the report prints later.
  const repairFor = (cost: number) =>
    world.store
      .collection<CaseRecord>('case')
      .update(caseId, ({ result }) => void (result.calculation.costs_repair_gross_zav = cost))
  const onPaper = () => {
    const report = JSON.stringify(bidsOf({ world, record: stored(), language: 'en' } as PrintOrder))
    // Without a match `match` returns null, and a set made from null is empty.
    return new Set(report.match(/(?<=repair cost of )[\d.,]+/g))
  }
  repairFor(3520.95)
  // 3520.95 is 4.76 more than the bidders were told, about 0.1 percent, and passes without a
  // remark.
  expect(await told(), 'a clip was added').toEqual([false, false, false])
  repairFor(3700)
  // 3700 is about five percent more, which is enough for a remark on the page and for asking the
  // regional buyers again, but not for the report.
  expect(await told()).toEqual(['salvage.bid.otherRepairCost', true, true, false])
  expect(onPaper(), 'nobody bids less for that').toEqual(new Set())
  repairFor(9102.54)
  // At 9102.54 the report names the cost that the bidders knew, not the present one.
  expect(onPaper()).toEqual(new Set(['3.516,19']))

  // Beside bids for all of the damage, too.
  await services.salvageService.scheduleSalvageRequest(caseId)
  await advanceTo('regional', 'TRANSFERRED')
  await tab.addRegionalBuyerBid()
  // The bid just entered knows the present cost and adds no figure of its own. The bids of the
  // other market still rest on the former cost, so the report goes on naming it.
  expect(onPaper()).toEqual(new Set(['3.516,19']))
})

test('a bid says that its bidder was told of unrepaired damage which proves to be repaired', async () => {
  const { advanceTo, bids, market, services, tab, world, caseId, stored } = await sentTo('cartv', (record) => {
    // Set before the request, so that the bidders are told of the dent.
    record.vehicle_data.vehicle_damage_unrepaired = 'Dent'
  })
  await advanceTo('cartv', 'READY')
  await tab.salvage.toggleFavouriteBid(bids()[0]!.getId()!)
  async function toldAfter(descriptions: object) {
    world.store
      .collection<CaseRecord>('case')
      .update(caseId, ({ vehicle_data }) => void Object.assign(vehicle_data, descriptions))
    await tab.init()
    const report = JSON.stringify(bidsOf({ world, record: stored(), language: 'en' } as PrintOrder))
    const remarks = new Set(bids().flatMap(({ data }) => remarksOn(data)))
    return [...remarks, market('cartv').data.other_earlier_damage, report.includes('For other earlier damage')]
  }
  // The damage is described in other words but is still unrepaired, so the bidders were not
  // misled.
  const reworded = { vehicle_damage_unrepaired: 'Dent in the door', vehicle_damage_previous: 'None' }
  expect(await toldAfter(reworded)).toEqual([false, false])
  // The dent moves from the unrepaired to the previous damage, and the bidders counted on damage
  // that is no longer there.
  const repaired = { vehicle_damage_unrepaired: null, vehicle_damage_previous: 'Dent' }
  expect(await toldAfter(repaired)).toEqual(['salvage.bid.otherEarlierDamage', true, true])

  await services.salvageService.salvageCancelMarket(caseId, 'cartv')
  await tab.init()
  const remarks = new Set(bids().flatMap(({ data }) => remarksOn(data)))
  // The remark about the earlier damage would still apply, but `remarksOn` returns the withdrawal
  // alone.
  expect(remarks, 'of one that is not to be had nobody needs to know more').toEqual(new Set(['salvage.bid.withdrawn']))
})

test.each<[string, BidRecord, string[]]>([
  ['another amount is for the mileage that he knows by now', { amount: 900 }, []],
  ['a phone number leaves the bid as it was made', { bidder_phone: '040 2' }, ['salvage.bid.otherMileage']],
])('of a regional buyer, %s', async (_, correction, flaws) => {
  const { askForBid, bid, bids, caseId, tab, world } = await withOwnBid()
  // Changed after the bid was entered, so before the correction the bid is for another mileage.
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_mileage_read = 114_280))
  await tab.init()
  askForBid.mockImplementation(typing(correction, true))
  await tab.editRegionalBuyerBid(bids()[0]!)
  await tab.init()
  // The id is compared too, since a correction has to change the bid in place and not add a second
  // one.
  expect(bids().map(({ data }) => [data.id, flawsOf(data)])).toEqual([[bid.getId(), flaws]])
})

test('a vehicle that was offered by its typed name is no other one once it is identified', () => {
  const record = newCaseRecord('case', { id: 'client' })
  Object.assign(record.vehicle_data, { vehicle_manual: true, vehicle_manufacturer: 'Norvan', vehicle_model: 'Alva' })
  // Taken before the identification, as a request would have recorded the vehicle.
  const offered = vehicleToOffer(record)
  nameVehicle(record.vehicle_data, alvaComfort, 'en')
  expect(otherVehicleOf(record, offered)).toBeUndefined()
})

test('the bids that somebody enters for the regional buyers stand in their list, and are for the vehicle that they were offered last', async () => {
  const salvage = { ...offerTo('regional'), rr_selected_buyers: [{ code: 'REGIONAL' }] }
  const { tab, bids, askForBid, market, services, world, caseId } = await withOwnBid(false, { salvage })
  await services.salvageService.scheduleSalvageRequest(caseId)
  // Lets the work that the server has put off come to an end, so that the next bid is entered
  // after the request has gone out.
  await world.lateWork.finish()
  askForBid.mockImplementation(typing({ bidder_name: 'Lorenz', amount: 1290 }, false))
  await tab.addRegionalBuyerBid()
  await tab.init()
  const list = await services.server.getFile(market('regional').getBidsDocuments()[0]!.url)
  // One Lorenz bid was entered before the request and one after it; both belong in the list.
  expect((await readPdf(await list.arrayBuffer())).join(' ').match(/Lorenz/g)).toHaveLength(2)
  world.store.collection<CaseRecord>('case').update(caseId, ({ vehicle_data, result }) => {
    nameVehicle(vehicle_data, faridBusiness, 'en')
    result.calculation.costs_repair_gross_zav = 9102.54
  })
  await tab.init()
  // A bid that fits the present vehicle has no `other_vehicle` and counts as false.
  const forOther = () => bids().map(({ data }) => data.other_vehicle?.includes('Norvan') ?? false)
  // The bid entered before the first request counts as one for the former vehicle, too.
  expect(forOther()).toEqual([true, true])

  await services.salvageService.scheduleSalvageRequest(caseId)
  await world.lateWork.finish()
  askForBid.mockImplementation(typing({ bidder_name: 'Lorenz', amount: 1100 }, false))
  await tab.addRegionalBuyerBid()
  await tab.init()
  // The third bid came after the second request and is for the new vehicle. The buyers know the
  // present state, so there is nothing to ask them again.
  expect([forOther(), market('regional').canPrepare()]).toEqual([[true, true, false], false])
  const newList = await services.server.getFile(market('regional').getBidsDocuments()[0]!.url)
  // The head of the list gives the present repair cost, while the bids made earlier carry the cost
  // that applied to them.
  expect((await readPdf(await newList.arrayBuffer())).join(' ')).toMatch(
    /Repair cost, gross 9\.102,54 EUR .*Lorenz .*Repair cost 3\.516,19 EUR/,
  )
})

test('a failed transfer of bids is shown, stays shown when another try fails, and can be fetched again', async () => {
  const { tab, bids, advanceTo, market, menu, control, dialogs } = await sentTo('carcasion')
  await advanceTo('carcasion', 'ERROR_TRANSFERRING_BIDS')
  expect(tab.failedBidsTransfers.value).toBe(true)
  // After a failed transfer the menu offers to fetch or to reset instead of to cancel.
  expect(menu().map(({ text }) => text)).toEqual(['Fetch bids', 'Reset request'])

  // The answer has the HTTP status 200, and the failure is stated only in its body, so the status
  // alone would not reveal it. The disturbance applies once; the fetch further down succeeds.
  control.disturb('caseSalvageBids', { kind: 'fail', status: 200, body: { resultCode: 'Busy', responseStatus: 503 } })
  await tab.getBidsForMarket(market('carcasion'))
  // Closes the message about the failure. The fetch before it does not wait for this answer.
  await dialogs.answer()
  expect(market('carcasion').data).toMatchObject({
    state: 'ERROR_TRANSFERRING_BIDS',
    message: 'The exchange did not answer.',
  })

  await tab.getBidsForMarket(market('carcasion'))
  expect([market('carcasion').getState(), market('carcasion').hasMessage()]).toEqual(['READY', false])
  // The state is `READY` before the page has the bids, so they are waited for.
  await vi.waitUntil(() => bids().length > 0 && !tab.failedBidsTransfers.value, patient)
})

test('a request that was reset can be sent again; a cancelled one gets no bids', async () => {
  const { services, caseId, advanceTo, world, stored } = await sentTo('carcasion')
  const { salvageService } = services
  await advanceTo('carcasion', 'ERROR_TRANSFERRING_BIDS')
  // After a reset the request can be scheduled without selecting the market again, unlike after
  // the cancellation in the test about another vehicle.
  await salvageService.salvageResetMarket(caseId, 'carcasion')
  await salvageService.scheduleSalvageRequest(caseId)
  await advanceTo('carcasion', 'TRANSFERRED')
  const cancel = async () => (await salvageService.salvageCancelMarket(caseId, 'carcasion')).content
  // Cancelling a second time reports the same success and does no harm.
  expect([await cancel(), await cancel()]).toEqual([
    { cc_cancellation_success: true },
    { cc_cancellation_success: true },
  ])
  // Bids that were still on their way would arrive now. Without this step their absence would
  // prove nothing.
  await world.lateWork.finish()
  expect([stored().salvage.cc_state, stored().salvage.bids]).toEqual(['CANCELLED', undefined])
})

test('a request that was under way at a restart goes on when the page is opened', async () => {
  // The case is stored as scheduled, and no test step sends the request, so opening the page has
  // to set it going again.
  const { advanceTo, market } = await openSalvage({ salvage: { ...offerTo('wom'), wom_state: 'SCHEDULED' } })
  await advanceTo('wom', 'TRANSFERRED')
  expect(market('wom').hasSendProtocol()).toBe(true)
})

test('only a transfer of this case reads the page again', async () => {
  const { services, caseId } = await openSalvage()
  // Set up after the opening, so that the reading which belongs to it is not counted.
  const read = vi.spyOn(services.salvageService, 'getSalvage').mockResolvedValue({ resultCode: 'OK' })
  // Only the third event names this case. One for another case and one without an id must not
  // cause a reading.
  for (const data of [{ id: 'other' }, {}, { id: caseId }])
    services.events.broadcast('socket:salvageRequestTransferred', { data })
  expect(read).toHaveBeenCalledOnce()
})

test('a search narrows the list, also through a reading of the whole page', async () => {
  const bids = ['Hamburg', 'Bremen'].map((bidder_city) => ({ id: bidder_city, bidder_name: 'Dealer', bidder_city }))
  const { tab, control, bids: shown } = await openSalvage({ salvage: { bids } })
  expect((await tab.getBidsSuggestions('bre')).content).toEqual(['Bremen'])
  // Both terms have to fit: the dealer in Hamburg matches the first but not the second. Upper and
  // lower case make no difference.
  tab.searchTerms.value = [{ text: 'dealer' }, { text: 'Bremen' }]
  await tab.init()
  expect(shown().map((bid) => bid.getId())).toEqual(['Bremen'])
  tab.searchTerms.value = []
  expect((await tab.getBids())?.getCount()).toBe(2)
  // The terms travel as one text joined by a blank, and without terms no `search` is sent.
  expect(control.received('caseSalvageBids').map(({ query }) => ({ ...query }))).toEqual([
    { retrieve: 'false', search: 'dealer Bremen' },
    { retrieve: 'true' },
  ])
})

test('a bid entered as favourite gives the salvage value, which follows its edits and goes with it', async () => {
  const { tab, bid, bids, askForBid, stored, patches, dialogs } = await withOwnBid()
  expect(bid.data).toMatchObject({ provider: 'regional', local_bid: true, id: tab.salvageData.bids_selected })
  // The net value is derived at 19 percent: 1190 / 1.19 = 1000. After the edit below, 2380 gives
  // 2000.
  expect(stored().result.vehicle).toMatchObject({ price_salvage_gross: 1190, price_salvage_net: 1000 })

  askForBid.mockImplementation(typing({ amount: 2380, bidder_fax: '' }, true))
  await tab.editRegionalBuyerBid(bid)
  // A correction sends what was changed, never the ids that tie the bid to its owner and its case.
  expect(JSON.stringify(patches('caseSalvageBids'))).not.toMatch(/"(id|client_id|vehicle_id)"/)
  expect([bid.getAmount(), bid.data.bidder_fax, stored().result.vehicle.price_salvage_net]).toEqual([
    2380,
    undefined,
    2000,
  ])

  // Deleting waits for the answer to its question, so awaiting it alone would never end. The first
  // answer does not confirm, and the bid stays.
  await Promise.all([tab.deleteRegionalBuyerBid(bid.getId()!), dialogs.answer()])
  expect(bids()).toHaveLength(1)
  await Promise.all([tab.deleteRegionalBuyerBid(bid.getId()!), dialogs.answer({ answer: 'USER_OK' })])
  expect([bids(), tab.salvage.hasFavouriteBid(), stored().result.vehicle.price_salvage_gross]).toEqual([
    [],
    false,
    null,
  ])
})

test('the chosen bid stays when another comes without the tick; a salvage value typed by hand outlasts the choice', async () => {
  const { tab, bid, askForBid, stored, world, caseId } = await withOwnBid()
  const record = stored()
  // 999 differs from the chosen bid's 1190 and so counts as entered by hand.
  record.result.vehicle.price_salvage_gross = 999
  world.store.collection('case').set(caseId, record)
  askForBid.mockImplementation(typing({ bidder_name: 'Other', amount: 5 }, false))
  await tab.addRegionalBuyerBid()
  expect([tab.salvage.isBidFavourite(bid.getId()), stored().salvage.bids_selected]).toEqual([true, bid.getId()])
  askForBid.mockImplementation(typing({}, false))
  // Nothing is typed, but the tick is gone, which takes the choice back. A value that came from
  // the bid would go with it; the 999 stays.
  await tab.editRegionalBuyerBid(bid)
  expect([tab.salvage.hasFavouriteBid(), stored().result.vehicle.price_salvage_gross]).toEqual([false, 999])
})

test('a salvage value that somebody has entered stays, whatever becomes of the chosen bid', async () => {
  const { tab, bid, services, caseId, stored, dialogs } = await withOwnBid()
  const value = () => stored().result.vehicle.price_salvage_gross
  await services.caseService.patch(caseId, [replaceOperation('result/vehicle/price_salvage_gross', 1200)])
  // The new amount would be the salvage value if that still followed the bid, but 1200 has been
  // entered since.
  await bid.patchProperty('amount', 1205)
  expect(value()).toBe(1200)
  await Promise.all([tab.deleteRegionalBuyerBid(bid.getId()!), dialogs.answer({ answer: 'USER_OK' })])
  expect(value()).toBe(1200)
})

test('a salvage value that was entered beside the chosen bid is named there until another is chosen', async () => {
  const chosen = { id: 'a', amount: 5100, bidder_name: 'A' }
  const other = { id: 'b', amount: 4000, bidder_name: 'B' }
  // Opens a page on which the bid of 5100 is chosen, with a salvage value that may or may not be
  // equal to it.
  const opened = (price_salvage_gross: number) =>
    openSalvage({
      salvage: { bids: [chosen, other], bids_selected: 'a' },
      prepare: ({ result }) => Object.assign(result.vehicle, { price_salvage_gross }),
    })
  expect((await opened(5100)).tab.valueBeside(chosen)).toBeUndefined()
  const { tab } = await opened(3800)
  // The differing value is named at the chosen bid alone.
  expect([chosen, other].map(tab.valueBeside)).toEqual([3800, undefined])
  // Ends on the bid that was chosen at first. Because it was chosen anew, its 5100 replaces the
  // 3800 and there is nothing left to name.
  for (const { id } of [other, chosen]) await tab.salvage.toggleFavouriteBid(id)
  expect(tab.valueBeside(chosen)).toBeUndefined()
})

test('a salvage value that was typed before any bid was chosen returns when the choice is taken back', async () => {
  // Bought from a private seller, so by no rate.
  const typed = { price_salvage_net: 3000, price_salvage_tax: 0, price_salvage_gross: 3000 }
  const { tab, bids, stored, advanceTo } = await sentTo('cartv', ({ result }) => Object.assign(result.vehicle, typed))
  await advanceTo('cartv', 'READY')
  // Going from one bid to the next must not overwrite the remembered value with the amount of the
  // first bid.
  for (const index of [0, 1]) {
    await tab.salvage.toggleFavouriteBid(bids()[index]!.getId()!)
    expect(stored().result.vehicle.price_salvage_gross).toBe(bids()[index]!.getAmount())
  }
  await tab.salvage.toggleFavouriteBid(bids()[1]!.getId()!)
  // Net, tax and gross return together. Recalculating from the gross value at 19 percent would
  // give about 2521 net instead of 3000.
  expect(stored().result.vehicle).toMatchObject(typed)
})

test('a bid whose answer was lost is stored once, also when the browser repeats the request', async () => {
  const { tab, bids, control, askForBid, services, caseId, stored } = await withOwnBid(false)
  askForBid.mockImplementation(typing({ bidder_name: 'Lorenz', amount: 1290 }, true))
  // The server carries out the request, and only its answer is lost.
  control.disturb('caseSalvageBids', { kind: 'break', after: true })
  await tab.addRegionalBuyerBid()
  expect(bids().map((bid) => tab.salvage.isBidFavourite(bid.getId()))).toEqual([false, true])
  // Repeats the request with the same bidder and amount. The server has to recognise the bid, so
  // that only the 1190 and one 1290 are stored.
  await services.salvageService.addSalvageBid(caseId, { bidder_name: 'Lorenz', amount: 1290 })
  expect(stored().salvage.bids).toHaveLength(2)
})

test('a refused bid is told and opens again; given up, it changes nothing', async () => {
  // Only the first call types something. The second returns undefined, as when the user closes the
  // form.
  const askForBid = vi.fn().mockImplementationOnce(typing({ bidder_name: 'Lorenz' }, true))
  const { tab, bids, dialogs, patches } = await openSalvage({ steps: { askForBid } })
  const [, told] = await Promise.all([tab.addRegionalBuyerBid(), dialogs.answer('USER_OK')])
  expect(told.text).toBe('A bid needs a bidder and an amount.')
  // The form opens again with what was typed, including the tick, so nothing has to be entered
  // twice.
  expect(askForBid.mock.calls[1]).toMatchObject([{ bid: { data: { bidder_name: 'Lorenz' } }, favorite: true }])
  expect([bids(), patches()]).toEqual([[], []])
})

test('a bid that arrived unconfirmed and is corrected in the reopened form is stored once, as corrected', async () => {
  const { tab, control, askForBid, dialogs, stored } = await withOwnBid(false)
  askForBid.mockImplementationOnce(typing({ bidder_name: 'Hahn', amount: 700 }, false))
  askForBid.mockImplementationOnce(typing({ amount: 750 }, false))
  // Every answer is lost until `heal`, so repeating the request cannot help and the user is told.
  control.disturb('caseSalvageBids', { kind: 'break', after: true }, Infinity)
  // Not awaited yet, as it ends only after the message has been answered and the form has been
  // sent again.
  const adding = tab.addRegionalBuyerBid()
  // Healing sooner could let a repeated request through, and the form would never open again.
  await vi.waitUntil(() => dialogs.shown.length > 0, patient)
  control.heal()
  await Promise.all([adding, dialogs.answer('USER_OK')])
  // The 700 had already reached the server. The correction changes that bid to 750 and does not
  // add another beside it.
  expect(stored().salvage.bids).toMatchObject([{ amount: 1190 }, { bidder_name: 'Hahn', amount: 750 }])
})

test('a kept bid is given up once the server turns out to have it', async () => {
  const { services, tab } = await withOwnBid()
  const kept = keptDraft<BidDraft>(services, 'bid/new', '')
  // Keeps a draft as if its sending had been interrupted, then sets up the regional bids anew,
  // which compares the draft with the bids that the page has.
  function isKeptAfterOpening(amount: number): boolean {
    kept.note({ members: { bidder_name: 'Lorenz', amount, bidder_city: '' }, favorite: false }, 'Lorenz')
    createRegionalBids(services, tab, { ...tab, askForBid: vi.fn(), askUntilSaved: vi.fn() })
    return kept.read() !== undefined
  }
  // No bid of 1200 is stored, so that draft is kept. Lorenz with 1190 is the bid that `withOwnBid`
  // entered, so the second draft is dropped.
  expect([isKeptAfterOpening(1200), isKeptAfterOpening(1190)]).toEqual([true, false])
})
