/**
 * A choice that is made after the work counts like one that was made before it, and taking it back leaves all as it was. `ALL=1` tries
 * every work with every choice in every country, which takes minutes; `ALL=RO` those of one.
 */
import { expect, test } from 'vitest'
import { partOrigins } from '../../www/zod/zaziduvarureriv/model/partOriginsFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { materialChoices } from '../costRates/caseBindings.ts'
import { lacquerFactorName, paintMethodOf, paintMethods, type CostRates, type Factor } from '../costRates/rates.ts'
import { percent } from '../costRates/standardRates.ts'
import { listRateSets } from '../costRates/rateSets.ts'
import { addContract, changeContract } from '../offlineService/contracts.ts'
import { contractData } from '../contracts/fromCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { createCases } from '../sampleCases/cases.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import { calculate } from './calculate.ts'
import { alternativesFor } from './chosenAlternatives.ts'
import { onScaleOf } from './paintLevels.ts'
import { resultsOf } from './resultTypes.ts'
import { askPartSelection, desksAtServer, type Desk } from './testing/desk.ts'
import { door } from './testing/testContract.ts'
import { editCase } from '../testing/editCase.ts'

/**
 * The key order has no effect, but each pair does: the rate profile first, then the client whose
 * rate sets are offered. With "satisfies" the keys stay literal, so that a country in the table of
 * choices that has no office here fails to compile.
 */
const offices = {
  DE: ['standard', 'nordlicht'],
  AT: ['austria', 'alpenblick'],
  CH: ['switzerland', 'seeland'],
  IT: ['italy', 'periti-adige'],
  RO: ['romania', 'nordlicht'],
  RU: ['russia', 'nordlicht'],
} satisfies Record<string, [ProfileName, string]>
type Country = keyof typeof offices

/**
 * One store serves all tests here. They stay apart because each opened place adds a contract of
 * its own.
 */
const desks = desksAtServer()

/** Whoever works in the app has a case, and calculates it after each edit. */
interface Place extends Desk {
  /**
   * Present only where a case stands behind the contract. The helpers below tell the two ways of
   * working apart by it: an async function gives a promise, never undefined, so what follows "??"
   * runs only where this is missing.
   */
  edit?(values: Record<string, unknown>): Promise<void>
}

const sample = createCases().find(({ admin_data }) => admin_data.case_no === 'HH-4102')!
/**
 * Counted up before the first await in "open", so that two places opened at once would still get
 * different ids. The first case ends in 000000000001.
 */
let cases = 0

/**
 * Opens a fresh place on each call. On the web that is a bare contract; in the app a case is
 * stored too, linked to its contract and calculated once before anything is entered.
 */
async function open(country: Country, isInApp: boolean): Promise<Place> {
  const { store } = desks
  const [profile, clientId] = offices[country]
  // Spread last over the data of the case, so that client and profile of the office win over those
  // of the sample. Wear is reckoned in Russia alone, where the choice of an older car needs it.
  const known = { clientId, profile, order: { hasWearCalculation: country === 'RU' } }
  // The registration is the same day that "back" of the older car enters again, 01.05.2021.
  if (!isInApp) return desks.open(addContract(store, { ...known, vehicleDetails: { firstRegistration: '2021-05-01' } }))

  const id = `00000000-0000-4000-8000-${String((cases += 1)).padStart(12, '0')}`
  // A deep copy, since the choice of a body shop writes into the participants of the record.
  // Without it one test would change the sample of the next.
  const record: CaseRecord = { ...structuredClone(sample), id, client_id: clientId }
  const contract = addContract(store, { ...contractData(record), ...known })
  // The contract has to exist by now, because the calculation refers to it by the number that it
  // was given.
  const calculation = { ...record.calculations.calculations[0]!, zav_contract_number: Number(contract.id) }
  // Emptied so that the calculation starts without rates and options of the sample, which could
  // hide what a choice changes.
  Object.assign(calculation, { repair_parameters: {}, repair_wages: {}, additional_parameters: {} })
  record.calculations = { ...record.calculations, calculations: [calculation], selected: calculation.id }
  store.collection<CaseRecord>('case').set(id, record)
  const desk = await desks.open(contract)
  const path = `cases/${id}/calculations/${calculation.id}`
  await desk.app('PUT', `${path}/calculate`)
  return {
    ...desk,
    // Each key is a path within the calculation. All values go in one patch and are calculated
    // after it; with no values at all it still calculates, which the choice of a claim type relies
    // on.
    async edit(values) {
      const edits = Object.entries(values).map(([name, value]) => ({ op: 'replace', path: name, value }))
      await desk.app('PUT', `${path}/patch`, edits)
      await desk.app('PUT', `${path}/calculate`)
    },
  }
}

/**
 * Sends only the factors given, as one JSON field. The body of the answer is the message of the
 * assertion, so that a refusal shows its reason.
 */
async function saveRates({ web }: Desk, factors: CostRates): Promise<void> {
  const fields = { factors: JSON.stringify(factors) }
  const answer = await web.call('vehicleRepair.activityRelatedDataPage', 'onSaveFactors', fields)
  expect(answer.status, await answer.text()).toBe(200)
}

// ---- What is entered

type Enter = (place: Place) => Promise<unknown>

/** Levels are chosen by their names, here as the catalogue numbers them. */
const mark =
  (...positions: RepairPosition[]): Enter =>
  (place) => {
    // Looked up when the work is entered, not when the table is built: in a place where the choice
    // came first, the contract already has the chosen paint method, and the levels are put on that
    // scale.
    const added = positions.map((position) => onScaleOf(place.contract(), position))
    const none = { modified: [], removed: [], italiaOverwritesAdded: [], italiaOverwritesModified: [] }
    const positionsData = JSON.stringify({ ...none, italiaOverwritesRemoved: [], added })
    return askPartSelection(place, 'saveAndRecalculate', { positionsData, recalculation: 'true' })
  }

/** On a painted door, in the fields of the app or in the tab of the paint method. */
const type =
  (inApp: Record<string, unknown>, inTab: Factor): Enter =>
  async (place) => {
    // The painted door comes first, so that the typed rate has work on which it can count.
    await mark(door('E'), door('L', { lacquerLevel: 4 }))(place)
    // The tab is the one of the paint method in force at this moment. If the choice came first,
    // the rate therefore lands in the tab of the chosen method.
    await (place.edit?.(inApp) ?? saveRates(place, { [lacquerFactorName(place.contract().costRateFactors)]: inTab }))
  }

const bumper = { processNumber: 1010 }
/**
 * Names and order both matter. The choices pick or leave out work by patterns on these names, and
 * without ALL every third entry is tried: the new door, the polished wing, the typed lines, the
 * discount on a part and the second colour. An entry put in between shifts that selection.
 */
const work: Record<string, Enter> = {
  'a new door': mark(door('E'), door('L', { lacquerLevel: 4 })),
  'a new bumper': mark(door('E', bumper), door('L', { ...bumper, lacquerLevel: 4 })),
  'a repaired door': mark(door('I', { manualWorkTime: 1, time: 2 }), door('L', { lacquerLevel: 3 })),
  'a polished wing': mark(door('L', { processNumber: 3010, lacquerLevel: 1 })),
  'own time and material': mark(
    door('L', { lacquerLevel: 4, manualWorkTime: 1, time: 2, lacquerMaterial: 80, isPaintedArea: false }),
  ),
  'flat wages': mark(
    door('E', { manualWorkTime: 2, workFlatRate: 200 }),
    door('L', { manualWorkTime: 2, workFlatRate: 250 }),
  ),
  'typed lines': mark(
    { type: 2, processName: 'Sill', repairCode: 'L', time: 1.1, lacquerMaterial: 17.77, isPaintedArea: false },
    { type: 2, processName: 'Bracket', repairCode: 'E', price: 44.45, manualWorkTime: 1, time: 0.35 },
  ),
  'a windscreen': mark(door('E', { processNumber: 44910 })),
  'another supplier’s windscreen': (place) => {
    // Number and price are those that the contract offers at the time of entry, so they are asked
    // for inside the function and not once for all places.
    const { partNumber, price } = alternativesFor(place.contract(), carWork.get(44910)!)[0]!
    return mark(door('E', { processNumber: 44910, partNumber, partNumberOrigin: partOrigins.chosen, price }))(place)
  },
  'a discount on a part': mark(door('E', { discountPercentage: 10 }), door('L', { discountPercentage: 20 })),
  'a paint wage': type({ 'repair_wages/lacquer': 115 }, { wage: percent(115) }),
  'pearl paint': type({ 'repair_parameters/lacquerType': { code: '3' } }, { type: '3' }),
  'a second colour': type({ 'repair_parameters/lacquerAdditionTwoColor': true }, { isSurchargeForSecondColor: true }),
  'material as a share': (place) => {
    // The field that switches to a share is a different one for each paint method, hence the
    // lookup in the contract as it is now. On the web the mode goes into the tab instead.
    const field = materialChoices[paintMethodOf(place.contract().costRateFactors)] ?? ''
    return type(
      { [field]: { code: 1 }, 'repair_parameters/lacquerMaterialPercentage': 30 },
      { materialMode: 1, materialFlatRatePercent: 30 },
    )(place)
  },
  'discounts on paint': type(
    {
      'additional_parameters/selDiscountSingleTotal': { code: 1 },
      'repair_parameters/lacquerWageDiscountPercentage': 10,
    },
    { discountWage: percent(10) },
  ),
}

// ---- What is chosen

interface Choice {
  make: Enter
  /**
   * Has to set the starting value outright, not merely undo "make": it also runs on each new place
   * before any work is entered.
   */
  back: Enter
  /** The first is tried always. */
  app?: Country[]
  web?: Country[]
  /** Work that enters the same, or that this choice does without and says so. */
  except?: RegExp
  /** Work that is tried always. */
  especially?: RegExp
  /** No amount depends on it, only how they are reckoned. */
  isNeutral?: boolean
}

type PaintMethod = (typeof paintMethods)[number]
/**
 * The app takes the method by its name, the web by its place in the list counted from one, so the
 * first method is sent as 1.
 */
const paintBy =
  (code: PaintMethod): Enter =>
  (place) =>
    place.edit?.({ 'repair_parameters/lacquerMethod': { code } }) ??
    saveRates(place, { CalculationFactor: { selectedLacquerMethod: paintMethods.indexOf(code) + 1 } })
/**
 * Every paint method is tried as a change from "euro" and back to it.
 */
const paintMethod = (code: PaintMethod, where: Partial<Choice>): Choice => ({
  make: paintBy(code),
  back: paintBy('euro'),
  ...where,
})

/**
 * Without a group the value goes to the tab of the paint method in force when this runs.
 */
const rate =
  (group: string, name: string, value: unknown): Enter =>
  (place) =>
    saveRates(place, { [group || lacquerFactorName(place.contract().costRateFactors)]: { [name]: value } })
/**
 * For choices listed under "app" only; on the web there is no "edit" and the call would throw.
 */
const option =
  (path: string, value: unknown): Enter =>
  (place) =>
    place.edit!({ [path]: value })

/**
 * An index into the list of the office's client: 0 is where each place starts, 1 the other set, so
 * a client tried with it needs at least two.
 */
const rateSet =
  (index: number): Enter =>
  ({ web, contract }) =>
    web.call('vehicleRepair.activityRelatedDataPage', 'onSelectCostRate', {
      costRateId: listRateSets(desks.store, contract().clientId)[index]!.id,
    })
const post =
  (page: string, fields: Record<string, string>): Enter =>
  async ({ web }) => {
    // Every field sent is also named as changed. Redirects count as success, hence a status below
    // 400.
    const form = { componentName: `vehicleRepair.${page}`, target: 'globalNext', 'changed[]': Object.keys(fields) }
    expect((await web.request('dispatcher--/menu', { ...form, ...fields })).status).toBeLessThan(400)
  }
/**
 * The claim type belongs to the case, not to the calculation, so the empty edit follows to have
 * the contract calculated with it.
 */
const claimType =
  (code: string): Enter =>
  async (place) => {
    const { caseId } = place.contract()
    await place.app('PATCH', `cases/${caseId}`, [{ op: 'replace', path: 'admin_data/claim_type_id', value: code }])
    await place.edit!({})
  }

/**
 * They differ in paint method as well as in wages, so going from the first to the second also
 * moves the paint from "euro" at 95 to "azt" at 120.
 */
const shops = {
  first: { repair_wage_carbody: 90, paint_method: 'euro', paint_method_eurolack_rate_value: 95 },
  second: { repair_wage_carbody: 110, paint_method: 'azt', paint_method_azt_rate_value: 120 },
}
const bodyShop =
  (bodyshop_detail_id: keyof typeof shops): Enter =>
  (place) => {
    const bodyshop_details = Object.entries(shops).map(([id, rates]) => ({ id, ...rates }))
    // Both shops are written each time, whichever is chosen, so that "back" works on a new case
    // where neither has been stored yet.
    const { participants } = desks.store.collection<CaseRecord>('case').update(place.contract().caseId!, (own) => {
      Object.assign(own.participants.participants[0]!, { bodyshop_details })
    })!.participants
    return place.edit!({ bodyshop_id: participants[0]!.id, bodyshop_detail_id })
  }

/**
 * Matches the work that types rates of its own. "flat wages" and "a discount on a part" stay in,
 * since the first does not end in "wage" and the second lacks the plural.
 */
const typedRates = /wage$|pearl|colour|share|discounts/
/**
 * The first country of each list is what an ordinary run covers, so the lists start differently on
 * purpose of coverage: AZT is tried in Germany in the app and in Austria on the web. A name that
 * starts with "paint by" has all work tried, apart from its exceptions.
 */
const choices: Record<string, Choice> = {
  'paint by AZT': paintMethod('azt', { app: ['DE', 'AT', 'CH'], web: ['AT', 'DE', 'CH', 'IT', 'RO', 'RU'] }),
  'paint by the manufacturer': paintMethod('manufacturer', { app: ['AT', 'DE', 'CH'], web: ['CH', 'DE', 'AT', 'IT'] }),
  'paint by Centro Zaragoza': paintMethod('cz', { web: ['RO'], except: /colour|share|discounts/ }),
  'paint by Cesvimap': paintMethod('cesvimap', {
    web: ['RO', 'IT'],
    except: /colour|share|discounts/,
    isNeutral: true,
  }),
  'paint by hand': paintMethod('fullyManual', { web: ['IT', 'RO'], except: /colour|share|discounts/, isNeutral: true }),
  'another type of paint': {
    make: rate('', 'type', '4'),
    back: rate('', 'type', '2'),
    web: ['DE', 'IT'],
    except: /pearl/,
  },
  'wage with material': {
    make: option('additional_parameters/selLacquerManufacturer', { code: 1 }),
    back: option('additional_parameters/selLacquerManufacturer', { code: 0 }),
    app: ['DE', 'CH'],
  },
  'wages by the unit': {
    make: option('repair_parameters/timeUnitsOfManufacturer', true),
    back: option('repair_parameters/timeUnitsOfManufacturer', false),
    app: ['DE', 'AT'],
    except: /wage$/,
    isNeutral: true,
  },
  'the rates of another body shop': {
    make: bodyShop('second'),
    back: bodyShop('first'),
    app: ['DE', 'AT', 'CH'],
    except: /paint wage|share/,
  },
  'another tax rate': {
    make: rate('CalculationFactor', 'vatRate', 16),
    back: rate('CalculationFactor', 'vatRate', null),
    web: ['DE', 'CH', 'IT'],
  },
  'earlier prices': {
    make: rate('SparePartFactor', 'priceDate', '2025-11-01'),
    back: rate('SparePartFactor', 'priceDate', null),
    web: ['AT', 'DE'],
    especially: /supplier/,
  },
  'another rate set': { make: rateSet(1), back: rateSet(0), web: ['DE', 'AT', 'IT'], except: typedRates },
  'another windscreen': {
    make: post('equipmentPage', { windscreen: '250' }),
    back: post('equipmentPage', { windscreen: '0' }),
    web: ['DE', 'CH'],
    especially: /windscreen/,
  },
  'an older car, with wear': {
    make: post('contractOpeningPage', { regDate: '01.05.2015', txtKilometer: '150000' }),
    back: post('contractOpeningPage', { regDate: '01.05.2021', txtKilometer: '' }),
    web: ['RU'],
  },
  'liability, which has no excess': { make: claimType('10'), back: claimType('20'), app: ['DE', 'CH'] },
}

// ---- The ways

function amountsOf({ contract }: Place): string {
  // Calculates afresh on each call and gives a string, so that two states compare with one "==="
  // and a difference can be printed. The claim is in it to show the excess, and the other results
  // to show that they follow too.
  const [own, { gross, net, claim, parts, labor, paint }] = [contract(), calculate(contract())]
  const others = resultsOf(own).map(({ type, costs }) => `${type} ${costs.gross}`)
  return JSON.stringify({ gross, net, claim: claim.gross, parts, labor, paint, others })
}

const { ALL = '' } = process.env
/**
 * One test for each choice, way of working and country. With ALL=RO these are the four paint
 * methods that list Romania on the web; choices without that country drop out.
 */
const ways = Object.entries(choices).flatMap(([name, choice]) =>
  (['app', 'web'] as const).flatMap((where) =>
    (choice[where] ?? [])
      .filter((country, index) => (ALL ? ALL === '1' || ALL === country : index === 0))
      .map((country) => ({ name, where, country, choice })),
  ),
)
/** The paint methods are the gravest: each numbers its levels in its own way. */
const isTried = (choice: string, own: string, index: number): boolean =>
  Boolean(ALL) || choice.startsWith('paint by') || index % 3 === 0 || choices[choice]!.especially?.test(own) === true

test.each(ways)(
  '$name counts the same before and after the work ($country, $where)',
  async ({ name, where, country, choice: { make, back, except, isNeutral = false } }) => {
    // Both places of a comparison come from here, so that they differ in nothing but the order of
    // choice and work.
    async function begin(): Promise<Place> {
      const place = await open(country, where === 'app')
      const { caseId } = place.contract()
      // The same excess of 300 either way, but a case keeps it in its own record. The "back" below
      // then calculates the case again with it.
      if (caseId) editCase(desks.store, caseId, ({ result }) => (result.vehicle.deductible_fullcoverage = 300))
      else changeContract(desks.store, place.id, ({ insurance }) => void (insurance.deductible = { amount: 300 }))
      await back(place)
      return place
    }
    // Collected rather than asserted at once, so that one run names all work that fails.
    const differences: string[] = []
    let isChanging = false
    // The index counts the whole table, before exceptions are taken out, and an exception wins
    // even over work that is tried especially.
    const entered = Object.entries(work).filter(([own], index) => isTried(name, own, index) && !except?.test(own))
    for (const [own, enter] of entered) {
      // New places for each work, so that nothing entered earlier can add to the amounts.
      const [early, late] = [await begin(), await begin()]
      await make(early)
      await enter(early)
      await enter(late)
      // Read before the choice is made, as it serves twice: to see whether the choice changes
      // anything, and whether taking it back restores all.
      const before = amountsOf(late)
      await make(late)
      // Both have to be read before "back", which would undo the choice in the late place.
      const [expected, found] = [amountsOf(early), amountsOf(late)]
      await back(late)
      isChanging ||= found !== before
      if (found !== expected) differences.push(`${own}: ${found} instead of ${expected}`)
      if (amountsOf(late) !== before) differences.push(`${own}, there and back: ${amountsOf(late)}, before ${before}`)
    }
    expect(differences).toEqual([])
    // Guards the comparison itself: a choice that does nothing would pass it in any order. One
    // work with other amounts is enough, while a neutral choice may change none.
    expect(isChanging).toBe(!isNeutral)
  },
)

// Each value is typed under "euro" and then looked at under the method of its row. The last column
// says whether it should still count there: masked panes are typed too, but must leave the amounts
// under AZT alone.
test.each<[string, path: string, value: unknown, PaintMethod, isCounted: boolean]>([
  ['a paint wage', 'repair_wages/lacquer', 115, 'azt', true],
  ['a mixed colour', 'repair_parameters/lacquerAdjustmentMixingColours', 1, 'azt', true],
  ['a lead time', 'repair_parameters/lacquerLeadTimeMetal', 10, 'manufacturer', true],
  ['masked panes, for which the app has no field then,', 'repair_parameters/lacquerCoveringPanes', 2, 'azt', false],
])('%s counts under another paint method only if seen there, and is taken back without a trace', async (...row) => {
  const [, path, value, method, isCounted] = row
  // The first place never gets the value and is the measure for the second, before and after it is
  // taken back.
  const [untouched, place] = [await open('DE', true), await open('DE', true)]
  for (const own of [untouched, place]) await work['a new door']!(own)
  await paintBy(method)(untouched)
  await place.edit!({ [path]: value })
  await paintBy(method)(place)
  expect(amountsOf(place) !== amountsOf(untouched)).toBe(isCounted)
  // The value is removed under the method where it was typed. Only then does the other method come
  // back, so that anything left behind would show against the untouched place.
  await paintBy('euro')(place)
  await place.edit!({ [path]: null })
  await paintBy(method)(place)
  expect(amountsOf(place)).toBe(amountsOf(untouched))
})
