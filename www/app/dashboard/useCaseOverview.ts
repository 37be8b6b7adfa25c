import { computed, onScopeDispose, shallowReactive, watch } from 'vue'
import type { MessageService } from '../dialogs/messageService.ts'
import type { UserService } from '../session/userService.ts'
import type { UserWidget } from '../session/userWidgetService.ts'
import type { AppState } from '../shell/appState.ts'
import type { Config } from '../shell/config.ts'
import type { AppEvents } from '../shell/events.ts'
import type { ReportFailure } from '../shell/reportFailure.ts'
import type { I18nService } from '../shell/i18nService.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { ForWidget } from './notices.ts'
import { columnsParameter, furtherColumns, rowsOf, type CaseRow } from './overviewRows.ts'
import type { OverviewAnswer, OverviewColumn, OverviewTable } from './overviewTable.ts'
import { filterText, searchText } from './searchTags.ts'
import type { Dashboard } from './useDashboard.ts'

interface CaseOverviewNeeds {
  state: AppState
  events: AppEvents
  config: typeof Config
  i18nService: Pick<I18nService, 'qvDate' | 'qvDateTime' | 'translate'>
  messageService: Pick<MessageService, 'confirmDelete' | 'error'>
  reportFailure: ReportFailure
  userService: Pick<UserService, 'getUser'>
  overviewTable: Pick<OverviewTable, 'getTableData' | 'getCaseViewHistory'>
  caseService: { pingExistenceAndViewCase(caseId: string): Promise<void> }
  caseAnywhere: { remove(caseId: string): Promise<unknown> }
  overviewWidgetOffline: { getWidgetCaseData(): CaseRow[] }
}
type OverviewTab = 'online' | 'history' | 'offline' | 'inbox'

interface OverviewList {
  tab: OverviewTab
  tableData: CaseRow[]
  /** Per row, what the search found in its cells: markup by column id. */
  tableHighlights: Record<string, string>[]
  tableColumns: { field: string; title: string }[]
  tableHeight: string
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
const heightOf = (rows: number): string => `${rows * rowHeight + 1}px`
const historyRows = 10

/** One widget with its lists of cases: found on the server, viewed last, and kept on the device. */
export function useCaseOverview(
  widget: UserWidget,
  dashboard: Pick<Dashboard, 'searchTerms' | 'getTableFilters' | 'getFETranslationOrBEValue'>,
  needs: CaseOverviewNeeds,
) {
  const { state, events } = needs
  const { rowsStep, maxRows, minRows, settings: defaults } = needs.config.defaults.dashboard.widgets.caseOverview
  const { id, settings = {} } = widget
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
  const tabs = computed<OverviewTab[]>(() => [
    'online',
    'history',
    ...(needs.userService.getUser()?.allowOffline ? (['offline'] as const) : []),
    ...(widget.subWidgets?.some((inner) => inner.name === 'inbox.overview') ? (['inbox'] as const) : []),
  ])

  /** Only the newest request fills the list. */
  let newest = 0

  function setTableColumns(answer: { columns?: readonly OverviewColumn[] }): void {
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
    if (list.isLoading) state.loading = false
    list.isLoading = false
  }
  onScopeDispose(stopLoading)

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

  function parseTableData(answer: OverviewAnswer): void {
    const { showRowsCount } = list
    const { row_count } = answer
    list.total = row_count
    list.enableShowMore = showRowsCount < maxRows && showRowsCount <= row_count
    list.enableShowLess = showRowsCount > minRows && row_count > minRows
    list.tableData = rowsOf(answer, needs.i18nService)
    list.tableHighlights = answer.rows.map(({ highlights = {} }) => highlights)
    setTableColumns(answer)
  }

  async function load(request: () => Promise<OverviewAnswer>): Promise<OverviewAnswer | undefined> {
    if (!state.online) return undefined
    const number = newest
    state.loading = true
    list.isLoading = true
    try {
      const answer = await request()
      if (number !== newest) return undefined
      parseTableData(answer)
      return answer
    } catch (error) {
      console.warn('The cases could not be listed', error)
      if (number === newest) list.hasFailed = true
      return undefined
    } finally {
      if (number === newest) {
        state.loading = false
        list.isLoading = false
      }
    }
  }

  /** Without a filter of its own a load keeps the state that the user chose, else the widget's. */
  async function getTableData(filters = dashboard.getTableFilters(id), keepsRows = false): Promise<void> {
    clear('online', keepsRows)
    list.tableHeight = heightOf(rowsCount)
    list.searchedFor = searchText(dashboard.searchTerms[id])
    const answer = await load(() =>
      needs.overviewTable.getTableData({
        columns: columnsParameter(columns),
        search: list.searchedFor,
        filter: filters || filterText(settings.filters ?? defaults.filters),
        limit: list.showRowsCount,
        context: 'dashboard',
      }),
    )
    if (answer) events.broadcast('dashboard.widgets.caseOverview.searchHistoryUpdated', answer.history)
  }

  async function getCaseViewHistoryData(): Promise<void> {
    clear('history')
    list.tableHeight = heightOf(historyRows)
    const limit = Math.max(historyRows, list.showRowsCount)
    await load(() => needs.overviewTable.getCaseViewHistory({ columns: columnsParameter(columns), limit }))
  }

  function getOfflineData(): void {
    state.dashboardTab = 'offline'
    list.offlineData = needs.overviewWidgetOffline.getWidgetCaseData()
    setTableColumns({})
  }

  const getInboxData = (): void => events.broadcast('dashboard.widgets.caseOverview.getInboxCases', { widgetId: id })

  const loaders: Record<OverviewTab, () => void | Promise<void>> = {
    online: () => getTableData(),
    history: getCaseViewHistoryData,
    offline: getOfflineData,
    inbox: getInboxData,
  }
  async function openTab(tab: OverviewTab): Promise<void> {
    list.tab = tab
    await loaders[tab]()
  }

  /** The offline tab opens when it was the last one, or when nothing else can be shown. */
  function openFirstTab(): Promise<void> {
    const wantsOffline = state.dashboardTab === 'offline' || !state.online
    return openTab(wantsOffline && tabs.value.includes('offline') ? 'offline' : 'online')
  }

  watch(
    () => state.online,
    (isOnline) => {
      if (isOnline && (list.tab === 'online' || list.tab === 'history')) void openTab(list.tab)
    },
  )

  let waiting: ReturnType<typeof setTimeout> | undefined
  /** Several calls in a row open one tab. */
  function initOverview(): void {
    clearTimeout(waiting)
    waiting = setTimeout(() => void openFirstTab(), 600)
  }
  onScopeDispose(() => clearTimeout(waiting))

  function searchAgain(): void {
    list.showRowsCount = rowsCount
    void getTableData()
  }

  const ifMeant =
    <Data extends ForWidget | undefined>(act: (data: Data) => void) =>
    (data: Data): void => {
      if (!data?.widgetId || data.widgetId === id) act(data)
    }
  const clearSearch = (): void => {
    if (!dashboard.searchTerms[id]?.length) return
    dashboard.searchTerms[id] = []
    searchAgain()
  }
  events.on(
    'dashboard.widgets.caseOverview.filters',
    ifMeant(({ filters }) => void getTableData(filters)),
  )
  events.on('dashboard.widgets.caseOverview.doSearch', ifMeant(searchAgain))
  events.on('dashboard.widgets.caseOverview.clearSearch', ifMeant(clearSearch))
  events.on('dashboard.widgets.caseOverview.getOfflineCases', ifMeant(getOfflineData))
  events.on(
    'dashboard.widgets.caseOverview.init',
    ifMeant(({ count, devkmodule_enabled }) => {
      list.inboxCount = count > 0 ? `(${count})` : ''
      list.refreshInboxButtonVisible = devkmodule_enabled
    }),
  )
  events.on('dashboard.widgets.initOverview', initOverview)

  function removeRow(caseId: string): void {
    const index = list.tableData.findIndex((row) => row.id === caseId)
    if (index < 0) return
    list.total -= 1
    list.tableData = list.tableData.toSpliced(index, 1)
    list.tableHighlights = list.tableHighlights.toSpliced(index, 1)
  }

  let isOpening = false

  /** When no other rows come, the old ones stay with their buttons. */
  async function showRows(count: number): Promise<void> {
    const { tableData, searchedFor, showRowsCount, enableShowMore, enableShowLess } = list
    list.showRowsCount = count
    const loading = getTableData(undefined, true)
    const number = newest
    await loading
    if (number === newest && list.tableData === tableData)
      Object.assign(list, { searchedFor, showRowsCount, enableShowMore, enableShowLess, hasFailed: true })
  }

  return {
    list,
    tabs,
    /** Tags wait for the search button; until then the list doesn't fit them. */
    isSearchWaiting: computed(
      () => list.tab === 'online' && searchText(dashboard.searchTerms[id]) !== list.searchedFor,
    ),
    openTab,
    openFirstTab,
    initOverview,
    getTableData,
    getCaseViewHistoryData,
    getOfflineData,
    getInboxData,

    showMore: async (): Promise<void> => (list.enableShowMore ? showRows(list.showRowsCount + rowsStep) : undefined),
    showLess: async (): Promise<void> => (list.enableShowLess ? showRows(list.showRowsCount - rowsStep) : undefined),

    /** Opens one case at a time: the late answer for another would take the user away from it. */
    async viewCase(caseId: string): Promise<void> {
      if (isOpening) return
      isOpening = true
      try {
        await waitFor(state, () => needs.caseService.pingExistenceAndViewCase(caseId))
      } catch (error) {
        // The user has been told already.
        if (String(error).includes('case.not.found')) removeRow(caseId)
        else await needs.messageService.error('errors.request.Title', 'errors.request.Text', error)
      } finally {
        isOpening = false
      }
    },

    async dropOfflineCase(caseId: string): Promise<void> {
      const { translate } = needs.i18nService
      const row = [...list.offlineData, ...list.tableData].find(({ id: rowId }) => rowId === caseId)
      const answer = await needs.messageService.confirmDelete({
        title: 'case.media.prompt.DeleteFile.Title',
        text: `${translate('dashboard.dropOfflineCase', { number: row?.case_no })} ${translate('case.media.prompt.DeleteFile.Text')}`,
        events: { ok: 'confirm-delete-file:ok' },
        caseId,
      })
      if (answer !== 'USER_OK') return
      try {
        await needs.caseAnywhere.remove(caseId)
      } catch (error) {
        return needs.reportFailure(error)
      }
      events.broadcast('dashboard.widgets.caseOverview.getOfflineCases', { widgetId: false })
    },
  }
}
