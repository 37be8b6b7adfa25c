/*
 * Plays through changes of body shop in a stored case and checks what remains in its calculation.
 * A scenario opens its own case with a contract, drives it through the app, an offline device or
 * the web page, and then reads amounts or doubts. Many tests run a second case by a shorter way
 * and demand equal amounts, so that a leftover of the former shop shows as a difference. The cases
 * share one store, with its rate sets, and a counter for their ids; a test that alters a rate set
 * puts it back when it ends. Steps are awaited one after another, since each builds on what the
 * former has stored.
 */
import { expect, onTestFinished, test } from 'vitest'
import { exchangeRates } from '../../../www/app/calculation/bodyShopOptionsFormula.ts'
import { withTaken, type RepDbData, type RepDbReply } from '../../../www/zod/mervalo/repDb/repDbFormula.ts'
import type { ContractRateData } from '../../../www/zod/mervalo/costrates/base/records.ts'
import { calculate } from '../../calculation/calculate.ts'
import { desksAtServer } from '../../calculation/testing/desk.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { fillParameters } from '../../costRates/caseRates.ts'
import { listRateSets, rateSetsIn } from '../../costRates/rateSets.ts'
import { withRates, type CostRates } from '../../costRates/rates.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import { repairWages } from '../../costRates/caseWages.ts'
import { addContract, changeContract } from '../../offlineService/contracts.ts'
import { contractData } from '../../contracts/fromCase.ts'
import { isRecord } from '../../records.ts'
import { doubtsIn } from '../../results/doubts.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { createCases } from '../../sampleCases/cases.ts'
import { applyEdits, replacing } from '../cases/edits.ts'

const desks = desksAtServer()
/**
 * Only a template: openCase clones it, so that no scenario alters the sample for the next one.
 */
const sample = createCases().find(({ admin_data }) => admin_data.case_no === 'HH-4102')!
const component = 'vehicleRepair.activityRelatedDataPage'
/**
 * Counts up over the whole run, because the cases lie in one store and must not share an id.
 */
let cases = 0

/** Of the parties' body shops; each names what the other leaves open. */
const shops = {
  'Karosserie Hahn': {
    repair_wage_carbody: 156,
    paint_method: 'manufacturer',
    paint_method_man_rate_value: 168,
    option_parts_correction: 10,
    option_consumables: 3,
    vehicle_transfer_costs: 140,
  },
  'Autohaus Wesermann': { repair_wage_carbody: 139, option_procurement_costs: 30 },
}
/** Of the repairer database. */
const garages = {
  'Karosserie Hahn': { rateCarr1: 156, rateLack: 151, discWork: 3 },
  'Autohaus Wesermann': { rateCarr1: 139, rateElek2: 142, smallMatPCT: 3, discParts: 5 },
}
/**
 * Both tables have the same two keys, which lets one name pick a party's rates from the first and
 * a garage's from the second.
 */
type Name = keyof typeof shops

/**
 * Builds a case whose contract, calculation and parties fit together, and returns the actions on
 * it. They share the case's id and desk through this closure, so two opened cases can be compared
 * without touching each other.
 */
async function openCase() {
  const { store } = desks
  // The counter fills the last group: the first case ends in 000000000001, the second in
  // 000000000002.
  const id = `00000000-0000-4000-8000-${String((cases += 1)).padStart(12, '0')}`
  const record: CaseRecord = { ...structuredClone(sample), id, client_id: 'nordlicht' }
  // The contract comes first, because the calculation below refers to it by number and takes its
  // rates from the contract's factors.
  const contract = addContract(store, { ...contractData(record), clientId: 'nordlicht', positions: newDoor })
  const calculation = { ...record.calculations.calculations[0]!, zav_contract_number: Number(contract.id) }
  const noRates = { repair_parameters: {}, repair_wages: {}, additional_parameters: {} }
  // The three groups are emptied before they are filled, so that no rate of the sample outlives
  // the contract's own. Object.assign hands on the same calculation object, which is thus filled
  // in place.
  fillParameters(Object.assign(calculation, noRates), contract.costRateFactors, 19)
  record.calculations = { ...record.calculations, calculations: [calculation], selected: calculation.id }
  // Replaces the sample's parties by the two shops. The name serves as the party's id too, and the
  // details of both have the id "rates", which the requests below rely on.
  record.participants.participants = Object.entries(shops).map(([name1, rates]) => ({
    ...structuredClone(sample.participants.participants[0]!),
    ...{ id: name1, name1, bodyshop_details: [{ id: 'rates', ...rates }] },
  }))
  // The contract's desk is opened after the case is stored, and the later requests find the case
  // by this id.
  store.collection<CaseRecord>('case').set(id, record)
  const desk = await desks.open(contract)
  const path = `cases/${id}/calculations/${calculation.id}`
  // The keys are paths within the calculation, such as "repair_wages/carBody1". The calculation
  // follows as a request of its own, so an empty object changes no value and just calculates
  // again.
  const edit = async (values: Record<string, unknown>) => {
    const edits = Object.entries(values).map(([name, value]) => ({ op: 'replace', path: name, value }))
    await desk.app('PUT', `${path}/patch`, edits)
    await desk.app('PUT', `${path}/calculate`)
  }
  return {
    edit,
    // Choosing a shop needs the id of the party and that of its details, as a party holds a list
    // of these.
    inApp: (bodyshop_id: Name) => edit({ bodyshop_id, bodyshop_detail_id: 'rates' }),
    /** As the app does it without a connection, with the rates that it has taken along. */
    async onDevice(bodyshop_id: Name, typedOver = {}) {
      const { casedata } = await desk.app<{ casedata: CaseRecord }>('GET', `cases/${id}?offline=true&transferId=1`)
      const own = casedata.calculations.calculations[0]!
      const shop = casedata.participants.participants.find((party) => party.id === bodyshop_id)!.bodyshop_details[0]!
      const brought = shop.calculation_mappings as Record<string, unknown>
      // The exchange is worked out from the calculation as it was downloaded, before anything is
      // assigned. The rates brought along come second and so win where both name a value. Groups
      // such as the wages are merged rather than replaced, which keeps the entries that neither of
      // them names.
      for (const change of [applyEdits({}, exchangeRates(own, brought).map(replacing)), brought])
        for (const [name, value] of Object.entries(change))
          Object.assign(own, { [name]: isRecord(value) ? { ...(own[name] as object), ...value } : value })
      Object.assign(own, { bodyshop_id, bodyshop_detail_id: 'rates' })
      Object.assign(
        casedata.participants.participants.find((party) => party.id === bodyshop_id)!,
        typedOver,
      )
      // The whole case goes back under the transfer id with which it was fetched; only then does
      // the server calculate it.
      await desk.app('PUT', `cases/${id}?offline=true`, { ...casedata, transferId: '1' })
      await edit({})
    },
    /** As the page does it: the dialog gives the form its rates, and the page stores them. */
    async onWeb(companyName: Name | null) {
      const { data } = await desk.web.page<ContractRateData>('activityRelatedDataPage')
      const factors = JSON.stringify(data.costRateFactors)
      const ask = async <Answer>(action: string, fields: Record<string, string>) =>
        (await (await desk.web.call(component, action, fields)).json()) as Answer
      // The first request brings the selection as it is stored, from which the new one is made.
      // The factors stay those of the opened page in all requests until the rates are saved.
      const reply = await ask<RepDbReply>('getRepDbData', { factors, repDbData: data.repDbDataJSON ?? '' })
      // Garages and rates are replaced as a whole, so nothing chosen before remains in them. With
      // null as the name both entries become null, which is how a garage is taken out again.
      const chosen: RepDbData = {
        ...reply.repDbData,
        garages: { REPAIRER: companyName && { companyName } },
        rates: { REPAIRER: companyName && garages[companyName] },
      }
      const repDbData = JSON.stringify(chosen)
      // The merge rules have to be asked for with the new selection, since withTaken records them
      // beside it when the page stores the rates.
      const rules = await ask<RepDbReply>('getRepDbData', { factors, repDbData })
      const taken = await ask<object>('saveRepDbData', { factors, repDbData })
      await ask('onSaveFactors', {
        factors: JSON.stringify(taken),
        repDbData: JSON.stringify(withTaken(chosen, rules)),
      })
    },
    // Sends factors alone, without a selection from the repairer database, unlike the saving in
    // onWeb.
    typeOnWeb: (rates: CostRates) => desk.web.call(component, 'onSaveFactors', { factors: JSON.stringify(rates) }),
    /** As when another one is taken from the address book. */
    replaceShop(name: Name, rates: object, name1 = 'Lind') {
      // The party keeps its id while its name and details change. The details now have the id
      // "newRates", so whoever wants to take these over must choose that id and not "rates".
      store.collection<CaseRecord>('case').update(id, ({ participants }) => {
        const party = participants.participants.find((one) => one.id === name)!
        Object.assign(party, { type: ['BS'], name1, bodyshop_details: [{ id: 'newRates', ...rates }] })
      })
      // The contract names its garage too and has to change along with the case.
      changeContract(store, contract.id, ({ parties }) => void (parties.garage = { name: name1 }))
    },
    rename: (name: Name, name1: string) =>
      desk.app('PUT', `cases/${id}/participants/${name}/patch`, [replacing(['name1', name1])]),
    // Corrects the shop's own rates and leaves the calculation to a later step. It addresses the
    // details "rates", which exist only until replaceShop has put others in their place.
    editRates: (name: Name, values: Record<string, unknown>) =>
      desk.app('PATCH', `cases/${id}/participants/${name}/body-shops/rates`, Object.entries(values).map(replacing)),
    paintVehicleBy: (method: string | null) =>
      desk.app('PATCH', `cases/${id}`, [replacing(['vehicle_data/vehicle_paint_method_code', method])]),
    async offered(name: Name) {
      const { data } = await desk.app<{ data: object[] }>('GET', `cases/${id}/participants/${name}/body-shops`)
      return data
    },
    // Reads the case afresh from the store, so it shows the state after the last awaited request,
    // and reduces the doubts to their kinds.
    doubts() {
      const stored = store.collection<CaseRecord>('case').get(id)!
      return doubtsIn(store, stored, stored.calculations.calculations[0]!, 'en').map(({ kind }) => kind)
    },
    async chooseSet(name: string) {
      const { id } = listRateSets(store, 'nordlicht').find((own) => own.name === name)!
      await desk.web.call(component, 'onSelectCostRate', { costRateId: id })
    },
    /** After the app has calculated once more, which must change nothing. */
    async amounts() {
      // The amounts are taken before the app calculates again, and the net must be the same
      // afterwards. A step that leaves the contract behind the case therefore fails here instead
      // of yielding a plausible result. The wages are read after that second calculation.
      const { parts, labor, additional, net } = calculate(desk.contract())
      await edit({})
      expect(calculate(desk.contract()).net).toBe(net)
      return { parts, labor, additional, net, wages: repairWages(desk.contract().costRateFactors) }
    },
  }
}

type Case = Awaited<ReturnType<typeof openCase>>
/**
 * Opens a new case at every call, so the two sides of a comparison start from the same state.
 */
const amountsAfter = async (work: (own: Case) => Promise<unknown>) => {
  const own = await openCase()
  await work(own)
  return own.amounts()
}

const hahn = 'Karosserie Hahn'
const wesermann = 'Autohaus Wesermann'
type Step = (own: Case) => Promise<unknown>
const inApp =
  (shop: Name): Step =>
  (own) =>
    own.inApp(shop)
const onDevice =
  (shop: Name): Step =>
  (own) =>
    own.onDevice(shop)
const onWeb =
  (shop: Name | null): Step =>
  (own) =>
    own.onWeb(shop)

const chooseBranch: Step = (own) => own.chooseSet('Markenwerkstatt, Filiale Innenstadt')
/**
 * The web form names paint methods by number where the app uses codes; the last test below expects
 * 5 to give the amounts of "azt" and 1 those of "euro".
 */
const paintByAztOnWeb: Step = (own) => own.typeOnWeb({ CalculationFactor: { selectedLacquerMethod: 5 } })

const amountsAfterSteps = (steps: Step[]) =>
  amountsAfter(async (own) => {
    // One at a time and not by Promise.all: the order of the choices is what the scenarios are
    // about.
    for (const step of steps) await step(own)
  })

// A row holds the detour and then the steps that must lead to the same amounts by themselves. An
// empty second list stands for a case in which no shop was chosen.
test.each<[string, Step[], alone: Step[]]>([
  ['from the repairer database after one of the parties', [inApp(hahn), onWeb(wesermann)], [onWeb(wesermann)]],
  [
    'from the repairer database, whose dialog is opened once more,',
    [inApp(hahn), onWeb(wesermann), onWeb(wesermann)],
    [onWeb(wesermann)],
  ],
  ['of the parties after one from the repairer database', [onWeb(wesermann), inApp(hahn)], [inApp(hahn)]],
  ['of the parties after another of them', [inApp(hahn), inApp(wesermann)], [inApp(wesermann)]],
  ['from the database that is removed again', [inApp(hahn), onWeb(wesermann), onWeb(null)], []],
  ['on a device after one from the repairer database', [onWeb(wesermann), onDevice(hahn)], [inApp(hahn)]],
  [
    'that is chosen on a device again after one from the repairer database',
    [inApp(hahn), onWeb(wesermann), onDevice(hahn)],
    [inApp(hahn)],
  ],
  [
    'after one that was chosen on a device in place of one from the repairer database',
    [onWeb(wesermann), onDevice(hahn), inApp(wesermann)],
    [inApp(wesermann)],
  ],
  ['of the parties, there and back', [inApp(hahn), onWeb(wesermann), inApp(hahn)], [inApp(hahn)]],
  [
    'of the parties after one from the repairer database, also when another paint method is chosen then,',
    [onWeb(hahn), inApp(wesermann), paintByAztOnWeb],
    [inApp(wesermann), paintByAztOnWeb],
  ],
  [
    'from the repairer database after another from there, also where the rate set does not allow its wage,',
    [chooseBranch, onWeb(hahn), onWeb(wesermann)],
    [chooseBranch, onWeb(wesermann)],
  ],
])('a body shop %s leaves nothing of the former one', async (_, steps, alone) => {
  expect(await amountsAfterSteps(steps)).toEqual(await amountsAfterSteps(alone))
})

test.each(['inApp', 'onWeb', 'onDevice'] as const)(
  'what somebody has typed over the rates of a body shop, or beside them, stays when another one is chosen %s',
  async (way) => {
    // The parts correction of 8 and the transfer costs of 120 replace Hahn's 10 and 140, while
    // neither party names a wage for electric1. So both kinds are covered, typed over a shop's
    // rate and typed beside them.
    const typed: Step = (own) =>
      own.edit({ 'repair_parameters/partsCorrection': 8, 'repair_wages/electric1': 145, vehicle_transfer_costs: 120 })
    const choose: Step = (own) => own[way](wesermann)
    expect(await amountsAfterSteps([inApp(hahn), typed, choose])).toEqual(await amountsAfterSteps([typed, choose]))
  },
)

test.each(['inApp', 'onWeb', 'onDevice'] as const)(
  'a paint method that the user has chosen over that of a body shop has its own wage once another shop is chosen %s',
  async (way) => {
    const change = async (own: Case) => {
      await own.edit({ 'repair_parameters/lacquerMethod': { code: 'azt' } })
      await own[way]('Autohaus Wesermann')
    }
    // Calculates once before any shop is chosen, in both cases alike, so that they differ only in
    // the visit to Hahn.
    const calculated = (own: Case) => own.edit({})
    const changed = await amountsAfter((own) =>
      calculated(own)
        .then(() => own.inApp('Karosserie Hahn'))
        .then(() => change(own)),
    )
    expect(changed).toEqual(await amountsAfter((own) => calculated(own).then(() => change(own))))
  },
)

test('a body shop that goes after another rate set was chosen leaves the rates of that set, also where both have named the same', async () => {
  // The set is chosen while Hahn's rates are still in the calculation; the second case takes the
  // same two steps without ever having had Hahn.
  const change = async (own: Case) => {
    await own.chooseSet('Markenwerkstatt')
    await own.inApp('Autohaus Wesermann')
  }
  expect(await amountsAfter((own) => own.inApp('Karosserie Hahn').then(() => change(own)))).toEqual(
    await amountsAfter(change),
  )
})

test.each(['inApp', 'onWeb'] as const)(
  'whoever has another body shop in a case is told that its calculation has the rates of the former one, chosen %s, until he takes over others',
  async (way) => {
    const own = await openCase()
    await own[way]('Karosserie Hahn')
    expect(own.doubts()).toEqual([])
    // The calculation keeps the wage of 156 that it took, while the party behind the same id is
    // now called Lind and asks 120.
    own.replaceShop('Karosserie Hahn', { repair_wage_carbody: 120 })
    expect(own.doubts()).toEqual(['formerShop'])
    await own.edit({ bodyshop_id: 'Karosserie Hahn', bodyshop_detail_id: 'newRates' })
    expect(own.doubts()).toEqual([])
  },
)

test('so is he until he enters other wages', async () => {
  const own = await openCase()
  await own.inApp(hahn)
  own.replaceShop(hahn, {})
  // Hahn had given a body wage of 156 and a paint wage of 168. With the three body wages
  // overwritten the paint wage is still his, so the doubt stays until that is typed as well. It
  // then goes although his parts correction and transfer costs were not typed over.
  await own.edit({ 'repair_wages/carBody1': 120, 'repair_wages/carBody2': 120, 'repair_wages/carBody3': 120 })
  expect(own.doubts(), 'the wage for painting').toEqual(['formerShop'])
  await own.edit({ 'repair_wages/lacquer': 130 })
  expect(own.doubts()).toEqual([])
})

test('who comes back to a body shop, whose rates were replaced meanwhile, has its rates', async () => {
  const own = await openCase()
  await own.inApp(hahn)
  // The name alone does not settle it: the shop is still called Hahn but has no rates now. Once
  // the same rates are back the doubt goes, even though the details have another id than the one
  // chosen.
  own.replaceShop(hahn, {}, hahn)
  expect(own.doubts()).toEqual(['formerShop'])
  own.replaceShop(hahn, shops[hahn], hahn)
  expect(own.doubts()).toEqual([])
})

test('so is who gives the part of the body shop to another party', async () => {
  const own = await openCase()
  await own.inApp('Karosserie Hahn')
  // Hahn's rates stay as they are. What changes is the other party, which gets the type BS, and
  // the garage that the contract names.
  own.replaceShop('Autohaus Wesermann', { repair_wage_carbody: 120 })
  expect(own.doubts()).toEqual(['formerShop'])
})

const calculateAgain: Step = (own) => own.edit({})
const paintByAzt: Step = (own) => own.edit({ 'repair_parameters/lacquerMethod': { code: 'azt' } })

test.each<[string, typed: Step, corrected: Record<string, unknown>]>([
  ['', calculateAgain, { repair_wage_carbody: 170, option_parts_correction: 12, paint_method_man_rate_value: 175 }],
  ['that names more,', calculateAgain, { repair_wage_electric: 149, option_procurement_costs: 20 }],
  ['that names less,', calculateAgain, { repair_wage_carbody: null, vehicle_transfer_costs: null }],
  ['that paints by another method,', calculateAgain, { paint_method: 'azt', paint_method_azt_rate_value: 151 }],
  ['that no longer names a paint wage,', calculateAgain, { paint_method_man_rate_value: null }],
  ['beside whose rates one was typed,', (own) => own.edit({ 'repair_wages/carBody1': 160 }), { option_consumables: 4 }],
  ['by whose method the car is not painted,', paintByAzt, { paint_method_man_rate_value: 175 }],
])(
  'a calculation follows a body shop %s when its rates are corrected after they were taken over',
  async (_, typed, corrected) => {
    // Field by field, as the page saves them.
    const correct: Step = async (own) => {
      for (const [name, rate] of Object.entries(corrected)) await own.editRates(hahn, { [name]: rate })
    }
    // The expected case has the corrected rates before it takes over the shop, the other one gets
    // them afterwards. The last step calculates them in, because amounts() reads the contract
    // before it calculates again.
    expect(await amountsAfterSteps([inApp(hahn), typed, correct, calculateAgain])).toEqual(
      await amountsAfterSteps([correct, inApp(hahn), typed]),
    )
  },
)

test('a calculation has the paint wage of its body shop also when that is entered after the other rates were taken over', async () => {
  const enter =
    (paint_method_man_rate_value: number | null): Step =>
    (own) =>
      own.editRates(hahn, { paint_method_man_rate_value })
  expect(await amountsAfterSteps([enter(null), inApp(hahn), enter(175), calculateAgain])).toEqual(
    await amountsAfterSteps([enter(175), inApp(hahn)]),
  )
})

test('a body shop that names its paint method without a wage is paid that of the method, and leaves nothing of it', async () => {
  const own = await openCase()
  await own.editRates(hahn, { paint_method: 'azt' })
  await own.edit({})
  await own.inApp(hahn)
  // Hahn's 168 belongs to the manufacturer's method and must not be used for azt, for which he
  // names no wage; the 141 is the wage of the method itself.
  expect((await own.amounts()).wages).toMatchObject({ lacquer: 141 })
  await own.inApp(wesermann)
  expect(await own.amounts()).toEqual(await amountsAfterSteps([inApp(wesermann)]))
})

test.each<[string, Record<string, unknown>]>([
  ['emptied', { paint_method_man_rate_value: null }],
  ['one with the material', { paint_method_man_rate_type_including: true }],
])('a calculation has the paint wage of its body shop also when that was %s for a while', async (_, meanwhile) => {
  const { paint_method_man_rate_value } = shops[hahn]
  const back = { paint_method_man_rate_value, paint_method_man_rate_type_including: false }
  // Makes four steps of the two corrections, as a calculation follows each. Without the one in
  // between, the passing state would never reach the calculation and the test would prove nothing.
  const steps = [meanwhile, back].flatMap((rates): Step[] => [(own) => own.editRates(hahn, rates), calculateAgain])
  const before = [calculateAgain, inApp(hahn)]
  expect(await amountsAfterSteps([...before, ...steps])).toEqual(await amountsAfterSteps(before))
})

test.each<[string, Step[]]>([
  ['a garage from the repairer database', [onWeb(wesermann)]],
  ['another rate set', [(own) => own.chooseSet('Markenwerkstatt')]],
])('a body shop that is corrected changes nothing once %s was chosen after it', async (_, steps) => {
  // Raises a wage that Hahn had given, 156 to 170, and adds one that he had not, so that neither
  // way of following him goes unnoticed.
  const correct: Step = (own) => own.editRates(hahn, { repair_wage_carbody: 170, repair_wage_electric: 149 })
  const before = [inApp(hahn), ...steps]
  expect(await amountsAfterSteps([...before, correct, calculateAgain])).toEqual(await amountsAfterSteps(before))
})

test('a body shop leaves nothing of its paint method, also where that was corrected before its wage', async () => {
  // The method is stored for a moment without its wage, and no calculation is asked for in between
  // or before the next shop is chosen.
  const correct: Step = async (own) => {
    await own.editRates(hahn, { paint_method: 'azt' })
    await own.editRates(hahn, { paint_method_azt_rate_value: 151 })
  }
  expect(await amountsAfterSteps([inApp(hahn), correct, inApp(wesermann)])).toEqual(
    await amountsAfterSteps([inApp(wesermann)]),
  )
})

test('a calculation paints as its body shop does, whatever is chosen for the vehicle after that, and else as the vehicle’s page says', async () => {
  const paintBy =
    (method: string | null): Step =>
    (own) =>
      own.paintVehicleBy(method)
  // Calculates before and after the steps, so that the vehicle's method meets a calculation that
  // already exists and its effect is in the amounts.
  const amounts = (...steps: Step[]) => amountsAfterSteps([calculateAgain, ...steps, calculateAgain])
  expect(await amounts(paintBy('manufacturer'), inApp(hahn), paintBy('azt'))).toEqual(
    await amounts(paintBy('azt'), inApp(hahn)),
  )
  expect(await amounts(paintBy('azt'), paintBy(null))).toEqual(await amounts())
})

test('what was typed over the rate of a body shop stays when that is corrected, and its calculation says that it is out of date', async () => {
  const own = await openCase()
  await own.inApp(hahn)
  await own.edit({ 'repair_wages/carBody1': 160 })
  await own.editRates(hahn, { repair_wage_carbody: 170 })
  // The typed 160 stands in place of the shop's wage, so its rise to 170 concerns nothing in the
  // calculation and raises no doubt. The parts correction was not typed over; its change from 10
  // to 12 does make the calculation outdated.
  expect([own.doubts(), (await own.amounts()).wages.carBody1]).toEqual([[], 160])
  await own.editRates(hahn, { option_parts_correction: 12 })
  expect(own.doubts()).toEqual(['outdated'])
  await own.inApp(wesermann)
  expect(await own.amounts()).toEqual(await amountsAfterSteps([inApp(wesermann)]))
})

test('a case with two body shops can be calculated with the rates of either', async () => {
  const own = await openCase()
  own.replaceShop('Karosserie Hahn', { repair_wage_carbody: 120 })
  own.replaceShop('Autohaus Wesermann', { repair_wage_carbody: 130 })
  await own.edit({ bodyshop_id: 'Autohaus Wesermann', bodyshop_detail_id: 'newRates' })
  expect(own.doubts()).toEqual([])
})

test('whoever takes over rates is told that they were entered for a body shop that another was typed over', async () => {
  const own = await openCase()
  await own.editRates(hahn, { repair_wage_carbody: 150 })
  expect(await own.offered(hahn)).toEqual([expect.not.objectContaining({ former_shop: expect.anything() })])
  // Renaming leaves the rates alone, so they count as entered for the former name. Entering a rate
  // under the new name is enough to end that.
  await own.rename(hahn, 'Lind')
  expect(await own.offered(hahn)).toMatchObject([{ former_shop: hahn }])
  await own.editRates(hahn, { repair_wage_carbody: 120 })
  expect(await own.offered(hahn)).toEqual([expect.not.objectContaining({ former_shop: expect.anything() })])
})

test.each([
  ['of the case', inApp],
  ['of the repairer database', onWeb],
])('whoever takes out a wage that he has typed over that of a body shop %s has the shop’s again', async (_, choose) => {
  const own = await openCase()
  const usual = await own.amounts()
  await choose(hahn)(own)
  const before = await own.amounts()
  // Emptying takes off one layer at a time: first the typed 150, which brings back the shop's
  // wage, then the shop's, which brings back the one from before any shop was chosen.
  const empty = () => own.edit({ 'repair_wages/carBody1': null })
  await own.edit({ 'repair_wages/carBody1': 150 })
  await empty()
  expect(await own.amounts()).toEqual(before)
  await empty()
  expect((await own.amounts()).wages.carBody1, 'and then the company’s').toBe(usual.wages.carBody1)
})

test('a body shop that is no longer among the parties is refused, and the one from the repairer database stays', async () => {
  const own = await openCase()
  await own.onWeb('Autohaus Wesermann')
  const before = await own.amounts()
  // The refusal must come before the garage is given up, else its rates would be lost to a choice
  // that failed. Taking the garage out afterwards still leads back to an untouched case.
  await expect(own.edit({ bodyshop_id: 'gone', bodyshop_detail_id: 'rates' })).rejects.toThrow('BodyShopNotFound')
  expect(await own.amounts()).toEqual(before)
  await own.onWeb(null)
  expect(await own.amounts()).toEqual(await amountsAfter(() => Promise.resolve()))
})

test('a calculation keeps to the rate set that it began with when the company changes that later', async () => {
  const own = await openCase()
  const [set] = listRateSets(desks.store, 'nordlicht')
  // A copy, because the update below writes to the stored set. It serves both to build the dearer
  // rates and to restore the old ones, also when an expectation fails.
  const { factors } = structuredClone(set!)
  onTestFinished(() => void rateSetsIn(desks.store).update(set!.id, (stored) => void (stored.factors = factors)))
  const dearer = { LabourCostFactor: { bodyWage1: hourly(127) }, EuroLacquerFactor: { wage: hourly(144) } }
  // Happens after the case was opened, which therefore has the former rates.
  rateSetsIn(desks.store).update(set!.id, (stored) => void (stored.factors = withRates(factors, dearer)))

  const before = await own.amounts()
  const paintBy = (code: string) => own.edit({ 'repair_parameters/lacquerMethod': { code } })
  await paintBy('azt')
  expect((await own.amounts()).wages, 'the wage of the other paint method').toMatchObject({ lacquer: 141 })
  await paintBy('euro')
  // Typing a wage and emptying it makes the calculation look up the usual one again; that has to
  // be the one it began with and not the 127 of the changed set.
  await own.edit({ 'repair_wages/carBody1': 118 })
  await own.edit({ 'repair_wages/carBody1': null })
  expect(await own.amounts()).toEqual(before)
})

test('a paint method that is chosen later has the rates that the company has for it, unless the user has typed others', async () => {
  const [set] = listRateSets(desks.store, 'nordlicht')
  const { factors } = structuredClone(set!)
  onTestFinished(() => void rateSetsIn(desks.store).update(set!.id, (stored) => void (stored.factors = factors)))
  const EuroLacquerFactor = { materialIndex: 108, disposalCostPercent: 3, discountWage: percent(5) }
  // Changes the company's set first and opens the case after that, so the case begins with the
  // given method. The rates are built from the saved factors each time, so one call leaves nothing
  // to the next.
  async function beginBy(selectedLacquerMethod: number, material = {}): Promise<Case> {
    const euro = { ...EuroLacquerFactor, ...material }
    const rates = { CalculationFactor: { selectedLacquerMethod }, EuroLacquerFactor: euro }
    rateSetsIn(desks.store).update(set!.id, (stored) => void (stored.factors = withRates(factors, rates)))
    return openCase()
  }
  const ofAzt = await (await beginBy(5)).amounts()
  const atShop = async (own: Case, ...methods: string[]) => {
    for (const paint_method of methods) {
      await own.editRates(wesermann, { paint_method })
      await own.inApp(wesermann)
    }
    return own.amounts()
  }
  // A case that began with euro and gets azt from the shop must equal one that began with azt. The
  // second check gets there by a correction of the shop, from the manufacturer's method to azt.
  expect(await atShop(await beginBy(1), 'azt')).toEqual(await atShop(await beginBy(5), 'azt'))
  const corrected = await beginBy(1)
  await atShop(corrected, 'manufacturer')
  await corrected.editRates(wesermann, { paint_method: 'azt' })
  await corrected.edit({})
  expect(await corrected.amounts()).toEqual(await atShop(await beginBy(5), 'azt'))

  const own = await beginBy(1)
  const ofEuro = await own.amounts()
  const paintBy = (code: string) => own.edit({ 'repair_parameters/lacquerMethod': { code } })
  // Goes through the methods in one case, so that a return to azt is checked too. For the
  // manufacturer nothing is compared, as an empty object matches any amounts; the step is there
  // for the change after it.
  for (const [code, amounts] of [
    ['azt', ofAzt],
    ['euro', ofEuro],
    ['manufacturer', {}],
    ['azt', ofAzt],
  ] as const) {
    await paintBy(code)
    expect(await own.amounts(), code).toMatchObject(amounts)
  }
  // The typed index of 120 has to outlast a change to euro and back, unlike the rates that come
  // with a method.
  await own.edit({ 'repair_parameters/lacquerMaterialIndex': 120 })
  const typed = await own.amounts()
  await paintBy('euro')
  await paintBy('azt')
  expect(await own.amounts()).toEqual(typed)

  // One case begins with euro and a flat share of 40 percent for material, the other with azt.
  // After 45 is typed in both and the first changes to azt, the typed share must count there just
  // as in the second, where the separate setting is entered by hand.
  const [shared, begun] = [await beginBy(1, { materialMode: 1, materialFlatRatePercent: 40 }), await beginBy(5)]
  const share = { 'repair_parameters/lacquerMaterialPercentage': 45 }
  await shared.edit(share)
  await shared.edit({ 'repair_parameters/lacquerMethod': { code: 'azt' } })
  await begun.edit({ ...share, 'additional_parameters/selLacquerAztSeparated': 1 })
  expect(await shared.amounts()).toEqual(await begun.amounts())
})
