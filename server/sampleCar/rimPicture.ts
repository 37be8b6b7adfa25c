import sharp from 'sharp'

/** A wheel from the side, as a PNG in Base64. Without spokes it is a steel wheel with its holes. */
export async function rimPicture(spokes: number): Promise<string> {
  const around = (count: number, shape: string) =>
    Array.from({ length: count }, (_, index) => `<g transform="rotate(${(360 * index) / count})">${shape}</g>`).join('')
  const radius = spokes > 5 ? 78 : 70
  const face =
    spokes > 0
      ? `<circle r="${radius - 6}" fill="#39434b"/>${around(spokes, `<path d="M0 0V${radius - 3}" stroke="#d5dade" stroke-width="${70 / spokes}"/>`)}`
      : `<circle r="${radius - 6}" fill="#7e8c96"/>${around(12, '<circle cy="48" r="6" fill="#22282d"/>')}`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="300" viewBox="-100 -100 200 200">
    <circle r="98" fill="#22282d"/><circle r="${radius}" fill="#d5dade"/>${face}
    <circle r="22" fill="#d5dade"/>${around(5, '<circle cy="14" r="3" fill="#39434b"/>')}</svg>`
  return (await sharp(Buffer.from(svg)).png({ palette: true }).toBuffer()).toString('base64')
}
