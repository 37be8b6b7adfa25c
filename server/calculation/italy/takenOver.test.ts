/** What somebody has typed into a row of the Italian result ends with the work that it was for, and not before. */
import { beforeAll, expect, test } from 'vitest'
import { positionsController } from '../../../www/zod/zaziduvarureriv/controller/positionsController.ts'
import { positionsData } from '../../../www/zod/zaziduvarureriv/model/positionsData.ts'
import type { ItaliaOverwrite } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { positionsOf } from '../../offlineService/positionNames.ts'
import { choose, openPartSelection } from '../../offlineService/testing/partDialog.ts'
import { takeOver } from '../../offlineService/work.ts'
import { calculate } from '../calculate.ts'
import { fillModels } from '../testing/partSelection.ts'
import { contractWith } from '../testing/testContract.ts'

const bonnet = 3010
const choices = ['E', 'EL', 'I', 'IL', 'L', '']

// The models filled here are shared by all rows, so once is enough; netAfter resets just the
// positions.
beforeAll(() => {
  openPartSelection()
  fillModels(initialData(contractWith([], {}, { profile: 'italy' }), 'en'))
})

/** Of a new, painted bonnet that becomes something else. */
function netAfter(choice: string, typed?: ItaliaOverwrite): number {
  // Both rounds of work use this one contract, so what is pushed between them is still there when
  // the second choice is taken over.
  const contract = contractWith([], {}, { profile: 'italy' })
  const work = (wanted: string): void => {
    // Starts the shared model from what the contract holds now, so the second round sees the
    // result of the first.
    positionsData.initializeData(structuredClone(positionsOf(contract, 'en')))
    choose(bonnet, wanted)
    takeOver(contract, { positionsData: structuredClone(positionsController.getSaveData()) })
  }
  work('EL')
  // Has to come after the first takeover and before the second, as the test is about what the
  // change of work leaves of it.
  if (typed) contract.italiaOverwrites.push({ lnr: 99, processNumber: bonnet, ...typed })
  work(choice)
  return calculate(contract).net
}

test.each<[name: string, typed: ItaliaOverwrite, code: string]>([
  ['a price', { partPrice: 900 }, 'E'],
  ['a discount', { discount: 30, discountType: 'S' }, 'E'],
  ['a time for removal', { timeSR: 5 }, 'E'],
  ['a time for body work', { timeLA: 5 }, 'E'],
  ['a painting time', { timeVE: 5 }, 'L'],
])('%s counts as long as its work', (_, typed, code) => {
  // A typed value counts where it still changes the net. For 'E' that must be 'E' and 'EL', for
  // 'L' it must be 'EL', 'IL' and 'L'.
  const counting = choices.filter((choice) => netAfter(choice, typed) !== netAfter(choice))
  expect(counting).toEqual(choices.filter((choice) => choice.includes(code)))
})
