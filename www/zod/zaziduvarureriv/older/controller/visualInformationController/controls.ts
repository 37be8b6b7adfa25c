/*
 * Enables or disables the tool's buttons from the album and the pending points of an opening; it
 * keeps no state, so it has to run again after each change.
 */
import { findAll } from '../../view/visualInformationView/page.ts'
import { dependencies, type Opening } from './state.ts'

const zoomButtons = ['btnzoomin', 'btnzoomout', 'btnzoomorg', 'btnfittosize']

/** Offers what is possible now. */
export function updateControls({ album, points }: Opening): void {
  const { view } = dependencies
  const sketch = album.shown?.sketch
  const needingPhoto = ['btnexport', ...zoomButtons, ...findAll('.tool').map(({ id }) => id)]
  for (const id of needingPhoto) view.changeBtnState(id, sketch !== undefined)
  view.changeBtnStateForDataEntry('drppercentage', sketch !== undefined)
  // Also a photo that can't be shown.
  view.changeBtnState('btnremove', Boolean(album.sourceArray[album.selIndex]?.data))
  // Corners of an unfinished shape can be taken back too, even when the sketch has no history.
  view.changeBtnState('btnundo', points.length > 0 || sketch?.history.canUndo === true)
  view.changeBtnState('btnredo', sketch?.history.canRedo === true)
}
