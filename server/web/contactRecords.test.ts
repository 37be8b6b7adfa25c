/*
 * Checks the vehicle record that a new contract gives in English, once for a Swiss and once for an
 * Italian profile.
 */
import { expect, test } from 'vitest'
import { writerFor } from '../calculation/result/writer.ts'
import { newContract } from '../offlineService/contracts.ts'
import { vehicleRecordOf } from './contactRecords.ts'

test('the vehicle’s panel has its use in every unit that was entered, its type approval and its extras', () => {
  const vehicleDetails = { mileage: 48_200, miles: 1200, operatingHours: 340 }
  const contract = newContract('1', { profile: 'switzerland', vehicleDetails, equipment: [210] })
  // The pattern leaves open which sign parts the thousands, so 48 and 200 may have a comma or an
  // apostrophe between them.
  expect(vehicleRecordOf(writerFor(contract, 'en'))).toMatchObject({
    kilometerMilesOpHours: expect.stringMatching(/^48.+200 km \/ 1.+200 mi \/ 340 h$/),
    hasKba: 1,
    kba: '0910/AAC',
    equipments: { Extras: 'LED headlamps' },
  })
})

test('a type approval is told only where the panel has a name for it', () => {
  const contract = newContract('1', { profile: 'italy' })
  // Italy is not among the countries with a name for it, so the flag is 0 and the text empty.
  expect(vehicleRecordOf(writerFor(contract, 'en'))).toMatchObject({ hasKba: 0, kba: '' })
})
