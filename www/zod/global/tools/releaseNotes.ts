/*
 * Shows the release notes in a dialog with a checkbox and saves the choice once the dialog has
 * closed. showReleaseNotes builds the content and the checkbox separately; the `open` callback
 * puts the checkbox into the footer, and `closed` hands its state to saveChoice. That posts a
 * changed choice and then updates what zavInstance remembers.
 */
import type { Dialog } from '../dialog.ts'
import { createElement, markup } from '../markup.ts'
import { postAction } from '../postAction.ts'
import { reportFailure } from '../reportFailure.ts'
import { message } from '../zavInstance.ts'
import type { ReleaseNotes } from './records.ts'
import './tools.css'

async function saveChoice(productVariant: string, isChecked: boolean): Promise<void> {
  // Nothing is sent when the choice equals the remembered one. An undefined state differs from
  // true and false alike, so then the choice is sent.
  if (zavInstance.isReleaseNotesChecked === isChecked) return
  // The parameter says whether the box is ticked, and so the opposite of its name.
  const request = { action: 'setReleaseNotesRead', productVariant, showonstartup: isChecked }
  await postAction({ componentName: 'versionsDataCollector', ...request })
  // Remembered only after the post: if that throws, the old state stays, and the same choice is
  // sent again the next time.
  zavInstance.isReleaseNotesChecked = isChecked
  if (zavInstance.releaseNotesData) zavInstance.releaseNotesData.isReleaseNoteChecked = isChecked
}

let shown: Dialog | undefined

/** `release` is the product's name with its version. */
export function showReleaseNotes(
  notes: ReleaseNotes,
  productVariant: string,
  release: string,
  logoLink?: string,
): void {
  const styles = (globalThis.remoteStaticServer ?? zavInstance.remoteStaticServer)?.css ?? '/zod/'
  const content = markup`
    <img id="releasenotesApplogo" src="${logoLink || `${styles}app/img/${productVariant}.png`}" width="128" height="128" alt="">
    <h3 id="releasenotesTitle">${message('common.lbl.releasenotes.title')} ${release}</h3>
    <div id="releasenotesHead"></div>
    <div id="releasenotes"><ol class="releasenoteItem">${Object.values(notes.releasenotes).map((note) => markup`<li>${note}</li>`)}</ol></div>`
  const choice = createElement(markup`<label class="releaseNotesChoice webFields">
    <input type="checkbox" id="show_on_startup" value="sosVal">${message('common.lbl.releasenotes.showonstartup')}</label>`)
  // Kept in a variable because `closed` still needs the state of the box when the dialog is done.
  const box = Object.assign(choice.querySelector('input')!, { checked: notes.isReleaseNoteChecked })
  // `shown` isn't cleared when the user closes the dialog, so this call can also meet one that is
  // closed already.
  shown?.close()
  shown = zavInstance.createDlg('rnDialogDiv', content, () => ({
    title: message('common.lbl.releasenotes'),
    resizable: false,
    width: 600,
    height: 500,
    buttons: { Ok: { cssClass: 'btnFooter32 btn_yes no-hover', click: (dialog) => dialog.close() } },
    open: (_, { frame }) => frame.querySelector('footer')!.prepend(choice),
    closed: () => void saveChoice(productVariant, box.checked).catch(reportFailure),
  }))
}
