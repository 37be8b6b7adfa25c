export interface RedrawOrder {
  picture: Blob
  type: string
  /** The longer side of the result is at most this long, in pixels. */
  longestSide: number
}

/** The browser turns a picture upright as it reads it. */
async function redraw({ picture, type, longestSide }: RedrawOrder): Promise<Blob> {
  const pixels = await createImageBitmap(picture)
  const scale = Math.min(1, longestSide / Math.max(pixels.width, pixels.height))
  const scaled = (length: number): number => Math.max(1, Math.round(length * scale))
  const canvas = new OffscreenCanvas(scaled(pixels.width), scaled(pixels.height))
  const context = canvas.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  if (type === 'image/jpeg') {
    // It knows no transparency, and would show black in its place.
    context.fillStyle = 'white'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.drawImage(pixels, 0, 0, canvas.width, canvas.height)
  pixels.close()
  const redrawn = await canvas.convertToBlob({ type, quality: 0.9 })
  // The next photo needs the memory.
  canvas.width = 0
  return redrawn
}

addEventListener('message', ({ data }: MessageEvent<RedrawOrder>) => {
  redraw(data).then(
    (picture) => postMessage(picture),
    (error: unknown) => postMessage(String(error)),
  )
})
