/*
 * Runs develop on tiny grey pictures built in memory, so no canvas or photo is needed. A helper
 * makes the pixels, has them changed in place and returns them. The tone tests feed in a ramp
 * where position equals starting value, and read only red, as untinted greys keep three equal
 * channels.
 */
import { expect, test } from 'vitest'
import { develop, type Amounts, type Look } from './develop.ts'

/** A row of these values, as greys; out of focus all of it is a middle grey. */
function developed(values: number[], look: Partial<Look>): Uint8ClampedArray {
  const data = Uint8ClampedArray.from(values.flatMap((value) => [value, value, value, 255]))
  // A focus needs two dimensions, so the number of values must then be a square: 100 become 10 by
  // 10.
  const width = look.focus ? Math.sqrt(values.length) : values.length
  develop({ data, width, height: values.length / width }, { filter: 'none', amounts: {}, ...look }, () =>
    data.map(() => 128),
  )
  return data
}
const redsOf = (data: Uint8ClampedArray) => [...data.filter((_, index) => index % 4 === 0)]
const everyGrey = Array.from({ length: 256 }, (_, value) => value)

test('a photo without adjustments keeps every value', () => {
  expect(redsOf(developed(everyGrey, {}))).toEqual(everyGrey)
})

test.each<[Amounts, dark: string, light: string]>([
  [{ brightness: 50 }, 'lighter', 'lighter'],
  [{ exposure: -50 }, 'darker', 'darker'],
  [{ gamma: 100 }, 'lighter', 'lighter'],
  [{ contrast: 50 }, 'darker', 'lighter'],
  [{ clarity: 50 }, 'darker', 'lighter'],
  [{ shadows: 100 }, 'lighter', 'same'],
  [{ blacks: -100 }, 'darker', 'same'],
  [{ highlights: -100 }, 'same', 'darker'],
  [{ whites: 100 }, 'same', 'lighter'],
])('%o makes dark parts %s and light ones %s, and never turns tones around', (amounts, ...expected) => {
  const tones = redsOf(developed(everyGrey, { amounts }))
  // Changes of less than 10 count as the same: full shadows still lift 215 to 220.
  const change = (value: number) =>
    ['darker', 'same', 'lighter'][Math.sign(Math.trunc((tones[value]! - value) / 10)) + 1]
  expect([change(40), change(215)]).toEqual(expected)
  expect(tones).toEqual(tones.toSorted((a, b) => a - b))
})

test('warmth adds red and takes blue; the grey filter takes all colour', () => {
  expect([...developed([100], { amounts: { temperature: 100 } })]).toEqual([120, 100, 80, 255])
  // The tint comes before the grey: 0.299 * 120 + 0.587 * 100 + 0.114 * 80 gives 104.
  expect([...developed([100], { amounts: { temperature: 100 }, filter: 'grey' })]).toEqual([104, 104, 104, 255])
})

test.each([
  ['radial', 0, [0, 128, 128]],
  ['mirrored', 0, [0, 0, 128]],
  ['mirrored', 90, [0, 128, 0]],
] as const)('a %s focus at %i degrees leaves middle, left and top at %o', (kind, angle, expected) => {
  const black = Array.from({ length: 100 }, () => 0)
  const tones = redsOf(developed(black, { focus: { kind, angle, x: 0.5, y: 0.5, size: 40 } }))
  // The radius is 2, so pixels 5 away are fully soft, unless they lie along the band.
  expect([tones[55], tones[50], tones[5]]).toEqual(expected)
})
