/** A picture on its way to the host. */
import type { ImageProperties, ImageRecord } from './records.ts'

export function b64toBlob(b64Data: string, contentType = '', sliceSize = 512): Blob {
  // `atob` throws on malformed input. The bytes are copied in pieces: 1300 of them make slices of
  // 512, 512 and 276.
  const bytes = atob(b64Data)
  const slices = Array.from({ length: Math.ceil(bytes.length / sliceSize) }, (_, index) =>
    Uint8Array.from(bytes.slice(index * sliceSize, (index + 1) * sliceSize), (character) => character.charCodeAt(0)),
  )
  return new Blob(slices, { type: contentType })
}

export const jpegBlob = (address: string): Blob => b64toBlob(address.slice(address.indexOf(',') + 1), 'image/jpeg')

/**
 * Replaces just the last extension: 'a.b.png' becomes 'a.b.jpg', or 'a.b.copy.jpg' for a copy.
 */
export const jpegName = (name: string, asCopy = false): string =>
  `${name.replace(/\.[^.]*$/, '')}${asCopy ? '.copy' : ''}.jpg`

export const propertiesOf = ({ fullSize: _full, thumbnail: _small, ...properties }: ImageRecord): ImageProperties =>
  properties

export function propertiesToSave(record: ImageRecord, asCopy: boolean): ImageProperties {
  const { id, name, ...others } = propertiesOf(record)
  // A negative id is the editor's own and is left out, as is an empty name.
  return { ...others, ...(record.id > 0 && { id }), ...(name && { name: jpegName(name, asCopy) }) }
}
