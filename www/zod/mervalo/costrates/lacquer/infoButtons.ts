/** The buttons that explain something. Only the pages of one contract have them. */
import { openDocument } from '../../../global/download.ts'
import { floatAt } from '../../../global/floatAt.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { isWebAddress } from '../../../global/webAddress.ts'
import { message } from '../../../global/zavInstance.ts'
import { fieldId, isActivityPage, labelText, type CostRateData } from '../costratesBase.ts'
import { hasLacquerInfoDocument, lacquerInfoLink } from './infoDocuments.ts'

export const lacquerCostFactorId = 'LacquerCostFactorChapter'

/** With a listener of its own, since on the phone no click gets as far as the document. */
function clickable(content: Markup, onClick: (element: HTMLElement) => void): HTMLElement {
  const element = createElement(content)
  element.addEventListener('click', (event) => {
    event.preventDefault()
    onClick(element)
  })
  return element
}

function openLink(link: string | undefined): void {
  // The phone's page does not come from the server that the link is meant for.
  const server = new URL(zavInstance.serverBasePath ?? '', location.href)
  const address = link && URL.canParse(link, server) ? new URL(link, server).href : undefined
  if (address && isWebAddress(address)) openDocument(address, '')
  else zavInstance.showExceptions(message('vehicleRepair.lbl.repairManuals.link.error'), labelText('fiComment'))
}

export function create2CoatTintedClear(
  prefix: string,
  flag: unknown,
  path: string | undefined,
): HTMLElement | undefined {
  if (!isActivityPage() || flag !== 1 || !path?.trim()) return undefined
  const doClick2CoatTintedClear = (): void => openLink(`${path}Axalta_100720.pdf`)
  return clickable(
    markup`<button type="button" id="${fieldId(prefix, '2CoatTintedClear')}" class="btn16 btnInfo twoCoatTintedClear" title="eingefärbter Klarlack">${labelText('twoCoatTintedClear')}</button>`,
    doClick2CoatTintedClear,
  )
}

/** A finger never leaves the note, so a tap beside it and Escape close it too. */
function doClickOtherPreparationTimePercentInfoBtn(button: HTMLElement): void {
  const id = `${button.id}Dialog`
  document.getElementById(id)?.remove()
  const note = createElement(markup`<div id="${id}" class="lacquerNote" role="dialog" popover>${button.title}</div>`)
  note.addEventListener('pointerleave', () => note.remove())
  note.addEventListener('toggle', ({ newState }) => newState === 'closed' && note.remove())
  button.after(note)
  note.showPopover()
  floatAt(note, button, 'above')
}

export function createOtherPreparationTimePercent(prefix: string): HTMLElement | undefined {
  if (!isActivityPage()) return undefined
  const text = labelText('otherPreparationTimePercentInfo')
  return clickable(
    markup`<button type="button" id="${fieldId(prefix, 'otherPreparationTimePercentInfo')}" class="btn16 btnInfo otherPreparationTimePercent" title="${text}" aria-label="${message('common.lbl.info')}"></button>`,
    doClickOtherPreparationTimePercentInfoBtn,
  )
}

export const canShowLacquerInfoBtn = (data: CostRateData): boolean =>
  isActivityPage() && data.additionalData?.lkz !== 'PL' && hasLacquerInfoDocument(data)

const tabList = (): Element | null => document.querySelector(`#${lacquerCostFactorId} [role="tablist"]`)
const infoButton = (): Element | null | undefined => tabList()?.querySelector('a:has(> .LacquerInfoBtn)')

/** It opens the document of the method that `data` holds at the time of the click. */
export function createLacquerInfoButton(data: CostRateData): void {
  if (infoButton() || !canShowLacquerInfoBtn(data)) return
  const title = `${labelText('settingsLacquer')} ${message('common.lbl.attachments')}`
  const onClickbtnLackqerInfo = (): void =>
    openLink(lacquerInfoLink(data, zavInstance.localeLanguage ?? zavInstance.langID))
  tabList()?.append(
    clickable(
      markup`<a href="#" target="_blank" title="${title}"><span class="LacquerInfoBtn btnInfoYellow24 btnFloatRight">${labelText('lacquerInfoDocument')}</span></a>`,
      onClickbtnLackqerInfo,
    ),
  )
}

export function removeLacquerInfoButton(): void {
  infoButton()?.remove()
}
