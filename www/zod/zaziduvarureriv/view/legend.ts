/*
 * Opens the legend as a non-modal dialog, filled with the common legend list and the extra rows
 * given here. The caller's container and the embedding flag decide the look, and the flag also
 * decides the height. Calling it again while the legend is in the page does nothing.
 */
import { openDialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { framed, halfOpaque, legendList, type LegendRow } from '../util/information/legendList.ts'

const further: LegendRow[] = [
  ['mervalo.lbl.assemblyGroupCodes', { fill: '#9ea3aa' }],
  ['mervalo.lbl.dvnSelectedLeft', framed('#0DFF0D', 2)],
  ['mervalo.lbl.dvnSelectedRight', framed('#FF0D0D', 2)],
  ['mervalo.lbl.dvnSelectedBoth', framed('#3B3BFF', 2)],
]

/** 0 without such a frame, or when the host is another site. */
function hostFrameHeight(): number {
  // Reading the document of a parent from another origin throws, and that must not keep the legend
  // from opening.
  try {
    return (
      parent.document.querySelector<HTMLElement>('#graphicalPartSelection.iFrameTemplateElement')?.offsetHeight ?? 0
    )
  } catch {
    return 0
  }
}

/** The legend of the web page. It stays open beside the drawing while the user works. */
export const legend = {
  openDialog(
    chapterId: string,
    _button: Element | null,
    container: HTMLElement | null,
    config: { embeddedHost?: boolean } | null,
  ): void {
    const id = `${chapterId}zidadLegend`
    // The id contains the chapter, so one legend per chapter can be in the page.
    if (document.getElementById(id)) return
    const isEmbedded = config?.embeddedHost === true
    const look = container ? '' : `zidAdWithoutButtons ${isEmbedded ? '' : 'zidAdPinned'}`
    // Embedded in a frame 500 pixels high, the legend asks for 400. A measured height of 0 is
    // falsy and falls back to 60% of this window, as when it is not embedded: 480 of 800.
    openDialog({
      content: createElement(markup`<div id="${id}">${legendList(halfOpaque, further)}</div>`),
      title: message('mervalo.lbl.legendTitle'),
      class: `zidAdLegendWindow ${look}`,
      container,
      modal: false,
      width: 450,
      height: (isEmbedded && 0.8 * hostFrameHeight()) || 0.6 * innerHeight,
      buttons: [{ class: 'btn32px btn_ok', label: message('common.btn.ok'), click: (dialog) => dialog.close() }],
    })
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.view.legend': typeof legend
  }
}
