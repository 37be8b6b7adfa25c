import { checkmark } from 'ionicons/icons'
import { reactive, shallowReactive, toRaw, watch } from 'vue'
import type { CaseStatesService } from '../case/caseStatesService.ts'
import { stateCodeOf, type CaseState } from '../entities/caseState.ts'
import type { UserWidget, UserWidgetService, WidgetSettings } from '../session/userWidgetService.ts'
import type { AppState } from '../shell/appState.ts'
import type { AppEvents } from '../shell/events.ts'
import { isUnanswered, patience, type ServerReach } from '../shell/serverReach.ts'
import { isSuccess } from '../shell/types.ts'
import { caseSearch, type CaseSearchNeeds } from './caseSearch.ts'
import type { OverviewTable } from './overviewTable.ts'
import { filterText, type SearchTag } from './searchTags.ts'

interface DashboardNeeds extends CaseSearchNeeds {
  state: Pick<AppState, 'online'>
  serverReach: Pick<ServerReach, 'lose'>
  events: AppEvents
  userWidgetService: Pick<UserWidgetService, 'get'>
  /** What was kept on the device at the sign-in; an empty record when there is nothing of that name. */
  caseOffline: { getGeneral(key: string): unknown }
  overviewTable: Pick<OverviewTable, 'getSearchHistory'>
  caseStatesService: Pick<CaseStatesService, 'getCaseStatesWithOptionAll' | 'showCaseStateActionSheet'>
}

interface DashboardPage {
  /** Unset until they are there. */
  widgets: UserWidget[] | undefined
  hasFailed: boolean
  searchHistory: SearchTag[][]
  caseStates: CaseState[]
}

/** The page of all widgets: what each shows of the cases is chosen here, by state and by search. */
export function useDashboard(needs: DashboardNeeds) {
  const { state, events, config } = needs
  const page = shallowReactive<DashboardPage>({
    widgets: undefined,
    hasFailed: false,
    searchHistory: [],
    caseStates: [],
  })
  /** By widget id, as are the filters: copies that the user changes for this visit only. */
  const widgetIsCollapsed: Record<string, boolean> = reactive({})
  const filters: Record<string, { STATUS?: string | null }> = reactive({})
  const search = caseSearch(needs)

  /** Without a word from the server the widgets are those that were kept on the device at the sign-in. */
  async function getWidgets(): Promise<UserWidget[]> {
    const stored = needs.caseOffline.getGeneral('user-widgets')
    const kept = Array.isArray(stored) ? (stored as UserWidget[]) : []
    if (!state.online) return kept
    if (kept.length === 0) return needs.userWidgetService.get()
    try {
      return await needs.userWidgetService.get(AbortSignal.timeout(patience))
    } catch (error) {
      if (!isUnanswered(error)) throw error
      needs.serverReach.lose()
      return kept
    }
  }

  async function loadHistory(): Promise<void> {
    if (!state.online) return
    const answer = await needs.overviewTable.getSearchHistory('dashboard')
    if (isSuccess(answer)) page.searchHistory = answer.data ?? []
  }

  async function loadStates(): Promise<void> {
    if (!state.online) return
    page.caseStates = (await needs.caseStatesService.getCaseStatesWithOptionAll()).states
  }

  async function loadUserWidgets(): Promise<void> {
    page.hasFailed = false
    const comforts = Promise.allSettled([loadHistory(), loadStates()])
    try {
      const widgets = await getWidgets()
      if (state.online) await comforts
      for (const { id, name, settings } of widgets) {
        if (name === 'case.overview') filters[id] = { ...toRaw(settings?.filters) }
        widgetIsCollapsed[id] = false
      }
      page.widgets = widgets
    } catch (error) {
      console.warn('The widgets could not be loaded', error)
      page.hasFailed = true
    }
  }

  // What could not be had without a connection comes with it.
  watch(
    () => state.online,
    (isOnline) => {
      if (isOnline && page.caseStates.length === 0) void loadUserWidgets()
    },
  )
  events.on('dashboard.loadUserWidgets', () => void loadUserWidgets())
  events.on('dashboard.widgets.caseOverview.searchHistoryUpdated', (history) => {
    page.searchHistory = history ?? []
  })

  const getTableFilters = (id: string): string =>
    filterText(
      (filters[id] ?? config.defaults.dashboard.widgets.caseOverview.settings.filters) as WidgetSettings['filters'],
    )

  /** The state of the listed cases: chosen here, else the widget's own. */
  const shownState = (id: string): string | undefined =>
    filters[id]?.STATUS ?? page.widgets?.find((widget) => widget.id === id)?.settings?.filters?.STATUS

  /** Choosing the state that is shown already gives the widget its own filter back. */
  function toggleFilterState(stateCode: string, id: string): void {
    const chosen = (filters[id] ??= {})
    chosen.STATUS = chosen.STATUS === stateCode ? null : stateCode
    events.broadcast('dashboard.widgets.caseOverview.filters', { filters: getTableFilters(id), widgetId: id })
  }

  return {
    page,
    filters,
    widgetIsCollapsed,
    ...search,
    getTableFilters,
    toggleFilterState,

    start: (): void => events.broadcast('dashboard.loadUserWidgets'),
    collapseWidget(id: string): void {
      widgetIsCollapsed[id] = !widgetIsCollapsed[id]
    },
    filterActionSheet(id: string): void {
      const isShown = (caseState: CaseState) => stateCodeOf(caseState) === (shownState(id) || 'ALL')
      needs.caseStatesService.showCaseStateActionSheet(
        page.caseStates,
        (caseState) => toggleFilterState(stateCodeOf(caseState), id),
        (caseState) => (isShown(caseState) ? checkmark : ''),
      )
    },
    /** Stands behind the widget's title. */
    getFilterAsText(id: string): string {
      const shown = page.caseStates.find((caseState) => stateCodeOf(caseState) === shownState(id))
      return shown ? ` - ${shown.getProperty<string>('state_value')}` : ''
    },
  }
}
export type Dashboard = ReturnType<typeof useDashboard>
