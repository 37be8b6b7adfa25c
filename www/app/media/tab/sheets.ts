/*
 * Makes and opens two menus: one for the whole list, which adds photos or starts the choosing of
 * several, and one for a single photo. Both take their buttons from `sheetMaker`, which settles
 * the translation, the right to edit and the reporting of failures in one place. The buttons are
 * built at each opening, so they show the tab, the tags and the rights of that moment. What a tap
 * does lies in the `MediaTab` and in `pick`.
 */
import { cameraOutline, cloudUploadOutline, createOutline, eyeOutline, pricetagsOutline } from 'ionicons/icons'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { bulkButtons, type BulkOperation } from '../grid/bulkButtons.ts'
import type { FileTag, ListEntry } from '../store/types.ts'
import type { MediaTab } from './mediaTab.ts'
import { tabLabels } from './photoTabs.ts'
import type { MediaTabServices } from './services.ts'

export type PickPhotos = (way: 'takePhoto' | 'choosePhotos') => void

/**
 * The order here is the order in the menu. `anonymize` is a bulk operation as well, but this menu
 * does not offer it.
 */
const offeredInBulk: BulkOperation[] = [
  'assign_to_assessment',
  'assign_to_salvage',
  'assign_to_repair_confirmation',
  'assign_to_followup_inspection',
  'copy',
  'delete',
]

/** For menus of photos: a button is disabled for who may not edit the case, and cancelling ends the choosing of several. */
export function sheetMaker(services: MediaTabServices, tab: Pick<MediaTab, 'bulkMode' | 'canEdit'>) {
  const { i18nService, luvanActionSheet, reportFailure } = services
  const { bulkMode } = tab

  const button = ({ label, icon }: { label: string; icon: string }, action: () => unknown): SheetButton => ({
    text: i18nService.translate(label),
    icon,
    isDisabled: !tab.canEdit(),
    // An action may return a plain value or a promise; `Promise.resolve` makes them alike, so that
    // a rejection ends in `reportFailure`.
    callback: () => Promise.resolve(action()).catch(reportFailure),
  })
  const show = (buttons: SheetButton[]): void =>
    luvanActionSheet.setup(buttons, i18nService.translate('common.Cancel'), bulkMode.exitBulkMode)
  return { button, show }
}

/** The menu of the whole list, and that of one photo. */
export function createSheets(services: MediaTabServices, tab: MediaTab, pick: PickPhotos) {
  const { view, bulkMode } = tab
  const { button, show } = sheetMaker(services, tab)

  function createPhotoSectionActionButtons(): SheetButton[] {
    const adding = [
      button({ label: 'case.media.operations.newPicture', icon: cameraOutline }, () => pick('takePhoto')),
      {
        ...button({ label: 'case.media.operations.existingPicture', icon: cloudUploadOutline }, () =>
          pick('choosePhotos'),
        ),
        className: 'qv-separator',
      },
    ]
    // The condition report's tab gets no buttons for adding, but keeps those for several photos.
    return [
      ...(view.photosCategory === 'state_assessment' ? [] : adding),
      ...offeredInBulk.map((operation) => button(bulkButtons[operation], () => bulkMode.enterBulkMode(operation))),
    ]
  }

  function createPhotoItemActionButtons(tapped: ListEntry): SheetButton[] {
    // The list may be read again while the menu is open.
    const entry = (): ListEntry => view.files.PHOTO.find(({ envelope }) => envelope.id === tapped.envelope.id) ?? tapped
    // Labels and marks come from the photo as it was tapped, while tagging, editing and viewing
    // look it up again through `entry`.
    const file = tapped.envelope
    const isOfCheck = file.state_assessment === true
    const tags: FileTag[] = ['assessment', 'salvage']
    // A photo of a check can get two tags instead of four, and no copy button below. The separator
    // follows the last tag offered: `salvage` for such a photo, otherwise `followup_inspection`.
    if (!isOfCheck) tags.push('repair_confirmation', 'followup_inspection')
    const tagButton = (tag: FileTag): SheetButton => ({
      ...button({ label: tabLabels[tag], icon: pricetagsOutline }, () => tab.fileTagChange(entry().envelope, tag)),
      isCurrent: Boolean(file[tag]),
      className: [file[tag] && 'color-positive', tag === tags.at(-1) && 'qv-separator'].filter(Boolean).join(' '),
    })
    // In the button for viewing, `isDisabled: false` stands after the spread and so overrides it:
    // who may not edit can still look.
    return [
      ...tags.map(tagButton),
      button({ label: 'case.media.operations.Edit', icon: createOutline }, () => tab.editPhoto(entry())),
      {
        ...button({ label: 'case.media.operations.View', icon: eyeOutline }, () => tab.showImageSlider(entry())),
        isDisabled: false,
      },
      ...(isOfCheck ? [] : [button(bulkButtons.copy, () => tab.copyFile(file))]),
      button(bulkButtons.delete, () => tab.deleteFile(file)),
    ]
  }

  return {
    photoSectionActionSheet: (): void => show(createPhotoSectionActionButtons()),
    photoItemActionSheet(entry: ListEntry): void {
      view.selectedPhotos = [entry]
      show(createPhotoItemActionButtons(entry))
    },
  }
}
