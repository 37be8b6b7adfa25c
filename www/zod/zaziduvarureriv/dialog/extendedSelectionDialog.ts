/*
 * Puts the dialog together from its pieces: the closed state and the methods of each piece are
 * copied onto the one shared `dialog` object, and the module name gets its type. The pieces reach
 * each other through that object, so their calls work only after this has run.
 */
import '../css/selection.css'
import { codes } from './extendedSelectionDialog/codes.ts'
import { entry } from './extendedSelectionDialog/entry.ts'
import { groups } from './extendedSelectionDialog/groups.ts'
import { infoPanels } from './extendedSelectionDialog/infoPanels.ts'
import { offer } from './extendedSelectionDialog/offer.ts'
import { opening } from './extendedSelectionDialog/opening.ts'
import { regions } from './extendedSelectionDialog/regions.ts'
import { saving } from './extendedSelectionDialog/saving.ts'
import { tabs } from './extendedSelectionDialog/tabs.ts'
import { topArea } from './extendedSelectionDialog/topArea.ts'
import { works } from './extendedSelectionDialog/works.ts'
import { closedState, dialog, type ExtendedSelectionDialog } from './extendedSelectionDialog/types.ts'

/**
 * Fills the existing object instead of making a new one, since the pieces import that very object.
 * Where two spreads share a name, the later one wins.
 */
export const extendedSelectionDialog: ExtendedSelectionDialog = Object.assign(dialog, {
  ...closedState(),
  ...opening,
  ...entry,
  ...regions,
  ...topArea,
  ...offer,
  ...tabs,
  ...codes,
  ...groups,
  ...works,
  ...infoPanels,
  ...saving,
} satisfies ExtendedSelectionDialog)

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.extendedSelectionDialog': ExtendedSelectionDialog
  }
}
