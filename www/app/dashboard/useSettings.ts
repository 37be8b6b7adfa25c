/*
 * Switches the server, extends the list of known servers and removes graphics kept on the device.
 * Adding a server only puts it on the list; switching is a separate step that ends at the login
 * page. The removal asks first, then tells how many graphics are gone.
 */
import { ref } from 'vue'
import type { ZavMobilePartSelection } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import { chooseServer, type SignOutNeeds } from '../session/signOut.ts'
import type { I18nService } from '../shell/i18nService.ts'
import type { ReportFailure } from '../shell/reportFailure.ts'
import { isServerDomain } from '../shell/serverDomains.ts'
import type { StorageService } from '../shell/storageService.ts'

interface SettingsNeeds extends SignOutNeeds {
  storage: Pick<StorageService, 'getStorage'>
  i18nService: Pick<I18nService, 'translate'>
  messageService: Pick<MessageService, 'success' | 'confirmDelete'>
  reportFailure: ReportFailure
  initializeZidadOffline: () => Promise<Pick<ZavMobilePartSelection, 'getOfflineGraphics' | 'removeGraphics'>>
}

/**
 * Common start of the text keys; tell adds the name of the outcome and Title or Text.
 */
const graphicsTexts = 'app.settings.modal.RemoveCache.graphics'

/** The server to work with, and what the part selection keeps on the device. */
export function useSettings(needs: SettingsNeeds) {
  const { messageService } = needs
  const { translate } = needs.i18nService
  const stored = needs.storage.getStorage()
  const newApiDomain = ref('')
  const isFaulty = ref(false)

  const tell = (name: string, parameters?: Record<string, unknown>): void =>
    messageService.success(
      translate(`${graphicsTexts}.${name}.Title`),
      translate(`${graphicsTexts}.${name}.Text`, parameters),
    )

  /** Drawings that a calculation on the device still needs are kept. */
  async function purgeGraphics(): Promise<void> {
    const partSelection = await needs.initializeZidadOffline()
    const keys = await partSelection.getOfflineGraphics()
    // With nothing kept there is nothing to confirm, so the user is told at once.
    if (keys.length === 0) return tell('NoFiles')
    const answer = await messageService.confirmDelete({
      title: `${graphicsTexts}.Confirm.Title`,
      text: `${graphicsTexts}.Confirm.Text`,
      events: { ok: 'confirm-delete-zidadfiles:ok' },
    })
    // Any other answer counts as a no.
    if (answer !== 'USER_OK') return
    const removed = await Promise.all(keys.map((key) => partSelection.removeGraphics(key)))
    // Counts the removals that returned something truthy: true, false, true gives 2 and Success1,
    // while all false gives 0 and Success2. A single rejected removal skips this message and ends
    // in reportFailure.
    const count = removed.filter(Boolean).length
    tell(count > 0 ? 'Success1' : 'Success2', { count })
  }

  return {
    stored,
    newApiDomain,
    isFaulty,

    async setNewApiDomain(domain: string): Promise<void> {
      // Choosing the current server again must not lead to the login page.
      if (domain === stored.selectedApiDomain) return
      await chooseServer(needs, domain)
      await needs.navigation.go('auth.login')
    },

    addNewServer(typed: string): void {
      const domain = typed.trim()
      // Input of blanks only clears the fault mark and adds nothing.
      isFaulty.value = domain !== '' && !isServerDomain(domain)
      if (domain === '' || isFaulty.value) return
      const known = stored.apiDomains ?? []
      // A known domain is passed over silently; a new one goes to the end of a fresh array.
      if (!known.includes(domain)) stored.apiDomains = [...known, domain]
    },

    purgeGraphics: (): Promise<void> => purgeGraphics().catch(needs.reportFailure),
  }
}
