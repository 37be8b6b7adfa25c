import { pluginNames, textBlocksWidgetName } from './config.ts'
import type { Plugin } from './plugin.ts'
import { caseImages } from './plugins/caseImages.ts'
import { caseDataFields, invoiceDataFields } from './plugins/dataFields.ts'
import { save } from './plugins/save.ts'
import { separator } from './plugins/separator.ts'
import { textBlocksCombo, textBlocksWidget } from './plugins/textBlocks.ts'

/** The plug-ins by the names that a configuration lists. */
export const plugins: Record<string, Plugin> = {
  [pluginNames.SAVE]: save,
  [pluginNames.HORIZONTAL_SEPARATOR]: separator,
  [pluginNames.CASE_IMAGE_WIDGET]: caseImages,
  [pluginNames.CASE_DATA_VAR_WIDGET]: caseDataFields,
  [pluginNames.INVOICE_DATA_VAR_WIDGET]: invoiceDataFields,
  [pluginNames.CASE_TEXT_BLOCKS]: textBlocksCombo,
  [textBlocksWidgetName]: textBlocksWidget,
}
