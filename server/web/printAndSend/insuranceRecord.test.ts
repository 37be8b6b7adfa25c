/*
 * Puts one address on both the policyholder and the insurer, turns the contract into an insurance
 * record, and checks that street or PO box, postal code and city come out as expected.
 */
import { expect, test } from 'vitest'
import { writerFor } from '../../calculation/result/writer.ts'
import { newContract } from '../../offlineService/contracts.ts'
import { insuranceRecordOf } from './insuranceRecord.ts'

const holder = { name: 'Jo Meier', street: 'Deich', houseNumber: '7', postalCode: '20095', city: 'Hamburg' }
const box = { hasPoBox: true, poBox: '12 34', poBoxPostalCode: '20111' }

test.each([
  [{}, ['Deich', '7', '20095', 'Hamburg']],
  [box, ['PO box 12 34', undefined, '20111', 'Hamburg']],
  [{ ...box, poBoxCity: 'Altona' }, ['PO box 12 34', undefined, '20111', 'Altona']],
])('the policyholder and the insurer are shown where their mail goes (%o)', (more, address) => {
  const parties = { policyHolder: { ...holder, ...more }, insurer: { ...holder, ...more } }
  // Cover type '2' makes the policyholder the insured party here. With '0' the opponent would be
  // taken, and the address fields would stay empty.
  const contract = newContract('1', { insurance: { isInsuredEvent: true, coverType: '2' }, parties })
  const record = insuranceRecordOf(writerFor(contract, 'en'))!
  const { cpanStrasse, cpanStrNr, cpanPlzStr, cpanOrt, txtCity } = record
  expect([cpanStrasse, cpanStrNr, cpanPlzStr, cpanOrt]).toEqual(address)
  expect(txtCity).toBe(address.at(-1))
})
