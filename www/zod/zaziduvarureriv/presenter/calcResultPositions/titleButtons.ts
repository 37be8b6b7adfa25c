/** The buttons of the Italian edition, in the title of the positions. */
import type { buttonIcons } from '../../../icons/icons.ts'
import { use, withModule } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Content } from '../calcResult/sidePanel.ts'
import { calcResultPositions } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')
const layout = () => use('zod.view.mainLayout')

interface TitleButton {
  icon: keyof typeof buttonIcons
  title: string
  /**
   * The contents with which the button may appear. With a content that no list names, such as the
   * empty one after initialize, all buttons are hidden.
   */
  shownWith: Content[]
  /** A further condition. */
  when?(): boolean
  /**
   * The entries below wrap their calls in functions, so the member is looked up at the click. The
   * shared object starts out empty, and a direct reference could be undefined when the table is
   * built.
   */
  click(): void
}

const isOnWeb = (): boolean => !browserData.mobileMode
const isEditable = (): boolean => !configurationData.readOnly

/**
 * A constant, because updateTitleButtons needs the same id again to disable the button.
 */
const removeButton = 'zidAdItaliaRemPos'

/**
 * The keys are the ids of the elements in the page. A new button needs an entry here and an
 * element with that id, otherwise updateTitleButtons passes over it.
 */
const buttons: Record<string, TitleButton> = {
  zidadItaliaProtocolHints: {
    icon: 'btnInfo',
    title: 'solvenra.lbl.protocolHints',
    shownWith: ['italy'],
    click: () => calcResultPositions.showProtocolHintsDialog(),
  },
  zidAdItaliaOptimizeParts: {
    icon: 'btnZidadRefurbish',
    title: 'vehicleRepair.lbl.calculationOptimizer.altParts',
    shownWith: ['italy'],
    // Every condition has to hold, and the table needs at least one row. The row count changes
    // with the table, so updateTitleButtons has to run after rows come or go.
    when: () =>
      isOnWeb() &&
      isEditable() &&
      configurationData.isManualOptimizationEnabled &&
      configurationData.hasVinNumber &&
      calcResultPositions.table.rows.length > 0,
    click: () => calcResultPositions.showAltPartsDialog(),
  },
  zidAdItaliaDiscount: {
    icon: 'btnCostRates',
    title: 'solvenra.lbl.discount.title',
    shownWith: ['italy'],
    // Meant for several rows: with one ticked row the button stays hidden, with two it appears.
    when: () => calcResultPositions.table.selected.length > 1,
    click: () => calcResultPositions.showDiscountDialog(),
  },
  zidAdItaliaCalcInsurance: {
    icon: 'btnZidadManualTable',
    title: 'solvenra.lbl.calcType.switchToItalia',
    shownWith: ['default'],
    click: () => coordinator().switchResultToItalia(),
  },
  zidAdItaliaCalcZAV: {
    icon: 'btnZidadResult',
    title: 'solvenra.lbl.calcType.switchToQuillmark',
    shownWith: ['italy'],
    // The table goes, and with it what was typed.
    click: () => coordinator().checkForUnsavedModifications('standardResult', () => coordinator().switchResultToZAV()),
  },
  zidAdItaliaAddPos: {
    icon: 'btnAdd',
    title: 'zozavarudu.lbl.addManualRepairProcess',
    shownWith: ['message', 'italy'],
    when: isEditable,
    click: () => coordinator().addPositionItalia(),
  },
  zidAdItaliaAddWorkTimes: {
    icon: 'btnAddEdit',
    title: 'vehicleRepair.lbl.newManualPosition',
    shownWith: ['message', 'italy'],
    // The recalculation rebuilds the table.
    click: () =>
      coordinator().checkForUnsavedModifications('additionalWorkDialog', () =>
        withModule('zod.dialog.italia.additionalWorkDialog', (dialog) => dialog.showAdditionalWorkDialog()),
      ),
  },
  [removeButton]: {
    icon: 'btnRemove',
    title: 'zozavarudu.lbl.removeRepairProcess',
    shownWith: ['message', 'italy', 'default'],
    when: isEditable,
    // The button is also visible beside a message or the standard result, but there it is
    // disabled, and deleteSelected returns without the table anyway.
    click: () => calcResultPositions.deleteSelected(),
  },
  zidAdItaliaWorkbench: {
    icon: 'btnZidadMaintenance',
    title: 'solvenra.lbl.repairBench.title',
    shownWith: ['italy'],
    click: () => calcResultPositions.showWorkbenchDialog(),
  },
  zidAdItaliaWorkLogic: {
    icon: 'btnSettings',
    title: 'solvenra.lbl.worklogic.title',
    shownWith: ['italy'],
    when: isOnWeb,
    click: () => calcResultPositions.showWorkLogicDialog(),
  },
}

export function prepareTitleButtons(): void {
  // Other editions get no handlers. updateTitleButtons still runs for them and hides the elements
  // that exist.
  if (!configurationData.isSolvenra()) return
  for (const [id, { icon, title, click }] of Object.entries(buttons)) layout().initTitleButton(id, icon, title, click)
  layout().addTooltipEvents(document.getElementById('zidAdTitlePositionsDiv'))
}

/** Also for the table, whenever its selection or its rows have changed. */
export function updateTitleButtons(): void {
  const { currentContent, showItaly } = calcResultPositions
  // showItaly is defined once the Italian members are loaded. Until then every button stays
  // hidden, even those that are listed for 'message' or 'default'.
  const hasTable = configurationData.isSolvenra() && showItaly !== undefined
  for (const [id, { shownWith, when }] of Object.entries(buttons)) {
    // The further condition is asked only if the content fits. A button without one depends on the
    // content alone.
    const isShown = hasTable && shownWith.includes(currentContent) && (when?.() ?? true)
    document.getElementById(id)?.toggleAttribute('hidden', !isShown)
  }
  // Without the Italian table or without a ticked row the remove button is disabled; one ticked
  // row is enough to enable it.
  const isDisabled = !calcResultPositions.isDeletePossible()
  // Both the data attribute and the real disabled attribute are set, and the two must change
  // together.
  document.getElementById(removeButton)?.setAttribute('data-disabled', isDisabled ? '1' : '0')
  document.getElementById(removeButton)?.toggleAttribute('disabled', isDisabled)
}
