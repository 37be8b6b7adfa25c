import type { MessageService } from '../../dialogs/messageService.ts'
import type { PickerAnswer, PickerOptions } from './caseFilesPickerModalController.ts'

export class CaseFilesPickerService {
  readonly #messageService: MessageService

  constructor(messageService: MessageService) {
    this.#messageService = messageService
  }

  /** Lets the user pick templates and files of the case. The back key counts as closing. */
  async caseFilesPickerModal(caseId: string, options: Omit<PickerOptions, 'caseId'> = {}): Promise<PickerAnswer> {
    return (await this.#messageService.pickCaseFiles({ ...options, caseId })) ?? 'USER_CLOSE'
  }
}
