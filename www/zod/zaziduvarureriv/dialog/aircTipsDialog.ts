/*
 * Shows tips for the vehicle as a table of links in a dialog. The tips come from
 * vehicleDependentData and are filtered by construction group; groups without tips are dropped.
 * The availability check and the table build on the same sections, so they agree, and the dialog
 * does not open when no section is left.
 */
import '../css/information.css'
import { attribute, createElement, markup, type Markup } from '../../global/markup.ts'
import { isWebAddress } from '../../global/webAddress.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { vehicleDependentData, type AircTip } from '../model/vehicleDependentData.ts'

/** The group of the tips that are about the whole vehicle. */
const general = 0

function tipsOf(group: number): AircTip[] {
  // aircTips may hold something other than a list; then no group has tips.
  const { aircTips } = vehicleDependentData
  return Array.isArray(aircTips) ? aircTips.filter(({ constGrp }) => constGrp === group) : []
}

/** Those that have tips, each with its title. */
function sections(): [group: number, titleKey: string][] {
  const all: [number, string][] = [[general, 'zozavarudu.lbl.zkfTipsGeneral']]
  // A current group of 0 is not added, or the general tips would be listed twice.
  if (layoutData.currentGroup) all.push([layoutData.currentGroup, 'zozavarudu.lbl.zkfTipsSpecific'])
  return all.filter(([group]) => tipsOf(group).length > 0)
}

function drawTip({ key, name }: AircTip): Markup {
  const { aircUrl } = configurationData
  // The key is encoded so that its special characters cannot change the structure of the address.
  // Without aircUrl, or with an address that isWebAddress refuses, attribute gets false for the
  // href.
  const address = aircUrl + encodeURIComponent(key)
  const isLink = Boolean(aircUrl) && isWebAddress(address)
  return markup`<tr><td><a${attribute('href', isLink && address)} target="airc">${name}</a></td></tr>`
}

/** The tips that the body repairers' association has published for the vehicle and for the group on screen. */
export const aircTipsDialog = {
  areTipsAvailable: (): boolean => sections().length > 0,

  getAircRows: (constructionGroupKey: number): Markup[] => tipsOf(constructionGroupKey).map(drawTip),

  createAircTable: (): Markup =>
    markup`<table>${sections().map(
      ([group, titleKey]) => markup`<tr><th>${message(titleKey)}</th></tr>${aircTipsDialog.getAircRows(group)}`,
    )}</table>`,

  showAircTips(): void {
    if (!aircTipsDialog.areTipsAvailable()) return
    use('zod.util.dialogHelper').openSized(
      {
        content: createElement(markup`<div class="zidAdTips">${aircTipsDialog.createAircTable()}</div>`),
        title: message('zozavarudu.lbl.zkfTipsTitle'),
        resizable: false,
      },
      [400, 400, 450, 500],
    )
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.aircTipsDialog': typeof aircTipsDialog
  }
}
