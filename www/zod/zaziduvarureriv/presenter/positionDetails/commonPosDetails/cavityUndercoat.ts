/*
 * Draws the button that opens the dialog for cavity protection and undercoating, and keeps its
 * look in step with the positions `O` and `B` of the part. The button is drawn empty;
 * `startCavityUndercoat` fills it through `updateCavityUndercoatButton`, which the dialog's
 * callback runs again. Chosen work comes from `positionsByRc`, included work from the flags of the
 * part.
 */
import { markup, noMarkup, setMarkup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use, withModule } from '../../../../modules.ts'
import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { workIdOf } from '../../../model/commonFieldData/workNumbers.ts'
import type { Members, PositionDetailPanel, PositionDetailPanelClass } from './types.ts'

const buttonOf = ({ inputPrefix }: PositionDetailPanel): HTMLElement | null =>
  document.getElementById(`${inputPrefix}CavityUndercoat`)

export const createCavityUndercoat = ({ part, inputPrefix }: PositionDetailPanel): Markup =>
  part ? markup`<button type="button" id="${inputPrefix}CavityUndercoat" class="zidAdExtSelBtn"></button>` : noMarkup

export function startCavityUndercoat(panel: PositionDetailPanel): void {
  panel.updateCavityUndercoatButton()
  buttonOf(panel)?.addEventListener('click', () => {
    // Read at the click and not at the start, so the dialog gets what the panel holds by then.
    const { position, part, positionsByRc, dialogInstance, withTitle } = panel
    const { processNumber: dvn, processName, zodInfo } = position
    // In an `rcOnly` panel, or without a process name, the dialog gets null as description.
    const hasName = processName && withTitle !== 'rcOnly'
    const description = hasName ? use('zod.util.formattingHelper').formatPartName(processName, zodInfo) : null
    withModule('zod.dialog.positionCavityUndercoatDialog', (dialog) =>
      dialog.showDialog({
        dvn,
        part,
        description,
        positionsByRc,
        dialogInstance,
        Panel: panel.constructor as PositionDetailPanelClass,
        callback: () => panel.updateCavityUndercoatButton(),
      }),
    )
  })
}

/** Bold for work that is chosen, in italics what the manufacturer's work includes. */
function emphasise(text: string, isChosen: boolean, isIncluded: boolean): Markup {
  // Chosen work is tested first, so work that is both chosen and included appears bold.
  if (isChosen) return markup`<b>${text}</b>`
  return isIncluded ? markup`<i>${text}</i>` : markup`${text}`
}

export const cavityUndercoat: Members<'updateCavityUndercoatButton' | 'createCavityUndercoatBtnLabel'> = {
  updateCavityUndercoatButton() {
    const button = buttonOf(this)
    // Without a part no button was drawn, and there is nothing to update.
    if (!button) return
    const { position, part, positionsByRc } = this
    const [hasCavity, hasUndercoat] = [isSelected(positionsByRc?.O), isSelected(positionsByRc?.B)]
    // The flags are kept per work, so a part can include protection for one work and lack it for
    // another.
    const workId = workIdOf(position, part)
    const defaultCavity = Boolean(part?.withCavityProtection?.[workId])
    const defaultUndercoat = Boolean(part?.withUnderbodyProtection?.[workId])
    // A choice outranks what is included. With neither `O` nor `B` selected and a work that
    // includes cavity protection, the button turns green and that word is in italics.
    if (hasCavity || hasUndercoat) button.dataset.highlight = ''
    else if (defaultCavity || defaultUndercoat) button.dataset.highlight = 'green'
    else delete button.dataset.highlight
    setMarkup(button, this.createCavityUndercoatBtnLabel(hasCavity, defaultCavity, hasUndercoat, defaultUndercoat))
  },
  createCavityUndercoatBtnLabel: (hasCavity, defaultCavity, hasUndercoat, defaultUndercoat) =>
    markup`${emphasise(message('zozavarudu.lbl.dlgBtnCavity'), hasCavity, defaultCavity)}/<wbr>${emphasise(
      message('zozavarudu.lbl.dlgBtnUndercoat'),
      hasUndercoat,
      defaultUndercoat,
    )}`,
}
