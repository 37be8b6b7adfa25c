/*
 * Tests the flag images that a position gets from its data, and the addresses of images. Most
 * tests build the HTML for a partial position and compare the picture names found in it, in order.
 * Image assignments and configuration are shared data, so they are reset after each test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { imageFiles } from '../../icons/imageFiles.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { configurationData } from '../model/configurationData.ts'
import type { RepairPosition } from '../model/records.ts'
import { zodImageData } from '../model/zodImageData.ts'
import { damageListIcons } from './damageListIcons.ts'
import { positionFlagsHelper } from './positionFlagsHelper.ts'

/**
 * The type is a default: a position that brings its own type overrides it.
 */
const flagsOf = (position: Partial<RepairPosition>) =>
  String(positionFlagsHelper.getFlagImages({ type: inputTypes.GRAPHICAL, ...position }, 16))
const names = (html: string) => [...html.matchAll(/posInfo\/(\w+)\.svg/g)].map(([, name]) => name)

beforeEach(() => {
  // Number 4711 has an image and 4712 an empty list. Number 0 has an image as well, yet must show
  // no flag.
  zodImageData.idsByDvn = { 0: [1], 4711: [1], 4712: [] }
})

afterEach(() => {
  zodImageData.idsByDvn = {}
  configurationData.resetToDefaults()
})

// The last row sets several flags at once and so fixes their order, which differs from the order
// of the properties.
test.each<[Partial<RepairPosition>, string[]]>([
  [{}, []],
  [{ processNumber: 4711 }, ['images']],
  [{ processNumber: 0 }, []],
  [{ processNumber: 4712 }, []],
  [{ processNumber: 4711, type: inputTypes.MAINTENANCE }, []],
  [{ repairCode: 'M' }, []],
  [{ workPositionNumberOrigin: 2 }, ['external']],
  [{ optimization: 1 }, ['carbodyOnly']],
  [{ optimization: 2 }, ['carbodyNot']],
  [{ optimization: 3 }, []],
  [
    { fastTrack: true, crossSeries: 1, signUsedPart: true, preDamage: true, processNumber: 4711 },
    ['images', 'predamage', 'usedPart', 'crossSeries', 'fastTrack'],
  ],
])('%o has the flags %o', (position, expected) => {
  const flags = names(flagsOf(position))
  expect(flags).toEqual(expected)
  // Without a connection only these are at hand.
  expect(damageListIcons).toEqual(expect.arrayContaining(flags.map((name) => `posInfo/${name}`)))
})

// Collects the names without a file, so that a failure lists exactly the pictures that are absent.
test('the pictures of the damage list exist', () => {
  expect(damageListIcons.filter((name) => !(`${name}.svg` in imageFiles()))).toEqual([])
})

test('lacquer work is external when a work number for it is set', () => {
  configurationData.lacquerExtWorkNumber = '90'
  // The configured number makes code M external, while E stays without a flag. With no number set,
  // M has none either, as the table above shows.
  expect([names(flagsOf({ repairCode: 'M' })), names(flagsOf({ repairCode: 'E' }))]).toEqual([['external'], []])
})

test('previous damage tells how much', () => {
  // Percentages are shown with one decimal and a comma: 12.25 becomes 12,3%. The pattern includes
  // the space at the end.
  expect(flagsOf({ preDamagePercentage: 12.25 })).toMatch(/>12,3% $/)
  // The flat value comes before the percentage, whatever the order of the properties.
  expect(flagsOf({ preDamageFlatValue: 100, preDamagePercentage: 5 })).toMatch(/>100,00 EUR 5,0% $/)
})

test('an image carries its address, tooltip, size and click', () => {
  expect(flagsOf({ processNumber: 4711 })).toBe(
    '<img src="/zod/zaziduvarureriv/img/posInfo/images.svg" data-title="Photos are assigned" alt="Photos are assigned"' +
      ' width="16" height="16" data-action="positionFlagsHelper.openImages" data-args="[4711]" style="cursor: pointer">',
  )
  // With this global set, the address starts with its js path instead of the local one. It is
  // removed again so that later code finds no such server.
  globalThis.remoteStaticServer = { css: '', js: '../zod/' }
  expect(positionFlagsHelper.getButtonImageUrl('btnAdd')).toBe('../zod/global/img/32/square/btnAdd.png')
  delete (globalThis as Partial<typeof globalThis>).remoteStaticServer
})
