/** Phones, messengers and web pages give pictures of many kinds, under names that don't always say so. */

/** Endings of the kinds that are redrawn, and other ways to write "jpg". */
const otherEnding = /\.(webp|avif|hei[cf]s?|jfif|jpe|bmp|tiff?)$/i

/** Drawings are no photos: they stay as they are. */
export const isPhotoType = (type: string): boolean => type.startsWith('image/') && !type.startsWith('image/svg')

/** "IMG_1.webp" with the ending "jpg" is "IMG_1.jpg"; a point elsewhere in the name begins no ending. */
export const withEnding = (name: string, ending: string): string => `${name.replace(otherEnding, '')}.${ending}`

const marks: readonly [type: string, mark: RegExp][] = [
  ['image/jpeg', /^\xff\xd8\xff/],
  ['image/png', /^\x89PNG/],
  ['image/gif', /^GIF8/],
  ['image/webp', /^RIFF[^]{4}WEBP/],
  ['image/avif', /^[^]{4}ftypavi[fs]/],
  ['image/heic', /^[^]{4}ftyp(hei[cxms]|hev[cxms]|mif1|msf1)/],
]

/** The same file, with the type that its first bytes tell if the device gives none: that goes by the name, which may have no ending. */
async function recognised(file: File): Promise<File> {
  if (file.type) return file
  const start = String.fromCharCode(...new Uint8Array(await file.slice(0, 12).arrayBuffer()))
  const type = marks.find(([, mark]) => mark.test(start))?.[0]
  return type ? new File([file], file.name, { type, lastModified: file.lastModified }) : file
}

/** To be asked wherever files enter the app. One that can't be read fails later, by itself. */
export const recogniseAll = (files: Iterable<File>): Promise<File[]> =>
  Promise.all(Array.from(files, (file) => recognised(file).catch(() => file)))
