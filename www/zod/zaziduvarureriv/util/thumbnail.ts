import { markup, noMarkup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import type { ImageId } from '../model/imageData.ts'
import type { Maybe } from '../model/records.ts'
import { zodImageData } from '../model/zodImageData.ts'

/** The small picture of a case image; nothing when there is none, or its text is no base64. */
export function thumbnailOf(imageId: Maybe<ImageId>): Markup {
  const data = zodImageData.thumbnails[imageId ?? ''] ?? ''
  if (!/^[A-Za-z\d+/=\s]+$/.test(data)) return noMarkup
  return markup`<img class="zidAdThumbnail" src="data:image/jpg;base64,${data}" alt="${message('imageeditor.lbl.image')}">`
}
