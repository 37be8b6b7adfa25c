/*
 * Shows the catalogue of service packages in a dialog, either for choosing or only for looking at
 * what was chosen. Both kinds share one dialog id, so opening one closes the other first. While
 * the user chooses, a switched card changes the list of chosen services in place and raises a
 * repaint with the parts that are left. Apply hands over whatever `applyLists` holds at that
 * moment; closing the dialog empties it. The lists must therefore be registered after the dialog
 * has been opened.
 */
import './vazeZaviziView/vazeZavizi.css'
import { dialogOf } from '../../../global/dialog.ts'
import { format } from '../../../global/format.ts'
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { openPageDialog } from '../../../global/pageDialogs.ts'
import { message } from '../../../global/zavInstance.ts'
import { raise } from '../model/panelEvents.ts'
import type { PreselectedService, ProcessedDvn, Selection, ServiceWithDvns } from '../model/vazeZavizi/records.ts'
import { checkDvnsSelected, inDvnsArray, withoutService } from '../model/vazeZavizi/selection.ts'
import { descriptionOf } from '../model/vazeZavizi/texts.ts'
import { createCard } from './vazeZaviziView/cards.ts'

const dialogId = 'vazeZaviziDialog'
const buttonClasses = 'btn32px withoutBorder buttonOKBackColor'

/**
 * Null while no choice can be applied, which makes Apply do nothing.
 */
let applyLists: Selection | null = null

/** Gives the row for the cards. */
function openCatalogueDialog(apply: () => void): HTMLElement {
  // An older dialog would leave two elements with the same id, and `closeDialog` finds its dialog
  // by that id.
  vazeZaviziView.closeDialog()
  const content = createElement(
    markup`<div id="${dialogId}" class="container vazeZaviziContainer"><div class="row"></div></div>`,
  )
  openPageDialog(content, {
    title: message('vehicleRepair.lbl.vazeZavizi.title'),
    dialogClass: dialogId,
    minWidth: 425,
    height: 590,
    minHeight: 380,
    buttons: {
      apply: {
        id: 'vazeZaviziApplyButton',
        cssClass: `btn_ok ${buttonClasses}`,
        title: message('vehicleRepair.lbl.vazeZavizi.apply'),
        click: apply,
      },
      cancel: {
        id: 'vazeZaviziCancelButton',
        cssClass: `btn_cancel ${buttonClasses}`,
        title: message('vehicleRepair.lbl.vazeZavizi.cancel'),
        click: vazeZaviziView.closeDialog,
      },
    },
    closed: () => (applyLists = null),
  })
  return content.firstElementChild as HTMLElement
}

/** The dialogs of the catalogue of service packages. */
export const vazeZaviziView = {
  checkDvnsSelected,
  inDvnsArray,

  /** It stays open after Apply, until the choice is stored. */
  loadVazeZaviziDialog(
    servicesWithDvns: ServiceWithDvns[],
    servicesSelectedByUser: ServiceWithDvns[],
    processedDvns: ProcessedDvn[],
  ): void {
    // `applyLists` is read at the click and not when the dialog opens, so lists registered again
    // after a repaint are the ones that are sent.
    const row = openCatalogueDialog(() => applyLists && raise('vazeZaviziAjaxBridge:applySelection', applyLists))
    vazeZaviziView.renderServices(row, servicesWithDvns, servicesSelectedByUser, processedDvns)
    vazeZaviziView.registerApplyEvent(servicesSelectedByUser, processedDvns)
  },

  /** The cards change the selection in place. */
  renderServices(
    target: HTMLElement,
    servicesWithDvns: ServiceWithDvns[],
    servicesSelectedByUser: ServiceWithDvns[],
    processedDvns: ProcessedDvn[],
  ): ServiceWithDvns[] {
    for (const [index, entry] of servicesWithDvns.entries()) {
      function onSwitch(isSelected: boolean): void {
        // Entries are compared by identity. The chosen ones must be the same objects as in
        // `servicesWithDvns`, or `includes` finds no tick and `indexOf` gives -1, with which
        // `splice` would remove the last entry.
        if (isSelected) servicesSelectedByUser.push(entry)
        else servicesSelectedByUser.splice(servicesSelectedByUser.indexOf(entry), 1)
        // This is a new list, and `applyLists` keeps the former one until `registerApplyEvent` is
        // called again. The chosen services need no such step as long as the same array is
        // registered.
        const left = isSelected ? [...processedDvns] : withoutService(processedDvns, entry)
        // The listener has to repaint before `raise` returns and keep the order of the cards,
        // since the focus is then set by index.
        raise('vazeZaviziAjaxBridge:repaint', { target, servicesSelectedByUser, processedDvns: left })
        // The card is another element by now.
        target.querySelectorAll<HTMLElement>('.service-container')[index]?.focus()
      }
      const { service } = entry
      const shown = { name: service.name, description: descriptionOf(service), image: service.imageList }
      target.append(createCard(shown, servicesSelectedByUser.includes(entry), onSwitch))
    }
    return servicesSelectedByUser
  },

  // Does nothing for an empty list. The notice goes in front of the cards, with the names joined
  // by commas.
  showStaying(target: HTMLElement, services: readonly ServiceWithDvns[]): void {
    if (services.length === 0) return
    const names = services.map(({ service }) => service.name).join(', ')
    const text = format(message('vehicleRepair.lbl.vazeZavizi.staying'), [names])
    target.prepend(createElement(markup`<p role="status">${text}</p>`))
  },

  registerApplyEvent(servicesSelectedByUser: ServiceWithDvns[], processedDvns: ProcessedDvn[]): void {
    applyLists = { servicesSelectedByUser, processedDvns }
  },

  /** Shows what was chosen; nothing in this dialog changes it. */
  renderFgServices(fgServices: PreselectedService[]): void {
    // Apply gets the same handler as Cancel, and no lists are registered, so this dialog cannot
    // store anything.
    const row = openCatalogueDialog(vazeZaviziView.closeDialog)
    row.classList.add('onlyShown')
    const state = fgServices.length > 0 ? 'chosen' : 'noneChosen'
    // Replaces the content of the row, so the cards can only be appended afterwards.
    setMarkup(row, markup`<p>${message(`vehicleRepair.lbl.vazeZavizi.${state}`)}</p>`)
    row.append(...fgServices.map((service) => createCard(service, false)))
  },

  closeDialog(): void {
    const content = document.getElementById(dialogId)
    if (content) dialogOf(content)?.close()
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.view.vazeZaviziView': typeof vazeZaviziView
  }
}
