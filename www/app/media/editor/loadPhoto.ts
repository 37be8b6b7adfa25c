/** Loads a picture so that its pixels may be read. */
export async function loadPhoto(link: string): Promise<HTMLImageElement> {
  const photo = Object.assign(new Image(), { crossOrigin: 'anonymous', src: link })
  await photo.decode()
  return photo
}
