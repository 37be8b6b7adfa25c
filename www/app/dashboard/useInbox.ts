import { arrowRedoOutline, closeOutline, informationCircleOutline } from 'ionicons/icons'
import { onScopeDispose, reactive, shallowReactive, watch } from 'vue'
import type { LuvanActionSheet } from '../components/luvanActionSheet.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import type { UserWidget, WidgetSettings } from '../session/userWidgetService.ts'
import type { AppState } from '../shell/appState.ts'
import type { Config } from '../shell/config.ts'
import type { AppEvents } from '../shell/events.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { Navigation } from '../shell/navigation.ts'
import { FailedRequest, isAnswerLost } from '../shell/serverRequests.ts'
import type { StorageService } from '../shell/storageService.ts'
import { isSuccess } from '../shell/types.ts'
import { inboxColumns, inboxRow, type InboxColumn, type InboxRow } from './inboxRows.ts'
import type { InboxTable } from './inboxService.ts'
import { forgetAnswersExcept, keptAnswer } from './keptAnswers.ts'

interface InboxNeeds {
  state: AppState
  events: AppEvents
  storage: StorageService
  navigation: Navigation
  config: typeof Config
  i18nService: Pick<I18nService, 'translate'>
  luvanActionSheet: Pick<LuvanActionSheet, 'setup'>
  messageService: Pick<MessageService, 'error' | 'memoInfo' | 'forwardCase' | 'declineCase'>
  inboxTable: Pick<InboxTable, 'getTableData' | 'getEntryData' | 'postEntryData' | 'rejectEntry'>
  caseService: { forwardToAssignee(orderId: string, userId: string, comment: string): Promise<unknown> }
  casePermissionDenied: (failure: unknown) => void
}

/** How long an import may take before the list is read again without word from the server. */
const importTime = 3000
/** No word comes from the server about new orders. */
const refreshTime = 60_000

/** Orders of the order network that wait to become cases, in a tab of their own in a case overview. */
export function useInbox(overview: UserWidget, needs: InboxNeeds) {
  const { state, events, messageService, inboxTable } = needs
  const { inboxOverview, caseOverview } = needs.config.defaults.dashboard.widgets
  const own = overview.subWidgets?.find(({ name }) => name === 'inbox.overview')?.settings
  const settings: WidgetSettings = { ...inboxOverview.settings, ...own }
  const columns = (settings.columns ?? []).map(({ id }) => id)
  const { minRows, maxRows, rowsStep } = caseOverview

  const inbox = shallowReactive({
    tableColumns: [] as InboxColumn[],
    tableData: [] as InboxRow[],
    showRowsCount: settings.linesPerPage ?? caseOverview.settings.linesPerPage ?? 5,
    enableShowMore: false,
    enableShowLess: false,
    isLoading: false,
    hasFailed: false,
    /** Orders that have become cases since the tab was opened. */
    imported: [] as InboxRow[],
  })
  /** Orders that are just becoming cases. */
  const importing: Record<string, boolean> = reactive({})
  /** Orders whose import was asked for. One that leaves the list has become a case. */
  const requested = new Map<string, InboxRow>()
  let newest = 0

  function noteImported(): void {
    for (const [id, order] of requested) {
      if (inbox.tableData.some((row) => row.__id === id)) continue
      requested.delete(id)
      inbox.imported = [...inbox.imported, order]
    }
  }

  async function load(keepsRows = false): Promise<void> {
    newest += 1
    Object.assign(inbox, { enableShowMore: false, enableShowLess: false, hasFailed: false })
    if (!keepsRows) Object.assign(inbox, { tableColumns: [], tableData: [] })
    if (!state.online) return
    inbox.isLoading = true
    await read()
  }

  async function read(): Promise<void> {
    const number = newest
    const limit = inbox.showRowsCount
    try {
      const { data = {} } = await inboxTable.getTableData({
        columns: columns.join(','),
        from: 0,
        limit,
        context: 'dashboard',
      })
      if (number !== newest) return
      inbox.hasFailed = false
      const { inboxEntries = [], devkmodule_enabled = false } = data
      const count = inboxEntries.length
      events.broadcast('dashboard.widgets.caseOverview.init', { count, devkmodule_enabled, widgetId: overview.id })
      inbox.tableData = inboxEntries.map((entry) => inboxRow(entry, columns))
      inbox.tableColumns = inboxColumns(columns)
      noteImported()
      // The server doesn't tell how many there are: a full list may not be all.
      inbox.enableShowMore = count >= limit && limit < maxRows
      if (count < limit) {
        const orderIds = inboxEntries.map(({ id }) => id)
        forgetAnswersExcept(needs, orderIds)
      }
      inbox.enableShowLess = count > minRows && limit > minRows
    } catch (error) {
      console.warn('The inbox could not be read', error)
      // Only who waits for the rows is told.
      if (number === newest && inbox.isLoading) inbox.hasFailed = true
    } finally {
      if (number === newest) inbox.isLoading = false
    }
  }

  /** What the user has before him stays until there is something new. An app that nobody looks at must not keep the session alive. */
  function readUnasked(): void {
    const isSeen = globalThis.document?.visibilityState !== 'hidden'
    if (isSeen && state.online && !inbox.isLoading) void read()
  }
  const refreshing = setInterval(readUnasked, refreshTime)
  onScopeDispose(() => clearInterval(refreshing))
  watch(
    () => state.online,
    (isOnline) => isOnline && void load(true),
  )

  async function refreshTableData(orderId?: string): Promise<void> {
    if (orderId) delete importing[orderId]
    await load()
  }

  events.on('dashboard.widgets.caseOverview.getInboxCases', ({ widgetId }) => {
    if (widgetId && widgetId !== overview.id) return
    state.dashboardTab = 'online'
    inbox.imported = []
    void load()
  })
  events.on('socket:inboxEntryAccepted', ({ message, data }) => {
    if (message === 'success') void refreshTableData(data?.id)
    if (message !== 'error') return
    requested.clear()
    void messageService.error('success.widgets.inbox.importSuccess.Title', 'success.widgets.inbox.importFailure.Text')
  })

  const timers = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => {
    newest += 1
    timers.forEach(clearTimeout)
  })

  /** A colleague, or the client who revokes an order, may be quicker than the list shows. */
  async function tellFailure(error: unknown): Promise<void> {
    if (!(error instanceof FailedRequest && [404, 409].includes(error.status))) return needs.casePermissionDenied(error)
    void messageService.error('inbox.outdated.Title', 'inbox.outdated.Text')
    await load()
  }

  async function importCase(orderId: string): Promise<void> {
    // Marked before the server answers: a second tap would import the order twice.
    importing[orderId] = true
    const order = inbox.tableData.find((row) => row.__id === orderId)
    if (order) requested.set(orderId, order)
    try {
      await inboxTable.postEntryData({ id: orderId })
      timers.add(setTimeout(() => void refreshTableData(orderId), importTime))
    } catch (error) {
      importing[orderId] = false
      requested.delete(orderId)
      await tellFailure(error)
    }
  }

  async function openOrderPreview(orderId: string): Promise<void> {
    try {
      const answer = await inboxTable.getEntryData({ id: orderId })
      if (!answer.data || !isSuccess(answer)) throw new FailedRequest(404, 'The inbox holds no such order')
      await messageService.memoInfo({ orderData: answer.data })
    } catch (error) {
      await tellFailure(error)
    }
  }

  /**
   * What is sent after a dialog changes the list. The dialog is gone by then and would look as if it had done its work; after a
   * failure it opens with what was entered.
   */
  async function send(orderId: string, request: Promise<unknown>, { drop }: { drop(): void }): Promise<void> {
    try {
      await request
    } catch (error) {
      if (!isAnswerLost(error)) return tellFailure(error)
      // Only the answer may have been lost. Another try would then name somebody else as the one who has taken the order.
      await load(true)
      if (inbox.tableData.some(({ __id }) => __id === orderId)) return tellFailure(error)
      return drop()
    }
    drop()
    await load()
  }
  async function forwardOrder(orderId: string): Promise<void> {
    const assignee = await messageService.forwardCase('case.edit.valuation.modal.forwardCase.title', orderId)
    if (!assignee) return
    const { code, value } = assignee
    const request = needs.caseService.forwardToAssignee(orderId, code, `weitergeleitet an ${value}`)
    await send(orderId, request, keptAnswer(needs, 'forward', orderId))
  }
  async function declineOrder(orderId: string): Promise<void> {
    const refusal = await messageService.declineCase('case.edit.valuation.modal.declineCase.title', orderId)
    if (refusal) await send(orderId, inboxTable.rejectEntry(orderId, refusal), keptAnswer(needs, 'decline', orderId))
  }

  async function showRows(count: number): Promise<void> {
    const { tableData, showRowsCount, enableShowMore, enableShowLess } = inbox
    inbox.showRowsCount = count
    const loading = load(true)
    const number = newest
    await loading
    if (number === newest && inbox.tableData === tableData)
      Object.assign(inbox, { showRowsCount, enableShowMore, enableShowLess, hasFailed: true })
  }

  return {
    inbox,
    importing,
    load,
    showMore: async (): Promise<void> => (inbox.enableShowMore ? showRows(inbox.showRowsCount + rowsStep) : undefined),
    showLess: async (): Promise<void> => (inbox.enableShowLess ? showRows(inbox.showRowsCount - rowsStep) : undefined),
    refreshTableData,
    importCase,
    openOrderPreview,

    show3DotMenuForInboxEntry: (row: InboxRow): boolean =>
      !importing[row.__id] && row.__order_state !== 'REVOKED' && row.__provider !== 'devkmodule',

    openInboxActionSheet({ __id }: InboxRow): void {
      const { translate } = needs.i18nService
      const actions = {
        info: { icon: informationCircleOutline, callback: () => openOrderPreview(__id) },
        forward: { icon: arrowRedoOutline, callback: () => forwardOrder(__id) },
        decline: { icon: closeOutline, callback: () => declineOrder(__id) },
      }
      needs.luvanActionSheet.setup(
        Object.entries(actions).map(([name, action]) => ({
          text: translate(`inbox.widget.columns.actions.${name}`),
          ...action,
        })),
        translate('common.Cancel'),
      )
    },
  }
}
