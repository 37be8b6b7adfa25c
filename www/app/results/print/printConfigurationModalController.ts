/*
 * Holds the state of a dialog that saves or deletes a named print configuration, and sends its
 * requests. Both actions run through `finish`, which lets one request through at a time,
 * broadcasts the change and only then closes. The list of names comes with the page's data until
 * `readCollection` puts a fresh one in its place.
 */
import { reactive } from 'vue'
import { FailedRequest } from '../../shell/serverRequests.ts'
import type { Option } from '../../shell/types.ts'
import { granted } from '../answers.ts'
import type { ResultsServices } from '../services.ts'
import type { Flags } from './printConfService.ts'

export interface PrintDialogData {
  printConfigurationsCollection: Option[]
  printConfiguration: Flags
  selectedPrintConfiguration: Option | undefined
}

/** Behind the dialogs that save and delete a named configuration. After a failure they stay open for another try. */
export function printConfigurationModalController(
  { events, printConfService }: Pick<ResultsServices, 'events' | 'printConfService'>,
  data: PrintDialogData,
  close: (isDone: boolean) => void,
) {
  const preselectedFlag = data.selectedPrintConfiguration?.value ?? ''

  // Without a name, or while a request is under way, nothing is sent and no failure is shown.
  // `saved` is given only when saving, so listeners get undefined after a deletion.
  async function finish(name: string, request: () => Promise<unknown>, saved?: string): Promise<void> {
    if (!name || dialog.isBusy) return
    Object.assign(dialog, { isBusy: true, hasFailed: false })
    try {
      await request()
      events.broadcast('printConfigurationsUpdated', saved)
      close(true)
    } catch (failure) {
      if (!(failure instanceof FailedRequest)) console.error(failure)
      Object.assign(dialog, { isBusy: false, hasFailed: true })
    }
  }

  const dialog = reactive({
    preselectedFlag,
    newFlag: preselectedFlag,
    collection: data.printConfigurationsCollection,
    isBusy: false,
    hasFailed: false,
    get name(): string {
      return this.newFlag.trim()
    },
    // Compares exactly, but after trimming: " Fleet " replaces "Fleet", while "fleet" is another
    // name.
    get isReplace(): boolean {
      return this.name !== '' && this.collection.some(({ value }) => value === this.name)
    },
    /** Colleagues may have saved others since the page was opened, and theirs must not be replaced without a word. */
    async readCollection(): Promise<void> {
      const { content } = await granted(printConfService.getPrintConfigurations())
      if (content) dialog.collection = content
    },
    savePrintConfig(): Promise<void> {
      const { name } = dialog
      return finish(name, () => granted(printConfService.patchPrintConf({ name }, data.printConfiguration)), name)
    },
    // Deletes what was selected when the dialog was opened, whatever `newFlag` has become since.
    deletePrintConfig: (): Promise<void> =>
      finish(preselectedFlag, () => granted(printConfService.deletePrintConf({ name: preselectedFlag }))),
  })
  return dialog
}
