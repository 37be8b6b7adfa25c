/*
 * Has sharp draw real pictures and compares what `readPictureHeader` finds in their first bytes.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { readPictureHeader } from './pictureHeader.ts'

const picture = () => sharp({ create: { width: 300, height: 20, channels: 3, background: 'teal' } })
/**
 * The copy gives a buffer that holds the picture alone, from position 0.
 */
const bytesOf = async (made: ReturnType<typeof picture>) => new Uint8Array(await made.toBuffer()).buffer

test.each([
  ['image/jpeg', 1, picture().jpeg({ progressive: true })],
  ['image/jpeg', 8, picture().withMetadata({ orientation: 8 }).jpeg()],
  ['image/png', 1, picture().png()],
  ['image/gif', 1, picture().gif()],
])('%s with orientation %i', async (type, orientation, made) => {
  const bytes = await bytesOf(made)
  expect(readPictureHeader(bytes)).toEqual({ type, width: 300, height: 20, orientation })
  // Nine bytes end within each header: the height of a GIF, for one, takes bytes 8 and 9.
  expect(readPictureHeader(bytes.slice(0, 9))).toBeUndefined()
})
