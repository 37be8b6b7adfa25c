import type { ModalDialogData } from '../dialogs/modalDialogCtrl.ts'
import type { CaseState } from '../entities/caseState.ts'
import type { PushFrame } from '../shell/pushSocket.ts'
import type { DelayAnswer } from './info/delayReport.ts'

declare module '../shell/events.ts' {
  interface Notices {
    /** The user has taken the case over from somebody else. */
    'case:owned': undefined
    /** The message is the name of who has taken the case over. */
    'socket:caseLockTakeOver': PushFrame
    'case-state-changed': CaseState
    'dorozodu.order.state_lock.removed': undefined
    'save-admin-data:finished': undefined
    'report-delay-request:ok': DelayAnswer
    'report-delay-request:cancel': undefined
    'confirm-delete-calculation:ok': ModalDialogData
    'confirm-delete-calculation:cancel': ModalDialogData
  }
}
