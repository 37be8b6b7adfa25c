/*
 * Holds the list of paint methods for the page, opens the dialog for choosing one and records
 * which is in force. The first call asks for the list and the dialog opens when the answer comes
 * as an event; later calls reuse the list. A saved choice comes back as another event and updates
 * both zodData and the image.
 */
import { paintSelectionView } from '../../view/paintSelectionView.ts'
import { paintSelectionWidget } from '../components/paintSelectionWidget.ts'
import { listen, raise, type PaintMethod } from '../model/panelEvents.ts'
import { zodInstance } from '../model/zodClass.ts'

/** Fetched once for the page. */
let methods: PaintMethod[] | null = null
let isListening = false

function open(): void {
  // A dialog that is still open stays the only one.
  if (!document.getElementById('paintSelectDiv'))
    paintSelectionWidget.open(methods!, zodInstance.zodData.paintMethodSelected ?? '')
}

/** Without a code the default of the start data holds. */
export function showPaintMethod(code: string | undefined): void {
  const { zodData } = zodInstance
  zodData.defaultPaintMethod = zodData.paintSelection
  // Undefined and an empty code both give the default: with CESVIMAP as paintSelection, an empty
  // code leads to CESVIMAP.
  zodData.paintMethodSelected = code || zodData.defaultPaintMethod
  paintSelectionView.paintSelectImage(zodData.paintMethodSelected ?? '')
}

function startListening(): void {
  isListening = true
  listen('ajaxBridge:fetchLaquerListComplete', ({ result }) => {
    methods = result.paintInfo.paintMethods
    open()
  })
  listen('setSelectedPaintMethod', ({ paintSelected }) => showPaintMethod(paintSelected))
}

/** Lets the user choose the paint method of the calculation. */
export const paintSelectionController = {
  initLoad(): void {
    // Comes before the request, or its answer could go unheard, and happens once, or each answer
    // would be handled repeatedly.
    if (!isListening) startListening()
    if (methods) open()
    else raise('ajaxBridge:fetchLaquerList')
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.controller.paintSelectionController': typeof paintSelectionController
  }
}
