/*
 * Opens a dialog that lists the colours and outlines used in the drawings with their meanings.
 * `legendList` builds the rows from `lookOf`, which gives the look of a fill, and from the fixed
 * rows in `further`. The open content is kept in `$dialog`, so that a second call closes the first
 * dialog.
 */
import { dialogOf } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { formattingData } from '../model/formattingData.ts'
import { framed, halfOpaque, legendList, type LegendRow } from '../util/information/legendList.ts'

/**
 * Moves each channel halfway to 255: '#204060' becomes '#90a0b0'. Even 00 gives 80, so every
 * channel keeps two digits.
 */
const lightened = (color: string): string =>
  color.replace(/[\da-f]{2}/gi, (channel) => Math.round((255 + Number.parseInt(channel, 16)) / 2).toString(16))

/** As a part looks over white. The swatch is opaque, since the layers of the bevel would add up. */
function lookOf(color: string): LegendRow[1] {
  // Only six-digit colours can be mixed channel by channel. Others, and the colour of glass, stay
  // see-through.
  const isMixed = /^#[\da-f]{6}$/i.test(color) && color !== formattingData.svgGlassColor
  return {
    ...(isMixed ? { fill: lightened(color) } : halfOpaque(color)),
    ...(browserData.supportsSvgFilter && { filter: 'url(#bevel)' }),
  }
}

/**
 * These strokes are read once, when the module loads; `lookOf` reads its data at each drawing.
 */
const further: LegendRow[] = [
  ['mervalo.lbl.assemblyGroupCodes', { fill: '#555555', 'fill-opacity': '0.35' }],
  ['mervalo.lbl.dvnSelectedLeft', framed(formattingData.svgAttribsSelLeft.stroke, 3)],
  ['mervalo.lbl.dvnSelectedRight', framed(formattingData.svgAttribsSelRight.stroke, 3)],
  ['mervalo.lbl.dvnSelectedBoth', framed(formattingData.svgAttribsSelBoth.stroke, 3)],
  ['vehicleRepair.lbl.hail', { ...framed(formattingData.svgAttribsSelHail.stroke, 3), 'stroke-dasharray': '15,10' }],
]

/** Explains the fills and outlines of the drawings. */
export const legendDialog = {
  $dialog: null as HTMLElement | null,

  createLegendHtml: (): Markup => legendList(lookOf, further),

  showDialog(): void {
    legendDialog.closeDialog()
    const content = createElement(markup`<div>${legendDialog.createLegendHtml()}</div>`)
    legendDialog.$dialog = content
    use('zod.util.dialogHelper').openSized(
      {
        content,
        title: message('vehicleRepair.lbl.legend'),
        buttons: [{ id: 'btnLegendOK', class: 'btn_ok btn32px', click: legendDialog.closeDialog }],
        // After this, `closeDialog` has nothing to close and does nothing.
        close: () => (legendDialog.$dialog = null),
      },
      [400, 400, 800, 800],
    )
  },

  closeDialog(): void {
    if (legendDialog.$dialog) dialogOf(legendDialog.$dialog)?.close()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.legendDialog': typeof legendDialog
  }
}
