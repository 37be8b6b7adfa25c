import sharp from 'sharp'

/** A real JPEG for tests in Node; small and upright unless said otherwise, so that it is sent as it is. */
export async function testPhoto(name = 'photo.jpg', { width = 40, height = 30, orientation = 1 } = {}): Promise<File> {
  const picture = sharp({ create: { width, height, channels: 3, background: 'teal' } }).withMetadata({ orientation })
  return new File([new Uint8Array(await picture.jpeg().toBuffer())], name, { type: 'image/jpeg' })
}
