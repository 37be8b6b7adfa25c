/** The tab strip, and how a tab is built when it is first shown. */
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { activateTab, startTabs } from '../../../global/tabs.ts'
import { message } from '../../../global/zavInstance.ts'
import { loaded, use } from '../../../modules.ts'
import { reportInternalError } from '../../controller/neighbours.ts'
import { addDialogData, type CatalogueName } from '../../model/addDialogData.ts'
import { browserData } from '../../model/browserData.ts'
import { isTabVisible, tabOrder, tabs } from './tabs.ts'
import { dialog, type TabId } from './types.ts'

/**
 * Needs an open dialog that holds the element: with $dialog null the query throws, and an unknown
 * id comes back as null in spite of the type.
 */
const find = (id: string): HTMLElement => dialog.$dialog!.querySelector<HTMLElement>(`#${id}`)!
const panelOf = (tab: TabId): HTMLElement => find(`addTab-${tab}`)
export const headerOf = (tab: TabId): HTMLElement => find(`addTabHeader-${tab}`)

/** What arrives for a dialog that has been closed builds nothing. */
export function withData(names: CatalogueName[], go: () => void): void {
  // Remembers the element for which the data are requested. Comparing it later, rather than
  // testing for null, also rules out a dialog that has meanwhile been opened with another element.
  const content = dialog.$dialog
  addDialogData.loadMissingData(
    names,
    () => dialog.$dialog === content && go(),
    (_, statusText, errorText) => {
      // A failure that comes too late is dropped without a report, and must not close a dialog
      // opened since.
      if (dialog.$dialog !== content) return
      reportInternalError(`error retrieving data for new positions ${errorText || statusText}`)
      dialog.closeDialog()
    },
  )
}

const createTab = (tab: TabId): Markup =>
  markup`<button type="button" role="tab" id="addTabHeader-${tab}" aria-controls="addTab-${tab}"
    data-title="${message(tabs[tab].title)}">${use('zod.util.formattingHelper').getSvgImage('buttons', tabs[tab].icon)}<span>${message(`zozavarudu.addTab.${tab}`)}</span></button>`

const createTabWaitPanel = (tab: TabId): Markup =>
  markup`<div role="tabpanel" id="addTab-${tab}" aria-labelledby="addTabHeader-${tab}">${use(
    'zod.util.dialogHelper',
  ).createWaitHtml()}</div>`

function setTabPanelFocus(tab: TabId): void {
  // The panel may be hidden by now, if the user went on to another tab while the data were
  // loading; the focus then stays where it is.
  const panel = panelOf(tab)
  // A device's keyboard would cover the list, and who walks the tabs by the arrow keys wants to go on.
  if (browserData.touch || panel.hidden || document.activeElement?.matches('[role="tab"]:focus-visible')) return
  const control = dialog.builtTabs.get(tab)?.firstControl ?? panel.querySelector<HTMLElement>('.zidAdSearchInput')
  control?.focus()
}

function buildTab(tab: TabId): void {
  // The user may have come to it twice while its data were on the way.
  if (dialog.isTabInitialized(tab)) return
  const [panel, content] = [panelOf(tab), tabs[tab].content]
  // The markup has to be in the panel before init, which looks up its controls there. The result
  // must be in builtTabs before the focus is set, as the first control is read from it.
  setMarkup(panel, content.create())
  dialog.builtTabs.set(tab, content.init(panel))
  // Else Enter after a search word would close the dialog.
  panel.querySelector('.zidAdSearchInput')?.classList.add('zidAdHandleReturn')
  loaded('zod.view.mainLayout')?.addTooltipEvents(panel)
  setTabPanelFocus(tab)
}

function onActivateTab(tab: TabId): void {
  // Takes the mark from every visible header first, so that just one icon carries it afterwards.
  for (const other of dialog.visibleTabs) delete (headerOf(other).firstElementChild as HTMLElement).dataset.status
  headerOf(tab).firstElementChild!.setAttribute('data-status', 'selTab')
  if (dialog.isTabInitialized(tab)) setTabPanelFocus(tab)
  else withData(tabs[tab].requiredData, () => buildTab(tab))
}

/**
 * The tab must be among the visible ones: for another, indexOf gives -1 and there is no header to
 * mark.
 */
export function showTab(tab: TabId): void {
  activateTab(find('zidAdPosAdd'), dialog.visibleTabs.indexOf(tab))
  onActivateTab(tab)
}

export function openWithData(): void {
  // Headers, panels and the index that startTabs passes back all rest on this one array, so its
  // order must not change while the dialog is open.
  const visible = (dialog.visibleTabs = tabOrder.filter(isTabVisible))
  setMarkup(
    dialog.$dialog!,
    markup`<div id="zidAdPosAdd" class="zidAdPosAdd"><div role="tablist">${visible.map(createTab)}</div>${visible.map(
      createTabWaitPanel,
    )}</div>`,
  )
  loaded('zod.view.mainLayout')?.addTooltipEvents(find('zidAdPosAdd').firstElementChild as HTMLElement)
  dialog.dialogState = 'init'
  // The tab selected last may not be visible this time; "man" can stand in because it is visible
  // in every configuration.
  const first = visible.find((tab) => tab === dialog.selectedTab) ?? 'man'
  startTabs(find('zidAdPosAdd'), visible.indexOf(first), (index) => onActivateTab(visible[index]!))
  // Called directly for the first tab, whose panel holds only the wait markup until its data are
  // there.
  onActivateTab(first)
}
