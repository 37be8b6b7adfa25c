/** The web's whole flow, by Next: from a new contract to the insurer. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { listContracts } from '../server/offlineService/contracts.ts'
import { readPdf } from '../server/pdf/testing/readPdf.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openPart, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a new insured contract is described, marked, calculated and sent', async () => {
  const page = await signInOnWeb(system)
  // Goes one page on and waits until the menu marks the expected page as current. This also proves
  // that the page left behind had no objection.
  async function nextTo(name: string): Promise<void> {
    await page.locator('#actionNext').click()
    await page.locator(`#menu_${name}[aria-current]`).waitFor()
  }

  await page.getByRole('button', { name: 'New contract' }).click()
  // The selector includes the focus, so the step only goes on if a new contract opens with the
  // cursor in its name.
  await page.locator('#cafiName:focus').fill('Door Osei')
  await page.locator('#ownertxtLastName').fill('Okafor')
  await page.locator('#rbInsuredEvent1').check()
  const vehicle = {
    txtRegistrationNumber: 'HH-DO 330',
    regDate: '14.03.2022',
    txtVin: 'WNVAL15C4N2040001',
    txtKilometer: '41000',
  }
  for (const [id, text] of Object.entries(vehicle)) await page.locator(`#${id}`).fill(text)
  // A plain click instead of the helper, because this step has to be refused: the insurer is still
  // missing.
  await page.locator('#actionNext').click()
  await page.getByText('Please choose the insurer.').waitFor()

  await page.locator('#cboInsurance-button').click()
  await page.getByRole('option', { name: 'Birkental VVaG' }).click()
  await page.locator('#btnInsuranceQuery').click()
  // The policy number is not typed. It arrives with the answer to the query, hence the polling.
  await expect.poll(() => page.locator('#txtInsuranceNumber').inputValue()).toBe('BM-81-22330')
  await page.getByLabel('Comprehensive').check()
  await page.locator('#cboDamageType').selectOption('parking')
  await page.locator('#rbsFranchise1').check()
  await page.locator('#txtInsuranceSelb').fill('150')
  await page.locator('#btnSearch_insurant').click()
  await page.locator('#txtSearchLastName').fill('Osei')
  await page.keyboard.press('Enter')
  // The insured person is picked from the search and differs from the owner Okafor typed above.
  // The final comparison checks that the two are not mixed up.
  await page.getByRole('cell', { name: 'Daniel' }).dblclick()

  await nextTo('modelPage')
  await page.getByLabel('Main type').first().waitFor()
  await nextTo('equipmentPage')
  await page.getByLabel('Parking package').check()
  await nextTo('graphicalPartSelectionPage')
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  await openPart(page, 'Front door')
  await page.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  // Set up before OK is clicked, so that a quick answer is not missed. A request without a body
  // has no post data and counts as no match.
  const saved = page.waitForResponse((answer) => Boolean(answer.request().postData()?.includes('saveAndRecalculate')))
  await page.getByRole('button', { name: 'OK', exact: true }).click()
  // The part must be saved and the sum recalculated before moving on, since the result and the
  // document depend on them.
  await saved
  await nextTo('activityRelatedDataPage')
  await page.getByRole('tab').first().waitFor()
  await nextTo('calculationResultPage')
  await page.getByText('Front door').first().waitFor()
  await nextTo('printAndSendPage')

  await page.locator('#sendButton').click()
  await page.locator('#dlgBtnOk').click()
  await page.getByLabel('OPEN').waitFor()
  await page.locator('#btnSubmitSp').click()
  const sent = page.locator('.sentItem', { hasText: 'Birkental VVaG' })
  // The attachment is named after the contract, with a hyphen for the space: Door Osei becomes
  // Door-Osei.pdf.
  const address = await sent.getByRole('link', { name: 'Door-Osei.pdf' }).getAttribute('href')
  // The link may be relative, so it is resolved against the server's address.
  const pdf = await page.request.get(new URL(address!, system.address).href)
  // The order matters: registration number, owner, then the replaced part.
  expect((await readPdf(await pdf.body())).join(' ')).toMatch(/HH-DO 330 .*Okafor .*Front door/)
  // Compares the stored contract with the entries: the person found by the search, the number from
  // the query, and the deductible as the number 150 although it was typed as text.
  expect(listContracts(system.world.store, 'nordlicht').find(({ name }) => name === 'Door Osei')).toMatchObject({
    parties: { policyHolder: { name: 'Daniel Osei', city: 'Hamburg', country: 'DE' } },
    insurance: { policyNumber: 'BM-81-22330', coverType: '2', damageType: 'parking' },
    result: { deductible: 150 },
  })
})
