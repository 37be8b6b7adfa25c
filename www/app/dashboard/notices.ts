/*
 * Adds the dashboard's events to the shared `Notices` interface by declaration merging, which ties
 * each event name to the type of its data.
 */
import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { PushFrame } from '../shell/pushSocket.ts'
import type { SearchTag } from './searchTags.ts'

/** Without a widget it is for all of them. */
export interface ForWidget {
  /**
   * The listeners in useCaseOverview test this for truth, so `false` and an empty string reach
   * every widget, just as a missing id does.
   */
  widgetId?: string | false
}

declare module '../shell/events.ts' {
  interface Notices {
    'dashboard.loadUserWidgets': undefined
    'dashboard.widgets.initOverview': 'offline'
    'dashboard.widgets.caseOverview.init': ForWidget & { count: number; devkmodule_enabled: boolean }
    'dashboard.widgets.caseOverview.filters': ForWidget & { filters: string }
    'dashboard.widgets.caseOverview.doSearch': ForWidget | undefined
    'dashboard.widgets.caseOverview.clearSearch': ForWidget
    'dashboard.widgets.caseOverview.searchHistoryUpdated': SearchTag[][] | undefined
    'dashboard.widgets.caseOverview.getOfflineCases': ForWidget | undefined
    'dashboard.widgets.caseOverview.getInboxCases': ForWidget
    /** Names the order that has become a case. */
    'socket:inboxEntryAccepted': PushFrame<{ id?: string }>
    'confirm-delete-zidadfiles:ok': ModalDialogData
  }
}
