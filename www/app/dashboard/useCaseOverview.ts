/*
 * Runs the case lists of one dashboard widget, with a tab for each source. Opening a tab notes it
 * in `list` and calls its loader, which fills the same shared `list` that the page shows. Loads
 * also start from dashboard events, from a return of the connection and from showing more or fewer
 * rows. Events can be meant for one widget or for all, so most listeners compare the id first. The
 * timer ends with the surrounding scope, so this has to be called inside one.
 */
import { computed, onScopeDispose, watch } from 'vue'
import type { UserWidget } from '../session/userWidgetService.ts'
import { caseOverviewActions } from './caseOverviewActions.ts'
import { heightOf, useCaseOverviewList, type CaseOverviewNeeds, type OverviewTab } from './caseOverviewList.ts'
import type { ForWidget } from './notices.ts'
import { columnsParameter } from './overviewRows.ts'
import { filterText, searchText } from './searchTags.ts'
import type { Dashboard } from './useDashboard.ts'

/**
 * The least number of rows asked for in the history; a longer list on show raises it, so 25 rows
 * shown ask for 25 and 5 ask for 10.
 */
const historyRows = 10

/** One widget with its lists of cases: found on the server, viewed last, and kept on the device. */
export function useCaseOverview(
  widget: UserWidget,
  dashboard: Pick<Dashboard, 'searchTerms' | 'getTableFilters' | 'getFETranslationOrBEValue'>,
  needs: CaseOverviewNeeds,
) {
  const { state, events } = needs
  const { rowsStep, settings: defaults } = needs.config.defaults.dashboard.widgets.caseOverview
  const { id } = widget
  const overview = useCaseOverviewList(widget, dashboard, needs)
  const { list, columns, rowsCount, setTableColumns, clear, load } = overview
  const tabs = computed<OverviewTab[]>(() => [
    'online',
    'history',
    ...(needs.userService.getUser()?.allowOffline ? (['offline'] as const) : []),
    ...(widget.subWidgets?.some((inner) => inner.name === 'inbox.overview') ? (['inbox'] as const) : []),
  ])

  /** Without a filter of its own a load keeps the state that the user chose, else the widget's. */
  async function getTableData(filters = dashboard.getTableFilters(id), keepsRows = false): Promise<void> {
    clear('online', keepsRows)
    list.tableHeight = heightOf(rowsCount)
    // Noted before the request, because `isSearchWaiting` compares the current tags with it to
    // tell whether the list still fits them.
    list.searchedFor = searchText(dashboard.searchTerms[id])
    // An empty filter counts as none: `||` then falls back to the widget's saved filters, or to
    // the defaults if it has none.
    const answer = await load(() =>
      needs.overviewTable.getTableData({
        columns: columnsParameter(columns),
        search: list.searchedFor,
        filter: filters || filterText(widget.settings?.filters ?? defaults.filters),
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
    // Remembered outside the widget, so that `openFirstTab` can return to this tab.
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
    // Set ahead of the loader, so the tab changes at once and not only when the answer is there.
    list.tab = tab
    await loaders[tab]()
  }

  /** The offline tab opens when it was the last one, or when nothing else can be shown. */
  function openFirstTab(): Promise<void> {
    // A user without the offline tab gets the online one even when there is no connection.
    const wantsOffline = state.dashboardTab === 'offline' || !state.online
    return openTab(wantsOffline && tabs.value.includes('offline') ? 'offline' : 'online')
  }

  watch(
    () => state.online,
    (isOnline) => {
      // Only the two lists that come straight from the server are loaded again; the offline and
      // inbox tabs stay as they are.
      if (isOnline && (list.tab === 'online' || list.tab === 'history')) void openTab(list.tab)
    },
  )

  let waiting: ReturnType<typeof setTimeout> | undefined
  /** Several calls in a row open one tab. */
  function initOverview(): void {
    clearTimeout(waiting)
    // Each call starts the wait anew: calls at 0 and 400 ms open the tab once, at 1000 ms.
    waiting = setTimeout(() => void openFirstTab(), 600)
  }
  // Without this a widget that is gone could still open a tab and send a request.
  onScopeDispose(() => clearTimeout(waiting))

  function searchAgain(): void {
    // A new search starts at the first number of rows, however many were shown for the one before.
    list.showRowsCount = rowsCount
    void getTableData()
  }

  // Lets a notice through if it has no data, no widget id or this widget's id; one for another
  // widget is dropped.
  const ifMeant =
    <Data extends ForWidget | undefined>(act: (data: Data) => void) =>
    (data: Data): void => {
      if (!data?.widgetId || data.widgetId === id) act(data)
    }
  const clearSearch = (): void => {
    // With no tags set the list wouldn't change, so no request is made.
    if (!dashboard.searchTerms[id]?.length) return
    dashboard.searchTerms[id] = []
    searchAgain()
  }
  // The filter in the notice holds for this one load; later loads without an argument ask the
  // dashboard again.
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
      // A count of 3 shows as `(3)`, while 0 shows nothing.
      list.inboxCount = count > 0 ? `(${count})` : ''
      list.refreshInboxButtonVisible = devkmodule_enabled
    }),
  )
  events.on('dashboard.widgets.initOverview', initOverview)

  // `undefined` brings in the default filter, and `true` keeps the present rows while the longer
  // or shorter list loads.
  const showRows = (count: number) => overview.showRows(count, () => getTableData(undefined, true))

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
    // The flag is checked here too, so a call does nothing when there are no more rows to show.
    showMore: async (): Promise<void> => (list.enableShowMore ? showRows(list.showRowsCount + rowsStep) : undefined),
    showLess: async (): Promise<void> => (list.enableShowLess ? showRows(list.showRowsCount - rowsStep) : undefined),
    ...caseOverviewActions(needs, list, overview.removeRow),
  }
}
