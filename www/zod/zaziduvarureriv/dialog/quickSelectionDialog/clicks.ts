/*
 * Connects the action names used in the markup with methods of the shared `dialog` object. The
 * methods are looked up at the click, so this can load before they are assigned. `Number` converts
 * part and row arguments.
 */
import { defineActions } from '../../../global/actions.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { dialog, type SideGroup } from './types.ts'

defineActions({
  'quickSelection.toggle': ([dvn, row], { event }) => dialog.toggle(event as MouseEvent, Number(dvn), Number(row)),
  'quickSelection.selectAll': ([side]) => dialog.selectAll(side as SideGroup).catch(reportFailure),
  /** Only the hail buttons name a part. */
  'quickSelection.showDetail': ([row, dvn]) =>
    (dvn ? dialog.showDetail(Number(row), Number(dvn), 'hail') : dialog.showDetail(Number(row))).catch(reportFailure),
  'quickSelection.showContextMenu': ([dvn, row], { event }) =>
    dialog.showContextMenu(event as MouseEvent, Number(dvn), Number(row)),
})
