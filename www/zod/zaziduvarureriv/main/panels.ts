import { reportFailure } from '../../global/reportFailure.ts'
import { isLaterPanel } from '../../bundles.ts'
import { isModuleId, loadByName, loaded, type ModuleId } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import type { PanelPresenter } from '../model/records.ts'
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

/** Lets a panel be drawn by the module that it names. One that fails leaves the others alone. */
async function draw(mainPanel: HTMLElement, [id, panel]: [ModuleId, HTMLElement]): Promise<void> {
  try {
    const presenter = (await loadByName(id)) as PanelPresenter
    if (mainPanel.isConnected) bindPanel(presenter, panel)
  } catch (error) {
    reportFailure(new Error(`Error initializing ${id}`, { cause: error }))
  }
}

/** In the app, what shows no part of the whole car comes behind it, unless its code is there already. */
const comesLater = ([id]: [ModuleId, HTMLElement]): boolean => browserData.mobileMode && isLaterPanel(id) && !loaded(id)

/** Lets every panel be drawn. Gives what does so with those that come later. */
export async function bindPanels(mainPanel: HTMLElement): Promise<() => Promise<unknown>> {
  const { first = [], later = [] } = Object.groupBy(findPanels(mainPanel), (panel) =>
    comesLater(panel) ? 'later' : 'first',
  )
  await Promise.allSettled(first.map(([id]) => loadByName(id)))
  for (const panel of first) await draw(mainPanel, panel)
  return () =>
    Promise.all(
      later.map(async ([id, panel]) => {
        await draw(mainPanel, [id, panel])
        // The user may be there already.
        if (!panel.hidden) raise(panel, 'panelResize')
      }),
    )
}
