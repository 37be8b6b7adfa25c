/*
 * Checks that paint rates entered for one method reach the other methods, and that rates another
 * method does not know are reported. The first tests enter rates through a desk, by app or web,
 * and then read the stored contract. The later ones call paintRatesMissingIn directly on the
 * standard rates. The desks share one store, so the tests that write each use a sample case or a
 * contract of their own.
 */
import { expect, test } from 'vitest'
import type { ContractRateData } from '../../www/zod/mervalo/costrates/base/records.ts'
import { paintRatesMissingIn } from '../../www/zod/global/paintRatesFormula.ts'
import { areas } from '../../www/zod/testing/texts.ts'
import { desksAtServer, type Desk } from '../calculation/testing/desk.ts'
import { addContract, findContract } from '../offlineService/contracts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { isDescribing, isIdle } from './idleRates.ts'
import { discountIn, lacquerFactorNames, perHour, withRates, type CostRates, type Factor } from './rates.ts'
import { percent, standardRates } from './standardRates.ts'

const desks = desksAtServer()

/** In the app an emptied wage is the company's again; the web asks for one. */
const places: Record<string, (desk: Desk, path: string, wage: number | null) => Promise<unknown>> = {
  async app(desk, path, wage) {
    await desk.app('PUT', `${path}/patch`, [{ op: 'replace', path: 'repair_wages/lacquer', value: wage }])
    await desk.app('PUT', `${path}/calculate`)
  },
  async web({ web }, _, wage) {
    const { data } = await web.page<ContractRateData>('activityRelatedDataPage')
    // The web gets a number even for null: 138 is the set's own wage for this method. wagesOfSet
    // recognises the return by that equality and gives the other methods their own wages back,
    // where plain sharing would give them 138 too.
    const EuroLacquerFactor = { wage: { value: wage ?? 138, mode: 1 } }
    // The whole form is sent, with the other paint methods as they were when the page was loaded.
    // Only the wage of EuroLacquerFactor differs.
    const factors = JSON.stringify(withRates(data.costRateFactors, { EuroLacquerFactor }))
    await web.call('vehicleRepair.activityRelatedDataPage', 'onSaveFactors', { factors })
  },
}

test.each([
  ['app', 1],
  ['web', 3],
])('who takes back his paint wage in the %s has the company’s under every method', async (place, sample) => {
  const caseId = sampleCaseId(sample)
  const [calculation] = desks.store.collection<CaseRecord>('case').get(caseId)!.calculations.calculations
  const desk = await desks.open(findContract(desks.store, calculation!.zav_contract_number))
  // A function, because the contract has to be read anew after each entry. perHour makes the
  // numbers comparable whatever time unit the contract uses.
  const wages = () =>
    ['EuroLacquerFactor', 'ManufacturerLacquerFactor', 'AztLacquerFactor'].map((name) =>
      perHour(desk.contract().costRateFactors[name], 'wage'),
    )
  const enter = (wage: number | null) => places[place]!(desk, `cases/${caseId}/calculations/${calculation!.id}`, wage)
  // This step has to come first. The contract would otherwise still hold 138, 144 and 141, and the
  // last expectation would prove nothing.
  await enter(150)
  expect(wages()).toEqual([150, 150, 150])
  await enter(null)
  expect(wages()).toEqual([138, 144, 141])
})

test('a discount on paint counts by the other methods also after a form has been saved twice', async () => {
  const { web, contract } = await desks.open(addContract(desks.store, { clientId: 'nordlicht', profile: 'spain' }))
  const { data } = await web.page<ContractRateData>('activityRelatedDataPage')
  // Works like a form that stays open: data is loaded once and carries only the user's own changes
  // from one save to the next. The discount that the server passed on to CesvimapLacquerFactor
  // never gets into it.
  const save = (changes: CostRates) => {
    data.costRateFactors = withRates(data.costRateFactors, changes) as typeof data.costRateFactors
    const factors = JSON.stringify(data.costRateFactors)
    return web.call('vehicleRepair.activityRelatedDataPage', 'onSaveFactors', { factors })
  }
  await save({ EuroLacquerFactor: { discountWage: percent(10) } })
  // This save changes no paint rate, yet sends CesvimapLacquerFactor without the discount. The 10
  // survives only because withSharedPaint takes shared rates from the stored contract rather than
  // from the form.
  await save({ LabourCostFactor: { bodyWage1: { value: 111, mode: 1 } } })
  expect(discountIn(contract().costRateFactors.CesvimapLacquerFactor!, 'discountWage')).toMatchObject({ value: 10 })
})

// The standard EuroLacquerFactor has no isDiscountCombined, so that is named.
// CesvimapLacquerFactor is built from plainLacquer like CzLacquerFactor and has it, so nothing is
// missing.
test.each([
  ['EuroLacquerFactor', ['isDiscountCombined']],
  ['CesvimapLacquerFactor', []],
])('one discount on labour and material is named where another paint method does not know it: %s', (other, missing) => {
  const rates = standardRates()
  const factor = { ...rates.CzLacquerFactor, isDiscountCombined: true, discountWageInclMaterial: percent(10) }
  const missingIn = paintRatesMissingIn({ name: other, factor: rates[other]! }, { name: 'CzLacquerFactor', factor })
  expect(missingIn).toEqual(missing)
})

/** As if somebody had entered each rate that is empty. */
const filled = (factor: Factor): Factor =>
  Object.fromEntries(
    Object.entries(factor).map(([name, held]) => [name, typeof held === 'object' ? percent(5) : held || true]),
  )

test.each(Object.values(lacquerFactorNames))(
  'what other paint methods lack of %s has a name in the question about them',
  (name) => {
    const rates = standardRates()
    // Which rates count depends on the modes, so several combinations are tried. They are spread
    // after the filled factor, which would otherwise leave calculationType as true instead of a
    // number.
    const inUse = [
      { calculationType: 0, materialMode: 0 },
      { calculationType: 0, wageMode: 1, materialMode: 1 },
      { calculationType: 0, materialMode: 2 },
      { calculationType: 1 },
    ]
    const missing = inUse.flatMap((modes) =>
      Object.values(lacquerFactorNames).flatMap((other) =>
        paintRatesMissingIn(
          { name: other, factor: rates[other]! },
          { name, factor: { ...filled(rates[name]!), ...modes } },
        ),
      ),
    )
    const named = areas.flatMap((area) => Object.keys(area))
    // Many pairs of methods report the same rate, hence the Set. Idle and describing rates are
    // left out and need no label.
    const counting = [...new Set(missing)].filter((rate) => !isIdle(name, rate) && !isDescribing(name, rate))
    // Comparing the list with an empty one makes a failure show which rates have no label.
    expect(counting.filter((rate) => !named.includes(`vehicleRepair.lbl.${rate}`))).toEqual([])
  },
)
