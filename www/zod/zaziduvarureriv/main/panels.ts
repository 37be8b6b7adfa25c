/*
 * Connects the empty panels of the page with the modules that draw them. Each panel names its
 * module in data-presenter; the modules are loaded together, and then the panels are initialized
 * one after the other in the order of the page. When all have had their turn, the main event
 * controller is told to update the positions and show the first page.
 */
import { reportFailure } from '../../global/reportFailure.ts'
import { isModuleId, loadByName, use, type ModuleId } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import type { PanelPresenter } from '../model/records.ts'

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
    // With two panels for one module the later element wins, but it takes the earlier one's place
    // in the order.
    panels.set(id, panel)
  }
  return panels
}

/**
 * The listeners are attached before initialize, so an event that is sent while the panel is being
 * drawn reaches it.
 */
export function bindPanel(presenter: PanelPresenter, panel: HTMLElement): void {
  if (presenter.resize) panel.addEventListener('panelResize', () => presenter.resize!())
  if (presenter.hide) panel.addEventListener('panelHide', () => presenter.hide!())
  presenter.initialize(panel)
}

/** Lets every panel be drawn by the module that it names. One that fails leaves the others alone. */
export async function bindPanels(mainPanel: HTMLElement): Promise<void> {
  const panels = [...findPanels(mainPanel)]
  // The results keep the order of the panels, which is why the same index finds the module of a
  // panel below.
  const modules = await Promise.allSettled(panels.map(([id]) => loadByName(id)))
  // The page may have been left while the modules were loading.
  if (!mainPanel.isConnected) return
  for (const [index, [id, panel]] of panels.entries()) {
    const module = modules[index]!
    try {
      if (module.status === 'rejected') throw module.reason
      bindPanel(module.value as PanelPresenter, panel)
    } catch (error) {
      reportFailure(new Error(`Error initializing ${id}`, { cause: error }))
    }
  }
  const coordinator = use('zod.controller.mainEventController')
  coordinator.positionsUpdated()
  coordinator.showFirstPage()
}
