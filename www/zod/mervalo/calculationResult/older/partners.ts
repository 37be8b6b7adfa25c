/** What hands the calculation's parts on. The dialogs are loaded when they are asked for. */
import { askUnlessRefused } from '../../../global/tools/askAction.ts'

/**
 * The module system keeps a loaded module, so later calls get the same one without loading it
 * again.
 */
const orders = () => import('./partners/orders.ts')

export const partners = {
  optimizeDLG: async (): Promise<void> => (await import('./partners/spoUtils.ts')).optimizeDLG(),

  showSendDossierDlg: async (): Promise<void> => (await orders()).showSendDossierDlg(),

  sendRevudadeDossier: async (partner: string): Promise<boolean> => (await orders()).sendRevudadeDossier(partner),

  showOrderBridge: async (mode: number): Promise<void> => (await orders()).showOrderBridge(mode),

  // `onDone` runs unless the answer is null; an empty answer of another kind still counts as done.
  // The promise settles after the callback was called.
  async generateHashedPdf(onDone?: () => void): Promise<void> {
    const request = { componentName: 'vehicleRepair.calculationResultPage', action: 'generateHashedPdf' }
    if ((await askUnlessRefused(request)) !== null) onDone?.()
  },
}
