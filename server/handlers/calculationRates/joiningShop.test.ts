/*
 * These tests check when the server's answer names a calculation whose rates differ from those of
 * a body shop that was just entered. One sample case is reset for each test to a single
 * calculation and a blank body shop, and changes then go through the app's routes. The answer to
 * each change either has the calculation's id in `other_rates_in` or is silent. Within the first
 * test the steps build on one another, so their order matters.
 */
import { expect, test } from 'vitest'
import { desksAtServer } from '../../calculation/testing/desk.ts'
import { findContract } from '../../offlineService/contracts.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { blankParticipant } from '../../samples/parties.ts'
import { replacing } from '../cases/edits.ts'

const desks = desksAtServer()

/** A case that was calculated before anybody named a body shop. */
async function openCase(prepare?: (calculation: Calculation) => void) {
  const id = sampleCaseId(4)
  const cases = desks.store.collection<CaseRecord>('case')
  // The first call keeps the calculation as the store has it, because the update below overwrites
  // it there. Each test then prepares a fresh copy.
  const calculation = structuredClone((sample ??= cases.get(id)!.calculations.calculations[0]!))
  const contract = findContract(desks.store, calculation.zav_contract_number!)
  prepare?.(calculation)
  cases.update(id, (record) => {
    record.calculations.calculations = [calculation]
    record.participants.participants = [blankParticipant(id, 'shop', ['BS'])]
  })
  const desk = await desks.open(contract)
  const put = (path: string, values: Record<string, unknown>) =>
    desk.app<{ other_rates_in?: string }>('PUT', `cases/${id}/${path}/patch`, Object.entries(values).map(replacing))
  return {
    isTold: { other_rates_in: calculation.id },
    edit: (values: Record<string, unknown>) => put('participants/shop', values),
    addRates: (wage: number) =>
      desk.app<object>('POST', `cases/${id}/participants/shop/body-shops`, {
        ...{ type_code: 'ZAV', repair_wage_carbody: wage, repair_wage_carbody2: 132 },
      }),
    takeRates: () => {
      // Looked up only when called, since the shop's rates get their id on the server and change
      // with the contact.
      const [shop] = cases.get(id)!.participants.participants[0]!.bodyshop_details
      return put(`calculations/${calculation.id}`, { bodyshop_id: 'shop', bodyshop_detail_id: shop!.id })
    },
  }
}
let sample: Calculation | undefined
/**
 * Fits an answer without the field, and also one where it is null or undefined.
 */
const silence = expect.not.objectContaining({ other_rates_in: expect.anything() })

test('a body shop that joins a calculated case names the calculation with other rates once, unless its own are there', async () => {
  const { isTold, edit, addRates, takeRates } = await openCase()
  expect(await edit({ contact_id: 'contact-wesermann' })).toMatchObject(isTold)
  // The shop's rates were already offered before this change, so it is no new shop. The same holds
  // when further rates are added beside them.
  expect(await edit({ name2: 'Karosserie' }), 'corrected').toEqual(silence)
  expect(await addRates(150), 'completed').toEqual(silence)
  expect(await edit({ contact_id: 'contact-hahn' }), 'another one').toMatchObject(isTold)
  await takeRates()
  expect(await edit({ contact_id: 'contact-wesermann' }), 'named as those of a former shop').toEqual(silence)
})

// The calculation has a wage of 124, so 150 is another rate and 124 is not. The last two rows stay
// silent although 150 differs.
test.each<[string, wage: number, isTold: boolean, prepare?: (calculation: Calculation) => void]>([
  ['other rates', 150, true],
  ['the same rates', 124, false],
  ['no wages yet', 150, false, (calculation) => (calculation.repair_wages = {})],
  ['those of another system', 150, false, (calculation) => (calculation.not_velmora_calculation = true)],
])('whoever enters rates of a body shop for a calculation with %s (%d): told %s', async (...row) => {
  const [, wage, isTold, prepare] = row
  const own = await openCase(prepare)
  expect(await own.addRates(wage)).toEqual(isTold ? expect.objectContaining(own.isTold) : silence)
})
