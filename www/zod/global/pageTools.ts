/** Help, release notes and SQL statistics. Their dialogs are fetched when they are first opened. */
import { defineActions } from './actions.ts'
import { postAction } from './postAction.ts'
import { reportFailure } from './reportFailure.ts'
import { requestEvents } from './requests.ts'
import type { HelpRecord, ReleaseNotes, SqlStatistics, ToolsData } from './tools/records.ts'
import { message } from './zavInstance.ts'

export interface PageTools {
  openHelpUrl(data: HelpRecord | null | undefined): Promise<void>
  openReleaseNotesOnStartup(
    rnData: ReleaseNotes | null | undefined,
    productVariant: string | null | undefined,
    productname: string,
    serviceVersion: string,
    logoLink?: string,
  ): Promise<void>
  /** As it was last saved from this page. */
  isReleaseNotesChecked?: boolean
  releaseNotesData?: ReleaseNotes

  /**
   * Set by addSqlStatistics and read again at each answer, so the fetching pauses while it is
   * false.
   */
  sqlStatisticsActivated?: boolean
  /** False on a page inside another one, which shows the statistics for it. */
  isSqlStatisticsAvailable: boolean
  activateSqlStatistics(activate: boolean): Promise<void>
  /** From now on the statistics of every request are fetched, once. */
  addSqlStatistics(): void
  /** Takes the headers of an answer, which name the request that the server has measured. */
  lookForSqlStatistics(headers: Headers): void
  /**
   * Without an argument the dialog opens with no new statistics, as happens right after the
   * activation.
   */
  displaySqlStatistics(statistics?: SqlStatistics): Promise<void>
  sendSqlStatisticToParent(statistics: SqlStatistics): void
  _extractSqlPreview(sql: string): string
}

const statisticsHelper = 'global.SQLStatisticHelper'
/**
 * The group takes a whole list, so "UPDATE a, b SET" gives "a, b". INTO, FROM and JOIN need a
 * blank before them, so that the end of a longer word doesn't count.
 */
const tableLists = /(?:UPDATE\s|\s(?:INTO|FROM|JOIN)\s)\s*(\w+(?:\s*,\s*\w+)*)/gi
/**
 * It has no global flag, so exec starts at the beginning of each statement and keeps no position
 * between calls.
 */
const statementType =
  /SELECT\s|INSERT\s+INTO\s|UPDATE\s|BEGIN\s+TRANSACTION|COMMIT|ROLLBACK|MERGE\s+INTO\s|DELETE\s+FROM\s/i

const toolsData = (): ToolsData => zavInstance.data ?? {}

/**
 * Statistics from the page's own data, from an answer and from a frame all come through here. A
 * page inside another one passes them up, and any other shows them. An empty answer ends here.
 */
function handOver(statistics: SqlStatistics | false | null | undefined): void {
  if (!statistics) return
  if (zavInstance.isSqlStatisticsAvailable) zavInstance.displaySqlStatistics(statistics).catch(reportFailure)
  else zavInstance.sendSqlStatisticToParent(statistics)
}

function offerStatisticsEnd(isOn: boolean): void {
  zavInstance.toggleMenuEntryVisibility(document.querySelectorAll('#menu_sqlStatisticsOff'), isOn)
}

export const pageTools: PageTools = {
  async openHelpUrl(data) {
    if (data) (await import('./tools/help.ts')).showHelp(data)
  },

  async openReleaseNotesOnStartup(rnData, productVariant, productname, serviceVersion, logoLink) {
    // Checked before the import, so that nothing is loaded for a page without notes. An empty
    // variant is let through; only null and undefined stop it.
    if (!rnData || productVariant === null || productVariant === undefined) return
    const { showReleaseNotes } = await import('./tools/releaseNotes.ts')
    showReleaseNotes(rnData, productVariant, `${productname} ${serviceVersion}`, logoLink)
  },

  isSqlStatisticsAvailable: true,

  // The menu follows the state that the server reports, not the one that was asked for. If the
  // request fails, postAction throws, and neither the menu nor the fetching changes.
  async activateSqlStatistics(activate) {
    const isOn = await postAction<boolean>({
      componentName: statisticsHelper,
      action: 'activateSQLStatistics',
      activate,
    })
    offerStatisticsEnd(isOn)
    if (!isOn) return
    await zavInstance.displaySqlStatistics()
    zavInstance.addSqlStatistics()
  },

  addSqlStatistics() {
    // Keeps a second activation from showing the page's first statistics again.
    if (zavInstance.sqlStatisticsActivated) return
    zavInstance.sqlStatisticsActivated = true
    handOver(toolsData().debug_sqlStatistics)
    // One handler serves all requests. It asks for the flag each time, so it needn't be taken away
    // when the flag is cleared.
    requestEvents.answered = (headers) =>
      zavInstance.sqlStatisticsActivated && zavInstance.lookForSqlStatistics(headers)
  },

  lookForSqlStatistics(headers) {
    const componentNameLastCall = headers.get('sqlStatisticsComponent')
    const actionLastCall = headers.get('sqlStatisticsAction')
    // The helper's own requests are measured too. Without the last condition, fetching statistics
    // would call for statistics of that fetch, and so on without end.
    if (!componentNameLastCall || !actionLastCall || componentNameLastCall === statisticsHelper) return
    zavInstance.ajaxCall<SqlStatistics | false>(
      { componentName: statisticsHelper, action: 'getSQLStatisticsForLastCall', componentNameLastCall, actionLastCall },
      { dataType: 'json', global: false, done: handOver },
    )
  },

  async displaySqlStatistics(statistics) {
    const { showStatistics } = await import('./tools/sqlStatistics.ts')
    showStatistics(statistics)
  },

  sendSqlStatisticToParent(statistics) {
    // In a window of its own, parent is the window itself and nothing is sent. The target origin
    // makes the browser drop the message if the outer page is from elsewhere.
    if (parent !== window) parent.postMessage({ type: 'sqlStatistics', statistics }, location.origin)
  },

  // For "delete from x where y in (select z from w)" the tables are "x, w" and the type is "delete
  // from ", which together give "delete from  x, w". Without a known type only the tables are
  // left, possibly an empty text.
  _extractSqlPreview(sql) {
    const tables = [...sql.matchAll(tableLists)].map(([, list]) => list).join(', ')
    const type = statementType.exec(sql)?.[0]
    return type ? `${type} ${tables}` : tables
  },
}

function openReleaseNotes(): void {
  const { release } = toolsData()
  if (!release) return
  const { notes, version, logoLink } = release
  zavInstance
    .openReleaseNotesOnStartup(notes, zavInstance.productVariant, message('mervalo.lbl.product'), version, logoLink)
    .catch(reportFailure)
}

/**
 * Counterpart of sendSqlStatisticToParent. Messages of other origins or types are ignored, as
 * other scripts may post to this window as well, and their data may be null.
 */
function takeStatisticsOfFrame({
  origin,
  data,
}: MessageEvent<{ type?: string; statistics: SqlStatistics } | null>): void {
  if (origin === location.origin && data?.type === 'sqlStatistics') handOver(data.statistics)
}

/** Once the menu is drawn. */
export function startTools({ isBare }: { isBare: boolean }): void {
  defineActions({
    'page.help': () => zavInstance.openHelpUrl(toolsData().help).catch(reportFailure),
    'page.releaseNotes': openReleaseNotes,
    'page.sqlStatistics': ([activate]) => zavInstance.activateSqlStatistics(activate === true).catch(reportFailure),
  })
  const { release, debug_sqlStatistics } = toolsData()
  // Must come before addSqlStatistics, which hands over the first statistics at once. With the
  // preset true, a bare page would show them itself instead of sending them to its parent.
  Object.assign(zavInstance, { releaseNotesData: release?.notes, isSqlStatisticsAvailable: !isBare })
  addEventListener('message', takeStatisticsOfFrame)
  // Only undefined hides the entry, while the fetching below also needs actual statistics.
  offerStatisticsEnd(debug_sqlStatistics !== undefined)
  if (debug_sqlStatistics) zavInstance.addSqlStatistics()
  if (release?.showsOnStartup) openReleaseNotes()
}
