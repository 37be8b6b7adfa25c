/** The page of the part selection for tests: panels without content, and an event coordinator that only listens. */
import { vi } from 'vitest'
import '../../styles/theme.css'
import { setMarkup } from '../global/markup.ts'
import { forgetModules, provide, type ModuleId } from '../modules.ts'
import '../zaziduvarureriv/css/graphics.css'
import '../zaziduvarureriv/css/layout.css'
import { browserData } from '../zaziduvarureriv/model/browserData.ts'
import { configurationData } from '../zaziduvarureriv/model/configurationData.ts'
import { graphicsData } from '../zaziduvarureriv/model/graphicsData.ts'
import { layoutData } from '../zaziduvarureriv/model/layoutData.ts'
import { vorAzUve } from '../zaziduvarureriv/panel/vorAzUve.ts'
import { mainLayout } from '../zaziduvarureriv/view/mainLayout.ts'

export const element = (id: string): HTMLElement => document.getElementById(id)!

/**
 * Call it before `startPage`, which leaves the data alone: a test can change values between the
 * two calls.
 */
export function openPage() {
  forgetModules()
  for (const data of [layoutData, configurationData, graphicsData]) data.resetToDefaults()
  // These follow the reset, so they hold whatever the defaults are. `browserData` and `mainLayout`
  // aren't in that loop: what an earlier test set there is overwritten only for the members named
  // here.
  Object.assign(layoutData, { dragging: false, previewImageId: null, sideBySideEnabled: false })
  Object.assign(browserData, { mobileMode: true, touch: false, style: 'new' })
  Object.assign(mainLayout, { screenType: null, isFullscreen: false, sideBySide: false })
  graphicsData.zone = '<svg/>'
  // `??=` fills only what is absent. The objects outlive a test, so a function set once stays for
  // the later calls.
  mainLayout.selectConstructionGroup ??= () => {}
  mainLayout.addTooltipEvents ??= () => {}
  mainLayout.showConstGroupDropdown ??= () => {}
  mainLayout.hideConstGroupDropdown ??= () => {}
  // New mocks at each call, so their recorded calls start at zero.
  const coordinator = {
    updateButtons: vi.fn(),
    updateResult: vi.fn(),
    showAllConstructionGroups: vi.fn(),
    editImage: vi.fn(),
  }
  provide('zod.controller.mainEventController' as ModuleId, coordinator as never)
  const container = document.createElement('div')
  // Drops the page of the test before, whose ids `element` could otherwise find first.
  document.body.replaceChildren(container)
  setMarkup(container, vorAzUve)
  return { coordinator, container }
}

export function startPage(): void {
  mainLayout.initializeLoad()
  mainLayout.initialize()
  mainLayout.showMain()
}
