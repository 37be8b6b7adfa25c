import { listen } from '../model/panelEvents.ts'
import { chainState } from '../model/vazeZavizi/chainState.ts'
import type { Selection, ServiceWithDvns } from '../model/vazeZavizi/records.ts'
import { allDvnsOf, countDvns } from '../model/vazeZavizi/selection.ts'
import { vazeZaviziView as view } from '../view/vazeZaviziView.ts'

let offered: ServiceWithDvns[] = []
/** Chosen by themselves, because the others covered them. */
let broughtAlong: ServiceWithDvns[] = []
let stops: (() => void)[] = []

function showOffer(servicesWithDvns: ServiceWithDvns[]): void {
  offered = servicesWithDvns
  broughtAlong = []
  const processedDvns = countDvns(chainState.dvnsFromGraphicalSelection, offered)
  view.loadVazeZaviziDialog(offered, view.checkDvnsSelected(offered, processedDvns), processedDvns)
}

/** They are given up here, but their parts have not come with them and so don't go. */
const servicesStaying = (selected: readonly ServiceWithDvns[]): ServiceWithDvns[] =>
  view
    .checkDvnsSelected(
      offered,
      (chainState.dvnsByHand ?? []).map((id) => ({ id })),
    )
    .filter((entry) => !selected.includes(entry))

/** A service is chosen by itself once the parts and the other services cover all of it, and goes with them. */
function repaint({ target, ...selection }: Selection & { target: HTMLElement }): void {
  const { servicesSelectedByUser, processedDvns } = selection
  const byHand = servicesSelectedByUser.filter((entry) => !broughtAlong.includes(entry))
  servicesSelectedByUser.splice(0, Infinity, ...byHand)
  const covered = allDvnsOf(selection).map((id) => ({ id }))
  view.checkDvnsSelected(offered, covered, servicesSelectedByUser)
  broughtAlong = servicesSelectedByUser.slice(byHand.length)
  target.replaceChildren()
  view.renderServices(target, offered, servicesSelectedByUser, processedDvns)
  view.showStaying(target, servicesStaying(servicesSelectedByUser))
  view.registerApplyEvent(servicesSelectedByUser, processedDvns)
}

/** Opens, repaints and closes the dialogs of the service catalogue. */
export const vazeZaviziController = {
  /** Listens on the main panel from now on, and only once however often it is asked to. */
  start(): void {
    for (const stop of stops) stop()
    stops = [
      listen('vazeZaviziAjaxBridge:loadDvnsComplete', ({ servicesWithDvns }) => showOffer(servicesWithDvns)),
      listen('vazeZaviziAjaxBridge:repaint', repaint),
      listen(
        'vazeZaviziAjaxBridge:renderFgServices',
        (chosen) => chosen?.services && view.renderFgServices(chosen.services),
      ),
      listen('vazeZavizi:closeDialog', view.closeDialog),
    ]
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.controller.vazeZaviziController': typeof vazeZaviziController
  }
}
