/*
 * Hands one fixed component name to the inherited attachment panel, both when the panel is shown
 * and in the data for its requests, so the two can't drift apart.
 */
import type { RequestData } from '../global/requests.ts'
import { BaseAttachmentMgmtComponentClass } from '../standIn/baseAttachmentMgmtComponent.ts'

const componentName = 'vehicleRepair.attachmentMgmtComponentMvl'

/** The attachment panel, bound to the repair calculation's server component. */
export class AttachmentMgmtComponentMvlClass extends BaseAttachmentMgmtComponentClass {
  override showPnlAttachments(): void {
    super.showPnlAttachments({ componentName })
  }

  getComponentName(): string {
    return componentName
  }

  getSpecificAjaxData(): RequestData {
    return { componentName }
  }
}
