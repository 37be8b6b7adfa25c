/** The rows that a widget shows, and how they come from the server. */
import { onScopeDispose, shallowReactive } from 'vue'
import type { MessageService } from '../dialogs/messageService.ts'
import type { UserService } from '../session/userService.ts'
import type { UserWidget } from '../session/userWidgetService.ts'
import type { AppState } from '../shell/appState.ts'
import type { Config } from '../shell/config.ts'
import type { AppEvents } from '../shell/events.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { Navigation } from '../shell/navigation.ts'
import type { ReportFailure } from '../shell/reportFailure.ts'
import type { StorageService } from '../shell/storageService.ts'
import { furtherColumns, rowsOf, type CaseRow } from './overviewRows.ts'
import type { OverviewAnswer, OverviewColumn, OverviewTable } from './overviewTable.ts'
import type { Dashboard } from './useDashboard.ts'

export interface CaseOverviewNeeds {
  state: AppState
  events: AppEvents
  config: typeof Config
  i18nService: Pick<I18nService, 'qvDate' | 'qvDateTime' | 'translate'>
  messageService: Pick<MessageService, 'confirmDelete' | 'error'>
  navigation: Pick<Navigation, 'router'>
  reportFailure: ReportFailure
  storage: Pick<StorageService, 'getStorage'>
  userService: Pick<UserService, 'getUser'>
  overviewTable: Pick<OverviewTable, 'getTableData' | 'getCaseViewHistory'>
  caseService: { pingExistenceAndViewCase(caseId: string): Promise<void> }
  caseAnywhere: { isSentInPart(caseId: string): boolean; remove(caseId: string): Promise<unknown> }
  overviewWidgetOffline: { getWidgetCaseData(): CaseRow[] }
}
export type OverviewTab = 'online' | 'history' | 'offline' | 'inbox'

export interface OverviewList {
  tab: OverviewTab
  /**
   * Replaced as a whole and never changed in place, because the list is only shallowly reactive.
   * showRows also tells by the array's identity whether new rows have come.
   */
  tableData: CaseRow[]
  /** Per row, what the search found in its cells: markup by column id. */
  tableHighlights: Record<string, string>[]
  tableColumns: { field: string; title: string }[]
  tableHeight: string
  /**
   * How many cases the server has for the request, which can be more than the rows shown.
   */
  total: number
  /** What the rows were searched for; the tags of the search field may have changed since. */
  searchedFor: string
  showRowsCount: number
  enableShowMore: boolean
  enableShowLess: boolean
  isLoading: boolean
  hasFailed: boolean
  offlineData: CaseRow[]
  inboxCount: string
  refreshInboxButtonVisible: boolean
}

const rowHeight = 62
/**
 * Ten rows give 10 * 62 + 1, so 621px.
 */
export const heightOf = (rows: number): string => `${rows * rowHeight + 1}px`

/**
 * Holds the state of one widget's list and the steps that change it. A load usually runs as clear,
 * which outdates earlier requests, then load, which passes the answer to show. It has to be called
 * inside an effect scope, since it registers a clean-up there.
 */
export function useCaseOverviewList(
  { settings = {} }: UserWidget,
  dashboard: Pick<Dashboard, 'getFETranslationOrBEValue'>,
  { state, config, i18nService }: CaseOverviewNeeds,
) {
  const { maxRows, minRows, settings: defaults } = config.defaults.dashboard.widgets.caseOverview
  // The widget's own settings win; the defaults step in only where a setting is null or undefined.
  const columns = settings.columns ?? defaults.columns
  const rowsCount = settings.linesPerPage ?? defaults.linesPerPage

  const list = shallowReactive<OverviewList>({
    tab: 'online',
    tableData: [],
    tableHighlights: [],
    tableColumns: [],
    tableHeight: heightOf(rowsCount),
    total: 0,
    searchedFor: '',
    showRowsCount: rowsCount,
    enableShowMore: rowsCount < maxRows,
    enableShowLess: rowsCount > minRows,
    isLoading: false,
    hasFailed: false,
    offlineData: [],
    inboxCount: '',
    refreshInboxButtonVisible: false,
  })

  /** Only the newest request fills the list. */
  let newest = 0

  function setTableColumns(answer: { columns?: readonly OverviewColumn[] }): void {
    // Columns that the answer names take precedence over the configured ones. Those in
    // furtherColumns get no column of their own in the table.
    list.tableColumns = (answer.columns ?? columns)
      .filter((column) => !furtherColumns.includes(column.id))
      .map((column) => ({
        field: column.id,
        title: dashboard.getFETranslationOrBEValue(column.id, column.label),
      }))
  }

  /** A late answer finds that it is no longer wanted. */
  function stopLoading(): void {
    newest += 1
    // The loading flag of the app is shared, so it is switched off only if this list is loading.
    if (list.isLoading) state.loading = false
    list.isLoading = false
  }
  // When the widget goes away during a request, its answer is dropped and the app doesn't stay in
  // its loading state.
  onScopeDispose(stopLoading)

  // Prepares the list for another load. With keepsRows the rows, their highlights and the total
  // stay visible meanwhile; the buttons and an earlier failure go in either case.
  function clear(tab: 'online' | 'history', keepsRows = false): void {
    stopLoading()
    state.dashboardTab = tab
    Object.assign(list, {
      tab,
      ...(!keepsRows && { tableData: [], tableHighlights: [], total: 0 }),
      enableShowMore: false,
      enableShowLess: false,
      hasFailed: false,
    })
  }

  function show(answer: OverviewAnswer): void {
    const { showRowsCount } = list
    const { row_count } = answer
    list.total = row_count
    // With 10 rows asked for, 10 cases on the server still offer more, while 9 don't. At maxRows
    // nothing more is offered.
    list.enableShowMore = showRowsCount < maxRows && showRowsCount <= row_count
    // Fewer rows make sense only if both the number asked for and the number of cases exceed
    // minRows.
    list.enableShowLess = showRowsCount > minRows && row_count > minRows
    list.tableData = rowsOf(answer, i18nService)
    // Matched to the rows by index, so both arrays have to be changed together, as removeRow does.
    list.tableHighlights = answer.rows.map(({ highlights = {} }) => highlights)
    setTableColumns(answer)
  }

  // Resolves to the answer if it was shown, and to undefined when offline, outdated or failed; it
  // doesn't reject when the request fails. Being offline changes nothing in the list, not even
  // hasFailed.
  async function load(request: () => Promise<OverviewAnswer>): Promise<OverviewAnswer | undefined> {
    if (!state.online) return undefined
    // The number is only read here. It is clear or stopLoading that raises it, so a caller that
    // wants earlier answers dropped has to call one of them first.
    const number = newest
    state.loading = true
    list.isLoading = true
    try {
      const answer = await request()
      if (number !== newest) return undefined
      show(answer)
      return answer
    } catch (error) {
      console.warn('The cases could not be listed', error)
      if (number === newest) list.hasFailed = true
      return undefined
    } finally {
      // An outdated request must leave the flags alone, since they may belong to a newer one.
      if (number === newest) {
        state.loading = false
        list.isLoading = false
      }
    }
  }

  /** Asks for this many rows. When no others come, the old ones stay with their buttons. */
  async function showRows(count: number, getTableData: () => Promise<void>): Promise<void> {
    // Taken before the request, because getTableData may clear the buttons. The old rows survive
    // only if it keeps them.
    const { tableData, searchedFor, showRowsCount, enableShowMore, enableShowLess } = list
    list.showRowsCount = count
    const loading = getTableData()
    // Read after the call, so that a number raised at the start of getTableData counts as this
    // request's own.
    const number = newest
    await loading
    // The same array means that show was not reached. The former count returns too, so the next
    // try starts from it. If a newer request has begun, its state is left alone.
    if (number === newest && list.tableData === tableData)
      Object.assign(list, { searchedFor, showRowsCount, enableShowMore, enableShowLess, hasFailed: true })
  }

  function removeRow(caseId: string): void {
    const index = list.tableData.findIndex((row) => row.id === caseId)
    // An unknown id must not lower the total.
    if (index < 0) return
    list.total -= 1
    list.tableData = list.tableData.toSpliced(index, 1)
    list.tableHighlights = list.tableHighlights.toSpliced(index, 1)
  }

  return { list, columns, rowsCount, setTableColumns, clear, load, showRows, removeRow }
}
