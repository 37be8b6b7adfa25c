/** The part selection with the panels that no other page places. What is entered here is in the contract. */
import './trialModulesPage.css'
import { action, defineActions } from '../../global/actions.ts'
import { createElement, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { showInArticle } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'
import { startModules } from '../../mervalo/graphicalPartSelection/rendering.ts'
import { pageClass as partSelectionClass } from '../../mervalo/graphicalPartSelection.ts'
import { load, use, withModule } from '../../modules.ts'
import { bindPanel } from '../main/panels.ts'
import { configurationData } from '../model/configurationData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { selectionPage } from '../page/mixin/types.ts'

const byId = (id: string): HTMLElement => document.getElementById(id)!

defineActions({
  'trial.legend': (_, { element }) =>
    withModule('zod.view.legend', (legend) => legend.openDialog('pnlGraphicalPartSelection', element, null, null)),
  'trial.search': () => use('zod.controller.mainEventController').showPartSearchDialog(),
  'trial.tips': () => use('zod.dialog.aircTipsDialog').showAircTips(),
  // For no part: it tells the time, and changes no position.
  'trial.dentHelp'() {
    const { timeUnits, timeUnitsPerHour, timeUnitsDecimals } = vehicleDependentData
    selectionPage().openBulgeHelpDialog({ timeUnits, timeUnitsPerHour, timeUnitsDecimals })
  },
})

const button = (id: string, key: string, name: string): Markup =>
  markup`<button type="button" id="${id}" class="webButton" title="${message(key)}"${action(name)}>${message(key)}</button>`

const frame = (): Markup => markup`
  <div id="partSelectionMenu">
    <h1>${message('vehicleRepair.lbl.graphicPartSelection')}</h1>
    <div id="zidAdToolbarSide"></div>
    ${button('pnlGraphicalPartSelectionActionlegend', 'vehicleRepair.lbl.legend', 'trial.legend')}
  </div>
  <div class="trialPanels">
    <div id="trialMain"></div>
    <aside id="trialGallery" aria-label="${message('vehicleRepair.lbl.images')}"></aside>
  </div>
  <div id="footerSpacer"></div>`

/** The other tools stand in the toolbar of the main panel. */
const tools = (): Markup => markup`
  ${!configurationData.manualMode && button('btnSearchHelp', 'mervalo.lbl.trial.searchHelp', 'trial.search')}
  ${use('zod.dialog.aircTipsDialog').areTipsAvailable() && button('btnZkf', 'zozavarudu.lbl.zkfTipsTitle', 'trial.tips')}
  ${button('btnDentHelp', 'mervalo.lbl.trial.dentHelp', 'trial.dentHelp')}`

async function startActionButtons(panel: HTMLElement): Promise<void> {
  bindPanel(await load('zod.presenter.actionButtons'), panel)
  const update = (): boolean => panel.dispatchEvent(new CustomEvent('panelResize'))
  // Nobody knows of this panel, but the title bar with the same commands is renewed whenever they may have changed.
  new MutationObserver(update).observe(byId('zidAdMainTitle'), { subtree: true, childList: true, attributes: true })
  update()
}

async function startGallery(panel: HTMLElement): Promise<void> {
  const gallery = await load('zod.presenter.positionDetails.posImgGallery')
  gallery.initialize(panel)
  gallery.reload()
}

export const pageClass = partSelectionClass.extend({
  async render(): Promise<void> {
    document.body.classList.add('fillsWindow')
    showInArticle(frame())
    // Before the main panel, which takes the room that the footer leaves.
    const actions = createElement(markup`<div id="zidAdActionButtons" class="zidAdActionButtonsPanel"></div>`)
    byId('footerRightButtons').append(actions)
    await startModules(byId('trialMain'))
    // The start has failed, and has said so.
    if (!byId('zidAdMainTitle').hasChildNodes()) return
    setMarkup(byId('zidAdToolbarSide'), tools())
    await Promise.all([startActionButtons(actions), startGallery(byId('trialGallery'))])
  },
})
