/** The vehicle page of a contract. Another vehicle may make its repair positions worthless, so the user is asked about them. */
import { defineActions } from '../global/actions.ts'
import type { Dialog } from '../global/dialog.ts'
import { createElement, markup } from '../global/markup.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { chapterBody } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import { load } from '../modules.ts'
import { holdUser, saveThen, sendForm } from '../standIn/formPage.ts'
import { ModelContainerPageClass, type ModelContainerPage, type ModelData } from '../standIn/modelContainerPage.ts'
import type { ModelPanelListener } from '../standIn/modelPage/modelPanelGroup.ts'
import type { ModelFacts } from '../standIn/modelPage/records.ts'
import { tellHost } from './zavClassForExternal.ts'

/**
 * The facts of the contract are members of the page itself, so `existParts` or `keepParts` is read
 * straight from `page()`.
 */
export interface ModelPageMvl extends ModelContainerPage, ModelFacts {
  /** The question is asked once. */
  askRemoveParts: boolean
  modelPanelGroupChangeListenerMvl: ModelPanelListener
  checkDisengagedVehicle(): void
  showMsgBoxRemovePartsAfterMainTypeChanged(): void
  isMaintypeChanged(): boolean
  openPrintDlg(withEval: boolean): void
}

const page = () => zavInstance as ModelPageMvl
/**
 * The members being extended; an override calls them here where their own step is still needed.
 */
const base = ModelContainerPageClass.members

/**
 * Steps to these targets pass `onSubmit` without a check, so a wrong entry can't keep the user
 * from going back.
 */
const waysBack = ['globalBack', 'actionBack', 'contractOpeningPage']

/**
 * The hidden field is added by `loadInitialPageDataReady`; called earlier, this would throw.
 */
function setRemoveParts(isAgreed: boolean): void {
  document.querySelector<HTMLInputElement>('#removeParts')!.value = String(isAgreed)
}

interface Question {
  dialogClass: string
  title: string
  text: string
  no?(): void
  yes?(): void
  closed?(): void
}

/**
 * Yes writes 'true' to the hidden field before anything else happens; no leaves the field as it
 * is. What follows an answer is up to the caller, through `yes`, `no` or `closed`.
 */
function askRemove({ dialogClass, title, text, no, yes, closed }: Question): void {
  function refuse(dialog: Dialog): void {
    dialog.close()
    no?.()
  }
  // The answer must be in the form before the dialog closes, because after a change of the main
  // type `closed` is what sends the form.
  function agree(dialog: Dialog): void {
    setRemoveParts(true)
    yes?.()
    dialog.close()
  }
  page().createDlg(dialogClass, markup`<p>${message(text)}</p>`, () => ({
    title: message(title),
    dialogClass,
    width: 480,
    closeOnEscape: false,
    buttons: {
      no: { id: 'dlgBtnCancel', cssClass: 'btnCancel', title: message('common.lbl.no'), click: refuse },
      yes: { id: 'dlgBtnOk', cssClass: 'btnOk', title: message('common.lbl.yes'), click: agree },
    },
    closed,
  }))
}

/**
 * The timer lets the listener that was asked return first; the panel group is switched after that.
 */
const switchLater = (isDisengaged: boolean): void =>
  void setTimeout(() => page().modelPanelGroup.switchDisengage(isDisengaged))

/**
 * The flag must fall before the form is sent: `onSubmit` runs again, finds the same changed main
 * type and would otherwise ask or send without end.
 */
function sendAgain(): void {
  page().askRemoveParts = false
  sendForm().catch(reportFailure)
}

/**
 * A window that is not framed is its own parent, so nothing is told there.
 */
const tellParent = (data: object): void => void (parent !== window && tellHost(data))

/**
 * Cuts fixed columns: characters 0 to 14 are the E-code, 20 to 43 the construction time.
 * '019100420030001     6250' gives '6250' and a complete code; a code that ends in '0' is
 * incomplete.
 */
export function eCodeMessage(text: string) {
  const zavECode = text.slice(0, 15)
  return { ecodechange: { zavECode, constructionTime: text.slice(20, 44), isComplete: !zavECode.endsWith('0') } }
}

const modelPanelGroupChangeListenerMvl: ModelPanelListener = {
  onChangedECodeUniversalSubTypeVarC(checked) {
    const { pageComponentName: componentName } = page()
    page().ajaxCall({ componentName, action: 'onChangedECodeUniversalSubTypeVarC', checked }, { type: 'POST' })
  },
  onDoneVinRequest: () => tellParent({ vinchange: 'vin' }),
  onChangedECode: (text) => tellParent(eCodeMessage(text)),

  onQueryChangeDisengaged(isDisengaged) {
    // Only disengaging with existing positions needs a question; each other change is carried out
    // at once.
    if (!isDisengaged || !page().existParts) return switchLater(isDisengaged)
    askRemove({
      dialogClass: 'msgBoxRemovePartsAfterDisengagedChanged',
      title: 'vehicleRepair.message.removePartsAfterDisengagedChangedTitle',
      text: 'vehicleRepair.message.removePartsAfterDisengagedChanged',
      // A refusal switches too, so that the panel group is expressly set to engaged.
      no: () => switchLater(false),
      yes: () => switchLater(true),
    })
  },

  onChangedDisengaged() {
    // The user has agreed to lose the positions for a disengaged vehicle only.
    if (!page().modelPanelGroup.isDisengage()) setRemoveParts(false)
    page().checkDisengagedVehicle()
  },
}

/**
 * True lets the menu step go on. The order matters: ways back pass unchecked, then come the form
 * and the completeness of the vehicle, and only a valid page gets to the question about the
 * positions.
 */
async function onSubmit(): Promise<boolean> {
  // Without menu parameters the target is '', which is no way back, so the checks below apply.
  if (waysBack.includes(page().menuParams?.target ?? '')) return true
  if (!(await page().isFormValid())) return holdUser()
  const { modelPanelGroup, askRemoveParts, existParts, keepParts } = page()
  if (!modelPanelGroup.isVehicleComplete()) {
    page().showValidationErrors({}, [message('vehicleSelection.message.vehicleIncomplete')])
    return holdUser()
  }
  // After `sendAgain` the flag is false, so the second run ends here and hands over to the base
  // class.
  if (!askRemoveParts || !existParts || !page().isMaintypeChanged()) return base.onSubmit()
  if (keepParts === 'CHOOSEN_BY_USER') page().showMsgBoxRemovePartsAfterMainTypeChanged()
  else {
    setRemoveParts(keepParts === 'DELETE_POSITIONS')
    sendAgain()
  }
  // This step stops here; `sendAgain` starts the one that really sends, either at once or when the
  // dialog closes.
  return false
}

defineActions({ 'modelPage.print': () => page().openPrintDlg(false) })

export const ModelContainerPageMvlClass = ModelContainerPageClass.extend({
  initialECode: '',
  existParts: false,
  askRemoveParts: true,
  keepParts: 'CHOOSEN_BY_USER',
  modelPanelGroupChangeListenerMvl,
  onSubmit,

  loadInitialPageDataReady(data: ModelData): void {
    base.loadInitialPageDataReady(data)
    // Added before the calls below, since a change of the disengaged state writes to this field.
    chapterBody('pnlVehicleData')!.append(
      createElement(markup`<input type="hidden" id="removeParts" name="removeParts" value="false">`),
    )
    // Not awaited: the page is usable while the request runs, and a failure is reported by itself.
    if (page().doVinRequest) page().modelPanelGroup.executeVinRequest().catch(reportFailure)
    page().checkDisengagedVehicle()
  },

  addPanelGroupListeners(): void {
    base.addPanelGroupListeners()
    page().modelPanelGroup.addListener(page().modelPanelGroupChangeListenerMvl)
  },

  checkDisengagedVehicle(): void {
    const isEngaged = !page().modelPanelGroup.isDisengage()
    const entries = document.querySelectorAll<HTMLElement>('#menu_equipmentPage, #menu_activityRelatedDataPage')
    // Searched at each call, and a missing entry just makes the list shorter.
    page().toggleMenuEntryVisibility(entries, isEngaged, isEngaged)
  },

  // Both buttons close the dialog, so the form is sent after a yes and after a no; only the hidden
  // field differs.
  showMsgBoxRemovePartsAfterMainTypeChanged: (): void =>
    askRemove({
      dialogClass: 'msgBoxRemovePartsAfterMainTypeChanged',
      title: 'vehicleRepair.message.removePartsAfterMainTypeChangedTitle',
      text: 'vehicleRepair.message.removePartsAfterMainTypeChangedMessage',
      closed: sendAgain,
    }),

  isMaintypeChanged(): boolean {
    const { modelPanelGroup, initialECode } = page()
    // Compares the first eight characters. From '019100420030001' to '019100420010001' nothing
    // changes, as both begin with '01910042'; '019100400020001' is another main type. A disengaged
    // vehicle is left out, its positions having been asked about when it was switched.
    return !modelPanelGroup.isDisengage() && initialECode.slice(0, 8) !== modelPanelGroup.getECode().slice(0, 8)
  },

  // 'current' is no way back, so a plain save goes through the same checks and the same question
  // as leaving.
  doSave: (): void => page().menuClick({ post: true, target: 'current' }),

  /** The paper is to show what the page shows. */
  openPrintDlg: (withEval: boolean): void =>
    saveThen(async () => {
      const { PrintDlgComponentMvlClass } = await load('vehicleRepair.printDlgComponentMvl')
      await new PrintDlgComponentMvlClass().printPrint({ withEval, printActName: 'CalculationUnifiedPrintAct' })
    }),
})

export const pageClass = ModelContainerPageMvlClass
