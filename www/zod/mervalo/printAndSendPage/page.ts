/*
 * Describes the one page object that the modules for printing and sending share, and gives them
 * access to it. The type joins the server's sending facts with the members for attachments and for
 * sending, so that state and actions sit side by side on the global instance.
 */
import type { RequestData, RequestHandle } from '../../global/requests.ts'
import type { ZavInstance } from '../../global/zavInstance.ts'
import type { SendingFacts } from './records.ts'

export const componentName = 'vehicleRepair.printAndSendPage'

export interface AttachmentMembers {
  WIDTH_COL_DOC_TYPE: number
  btnClickAttachment(button: Element, mode: 'new' | 'delete'): void
  uploadDocument(): void
}

export interface SendingMembers {
  sendOrNotSendToGdv(): void
  notSendToGdv(): void
  sendToGdv(insuranceName: SendingFacts['insuranceName']): void
  openSpDialog(insuranceName: SendingFacts['insuranceName']): Promise<void>
  /** Settles when the server has answered. */
  submitSp(): Promise<void>
  closeSpDialog(): void
  setTextareaMaxLength(): void
  lastExternalCall(address: string): void
}

export interface PrintAndSendPage extends ZavInstance, SendingFacts, AttachmentMembers, SendingMembers {
  /** Inside another site: how the page is left. */
  externalCb?(): void
  target?: string | null
  /** Posts, since nearly all that this page asks stores something. */
  serverCall<Reply>(urlSuffix: string, data: RequestData, success?: (reply: Reply) => void): RequestHandle<Reply>
  openDamageReportPopup(componentName: string, openCallback?: (content: HTMLElement) => void): void
}

/**
 * The global is read at each call, so callers see members that changed meanwhile, such as
 * externalCb or networkType. The cast checks nothing at run time.
 */
export const page = () => zavInstance as PrintAndSendPage
