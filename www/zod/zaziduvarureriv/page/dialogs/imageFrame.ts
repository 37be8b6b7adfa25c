/** Opens the image management as a page of its own, in a frame. */
import './dialogs.css'
import { markup } from '../../../global/markup.ts'
import { encodeForm } from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import type { imageData, ImageGroup } from '../../model/imageData.ts'
import type { Maybe } from '../../model/records.ts'
import type { FramedPage } from '../imageManagementPage.ts'

type ImageState = Pick<
  typeof imageData,
  'currentGroup' | 'groups' | 'groupDescriptions' | 'groupImageCount' | 'modifiedGroups'
>

const dialogId = 'imageManagementDialog'
const margin = 10

function addressFor(group: Maybe<ImageGroup>): string {
  const query = encodeForm({
    componentName: 'images.imageManagementPage',
    action: 'getHtml',
    includeRenderingData: true,
    objName: 'amdDef',
    cid: zavInstance.cid,
    ...(group && { group }),
  })
  return `${zavInstance.serverBasePath}dispatcher--/call?${query}`
}

/** A frame of another origin has no document for us. */
const pageIn = (frame: HTMLIFrameElement) =>
  frame.contentDocument?.defaultView?.zavInstance as Partial<FramedPage> | undefined

function stateOf({ imageData: data }: Partial<FramedPage> = {}): ImageState | null {
  if (!data) return null
  const { currentGroup, groups, groupDescriptions, groupImageCount, modifiedGroups } = data
  return structuredClone({ currentGroup, groups, groupDescriptions, groupImageCount, modifiedGroups })
}

export const imageManagement = {
  /** `onClosed` gets null when the page in the frame has not started. */
  showImageManagement(
    group?: Maybe<ImageGroup>,
    onClosed?: Maybe<(state: ImageState | null) => void>,
    title?: Maybe<string>,
  ): void {
    if (document.getElementById(dialogId)) return
    const name = title ?? message('imageeditor.title')
    const frame = markup`<iframe id="imageManagementPage" class="quentaPage" title="${name}" src="${addressFor(group)}"></iframe>`
    const { clientWidth, clientHeight } = document.documentElement
    const dialog = zavInstance.createDlg(dialogId, frame, (content) => ({
      title: name,
      width: clientWidth - margin,
      height: clientHeight - margin,
      minWidth: 400,
      minHeight: 300,
      // The page in the frame goes with the dialog, so it first settles what is unsaved.
      mayClose() {
        const framed = pageIn(content.querySelector('iframe')!)
        function close(): void {
          const state = stateOf(framed)
          dialog!.close()
          onClosed?.(state)
        }
        if (framed?.leave) framed.leave(close)
        else close()
        return false
      },
    }))
  },
}
