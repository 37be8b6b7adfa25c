/** The tab of the cost rates. A page of its own edits them, in a frame; this has them saved and tells the calculation. */
import { action, defineActions } from '../../global/actions.ts'
import { createElement, markup, setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestFailure } from '../../global/requests.ts'
import { withWageModes } from '../../global/wageModesFormula.ts'
import { message } from '../../global/zavInstance.ts'
import type { CostRateFactors } from '../../mervalo/costrates/base/records.ts'
import type { PhoneRatePage } from '../../mervalo/mobileCostRatesPage.ts'
import type { ActivityPage } from '../../mervalo/mvlActivityRelatedData/types.ts'
import type { FrameOptions } from '../../mervalo/widget/ifrWidget.ts'
import { load, use } from '../../modules.ts'
import { activityRelatedController } from '../controller/activityRelatedController.ts'
import { noConnection } from '../controller/mobileController/serviceClient.ts'
import { keepTypedRates } from '../controller/mobileController/typedRates.ts'
import { eventCoordinator, offlineStore, tellUser } from '../controller/neighbours.ts'
import { takeCostRates } from '../controller/paintMethod.ts'
import '../css/activityRelatedData.css'
import { factorsOfPartSelection } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import type { TabPanel } from '../model/records.ts'

interface Activation {
  validateByInit?: boolean
  options?: FrameOptions
}

interface CostRateTab extends TabPanel {
  element: HTMLElement | null
  /** Never reset: the page tells of a change only when a field is left. */
  modified: boolean
  /** The editor is there, or on its way. */
  initialized: boolean
  /** The phone has sent rates since the vehicle was opened. Dropping the work on the vehicle does not take them back. */
  hasSentRates: boolean
  /** Runs once the cost rates are saved; every save needs its own. */
  afterSaveCallback: (() => void) | null
  /** Runs in its place when they are wrong or refused, so that who waits for them can free the page. */
  notSavedCallback: (() => void) | null
  resize(): void
  hide(): void
  onActivation(config?: Activation | Record<string, unknown>): void
  onActivationMobile(): void
  saveModificationsMobile(): void
  /** Whether the form holds something that is not saved. */
  hasTypedInput(): boolean
  discardTypedInput(): void
  showThrobber(): void
  hideThrobber(): void
}

const calculation = () => use('zod.controller.calculationController')

/** The page object of the frame, once its chapters are drawn. Before that there is nothing to save. */
function editor<Page extends ActivityPage | PhoneRatePage>(): Page | undefined {
  const frame = tab.element?.querySelector('iframe')?.contentWindow
  try {
    const page = (frame as { zavInstance?: Page } | undefined)?.zavInstance
    return page?.savedFactors === undefined ? undefined : page
  } catch {
    // The browser's own page about a failed request has another origin.
    return undefined
  }
}

const formOf = (page: ActivityPage | PhoneRatePage): string => JSON.stringify(page.fulfillFactors(true))

function dropEditor(): void {
  tab.initialized = false
  tab.element?.replaceChildren()
}

defineActions({ 'activityRelatedData.reload': () => tab.undoModifications() })

function showLoadFailure(error: unknown): void {
  console.error(error)
  setMarkup(
    tab.element!,
    markup`<div class="zidAdLoadFailed" role="alert">${message('zozavarudu.message.costRatesNotLoaded')}
      <button type="button"${action('activityRelatedData.reload')}>${message('zozavarudu.lbl.tryAgain')}</button></div>`,
  )
}

function openEditor(show: (element: HTMLElement) => Promise<void>): void {
  if (tab.hasTypedInput()) return
  dropEditor()
  tab.initialized = true
  tab.showThrobber()
  show(tab.element!).then(tab.hideThrobber, showLoadFailure)
}

async function showWebPage(element: HTMLElement, { validateByInit = false, options }: Activation): Promise<void> {
  const { ifrWidget } = await import('../../mervalo/widget/ifrWidget.ts')
  // The page shows what the server has, and a dialog may have changed a rate that it lacks.
  if (activityRelatedController.hasModifications()) await calculation().save()
  const { serverBasePath, cid } = zavInstance
  const src = `${serverBasePath}dispatcher--/call?componentName=vehicleRepair.graphicalActivityRelatedDataPage&action=getHtml&validateByInit=${validateByInit}&includeRenderingData=true&objName=amdDef&cid=${cid}`
  const size = { width: '100%', height: '100%' }
  ifrWidget(element, { cid, src, iframeId: 'zidadActivityRelatedIframe', visibility: 'visible', ...size, ...options })
}

function takeOver(factors: CostRateFactors): void {
  takeCostRates(factorsOfPartSelection(factors))
  Object.assign(calculation(), { modifiedCostrates: true, unsavedModifications: true, uncalculatedModifications: true })
}

/** Each tells whether the user may go on. */
async function saveOnWeb(page: ActivityPage): Promise<boolean> {
  const factors = page.fulfillFactors()
  const saved = withWageModes(factors)
  let isInvalid = false
  try {
    await page.doSave(null, null, null, () => (isInvalid = true), false, Object.keys(factors).length > 0)
  } catch (error) {
    // The page has marked the fields, or shown what the server said.
    if (!isInvalid && !(error as Partial<RequestFailure>).isShown) reportFailure(error)
    return false
  }
  if (!page.data.isReadOnly) takeOver(saved)
  return true
}

/** After a save that failed, the server may have other rates than the device. */
let mayDiffer = false

const forgetTypedRates = (): Promise<void> => keepTypedRates(offlineStore().contractId, null)

async function saveOnPhone(page: PhoneRatePage): Promise<boolean> {
  const form = formOf(page)
  const data = await page.doSaveCostRates().catch((error: unknown) => error && Promise.reject(error))
  if (!data) return false
  // The device's copy may be days old: looking at it must not undo what others have changed since.
  if (form === page.savedFactors && !mayDiffer) return true
  const record = structuredClone(data as PhoneRatePage['data'])
  record.costRateFactors = withWageModes(record.costRateFactors)
  tab.showThrobber()
  try {
    await (await load('zod.page.mobileCostRatesData')).saveCostRatesData(record)
  } catch (failure) {
    console.warn('The cost rates were not saved', failure)
    mayDiffer = true
    // Who has only looked at them must not be held here by a lost connection.
    if (form === page.savedFactors) return true
    tellUser(`zozavarudu.message.${failure === noConnection ? 'costRatesNeedConnection' : 'costRatesNotSaved'}`)
    return false
  } finally {
    tab.hideThrobber()
  }
  mayDiffer = false
  tab.hasSentRates ||= form !== page.savedFactors
  page.savedFactors = form
  takeOver(record.costRateFactors)
  await forgetTypedRates()
  return true
}

/** Asked here, since the wait panel may lie over the page in the frame. */
async function isMethodMeant(page: ActivityPage | PhoneRatePage): Promise<boolean> {
  const change = page.methodChange(page.savedFactors)
  if (!change) return true
  const { askForMethod } = await import('../../mervalo/methodQuestion.ts')
  return askForMethod(change)
}

let isSaving = false

/** Who asks while a save runs has put his callbacks in place of the earlier ones, and is served by it. */
async function save<Page extends ActivityPage | PhoneRatePage>(store: (page: Page) => Promise<boolean>): Promise<void> {
  if (isSaving) return
  const page = editor<Page>()
  let isSaved = !page
  isSaving = true
  try {
    if (page) isSaved = (await isMethodMeant(page)) && (await store(page))
  } finally {
    const callback = isSaved ? tab.afterSaveCallback : tab.notSavedCallback
    isSaving = false
    tab.afterSaveCallback = tab.notSavedCallback = null
    callback?.()
  }
}

function onModified(): void {
  tab.modified = true
  eventCoordinator().updateButtons()
}

const tab: CostRateTab = {
  element: null,
  modified: false,
  initialized: false,
  hasSentRates: false,
  afterSaveCallback: null,
  notSavedCallback: null,

  initialize(element) {
    Object.assign(tab, { element, modified: true, initialized: false, hasSentRates: false })
    mayDiffer = false
    document.body.addEventListener('activityRelatedDataModified', onModified)
  },

  /** The editor is loaded whenever the tab comes into sight: an older form would save old rates over newer ones. */
  resize() {
    if (tab.initialized) return
    if (browserData.mobileMode) tab.onActivationMobile()
    else tab.onActivation({ validateByInit: true })
  },

  hide() {
    if (tab.initialized && !isSaving && !tab.hasTypedInput()) dropEditor()
  },

  onActivation(config = {}) {
    if (!browserData.mobileMode) openEditor((element) => showWebPage(element, config))
  },

  onActivationMobile: () =>
    openEditor(async (element) => (await load('zod.page.mobileCostRatesData')).loadCostRatesData(element)),

  saveModifications() {
    save(saveOnWeb).catch(reportFailure)
    return true
  },

  saveModificationsMobile: () => void save(saveOnPhone).catch(reportFailure),

  undoModifications() {
    // Without its frame a running save would never end.
    if (isSaving) return
    tab.discardTypedInput()
    if (browserData.mobileMode) tab.onActivationMobile()
    else tab.onActivation()
  },

  discardTypedInput() {
    if (browserData.mobileMode && tab.hasTypedInput()) void forgetTypedRates()
    dropEditor()
  },

  hasTypedInput() {
    const page = editor()
    return page !== undefined && formOf(page) !== page.savedFactors
  },

  hasModifications: () => tab.modified && !configurationData.readOnly,
  isUndoPossible: () => tab.hasModifications(),
  hasInputErrors: () => false,
  isDeletePossible: () => false,

  /** It lies over the editor, which keeps what was typed when the save fails. */
  showThrobber() {
    tab.hideThrobber()
    tab.element?.append(
      createElement(markup`<div id="zidAdCalcWaiting" class="zidAdWaitingPanel"><div class="zidAdWaitingInnerPanel" role="status">
        <div id="zidAdCalcThrobberInfo">${message('common.lbl.pleaseWait')}</div><div id="zidAdCalcThrobber" class="zidAdThrobber"></div>
      </div></div>`),
    )
  },

  hideThrobber: () => tab.element?.querySelector('.zidAdWaitingPanel')?.remove(),
}

export const activityRelatedData = tab

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.activityRelatedData': CostRateTab
  }
}
