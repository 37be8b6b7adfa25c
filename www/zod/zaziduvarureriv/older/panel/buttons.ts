/** The buttons of the older page: the row in the footer, and the tools in the chapter's header. */
import { action, defineActions } from '../../../global/actions.ts'
import { attribute, markup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { withDialog } from '../../page/mixin/dialogs.ts'
import { olderPage as page } from '../../page/zaziduvarureriv.ts'
import { loadModule } from '../controller/initialDataController/moduleFactory.ts'
import { ajaxBridge } from '../model/ajaxBridge.ts'
import { vazeZavizi } from '../vazeZavizi.ts'
import { panelId, type OlderPageData } from './records.ts'

/**
 * The `id` is both the element's id and the key by which a click finds its entry again, so it must
 * be unique across both lists.
 */
interface Button {
  id: string
  /** Message keys. The title is the caption, too, unless there is one. */
  title: string
  caption?: string
  classes?: string
  /** Always, unless this says otherwise. */
  isPresent?(data: OlderPageData): unknown
  /** Absent where the start controller serves the click. */
  run?(): void
}

/**
 * Shared by the three editors that change Italian data; the print and calculation buttons ask for
 * `showItalyButtons` alone and stay in a read-only case.
 */
const hasItalianEditors = ({ showItalyButtons, isReadOnly }: OlderPageData) => showItalyButtons && !isReadOnly

/**
 * Spread into an entry of each list. Their conditions on `isBrisklane` exclude each other, so the
 * same data never draws both save buttons.
 */
const save = { title: 'common.tt.chapterActionSave', run: () => page().doSave() }

/**
 * Drawn in this order. `page()` is called inside each `run`, so the page is looked up at the click
 * and not when this module loads.
 */
const footerButtons: Button[] = [
  {
    id: 'btnFillingQuantities',
    title: 'common.btn.fillingQuantitiesInfo',
    isPresent: (data) => !data.isBrisklane && data.hasFillQuantintyPermission,
    run: () => page().onFillQuantityInfo(),
  },
  {
    id: 'btnTires',
    title: 'vehicleSelection.lbl.tireSelection',
    isPresent: (data) => !data.isBrisklane && data.hasTireSelection,
    run: () => page().showTireDialog(),
  },
  {
    id: 'btnIFLShortCut',
    title: 'common.btn.btnIFLShortCut',
    classes: 'btnIFLShortCut',
    // All three must hold: without the right to add positions by hand, the shortcut is missing in
    // Germany, too.
    isPresent: (data) => !data.isBrisklane && data.isCountryGermany && data.showAddManual,
    run: () => page().addIFLPosition(),
  },
  {
    id: 'btnActualize',
    title: 'vehicleRepair.lbl.execCalculation',
    isPresent: (data) => data.withRecalculateBtn,
    run: () => page().recalculate(),
  },
  {
    id: 'btnPrint',
    title: 'vehicleRepair.tt.documentShowAndPrint',
    isPresent: (data) => data.showItalyButtons,
    // What is printed is what the server has.
    run: () => page().updateVehicle(() => page().onPrint?.()),
  },
  {
    id: 'btnEval',
    title: 'vehicleRepair.tt.eval',
    isPresent: hasItalianEditors,
    run: () => page().openEditEvalRelevantData(),
  },
  {
    id: 'btnCalculation',
    title: 'solvenra.lbl.calcType.switchToQuillmark',
    isPresent: (data) => data.showItalyButtons,
    run: () => page().switchCalculation(),
  },
  {
    id: 'btnAdditionalPositionsEdit',
    title: 'solvenra.lbl.additionalWorkingTimeTitle',
    isPresent: hasItalianEditors,
    run: () => page().updateVehicle(page().openAdditionalWorktimeEditor()),
  },
  {
    id: 'btnWorkbenchEdit',
    title: 'solvenra.lbl.repairBench.title',
    isPresent: hasItalianEditors,
    run: () => page().updateVehicle(page().openRepairBenchEditor),
  },
  {
    id: 'btnWorkLogicEdit',
    title: 'solvenra.lbl.worklogic.title',
    isPresent: hasItalianEditors,
    run: () => page().updateVehicle(page().openWorkLogicEditor()),
  },
  {
    id: 'btnAddPosition',
    title: 'vehicleRepair.lbl.newManualPosition',
    caption: 'vehicleRepair.lbl.positions.add',
    // The caption differs from the title here, so the tooltip and the visible text are two
    // messages.
    isPresent: (data) => data.showAddManual,
    run: () => page().addManualPosition(),
  },
  { id: 'btnSave', ...save, isPresent: (data) => !data.isBrisklane && !data.isReadOnly },
]

/**
 * Two entries have no `run`: `btnVisualInfo` and the legend. They are drawn like the others, but
 * `olderPage.press` does nothing for them.
 */
const chapterTools: Button[] = [
  {
    id: 'btnVazeZavizi',
    title: 'vehicleRepair.lbl.vazeZavizi.title',
    // The conditions are used for their truth only, so `componentParameters` just has to be there.
    isPresent: (data) => data.componentParameters && !data.isBrisklane && !data.showItalyButtons && !data.isReadOnly,
    // The selection opens as the callback of `updateVehicle`. Its promise isn't handed back, so a
    // rejection has to be caught right here to be reported.
    run: () => page().updateVehicle(() => void vazeZavizi.openSelection().catch(reportFailure)),
  },
  { id: 'btnVisualInfo', title: 'visualInformation.btn.vehiclePhotos', classes: 'btnVisualInfo' },
  {
    id: 'btnPsZav',
    title: 'zozavarudu.lbl.methodSelectionTitle',
    isPresent: (data) => data.componentParameters && !data.isReadOnly,
    // Rates that are still to be sent name the old method.
    run: () => page().updateVehicle(() => loadModule('paintSelection', true)),
  },
  {
    id: 'btnImageManagement',
    title: 'imageeditor.title',
    // The dialog's module is imported at the click, not with the page. `readVisualInfoFlag` is
    // passed uncalled, for the dialog to use.
    run: () =>
      withDialog(import('../../page/dialogs/imageFrame.ts'), ({ imageManagement }) =>
        imageManagement.showImageManagement(null, ajaxBridge.readVisualInfoFlag),
      ),
  },
  { id: `${panelId}Actionlegend`, title: 'mervalo.lbl.legendTitle' },
  // Where the footer has none.
  { id: 'saveButton', ...save, isPresent: (data) => data.isBrisklane && !data.isReadOnly && !page().isZelkora },
]

// One action serves both lists: the id of the pressed element picks the entry. An unknown id, or
// an entry without `run`, ends quietly.
defineActions({
  'olderPage.press': (_, { element }) =>
    [...footerButtons, ...chapterTools].find(({ id }) => id === element.id)?.run?.(),
})

/**
 * Presence is judged when the markup is made, so a change in the data shows only after drawing
 * again. The caption falls back to the title's key, and only a button with `run` gets the press
 * action.
 */
const draw = (buttons: Button[], data: OlderPageData): Markup[] =>
  buttons
    .filter(({ isPresent }) => !isPresent || isPresent(data))
    .map(
      ({ id, title, caption = title, classes, run }) =>
        markup`<button type="button" id="${id}" class="webButton ${classes}"${attribute('title', message(title))}${
          run && action('olderPage.press')
        }>${message(caption)}</button>`,
    )

export const pnlButtonsLeft = (data: OlderPageData): Markup =>
  markup`<div id="pnlButtonsLeft">${draw(footerButtons, data)}</div>`

/**
 * Without an element of its own around the buttons, unlike the footer's row.
 */
export const chapterButtons = (data: OlderPageData): Markup => markup`${draw(chapterTools, data)}`
