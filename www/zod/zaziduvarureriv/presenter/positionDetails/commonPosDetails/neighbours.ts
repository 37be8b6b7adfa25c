/** What the panel calls of dialogs that are loaded when the user opens them. */
import type { Markup } from '../../../../global/markup.ts'
import { isAvailable, loadByName } from '../../../../modules.ts'
import type { Dvn, Maybe, RepairPosition, SelectablePart } from '../../../model/records.ts'
import type { PanelHost } from '../detailPanel.ts'
import type { PositionDetailPanel, PositionDetailPanelClass } from './types.ts'

type Positions = PositionDetailPanel['positionsByRc']

interface Dialogs {
  'zod.dialog.processInfo': {
    showCurrentProcessInfo(dvn: Maybe<Dvn>, callback: () => void, positionsByRc: Positions): void
  }
  'zod.dialog.dentRemovalHelp': {
    showDentRemovalHelp(parent: HTMLElement, position: RepairPosition, callback: (time: string) => void): void
  }
  'zod.dialog.parkingDentsDialog': {
    showDialog(
      parent: HTMLElement,
      part: Maybe<SelectablePart>,
      position: RepairPosition,
      lacquerPosition: Maybe<RepairPosition>,
      callback: (hours: Maybe<string>, lacquerPosition: RepairPosition) => void,
    ): void
  }
  'zod.dialog.positionCavityUndercoatDialog': {
    showDialog(
      dvn: Maybe<Dvn>,
      part: Maybe<SelectablePart>,
      description: Markup | null,
      positionsByRc: Positions,
      dialogInstance: Maybe<PanelHost>,
      /** Handed over, since that dialog can't import what imports it. */
      panelClass: PositionDetailPanelClass,
      callback: () => void,
    ): void
  }
}

/** The panel offers no button for a dialog that isn't there. */
export const hasDialog = (id: keyof Dialogs): boolean => isAvailable(id)

export function withDialog<Id extends keyof Dialogs>(id: Id, show: (dialog: Dialogs[Id]) => void): void {
  loadByName(id)
    .then((dialog) => show(dialog as Dialogs[Id]))
    .catch(reportError)
}
