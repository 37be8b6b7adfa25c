import type { MediaHelper } from './mediaHelper.ts'

/**
 * The photo as it is to be seen. Cameras keep the picture as the device was held and only note how to turn it, which is lost on paper;
 * a photo that is too large is made smaller, too. Pictures that need neither stay as they are.
 */
export async function uprightPhoto(
  file: File,
  target: { width: number; height: number },
  shouldResize: MediaHelper['shouldResize'],
): Promise<Blob> {
  const picture = await createImageBitmap(file)
  try {
    const isLarge = shouldResize(picture.width, picture.height)
    if (!isLarge && file.type !== 'image/jpeg') return file
    const scale = isLarge ? Math.min(1, target.width / picture.width, target.height / picture.height) : 1
    const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale))
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
    return await canvas.convertToBlob({ type: file.type })
  } finally {
    picture.close()
  }
}
