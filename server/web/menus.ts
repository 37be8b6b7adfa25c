/** Menu bar and footer of a page, made from the table of pages. */
import type { Click, FooterButton, MenuEntry, PageData } from '../../www/zod/global/pageRecord.ts'
import type { WebCall } from './call.ts'
import type { Flow, NamedPage } from './flow.ts'
import { helpMenuOf } from './tools.ts'

/** The page is saved before it is left. */
const leaveFor = (target: string): Click => ['page.leave', target]

/** Entries at the end of the right menu that are no pages. */
const commands: MenuEntry[] = [{ id: 'menu_logout', label: 'common.btn.logout', click: leaveFor('logout') }]

/**
 * Which pages appear is decided by flow.offered; this only turns them into entries. Help and
 * logout need a user, so a call without one gets pages alone.
 */
export function menusOf(call: WebCall, flow: Flow, current: NamedPage): Pick<PageData, 'mainMenu' | 'rightMenu'> {
  const entriesOf = (menu: NamedPage['menu']): MenuEntry[] =>
    flow.offered(menu).map(({ name, title }) => ({
      id: `menu_${name}`,
      label: title,
      click: leaveFor(name),
      isCurrent: name === current.name,
    }))
  const submenu = { id: 'ulAdministrationMenu', entries: entriesOf('administration') }
  // Its pages are nested in the submenu, so it is marked as current through the menu of the page,
  // not through its name. It is left out below when no page of it is offered.
  const administration: MenuEntry = {
    id: 'menu_administration',
    label: 'mervalo.lbl.menu.administration',
    isCurrent: current.menu === 'administration',
    submenu,
  }
  return {
    mainMenu: { id: 'ulMainMenu', label: 'mervalo.lbl.menu.flow', entries: entriesOf('flow') },
    rightMenu: {
      id: 'ulRightMenu',
      label: 'mervalo.lbl.menu.more',
      entries: [
        ...entriesOf('right'),
        ...(submenu.entries.length > 0 ? [administration] : []),
        ...(call.user ? [helpMenuOf(call, current.helpEntries), ...commands] : []),
      ],
    },
  }
}

const back = { id: 'btnBackGo', classes: 'btnBack', title: 'common.btn.pageBack', click: leaveFor('globalBack') }
const next = { id: 'actionNext', classes: 'btnNext', title: 'common.btn.pageNext', click: leaveFor('globalNext') }
const end: FooterButton = {
  id: 'btnGoEnd',
  classes: 'btnGoEnd webButtonMain',
  title: 'common.btn.goEnd',
  click: ['page.finish'],
}

/**
 * A following page always wins. Only on the last page does it matter whether the conversation is
 * outside: then the end button is shown, otherwise the page's own last button, or none if it has
 * none.
 */
function waysOn(call: WebCall, flow: Flow, page: NamedPage): FooterButton[] {
  if (flow.neighbour(page, 1)) return [next]
  const last = call.conversation.outside ? end : page.lastButton?.(call)
  return last ? [last] : []
}

/**
 * On the first page there is no neighbour at -1, so the page's own buttons stand alone on the
 * left.
 */
export const buttonsOf = (
  call: WebCall,
  flow: Flow,
  page: NamedPage,
): Pick<PageData, 'leftButtons' | 'rightButtons'> => ({
  leftButtons: [...(flow.neighbour(page, -1) ? [back] : []), ...(page.buttons?.(call) ?? [])],
  rightButtons: waysOn(call, flow, page),
})
