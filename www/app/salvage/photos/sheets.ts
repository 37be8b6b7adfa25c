/*
 * Builds two menus for the photos of the salvage page: one for a tapped photo and one for the
 * whole section. Both are lists of buttons passed to `show`, and the buttons call the functions of
 * `photos`, or `pick` for new pictures. Which buttons appear depends on whether the tapped photo
 * belongs to the offer and on whether the offer has any photo yet.
 */
import { cameraOutline, cloudUploadOutline, createOutline, eyeOutline } from 'ionicons/icons'
import { bulkButtons } from '../../media/grid/bulkButtons.ts'
import type { ListEntry } from '../../media/store/types.ts'
import type { MediaTabServices } from '../../media/tab/services.ts'
import { sheetMaker, type PickPhotos } from '../../media/tab/sheets.ts'
import type { SalvagePhotos } from './salvagePhotos.ts'

/** The menu of the offer's photos, and that of one photo. */
export function createSalvageSheets(services: MediaTabServices, photos: SalvagePhotos, pick: PickPhotos) {
  const { bulkMode, view } = photos
  const { button, show } = sheetMaker(services, photos)

  // `entry` looks the photo up by its id at the time a button is pressed, not when the menu opens.
  // If the list no longer has it, the tapped entry is used.
  function photoItemActionSheet(tapped: ListEntry): void {
    // The list may be read again while the menu is open.
    const entry = (): ListEntry => view.files.PHOTO.find(({ envelope }) => envelope.id === tapped.envelope.id) ?? tapped
    // Serves both forms of the menu, for a photo outside the offer and for one inside it.
    const changeTag = () => photos.fileTagChange(entry().envelope, 'salvage')
    // `isDisabled` comes after the spread and so overrides what `button` has set: a photo can be
    // looked at even where the other buttons are disabled.
    const look = {
      ...button({ label: 'case.media.operations.View', icon: eyeOutline }, () => photos.showImageSlider(entry())),
      isDisabled: false,
    }
    // Not everybody can drag.
    if (!tapped.envelope.salvage) return show([button(bulkButtons.assign_to_salvage, changeTag), look])
    // The new label has to follow the spread, or the label of the bulk button would win.
    const tag = { ...bulkButtons.assign_to_salvage, label: 'case.media.categories.Salvage.label' }
    show([
      { ...button(tag, changeTag), isCurrent: true, className: 'color-positive qv-separator' },
      button({ label: 'case.media.operations.Edit', icon: createOutline }, () => photos.editPhoto(entry())),
      look,
      button(bulkButtons.copy, () => photos.copyFile(tapped.envelope)),
      button(bulkButtons.delete, () => photos.deleteFile(tapped.envelope)),
    ])
  }

  function photoSectionActionSheet(): void {
    // Left out of the menu below while the offer has no photo, as there would be nothing to
    // choose.
    const ofSeveral = [
      button(bulkButtons.copy, () => bulkMode.enterBulkMode('copy')),
      button(bulkButtons.delete, () => bulkMode.enterBulkMode('delete')),
    ]
    show([
      button({ label: 'case.media.operations.newPicture', icon: cameraOutline }, () => pick('takePhoto')),
      button({ label: 'case.media.operations.existingPicture', icon: cloudUploadOutline }, () => pick('choosePhotos')),
      ...(photos.files.salvage.length > 0 ? ofSeveral : []),
    ])
  }

  return { photoItemActionSheet, photoSectionActionSheet }
}
