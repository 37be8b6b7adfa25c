/*
 * Asks a running server for the lookups and printouts of the contract page, as a signed-in visitor
 * who has contract 600009 open. The tests share that server and its store, and the last one
 * changes the contract, so a test added after it finds a deductible and another kind of cover.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { AddressRow, CountryAnswer } from '../../../www/zod/mervalo/contractOpening/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { changeContract } from '../../offlineService/contracts.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import type { AddressBookEntry } from '../../samples/addressBook.ts'
import { Visitor } from '../testing/visitor.ts'
import { pageComponentDef } from './pageData.ts'

/**
 * The address book also gets a copy of one contact under another client. A search that returned it
 * would find Osei twice.
 */
let server: RunningServer
let visitor: Visitor
beforeAll(async () => {
  server = await startServer()
  visitor = await (await new Visitor(server).signIn()).open('600009')
  const book = server.world.store.collection<AddressBookEntry>('addressBookEntry')
  book.set('foreign', { ...book.get('contact-osei')!, id: 'foreign', client_id: 'another' })
})
afterAll(() => server.close())

const ask = (action: string, fields: Record<string, string>, componentName = pageComponentDef) =>
  visitor.request('dispatcher--/call', { componentName, action, ...fields })

/**
 * The pieces are joined by spaces because the dot in the patterns below does not match a line
 * break.
 */
const textOf = async (answer: Response) => (await readPdf(Buffer.from(await answer.arrayBuffer()))).join(' ')

test('a country brings its insurers, a policyholder who lives there, and its vehicle files', async () => {
  const answer = (await (await ask('getCountryInsurances', { country: 'DE' })).json()) as CountryAnswer
  // Each option becomes its value, mark and class with a space between. The empty entry is
  // therefore two spaces, and insurer 6, which has no mark, shows two in a row.
  expect(
    answer.options.map(({ value, kzversag = '', class: classes = '' }) => `${value} ${kzversag} ${classes}`),
  ).toEqual(['  ', '1 J insurance', '2 J insurance', '3 N insurance notHaveGdv', '6  insuranceInactive notHaveGdv'])
  // The empty entry has index 0, so index 2 is insurer 2.
  expect(answer.options[2]!.address).toMatchObject({ txtInsuranceName: 'Birkental VVaG', txtCity: 'Bremen' })
  expect(answer.insurant!.countryItems!.find(({ selected }) => selected)!.key).toBe('D')
  // The answer holds two quoted arguments, so the part after the first quote is the address.
  const query = Object.fromEntries(new URL(answer.vehicleFilesUrl!.split("'")[1]!, server.address).searchParams)
  expect(await textOf(await visitor.request('dispatcher--/call', query, 'GET'))).toMatch(/Germany.*Alva/)
  // Every plain object inherits this name, so a lookup that went beyond the countries' own keys
  // would accept it.
  expect((await ask('reloadCountryInsurances', { country: 'constructor' })).status).toBe(400)
})

test.each<[Record<string, string>, AddressRow[]]>([
  [{ lastName: 'OSEI' }, [{ cboTitle: 'titleMr', txtFirstName: 'Daniel', txtStreetNumber1: '88', cboCountry: 'D' }]],
  [{ lastName: 'Osei', city: 'Bremen' }, []],
  [{ lastName: 'hahn', zip: '225' }, [{ cboTitle: 'titleCompany', txtName1: 'Karosserie Hahn' }]],
  [{ isInsurance: 'true', city: 'Bremen' }, [{ txtInsuranceName: 'Birkental VVaG', txtStreet1: 'Domshof' }]],
  [{ isInsurance: 'true', insuranceName: 'firn' }, [{ cboCountry: 'CH' }]],
])('the search for %j finds the company’s own %j', async (criteria, rows) => {
  // For arrays toMatchObject compares the length too, so a surplus row fails. The second case
  // shows that all criteria must be met: the name alone finds Osei, with Bremen added nothing is
  // found.
  expect(await (await ask('searchAddress', criteria, 'vehicleRepair.ContractOpening')).json()).toMatchObject(rows)
})

test('an insurer knows its own policies, however the plate is written', async () => {
  const query = (insurance: string) => ask('respInsuranceRequest', { insurance, registrationNumber: 'hh kw108' })
  expect(await (await query('1')).json()).toEqual({ policyNumber: 'HS-K-5501208' })
  expect((await query('2')).status).toBe(404)
})

test('the compromise declaration names what was stored, a Spanish percentage too', async () => {
  const deductible = { rbsFranchise: '1', rbsInsuranceSelf: '1', txtInsuranceSelfPercent: '7,5' }
  // The point in "1.200" stands before three digits and parts thousands, so the amount is 1200 and
  // is printed as 1.200,00.
  await ask('savePostData', { rbInsuredEvent: '1', txtCommitmentToPay: '1.200', ...deductible })
  const print = async () =>
    textOf(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }, 'printSrv.PrintService'))
  expect(await print()).toMatch(/Settlement declaration.*Excess -.*Commitment to pay 1\.200,00 EUR/)
  // As a case does whose claim becomes one of liability.
  changeContract(server.world.store, '600009', ({ insurance }) => (insurance.coverType = '0'))
  // The first printout did contain the excess, so it is the changed cover that removes it here.
  expect(await print()).not.toContain('Excess')
})
