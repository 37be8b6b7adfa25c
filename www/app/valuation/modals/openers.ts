/*
 * Maps the valuation's opener names onto the message service, which shows the dialogs. Most pass
 * their arguments straight on; the one for required equipment data first fetches the lists it
 * offers.
 */
import type { Case } from '../../entities/case.ts'
import type { Services } from '../../services.ts'
import type { CaseValuation } from '../caseValuation.ts'
import type { ChangeInValueOptions } from './types.ts'

/** The dialogs of the valuation, as operations of its service. */
export const valuationOpeners = ({ messageService, settingsService }: Services) => ({
  openCopyVehicleCommentModal: (caseInstance: Pick<Case, 'getProperty'>) =>
    messageService.copyVehicleComment(caseInstance),
  openChangeInValueModal: (valuation: CaseValuation, options: ChangeInValueOptions) =>
    messageService.changeInValue(valuation, options),
  openTradeMarginModal: (valuation: CaseValuation) => messageService.tradeMargin(valuation),
  openEditValuationEquipmentModal: messageService.editValuationEquipment,

  // Both lists are requested in one call and awaited, so the dialog never opens without them. If
  // the request fails, this rejects and no dialog appears.
  async openValuationEquipmentRequiredDataModal(valuation: CaseValuation) {
    const { settingsDataMap } = await settingsService.comboList('mileage_unit,mileage_source')
    return messageService.valuationEquipmentRequestCheck(valuation, settingsDataMap)
  },
})
