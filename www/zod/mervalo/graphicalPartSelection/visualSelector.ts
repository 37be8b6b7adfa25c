/*
 * Opens a small dialog with two buttons and goes on to the visual editor or to the manufacturer's
 * information, depending on the choice. The dialog is closed first, so the two are not open on top
 * of each other. Closing it without a choice starts neither.
 */
import { openDialog } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { page, type PageExtension } from './types.ts'
import './visualSelector.css'

/**
 * `className` is also how `onChoice` finds the button, so a change of name has to be made in both
 * places.
 */
const choice = (className: string, text: string): Markup =>
  markup`<button type="button" class="webButton visualOptionWrapper ${className}">${message(`visualInformation.dialog.${text}`)}</button>`

/** Asks which of a part's two kinds of pictures the user wants to see. */
export const openVisualSelectorDialog: PageExtension['openVisualSelectorDialog'] = (etn, dvn, footnote, hasBitmap) => {
  const content = createElement(
    markup`<div>${choice('attachmentOptionFlex', 'option1')}${choice('manufacturerOptionFlex', 'option2')}</div>`,
  )
  const title = message('visualInformation.dialog.title')
  const dialog = openDialog({ content, title, class: 'visualFlagDialog', width: 350, resizable: false })
  // The `!` relies on a button with this class being in `content`; a name that matches none would
  // throw while the dialog is already open.
  const onChoice = (className: string, open: () => void): void =>
    content.querySelector(`.${className}`)!.addEventListener('click', () => {
      dialog.close()
      open()
    })
  onChoice('attachmentOptionFlex', () => page().openVisualEditor(dvn))
  // The component gives its flags as texts.
  onChoice('manufacturerOptionFlex', () =>
    page().additionalManufacturerInfoDialog?.(etn, footnote, String(hasBitmap) === 'true'),
  )
}
