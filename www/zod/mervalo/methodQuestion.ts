/*
 * Asks in a page dialog which of two lacquer methods is to count, and lists what the change
 * affects. Either button settles the promise with true, the one that keeps the former method after
 * calling `undo`; closing without a button gives false and leaves the change as it is.
 */
import { format } from '../global/format.ts'
import { createElement, markup } from '../global/markup.ts'
import { openPageDialog } from '../global/pageDialogs.ts'
import { message } from '../global/zavInstance.ts'
import type { MethodChange } from './costrates/base/page/methodChange.ts'

const text = (name: string, methods: string[] = []): string =>
  format(message(`vehicleRepair.lbl.lacquerMethodChange.${name}`), methods)

/** Asks by which method the repair is calculated from now on. False when the user closes the question, to go on editing. */
export function askForMethod(change: MethodChange): Promise<boolean> {
  const { before, now, missingRates, partsAtOtherLevel, hasSharedRates, undo } = change
  return new Promise((resolve) => {
    const answer = (isMeant: boolean) => ({
      cssClass: isMeant ? 'btn_ok' : 'btn_cancel',
      text: isMeant ? text('take', [now]) : text('keep', [before]),
      click(dialog: { close(): void }) {
        if (!isMeant) undo()
        // Settled before closing: a promise keeps its first result, so the false from `closed`
        // can't replace it.
        resolve(true)
        dialog.close()
      },
    })
    // Each key doubles as the end of a message name. An empty list gives false, not a heading
    // without items, and the Set drops repeated names.
    const losses = Object.entries({ missingRates, partsAtOtherLevel }).map(
      ([name, items]) =>
        items.length > 0 &&
        markup`<p>${text(name, [now])}</p><ul>${[...new Set(items)].map((item) => markup`<li>${item}</li>`)}</ul>`,
    )
    const shared = hasSharedRates && markup`<p>${text('shared')}</p>`
    openPageDialog(createElement(markup`<div><p>${text('question', [now, before])}</p>${losses}${shared}</div>`), {
      title: text('title'),
      width: 600,
      buttons: { keep: answer(false), take: answer(true) },
      closed: () => resolve(false),
    })
  })
}
