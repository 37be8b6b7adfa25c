/** The start of every web page. The address names the page, and the server says what it shows. */
import type { PageName } from '../../server/web/pages.ts'
import { drawFrame } from './global/pageFrame.ts'
import type { PageRecord } from './global/pageRecord.ts'
import { startTools } from './global/pageTools.ts'
import { returnToPlace } from './global/placeOnPage.ts'
import { reportFailure, reportUncaughtFailures } from './global/reportFailure.ts'
import { RequestFailure } from './global/requests.ts'
import { loadMessageTable } from './global/resources.ts'
import { mayLeave, startSession } from './global/session.ts'
import { startPage, ZavClass, type PageClass } from './global/zavClass.ts'
import type { ModelPageData } from './standIn/modelPage/records.ts'

/** The script of each page, which exports its page class. */
const scripts: Record<PageName, (record: PageRecord) => Promise<{ pageClass: PageClass }>> = {
  activityRelatedDataPage: () => import('./mervalo/mvlActivityRelatedData.ts'),
  administrationPage: () => import('./mervalo/administration/administrationPage.ts'),
  adminPage: () => import('./mervalo/administration/adminPage.ts'),
  calculationResultPage: ({ isOlder }) =>
    isOlder
      ? import('./mervalo/calculationResult/older/calculationResultPage.ts')
      : import('./mervalo/calculationResultExtend.ts'),
  companyDataPage: () => import('./mervalo/administration/companyDataPage.ts'),
  contractOpeningPage: () => import('./mervalo/contractOpening/contractOpeningPage.ts'),
  contractListPage: () => import('./standIn/contractListPage.ts'),
  deltaUpdateTaskConfigPage: () => import('./mervalo/delta/deltaUpdateTask.ts'),
  equipmentPage: () => import('./mervalo/mvlEquipmentContainerPage.ts'),
  graphicalActivityRelatedDataPage: () => import('./mervalo/graphicalActivityRelatedData.ts'),
  graphicalPartSelectionPage: () => import('./mervalo/graphicalPartSelection.ts'),
  imageManagementPage: () => import('./zaziduvarureriv/page/imageManagementPage.ts'),
  layoutAdminPage: () => import('./mervalo/administration/printLayoutPage.ts'),
  modelPage({ data }) {
    const { additionalInfo } = data as Partial<ModelPageData>
    if (additionalInfo === 'full') return import('./mervalo/additionalVehicleInfoPage.ts')
    if (additionalInfo === 'mileage') return import('./mervalo/additionalVehicleInfoPageMileage.ts')
    return import('./mervalo/modelContainerPageMvl.ts')
  },
  outboxPage: () => import('./standIn/outboxPage.ts'),
  outsidePage: () => import('./standIn/outsidePage.ts'),
  printAndSendPage: () => import('./mervalo/printAndSendPage.ts'),
  settingsPage: () => import('./mervalo/settings/settingsPage.ts'),
  trialModulesPage: () => import('./zaziduvarureriv/trial/trialModulesPage.ts'),
  trialSvgPage: () => import('./zaziduvarureriv/trial/trialSvgPage.ts'),
}

const serverBasePath = '/web/'

/** A menu step that has saved the page and loads it anew says so in the address, for this once. */
function showSavedNotice(): void {
  const address = new URL(location.href)
  if (!address.searchParams.has('saved')) return
  address.searchParams.delete('saved')
  history.replaceState(null, '', address)
  zavInstance.showSavePostInfo()
}

/** The claims product has our origin and lets its address be set; any other site is sent a message. */
async function prepareForOutside({ isZelkora }: PageRecord): Promise<void> {
  const { prepareForExternalReadyCall } = await import('./mervalo/zavClassForExternal.ts')
  prepareForExternalReadyCall(isZelkora ? 'byAddress' : 'byMessage')
}

function pageNameOf(path: string): string {
  if (path === `${serverBasePath}outside`) return 'outsidePage'
  return /(\w+)\.tmpl$/.exec(path)?.[1] ?? 'contractListPage'
}

async function showPage(): Promise<void> {
  const pageName = pageNameOf(location.pathname)
  const record = await zavInstance.ajaxCall<PageRecord>(
    new URLSearchParams([['pageName', pageName], ...new URLSearchParams(location.search)]).toString(),
    { url: `${serverBasePath}dispatcher--/page`, dataType: 'json', fail() {} },
  )
  const script = scripts[record.callerViewId as PageName]
  const [{ pageClass }] = await Promise.all([script(record), loadMessageTable(record.languageIso)])
  const { messages, languageMenu } = zavInstance
  const page = startPage(pageClass, { ...record, messages, languageMenu })
  startSession(record.sessionLength, record.totalSessionLength)
  if (record.external) await prepareForOutside(record)
  drawFrame(record.data)
  startTools(record.data)
  showSavedNotice()
  if (page.render) await page.render()
  else await page.renderDust?.(record.data, (data) => page.renderDustSpecific?.(data))
  returnToPlace()
}

async function start(): Promise<void> {
  // Until the page's own object is there, this one asks the server and takes the texts.
  startPage(ZavClass, { serverBasePath })
  try {
    await showPage()
  } catch (error) {
    const { showSignIn, showStartFailure } = await import('./standIn/entrance.ts')
    if (error instanceof RequestFailure && error.status === 401) await showSignIn()
    else await showStartFailure(error)
  }
}

reportUncaughtFailures()
// The browser would bring back the page as it was left: covered, and with a contract that has changed since. Who has swiped
// away by mistake gets back what was typed.
addEventListener('pageshow', ({ persisted }) => persisted && mayLeave() && location.reload())
start().catch(reportFailure)
