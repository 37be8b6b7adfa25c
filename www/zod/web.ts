/** The start of every web page. The address names the page, and the server says what it shows. */
import type { PageName } from '../../server/web/pages.ts'
import { drawFrame } from './global/pageFrame.ts'
import type { PageRecord } from './global/pageRecord.ts'
import { startTools } from './global/pageTools.ts'
import { reportFailure, reportUncaughtFailures } from './global/reportFailure.ts'
import { RequestFailure } from './global/requests.ts'
import { loadMessageTable } from './global/resources.ts'
import { startPage, ZavClass, type PageClass } from './global/zavClass.ts'

/** The script of each page, which exports its page class. */
const scripts: Record<PageName, (record: PageRecord) => Promise<{ pageClass: PageClass }>> = {
  contractListPage: () => import('./standIn/contractListPage.ts'),
  graphicalPartSelectionPage: () => import('./mervalo/graphicalPartSelection.ts'),
  outboxPage: () => import('./standIn/outboxPage.ts'),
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

async function showPage(): Promise<void> {
  const pageName = /(\w+)\.tmpl$/.exec(location.pathname)?.[1] ?? 'contractListPage'
  const record = await zavInstance.ajaxCall<PageRecord>(
    new URLSearchParams([['pageName', pageName], ...new URLSearchParams(location.search)]).toString(),
    { url: `${serverBasePath}dispatcher--/page`, dataType: 'json', fail() {} },
  )
  const script = scripts[record.callerViewId as PageName]
  const [{ pageClass }] = await Promise.all([script(record), loadMessageTable(record.languageIso)])
  const { messages, languageMenu } = zavInstance
  const page = startPage(pageClass, { ...record, messages, languageMenu })
  drawFrame(record.data)
  startTools(record.data)
  showSavedNotice()
  if (page.render) await page.render()
  else await page.renderDust?.(record.data, (data) => page.renderDustSpecific?.(data))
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
// The browser would bring back the page as it was left: covered, and with a contract that has changed since.
addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
start().catch(reportFailure)
