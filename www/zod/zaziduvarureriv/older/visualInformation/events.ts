/** The answers of the visual information's bridge. They are raised on the document, since not every page has the main panel. */
import type { BulgeParameters, SaveReply, VisualInformationReply } from './records.ts'

interface Answers {
  onVisualInformationComplete: { result: VisualInformationReply | null; dvn: string }
  onSaveComplete: SaveReply | null
  putDentDataOnClientComplete: unknown
  bulgeParameterdone: BulgeParameters
}

export function announce<Name extends keyof Answers>(name: Name, detail: Answers[Name]): void {
  document.dispatchEvent(new CustomEvent(`visualInfoAjaxBridge:${name}`, { detail }))
}

/** No later listener hears the answer. */
export function hear<Name extends keyof Answers>(name: Name, listener: (answer: Answers[Name]) => void): void {
  document.addEventListener(`visualInfoAjaxBridge:${name}`, (event) => {
    event.stopImmediatePropagation()
    listener((event as CustomEvent<Answers[Name]>).detail)
  })
}
