/*
 * Shows the fill quantities of the vehicle, either as a list or as tables. Both exported functions
 * send the same request through `askToShow`, the tables with an extra flag, and pass the content
 * to `show`, which replaces an open dialog.
 */
import { dialogOf } from '../../../global/dialog.ts'
import type { Markup } from '../../../global/markup.ts'
import { componentList, fillQuantityOptions, type FilledComponent } from '../../view/quantityInfo.ts'
import { fillQuantityTables, type FillQuantityEntry } from '../mixin/fillQuantityTables.ts'
import { PAGE_COMPONENT } from '../mixin/requests.ts'
import { askToShow } from './information.ts'

const dialogId = 'dlgFillQuantities'
const request = { componentName: PAGE_COMPONENT, action: 'readFillQuantities' }
const size = { width: 500, leastPanel: 300, shareOfDocument: 0.9 }

/** As high as its content, up to the height of the panel. */
function show(content: Markup, panelId: string): void {
  const earlier = document.getElementById(dialogId)
  // Closed first, as the new dialog takes the same id.
  if (earlier) dialogOf(earlier)?.close()
  const panel = document.getElementById(panelId)?.offsetHeight ?? 0
  // A missing panel counts as 0. Below 300 the document decides: with a panel of 250 and a
  // document 1000 high, the limit is 900.
  const height = panel < size.leastPanel ? size.shareOfDocument * document.documentElement.scrollHeight : panel
  zavInstance.createDlg(dialogId, content, () => ({
    ...fillQuantityOptions(),
    width: size.width,
    open(_, dialog) {
      // The height is only ever cut to the limit; shorter content keeps its own.
      if (dialog.frame.offsetHeight > height) dialog.setSize(size.width, height)
    },
  }))
}

export const showFillQuantityList = (): void =>
  askToShow<Record<string, FilledComponent>>(request, (components) => {
    // An empty answer opens nothing.
    if (Object.keys(components).length > 0) show(componentList(components), 'zidAdMainPanel')
  })

export const showFillQuantityTables = (): void =>
  askToShow<Record<string, FillQuantityEntry>>({ ...request, showDialog: true }, (entries) =>
    show(fillQuantityTables.createFillQuantityElements(entries), 'pnlFlex'),
  )
