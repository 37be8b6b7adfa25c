/**
 * Whoever changes his mind about a part pays for its paint as if he had chosen at once, and for none where "Paint" is not ticked. `ALL=1`
 * lets him change it twice, which takes a minute.
 */
import { beforeAll, expect, test } from 'vitest'
import { positionsController } from '../../www/zod/zaziduvarureriv/controller/positionsController.ts'
import { configurationData } from '../../www/zod/zaziduvarureriv/model/configurationData.ts'
import { positionsData } from '../../www/zod/zaziduvarureriv/model/positionsData.ts'
import { calculate } from '../calculation/calculate.ts'
import { fillModels } from '../calculation/testing/partSelection.ts'
import { contractWith } from '../calculation/testing/testContract.ts'
import { paintMethods } from '../costRates/rates.ts'
import type { ProfileName } from '../samples/profiles.ts'
import type { Contract } from '../contracts/contract.ts'
import { initialData } from './contractData.ts'
import { positionsOf } from './positionNames.ts'
import { choose, openPartSelection } from './testing/partDialog.ts'
import { takeOver } from './work.ts'

const [bonnet, bumper] = [3010, 1010]
/** What is ticked in the end. */
const choices = ['E', 'EL', 'I', 'IL', 'L', '']
/**
 * Extends each path by every choice, so 6 paths of one choice become 36 of two, and 216 of three
 * with ALL set.
 */
const longer = (paths: string[][]): string[][] => paths.flatMap((path) => choices.map((choice) => [...path, choice]))
const changedOnce = longer(choices.map((choice) => [choice]))
const paths = process.env.ALL ? longer(changedOnce) : changedOnce

beforeAll(openPartSelection)

/**
 * Plays a path of choices in the part dialog and returns the costs. The work is sent either after
 * each choice, so that later ones start from what the server made of it, or once at the end.
 */
function costsAfter(start: Contract, dvn: number, path: string[], isSentAtOnce: boolean) {
  const contract = structuredClone(start)
  // A round trip: the form's positions go into the contract, then the form is filled again from
  // the contract. The clones keep the two from sharing objects.
  const send = (): void => {
    const { lacquerAutomatics } = configurationData
    takeOver(contract, { positionsData: structuredClone(positionsController.getSaveData()), lacquerAutomatics })
    positionsData.initializeData(structuredClone(positionsOf(contract, 'en')))
  }
  // The form's model is shared by all runs, so positions of the previous path have to go first.
  positionsData.initializeData({ allPositions: [] })
  for (const choice of path) {
    choose(dvn, choice)
    if (isSentAtOnce) send()
  }
  if (!isSentAtOnce) send()
  const { net, paint } = calculate(contract)
  return { net, paint }
}

test.each<[(typeof paintMethods)[number], ProfileName]>([
  ['euro', 'standard'],
  ['euro', 'austria'],
  ['azt', 'switzerland'],
  ['manufacturer', 'standard'],
  ['manufacturer', 'switzerland'],
  ['cz', 'romania'],
  ['cesvimap', 'spain'],
  ['fullyManual', 'italy'],
])('by the paint method %s (%s) paint costs the same after any change of mind', (method, profile) => {
  // The methods are numbered from 1 in the order of the list, so the first one has index 0 and
  // number 1.
  const selectedLacquerMethod = paintMethods.indexOf(method) + 1
  const contract = contractWith([], { CalculationFactor: { selectedLacquerMethod } }, { profile })
  fillModels(initialData(contract, 'en'))
  const differences: string[] = []
  for (const lacquerAutomatics of [false, true])
    for (const dvn of [bonnet, bumper]) {
      // Must be set before costsAfter runs, because send reads it from this shared model.
      configurationData.lacquerAutomatics = lacquerAutomatics
      const atOnce = new Map(choices.map((choice) => [choice, costsAfter(contract, dvn, [choice], true)]))
      // Paint has to cost something exactly for the choices with an L: "EL" does, "E" and the
      // empty one do not. The choice stands in the pair so that a failure names it.
      for (const [choice, { paint }] of atOnce) expect([choice, paint > 0]).toEqual([choice, choice.includes('L')])
      for (const path of paths)
        for (const isSentAtOnce of [false, true]) {
          const { net } = costsAfter(contract, dvn, path, isSentAtOnce)
          // Only the last choice counts: "E>IL" has to cost what "IL" costs when chosen directly.
          const expected = atOnce.get(path.at(-1)!)!.net
          const way = JSON.stringify({ dvn, path: path.join('>'), isSentAtOnce, lacquerAutomatics })
          // Differences are collected instead of stopping at the first, so a failure lists every
          // path concerned.
          if (net !== expected) differences.push(`${way}: ${net} instead of ${expected}`)
        }
    }
  expect(differences).toEqual([])
})
