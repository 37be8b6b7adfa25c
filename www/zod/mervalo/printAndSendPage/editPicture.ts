/** "Edit" on an attached picture. The editor is large, and is fetched by that click. */
import { defineActions } from '../../global/actions.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { encodeForm, withQuery } from '../../global/requests.ts'
import type { ImageProperties, SavedImage } from '../../global/widgets/imagesEditor.ts'
import { message } from '../../global/zavInstance.ts'
import { showAttachments } from './attachments.ts'
import type { AttachmentRow } from './records.ts'

/**
 * Not the name that the page uses for its table: saved pictures go to the component that also
 * lists them.
 */
const componentName = 'vehicleRepair.attachmentMgmtComponentMvl'

/** In the image management that key deletes the whole picture. */
const translate = async (key: string): Promise<string> =>
  message(key === 'imageeditor.toolbar.tooltip.btnRemove' ? 'imageeditor.toolbar.tooltip.btnRemoveShapes' : key)

async function editPicture({ id, description, link }: Omit<AttachmentRow, 'docType'>): Promise<void> {
  // The editor counts its pictures from 1; these are their attachments. A copy joins them.
  const attachmentIds = [id]

  async function onSave(image: ImageProperties, blob: Blob, asCopy: boolean): Promise<SavedImage> {
    const files = new FormData()
    files.append('uploadFile', blob, image.name)
    const { cid, serverBasePath } = zavInstance
    // Pictures count from 1 and the array from 0, so picture 1 is the attachment at place 0.
    const query = encodeForm({ cid, componentName, action: 'savePicture', id: attachmentIds[image.id! - 1], asCopy })
    const url = withQuery(`${serverBasePath}dispatcher--/fileUpload`, query)
    // If this fails, nothing below runs: the table keeps its rows, and no id is added for a copy
    // that was not stored.
    const saved = await postAction<{ id: string; rows: AttachmentRow[] }>({}, { url, files })
    showAttachments(saved.rows)
    zavInstance.showSavePostInfo()
    // `push` gives the new length, which is just the number of the new picture. The first copy
    // makes the list two long, becomes picture 2 and is found again at place 1. Ids must therefore
    // not be removed or reordered.
    return { id: asCopy ? attachmentIds.push(saved.id) : image.id! }
  }

  zavInstance.ajaxStart(true)
  // `finally` ends the waiting state even if the editor can't be fetched, and the error still goes
  // on to the caller.
  const { imagesEditor } = await import('../../global/widgets/imagesEditor.ts').finally(() => zavInstance.ajaxStop())
  imagesEditor(document.createElement('div'), {
    images: { 1: { id: 1, name: description, fullSize: link } },
    onSave,
    translate,
    dialog: {
      title: message('imageeditor.title.edit'),
      width: 1140,
      height: 900,
      autoDestroy: true,
    },
  })
}

// The action does not await the promise, so a failure has to be caught here, or the user would not
// hear of it.
defineActions({
  'attachments.editPicture': ([id, description, link]) =>
    editPicture({ id: String(id), description: String(description), link: String(link) }).catch(reportFailure),
})
