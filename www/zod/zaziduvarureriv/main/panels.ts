import { setMarkup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { isLaterPanel } from '../../bundles.ts'
import { isModuleId, loadByName, loaded, prepare, type ModuleId } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import type { PanelPresenter } from '../model/records.ts'
import { offerRetry, waitingPanel } from '../util/svgHelper/waitingPanel.ts'
import { raise } from '../view/mainLayout/boxes.ts'

/** The app shows no images and no manuals here, and doesn't keep their code for the time without a connection. */
const webPanels = new Set([
  'repairManuals',
  'zidAdImageGallery',
  'zidAdEditorGallery',
  'zidAdImagePreview',
  'zidAdImageAssign',
])

function findPanels(mainPanel: HTMLElement): Map<ModuleId, HTMLElement> {
  const panels = new Map<ModuleId, HTMLElement>()
  for (const panel of mainPanel.querySelectorAll<HTMLElement>('[data-presenter]')) {
    const id = panel.dataset.presenter!
    if (panel.id === 'partInfo' && !configurationData.isRevudade()) {
      panel.hidden = true
      continue
    }
    if (!isModuleId(id) || (browserData.mobileMode && webPanels.has(panel.id))) continue
    if (panels.has(id)) console.warn(`Warning: ${id} used for multiple elements!`)
    panels.set(id, panel)
  }
  return panels
}

export function bindPanel(presenter: PanelPresenter, panel: HTMLElement): void {
  if (presenter.resize) panel.addEventListener('panelResize', () => presenter.resize!())
  if (presenter.hide) panel.addEventListener('panelHide', () => presenter.hide!())
  presenter.initialize(panel)
}

type PanelOfModule = [ModuleId, HTMLElement]

/** One that fails leaves the others alone. */
function reportPanel(id: ModuleId, cause: unknown): void {
  reportFailure(new Error(`Error initializing ${id}`, { cause }))
}

/** Lets a panel be drawn by the module that it names, before anybody can use that. */
function drawWithModule([id, panel]: PanelOfModule): void {
  prepare(id, (presenter) => {
    // The contract may be closed by then.
    if (!panel.isConnected) return
    try {
      bindPanel(presenter as PanelPresenter, panel)
    } catch (error) {
      reportPanel(id, error)
    }
  })
}

/** In the app, what shows no part of the whole car comes behind it, unless its code is there already. */
const comesLater = ([id]: PanelOfModule): boolean => browserData.mobileMode && isLaterPanel(id) && !loaded(id)

/** The user may come to the panel before its module, which may also fail to come. Coming back to it is another try. */
async function fetchModule([id, panel]: PanelOfModule): Promise<void> {
  if (loaded(id)) return
  setMarkup(panel, waitingPanel(`${panel.id}Waiting`))
  try {
    await loadByName(id)
    if (!panel.hidden) raise(panel, 'panelResize')
  } catch (error) {
    console.warn(`${id} did not come`, error)
    offerRetry(panel, () => void fetchModule([id, panel]), 'common.message.failed')
  }
}

/** Lets every panel be drawn. Gives what does so with those that come later. */
export async function bindPanels(mainPanel: HTMLElement): Promise<() => Promise<unknown>> {
  const panels = [...findPanels(mainPanel)]
  const { first = [], later = [] } = Object.groupBy(panels, (panel) => (comesLater(panel) ? 'later' : 'first'))
  await Promise.all(first.map(([id]) => loadByName(id).catch((error: unknown) => reportPanel(id, error))))
  for (const panel of panels) drawWithModule(panel)
  return () =>
    Promise.all(
      later.map((panel) => {
        panel[1].addEventListener('panelResize', () => void fetchModule(panel))
        return fetchModule(panel)
      }),
    )
}
