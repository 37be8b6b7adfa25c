/*
 * Fills an element with a title and a message, both escaped, and hands back a panel whose other
 * methods do nothing. Callers get it through `getInstance`, typed as `SelectableDetailPanel`, so
 * they can treat it like a panel with fields.
 */
import { markup, setMarkup } from '../../../global/markup.ts'
import { use } from '../../../modules.ts'
import type { MessageString } from '../../model/fields.ts'
import type { SelectableDetailPanel } from './detailPanel.ts'

/** Stands where there is nothing to fill in. It is never selected, so no dialog submits it. */
class HintDetailPanel implements SelectableDetailPanel {
  constructor(element: HTMLElement, title: MessageString, message: MessageString) {
    const { formatMessageEscaped } = use('zod.util.formattingHelper')
    setMarkup(
      element,
      markup`<div class="zidAdExtSelMainTitle">${formatMessageEscaped(title)}</div><br><br><div>${formatMessageEscaped(message)}</div>`,
    )
  }
  resize(): void {}
  setSelected(): void {}
  isSelected(): boolean {
    return false
  }
  /**
   * An empty list means no errors, so nothing is refused here.
   */
  submitRcData(): string[] {
    return []
  }
}

export const hintDetails = {
  getInstance: (element: HTMLElement, title: MessageString, message: MessageString): SelectableDetailPanel =>
    new HintDetailPanel(element, title, message),
}
type HintDetails = typeof hintDetails

/**
 * This only types the key for `use`; a declaration emits no code and registers nothing.
 */
declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.hintDetails': HintDetails
  }
}
