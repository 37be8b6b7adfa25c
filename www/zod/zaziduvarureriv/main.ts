import { listenForActions } from '../global/actions.ts'
import { ignoreSecondTaps } from '../global/doubleTap.ts'
import { reportedFailure, RequestFailure } from '../global/requests.ts'
import { loadAll, use, type ModuleId } from '../modules.ts'
import './css/fields.css'
import './css/layout.css'
import { initBrowserData } from './main/browserDetection.ts'
import { fetchAhead } from './main/fetchAhead.ts'
import { askForMarkedElsewhere, gotInitialData } from './main/filling.ts'
import type { StartOptions } from './main/options.ts'
import { bindPanels } from './main/panels.ts'
import { readContract } from './main/phoneStart.ts'
import { printing } from './main/printing.ts'
import { openStartTab } from './main/startTab.ts'
import { browserData } from './model/browserData.ts'
import type { InitialData } from './model/records.ts'
import { imageHelper } from './util/imageHelper.ts'

/** Everybody counts on these from the first drawing on. */
const alwaysLoaded: ModuleId[] = [
  'zod.controller.mainEventController',
  'zod.controller.positionsController',
  'zod.controller.calculationController',
  'zod.controller.mobileController',
  'zod.controller.equipmentController',
  'zod.controller.guaranteeGoodwillSystemController',
  'zod.util.formattingHelper',
  'zod.util.inputHelper',
  'zod.util.dialogHelper',
  'zod.util.menuHelper',
  'zod.view.mainLayout',
  'zod.model.commonFieldData',
  // The menus ask it whether there are tips.
  'zod.dialog.aircTipsDialog',
]

/** For a page that shows the positions in its own way. It has put a layout of its own in place by then. */
export async function loadWithoutPanels(): Promise<void> {
  initBrowserData()
  await loadAll(alwaysLoaded)
  ignoreSecondTaps()
}

/** Lets the part selection fill the chapter of the web page around it. */
function clearChapter(): void {
  for (const header of document.querySelectorAll<HTMLElement>('.chapterHeader')) header.style.display = 'none'
  for (const body of document.querySelectorAll<HTMLElement>('.chapterBody')) {
    Object.assign(body.style, { padding: '0', margin: '0' })
  }
}

/** Rejects when they can't be had: the page around offers another try then. */
async function loadInitialData(): Promise<InitialData> {
  const answer = await zavInstance.ajaxCall<InitialData>(
    {
      componentName: 'zaziduvarureriv.ZidAdRemoteHelper',
      action: 'getInitialData',
      minimized: browserData.crappyRam,
      cid: zavInstance.cid,
    },
    { type: 'POST', dataType: 'json', fail() {} },
  )
  const refused = reportedFailure(answer)
  if (refused) throw new RequestFailure(200, '', refused.text)
  return answer
}

const mainPanel = (): HTMLElement => document.getElementById('zidAdMainPanel')!

/** Turns the page of empty panels into a running part selection. */
export const main = {
  /** Settles when the panels are drawn; rejects when the contract can't be read. */
  async initialize(options: StartOptions = {}): Promise<void> {
    clearChapter()
    main.initBrowserData(options)
    await loadAll(alwaysLoaded)
    listenForActions()
    ignoreSecondTaps()
    const mainLayout = use('zod.view.mainLayout')
    mainLayout.initializeLoad()
    const page = mainPanel()
    const isWanted = (): boolean => page.isConnected
    let record: InitialData | undefined
    try {
      if (browserData.mobileMode) await readContract(options, isWanted)
      else await main.gotInitialData((record = await loadInitialData()))
      if (isWanted()) await main.showLayout()
      if (isWanted() && record) askForMarkedElsewhere(record)
    } catch (failure) {
      // It holds back the keys, also from what tells of the failure.
      mainLayout.hideWaitScreen()
      throw failure
    }
  },

  initBrowserData,
  gotInitialData,

  async showLayout(): Promise<void> {
    const mainLayout = use('zod.view.mainLayout')
    const page = mainPanel()
    await bindPanels(page)
    if (!page.isConnected) return
    if (!browserData.mobileMode) Object.assign(zavInstance, printing)
    mainLayout.initialize()
    imageHelper.readImagesToCache()
    mainLayout.showMain()
    // Asking for all those files takes a slow device a moment, so the picture comes first.
    if (browserData.mobileMode) requestAnimationFrame(() => setTimeout(fetchAhead))
    else openStartTab()
  },
}

declare module '../modules.ts' {
  interface Modules {
    'zod.main': typeof main
  }
}
