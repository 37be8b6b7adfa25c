/*
 * Copies the closed state and the functions of the sibling modules onto the one shared `dialog`
 * object, which is also what gets exported. Code such as body.ts imports that object, so it
 * reaches `selectAll` or `showErrors` through it at call time without importing the module that
 * supplies them. If two spreads had the same key, the later one would win. The bare import of
 * clicks.ts is there for its effect of registering the click actions.
 */
import '../css/quickSelection.css'
import { isTiresDvn } from '../util/tireParts.ts'
import { body } from './quickSelectionDialog/body.ts'
import './quickSelectionDialog/clicks.ts'
import { handleInput } from './quickSelectionDialog/inputs.ts'
import {
  countEntriesWithRc,
  getAllDvns,
  hasPartsRequiringAdditionalInput,
  isQuickSelectionPossible,
} from './quickSelectionDialog/offer.ts'
import { opening } from './quickSelectionDialog/opening.ts'
import { showContextMenu } from './quickSelectionDialog/rowMenu.ts'
import { saving } from './quickSelectionDialog/saving.ts'
import { selectingAll } from './quickSelectionDialog/selectAll.ts'
import { toggling } from './quickSelectionDialog/toggling.ts'
import { closedState, dialog, type QuickSelectionDialog } from './quickSelectionDialog/types.ts'

/** Lists the parts under a click or a selection in the drawing, and sets one kind of work for each by a tick. */
export const quickSelectionDialog: QuickSelectionDialog = Object.assign(dialog, {
  ...closedState(),
  isQuickSelectionPossible,
  hasPartsRequiringAdditionalInput,
  getAllDvns,
  countEntriesWithRc,
  isTiresDvn,
  handleInput,
  showContextMenu,
  ...opening,
  ...body,
  ...toggling,
  ...selectingAll,
  ...saving,
} satisfies QuickSelectionDialog)

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.quickSelectionDialog': QuickSelectionDialog
  }
}
