import type { MessageService } from '../../dialogs/messageService.ts'
import type { MarketIndexField } from './field.ts'
import type { ConstructionTimeAnswer, ConstructionTimeOptions, ConstructionTimeValues } from './types.ts'

/** The questions that an identification asks the user. */
export class VehicleIdentificationModalsService {
  readonly #messageService: MessageService

  constructor(messageService: MessageService) {
    this.#messageService = messageService
  }

  /** Only the user's own word gives the vehicle up. A dialog that ends in any other way has selected nothing. */
  async openSelectConstructionTimeModal(
    caseId: string,
    options: ConstructionTimeOptions,
    values: ConstructionTimeValues,
  ): Promise<ConstructionTimeAnswer> {
    return (await this.#messageService.selectConstructionTime({ caseId, options, values })) ?? {}
  }

  /** Resolves with whether the user asks for the VIN to be unlocked. */
  async openVINLockedModal(_caseId: string, title: string, message: string): Promise<boolean> {
    const buttons = { ok: { text: 'vehicle.identification.requestUnlock' } }
    return (await this.#messageService.confirm(title, message, { buttons })) === 'USER_OK'
  }

  /** Makes the user's choice the selection of the market-index field. */
  async openSelectMarketIndexModal(identification: { marketIndex: MarketIndexField }): Promise<string> {
    const { marketIndex } = identification
    const option = await this.#messageService.selectMarketIndex(marketIndex.getOptions())
    if (!option) return 'USER_CANCEL'
    marketIndex.setSelected(option)
    return 'USER_OK'
  }
}
