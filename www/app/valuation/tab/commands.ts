/*
 * Supplies the actions of the valuation tab: changing the product, switching to manual, deleting,
 * and the menu that offers them. Those three ask the user first and then run through
 * changeAndRestart, which saves open entries, makes the change and loads case and valuation anew.
 * They call each other through the page, and also read and set its state, such as the chosen
 * product and the available documents.
 */
import { bookOutline, swapHorizontalOutline, trashOutline } from 'ionicons/icons'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { VALUATION_SERVICE } from '../constants.ts'
import type { Commands, TabServices, ValuationPage } from './valuationPage.ts'

export function commands(page: ValuationPage, services: TabServices): Commands {
  const { config, documentViewer, messageService, navigation, state } = services
  const { translate } = services.i18nService

  // Any answer other than USER_OK counts as a no.
  const confirm = async (title: string, text: string): Promise<boolean> =>
    (await messageService.confirm(title, text)) === 'USER_OK'

  /** Makes a change after which the valuation is another one. Gives whether it was made; `isMade` tells that when its answer is lost. */
  async function changeAndRestart(
    change: () => Promise<unknown>,
    isMade: (stored: DataRecord) => boolean,
  ): Promise<boolean> {
    // Entries still open are saved first, as the restart loads the valuation anew; if that fails,
    // the change is not made.
    if (!(await page.saveEntries())) return false
    try {
      await waitFor(state, change)
    } catch (failure) {
      // A failed request may still have reached the server. If the record read afterwards shows
      // the change, as with service being the manual one, it counts as made and the restart
      // follows.
      const stored = await waitFor(state, () => page.valuation2.readAfterFailure(failure))
      if (!stored || !isMade(stored.valuation)) {
        services.caseErrorHandler(failure)
        return false
      }
    }
    page.showsMissing = false
    await page.initCaseAndValuation()
    return true
  }

  function handleDocumentsError(): void {
    const url = new URL('/tipps-tricks/', config.supportSite).href
    void messageService.errorWithLinks(
      'Error',
      'Based on the selected options, there is no valuation document available.',
      [{ url, title: 'Please read this article to get more details', target: '_blank' }],
    )
  }

  function openInformationDoc(address: string): void {
    // Goes by the end of the address in either case: guide.PDF opens in the viewer, but
    // guide.pdf?x=1 goes to the browser.
    if (/\.pdf$/i.test(address)) documentViewer.openFileByUrl(address)
    else documentViewer.openInAppBrowser(address)
  }

  function informationEntry(): SheetButton {
    const isQM3EP = services.appVariantService.isVariant('zav')
    return {
      icon: bookOutline,
      text: translate(
        isQM3EP ? 'case.edit.valuation.valuateInfoButton_qm3ep' : 'case.edit.valuation.valuateInfoButton',
      ),
      callback: () => openInformationDoc(isQM3EP ? config.valuationDocumentsPage : config.valuationDocumentsFile),
    }
  }

  return {
    // Without documents there is nothing to lose, so the answer is yes without a question.
    checkForExistingDocuments: async (
      title = 'case.edit.valuation.modal.delete_documents.title',
      text = 'case.edit.valuation.modal.delete_documents.text',
    ) => !page.valuation2.hasDocuments() || confirm(title, text),

    async storeProductAndRefreshdocTypes() {
      const { valuation2: valuation, product } = page
      const isWanted = await page.checkForExistingDocuments(
        'case.edit.valuation.modal.change_product.title',
        'case.edit.valuation.modal.change_product.text',
      )
      const change = () => valuation.storeProperty('valuation.product', product)
      if (isWanted && (await changeAndRestart(change, (stored) => stored.product === product)))
        await page.getAvailableDocuments()
      else page.product = valuation.getProperty('valuation.product')
    },

    async getAvailableDocuments() {
      // A failed request is only logged and gives undefined, so it ends in the same message as an
      // empty list.
      const answer = await services.valuationService.getAvailableDocuments(page.caseId).catch(console.warn)
      if (answer?.content?.length) page.availableDocuments = answer.content
      else handleDocumentsError()
    },

    async switchToManual() {
      const isWanted = await confirm(
        'case.edit.valuation.modal.SwitchToManual.Title',
        'case.edit.valuation.modal.SwitchToManual.Text',
      )
      // Tells from the stored record whether the switch was made, in case its answer is lost.
      const isManual = ({ service }: DataRecord) => service === VALUATION_SERVICE.ZAV_MANUAL
      if (isWanted && (await changeAndRestart(() => page.valuation2.setManual(), isManual)))
        await page.showSlide('vehicle')
    },

    async deleteValuation() {
      const answer = await messageService.confirm(
        'case.edit.valuation.modal.delete_documents.title',
        'case.edit.valuation.modal.delete_valuation.text',
        { buttons: { ok: { text: 'common.Delete', danger: true } } },
      )
      // A deleted valuation is recognised by having neither a valuated mark nor a date.
      const isDeleted = ({ valuated, date }: DataRecord) => !valuated && !date
      if (answer === 'USER_OK' && (await changeAndRestart(() => page.valuation2.reset(), isDeleted)))
        await page.showSlide('general')
    },

    showValuationActionSheet() {
      const valuation = page.valuation2
      // Switching and deleting need a case that may be edited and a connection; the information
      // entry stays usable.
      const isDisabled = page.readOnly || page.isOffline
      const toManual = {
        icon: swapHorizontalOutline,
        text: translate('case.edit.valuation.menu.to_manual'),
        className: 'qv-separator',
        isDisabled: isDisabled || valuation.isManual(),
        callback: page.switchToManual,
      }
      const text = translate('case.edit.valuation.menu.delete_valuation')
      // The information entry appears for DE only and the switch only where a manual valuation is
      // possible, while deleting is always listed.
      const entries = [
        ...(services.hideForCountryService.countryIsPartOfList('DE') ? [informationEntry()] : []),
        ...(valuation.isManualPossible() ? [toManual] : []),
        { icon: trashOutline, text, isDisabled, callback: page.deleteValuation },
      ]
      services.luvanActionSheet.setup(entries, translate('common.Cancel'))
    },

    // Nobody awaits the navigation, so its failure is reported here instead of becoming an
    // unhandled rejection.
    editCase: () =>
      void navigation.go('inner.case-edit-vehicle-data', { caseId: page.caseId }).catch(services.reportFailure),
  }
}
