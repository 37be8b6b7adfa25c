/** Every web page has names, labels and readable texts for who uses a screen reader, a keyboard or large contrast. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import type { PageName } from '../server/web/pages.ts'
import { faultsIn } from './axe.ts'
import { closeBrowser, openDevice, startSystem } from './support.ts'
import { openContract, openInOlderPages, signInOnWeb } from './webSupport.ts'

let system: RunningServer
/**
 * One signed-in page serves nearly all the checks in turn. Each check loads its own address, so
 * none depends on where the one before it ended.
 */
let page: Page
/**
 * Filled in beforeAll, whereas the table of tests is built when the module loads. The addresses
 * may therefore be read only inside a test's body, as the callback of the table does.
 */
const startAddress = { newer: '', older: '' }
beforeAll(async () => {
  system = await startSystem()
  page = await signInOnWeb(system)
  await openContract(page, 'WEB-108', 'contractOpeningPage')
  startAddress.newer = page.url()
  // Back to the list, from which the same contract is opened a second time, now in the older
  // pages.
  await page.goto(`${system.address}/web/`)
  await openInOlderPages(page, 'WEB-108', 'contractOpeningPage')
  startAddress.older = page.url()
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Markup by which the pages' scripts know these two: the star of a required field, and the link among the lacquer methods. */
const accepted = [
  /^aria-allowed-attr: <span aria-required="true" class="required">/,
  /^aria-required-children: <div role="tablist" id="tabsTabs">/,
]

/**
 * Opens an address and expects no faults beyond the accepted ones. The selector must name
 * something that appears late, otherwise a half-drawn page is examined and its faults are
 * overlooked. Accepted faults are matched from the start of their text, so the same rule broken by
 * another element still counts.
 */
async function check(shown: Page, address: string, drawnLast: string): Promise<void> {
  await shown.goto(address)
  await shown.locator(drawnLast).first().waitFor()
  const findFaults = async () => (await faultsIn(shown)).filter((fault) => !accepted.some((known) => known.test(fault)))
  // Polls because a page may still be settling. A lasting fault fails the test and is listed in
  // the message.
  await expect.poll(findFaults).toEqual([])
}

/**
 * The type asks for an entry for each page name except the outside page, so a page added to the
 * names does not compile until it has a selector here.
 */
const drawnLast: Record<Exclude<PageName, 'outsidePage'>, string> = {
  contractOpeningPage: '#btnSearch_opponent',
  modelPage: '#chkDisengaged',
  equipmentPage: 'text=Parking package',
  graphicalPartSelectionPage: '#zidAdZoneGraphics svg',
  imageManagementPage: '#imgZoomIn',
  activityRelatedDataPage: '#euroLacquerFactorTab',
  graphicalActivityRelatedDataPage: '#euroLacquerFactorTab',
  calculationResultPage: 'text=Front bumper cover',
  printAndSendPage: 'text=Weidmann',
  contractListPage: '#contracts',
  outboxPage: '.emptyList',
  settingsPage: '#userSettingsTab',
  administrationPage: '#costRatesGrid .setName',
  adminPage: '#insuranceGrid input',
  companyDataPage: 'text=Tamm',
  layoutAdminPage: '#printLayouts input',
  deltaUpdateTaskConfigPage: '#btnDeltaUpdate',
  trialModulesPage: '#zidAdZoneGraphics svg',
  trialSvgPage: '#main svg',
}
/**
 * Only the pages listed here are also checked in the older edition, with selectors of their own.
 */
const drawnLastInOlder = { graphicalPartSelectionPage: '#componentSearch', calculationResultPage: '#pnlProtocol h3' }

// Each row holds the edition, the page name and the selector. The address comes from the
// contract's opening page by exchanging the page name, so the contract and the rest of the address
// stay the same.
test.each([
  ...Object.entries(drawnLast).map((entry) => ['newer', ...entry] as const),
  ...Object.entries(drawnLastInOlder).map((entry) => ['older', ...entry] as const),
])('%s %s', (edition, name, selector) =>
  check(page, startAddress[edition].replace('contractOpeningPage', name), selector),
)

test('the other site', () => check(page, `${system.address}/web/outside?contractId=600008`, 'iframe'))

// A new device has no session, so the address that leads others to the list shows the sign-in
// form.
test('the sign-in', async () => check(await (await openDevice()).newPage(), `${system.address}/web/`, '#signInForm'))
