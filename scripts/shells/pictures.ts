/** Draws the app's icon in place of every picture that the projects came with, each in its own size. */
import { globSync } from 'node:fs'
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'

const source = new URL('../../www/public/img/app-icon.svg', import.meta.url)
const transparent = '#0000'

/** How much of the shorter side the icon takes. */
const kinds: [name: RegExp, part: number, hasGround: boolean][] = [
  [/splash/, 1 / 4, true],
  [/AppIcon/, 1, true],
  // Android moves this one above its ground, and cuts off all but the middle two thirds.
  [/ic_launcher_foreground/, 2 / 3, false],
  [/ic_launcher_round/, 5 / 6, true],
  [/ic_launcher/, 1, false],
]

const groundOf = (svg: string): string => /fill="(#\w{6})"/.exec(svg)![1]!

async function draw(path: string, svg: Buffer, ground: string): Promise<void> {
  const kind = kinds.find(([name]) => name.test(path))
  if (!kind) return
  const [, part, hasGround] = kind
  const { width, height } = await sharp(path).metadata()
  const size = Math.round(Math.min(width, height) * part)
  const icon = await sharp(svg, { density: (72 * size) / 64 })
    .resize(size, size)
    .png()
    .toBuffer()
  const background = hasGround ? ground : transparent
  const picture = sharp({ create: { width, height, channels: 4, background } }).composite([{ input: icon }])
  const circle = Buffer.from(
    `<svg viewBox="0 0 2 2" width="${width}" height="${height}"><circle cx="1" cy="1" r="1"/></svg>`,
  )
  const drawn = await picture.png().toBuffer()
  const cut = path.includes('_round') ? sharp(drawn).composite([{ input: circle, blend: 'dest-in' }]) : sharp(drawn)
  // Apple's shop refuses icons that could be transparent.
  await writeFile(path, await (path.includes('AppIcon') ? cut.removeAlpha() : cut).png().toBuffer())
}

export async function drawPictures(folder: string): Promise<string> {
  const svg = await readFile(source)
  const ground = groundOf(svg.toString())
  const names = globSync(['ios/App/App/Assets.xcassets/**/*.png', 'android/app/src/main/res/**/*.png'], { cwd: folder })
  await Promise.all(names.map((name) => draw(join(folder, name), svg, ground)))
  return ground
}
