import type { MessageService } from '../dialogs/messageService.ts'

/** For rates that reach the server many at once, so that no field can refuse its own. */
export function tellOfLockedRates(messageService: Pick<MessageService, 'confirm'>): void {
  const options = { onlyOk: true, staysOnPageChange: true }
  void messageService.confirm('calculation.lockedRates.Title', 'calculation.lockedRates.Text', options)
}
