/*
 * Checks the list of idle case fields against the calculation itself, for the Italian and the
 * standard profile. A field is set in a case that has little else but its wages, the case is laid
 * over the sample rates, and the net amount is compared with that of the same case without the
 * field. One difference under one paint method is enough for a field to count.
 */
import { expect, test } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { contractWith, door, newDoor } from '../calculation/testing/testContract.ts'
import { profiles } from '../samples/profiles.ts'
import { fillParameters, wagesFor, withCaseRates, type CaseRates } from './caseRates.ts'
import { idleFieldsIn } from './idleCaseFields.ts'
import { paintMethods } from './rates.ts'
import { ratesFor } from './sampleSets.ts'

const counted = ['repair_parameters/lacquerWorkFlatrate', 'repair_wages/carBody1', 'repair_wages/lacquer']
const work = (workType: number, workLevel?: number) =>
  door('I', { manualWorkTime: 1, time: 1, workType, ...(workLevel && { workLevel }) })
/**
 * Gives each of the three trades work without a level and at levels 2 and 3, as a wage without
 * work could change nothing.
 */
const damage = [...newDoor, work(60), ...[1, 2, 3].flatMap((trade) => [work(trade), work(trade, 2), work(trade, 3)])]
const choices = { selLacquerManufacturerSeparatedMaterial: 1, selLacquerEuroSeparatedMaterial: 1 }

test.each<['italy' | 'standard', string[]]>([
  ['italy', counted],
  ['standard', [...counted, 'repair_parameters/lacquerLeadTimeMetal', 'repair_wages/dents', 'repair_wages/electric1']],
])('of the fields of a case those are marked that change no amount under any paint method: %s', (profile, counting) => {
  const rates = ratesFor(profiles[profile])
  const netWith = (code: string, own: object, path?: string, value?: unknown): number => {
    const calculation: CaseRates = { repair_parameters: {}, additional_parameters: { ...own }, repair_wages: {} }
    calculation.repair_wages = wagesFor(calculation, rates)
    calculation.repair_parameters.lacquerMethod = { code }
    const [section, name] = path?.split('/') ?? []
    if (name) Object.assign(calculation[section!] as object, { [name]: value })
    const costRateFactors = withCaseRates(rates, calculation, 22)
    return calculate(contractWith(damage, {}, { profile, costRateFactors })).net
  }
  // Tries 3 for fields that hold a number and true for boxes to tick, each with and without the
  // separate choices.
  const counts = (path: string): boolean =>
    paintMethods.some((code) =>
      [{}, choices, { selLacquerManufacturerSeparatedLabour: 1 }].some((own) =>
        [3, true].some((value) => netWith(code, own, path, value) !== netWith(code, own)),
      ),
    )
  const marked = idleFieldsIn(rates)
  // Fields that do count are tried along with the marked ones. If the trial could not detect a
  // difference, they would be missing from the result.
  expect([...marked, ...counting].filter(counts)).toEqual(counting)
  const wages = [1, 2, 3].flatMap((level) => ['mechanic', 'carBody', 'electric'].map((trade) => `${trade}${level}`))
  // The opposite direction: a wage that is not marked has to change an amount.
  const unmarked = wages.map((name) => `repair_wages/${name}`).filter((path) => !marked.includes(path))
  expect(unmarked.filter((path) => !counts(path))).toEqual([])
  const filled = fillParameters({ repair_parameters: {}, additional_parameters: {}, repair_wages: {} }, rates, 22)
  expect(filled).toMatchObject({ idle_fields: marked })
})
