/*
 * Shows translated Ionic alerts and resolves with the role of the button that closed them;
 * `confirm` hands that role on, while `error` returns at once without waiting.
 */
import { alertController } from '@ionic/vue'
import type { I18nService } from '../shell/i18nService.ts'
import type { ClientSelectNeeds } from './useClientSelect.ts'

/** The two plain dialogs of the client choice. */
export function alerts({ translate }: Pick<I18nService, 'translate'>): ClientSelectNeeds['messageService'] {
  // Each entry of `roles` becomes one button, in the order of the entries, so Cancel comes before
  // OK.
  async function open(title: string, text: string, roles: Record<string, string>): Promise<string | undefined> {
    const alert = await alertController.create({
      header: translate(title),
      message: translate(text),
      buttons: Object.entries(roles).map(([role, label]) => ({ role, text: translate(label) })),
    })
    await alert.present()
    return (await alert.onDidDismiss()).role
  }
  return {
    confirm: (title, text) => open(title, text, { USER_CANCEL: 'common.Cancel', USER_OK: 'common.OK' }),
    error: (title, text) => void open(title, text, { USER_OK: 'common.OK' }),
  }
}
