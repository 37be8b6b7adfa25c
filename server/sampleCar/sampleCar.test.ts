/*
 * Checks the generated sample car mostly by reading its SVG markup as text. Patterns pull polygon
 * ids, outlines, name boxes and paper sizes out of the drawings, and the tests compare them with
 * the entries, positions and parts that the same car offers. The first block runs once for each
 * group and once for hail; the later ones cover the zones, the languages, the further work, the
 * large car, and prices and times. The English and German cars are built once on loading and
 * shared, so a test may only read them.
 */
import { describe, expect, it, vi } from 'vitest'
import { commonFieldData } from '../../www/zod/zaziduvarureriv/model/commonFieldData.ts'
import { contextOf, openFields } from '../../www/zod/zaziduvarureriv/testing/fields.ts'
import { widthOf } from './drawing/captions.ts'
import { inside, turn, type Point } from './drawing/geometry.ts'
import { carGroups, carParts, carWork, sampleCar, type GroupData } from './sampleCar.ts'

const car = sampleCar('en')
const german = sampleCar('de')
/**
 * The second argument picks another car, such as the German or the large one; without it the
 * English car is read.
 */
const groupOf = (key: number, { groups } = car): GroupData => groups[key]!

/**
 * Each row holds a title, what the drawing offers, and its parts. Hail has no group record, so its
 * first drawing and the lists under 10000 are put into the same form, and the same tests run on
 * it.
 */
const drawings: [string, Pick<GroupData, 'entries' | 'positions' | 'graphics'>, GroupData['parts']][] = [
  ...carGroups.map(({ key, english }): (typeof drawings)[number] => [english, groupOf(key), groupOf(key).parts]),
  [
    'Hail',
    {
      graphics: car.hail[0]!,
      entries: car.selectablePartsDataHail.entriesByGroup[10_000]!,
      positions: car.selectablePartsDataHail.positionsByGroup[10_000]!,
    },
    car.selectablePartsDataHail.allParts,
  ],
]

/**
 * The last three of the six digits are the polygon: `ZAVID_004010` gives `010`. The set is needed
 * because several ids can end in the same three digits.
 */
const polygonsOf = (graphics: string): string[] => [
  ...new Set([...graphics.matchAll(/ id="ZAVID_\d{3}(\d{3})"/g)].map(([, polygon = '']) => polygon)),
]

/**
 * `0,0 4,0` becomes [[0, 0], [4, 0]].
 */
const cornersOf = (points: string): Point[] =>
  points.split(' ').map((point) => point.split(',').map(Number) as [number, number])

/** Follows a line that is written as its start and the steps from there. */
function cornersOfPath(path: string): Point[] {
  // The running position starts at 0,0, so the first pair counts as a place and each later one as
  // a step: `10 5 3-4` gives [10, 5] and [13, 1]. A minus sign may stand in for the space between
  // two numbers.
  let [x, y] = [0, 0]
  return [...path.matchAll(/(-?[\d.]+) ?(-?[\d.]+)/g)].map(([, right, down]) => [
    (x += Number(right)),
    (y += Number(down)),
  ])
}

/** Reads the corners of every part's outline. */
function outlines(graphics: string): [string, Point[]][] {
  // The lazy parts stop at the first polygon without a fill after the metadata, which is the
  // outline. The boxes behind names have a fill and are passed over.
  return [
    ...graphics.matchAll(/ id="ZAVID_(\d{6})">.*?<\/metadata><(?:g|path) .*?<polygon points="([^"]+)" fill="none"/g),
  ].map(([, id = '', points = '']) => [id, cornersOf(points)])
}

describe.each(drawings)('%s', (_name, { entries, positions, graphics }, parts) => {
  const polygons = polygonsOf(graphics).filter((polygon) => polygon !== '000')

  it('offers parts at every polygon, and draws every part it offers', () => {
    // Keys that begin with `g` can match no polygon, whose number is all digits.
    const keys = Object.keys(entries).filter((key) => !key.startsWith('g'))
    // Comparing the sorted lists finds both an entry without a polygon and a polygon without an
    // entry.
    expect(keys.toSorted()).toEqual(polygons.toSorted())
    for (const key of keys) expect(entries[key]?.length, key).toBeGreaterThan(0)
    for (const [dvn, places] of Object.entries(positions))
      for (const place of places) expect(polygons, dvn).toContain(place)
  })

  it('knows the part behind each entry, left and right', () => {
    const known = new Set(parts.flatMap((part) => [part.dvnLeft, part.dvnRight]))
    for (const entry of Object.values(entries).flat()) {
      // An entry with `dvnGr` leads to another key of the same entries, which must offer a choice
      // of at least two. Otherwise its number has to belong to a part, except for 5.
      if (entry.dvnGr) expect(entries[entry.dvnGr]?.length).toBeGreaterThan(1)
      else if (entry.dvn !== 5) expect(known).toContain(entry.dvn)
      // A second number has to belong to a part too, and goes with an `@` in the description.
      if (entry.dvn2) expect([known.has(entry.dvn2), entry.desc?.includes('@')]).toEqual([true, true])
    }
  })

  it('has a part number for each side', () => {
    const isNumbered = parts.map(({ partNoLeft, partNoRight }) => [Boolean(partNoLeft), Boolean(partNoRight)])
    // The left number is required for every part, the right one exactly when the part has a right
    // side.
    expect(isNumbered).toEqual(parts.map(({ dvnRight }) => [true, Boolean(dvnRight)]))
  })

  it('keeps every part on the paper, inside an outline of its own', () => {
    const drawn = outlines(graphics)
    // The pattern insists on an origin of 0 0, so width and height are also the largest
    // coordinates on the paper.
    const [width = 0, height = 0] = /viewBox="0 0 (\d+) (\d+)"/.exec(graphics)!.slice(1).map(Number)
    expect(drawn.length).toBeGreaterThan(6)
    expect(new Set(drawn.map(([id]) => id)).size).toBe(drawn.length)
    for (const [id, outline] of drawn) {
      const xs = outline.map(([x]) => x)
      const ys = outline.map(([, y]) => y)
      expect(Math.min(...xs, ...ys), id).toBeGreaterThan(0)
      expect([Math.max(...xs) < width, Math.max(...ys) < height], id).toEqual([true, true])
      expect(Math.abs(turn(outline)), id).toBeGreaterThan(2)
    }
  })

  it('has names that can be read in the width of a phone', () => {
    const width = Number(/viewBox="0 0 (\d+)/.exec(graphics)![1])
    const letters = [...graphics.matchAll(/ font-size="([\d.]+)"/g)].map(([, size]) => Number(size))
    // Scales the smallest letters to a drawing shown 378 wide. On paper 756 wide everything is
    // halved, so letters of 22 just reach the limit of 11.
    expect((Math.min(...letters) * 378) / width).toBeGreaterThanOrEqual(11)
  })

  it('writes no name over a part or over another name', () => {
    const boxes = [...graphics.matchAll(/<polygon points="([^"]+)" fill="#fafaff"[^>]*><text id="(\w+)"/g)].map(
      ([, points = '', name]) => ({ name, corners: cornersOf(points) }),
    )
    // Each box is held against the part outlines and the other boxes. Since every box takes its
    // turn in the loop, two names are compared both ways round.
    const others = [...boxes, ...outlines(graphics).map(([name, corners]) => ({ name, corners }))]
    expect(boxes.length).toBeGreaterThan(6)
    for (const box of boxes) {
      const covered = others.filter(
        ({ name, corners }) => name !== box.name && corners.some((corner) => inside(corner, box.corners)),
      )
      // Comparing the names instead of their number makes a failure tell what lies in the box.
      expect(
        covered.map(({ name }) => name),
        box.name,
      ).toEqual([])
    }
  })
})

describe('the sample car', () => {
  it('gives every drawing well-formed markup', () => {
    for (const markup of [car.zone, ...car.hail, ...Object.values(car.groups).map((group) => group.graphics)]) {
      // The stack of elements still open: `<g><path/></g>` pushes `g`, skips the empty `path` and
      // pops `g`. Anything left at the end was never closed.
      const open: string[] = []
      for (const [, end, tag = '', empty] of markup.matchAll(/<(\/?)([\w:]+)(?:\s[\w:-]+="[^"<]*")*(\/?)>/g)) {
        if (end) expect(open.pop()).toBe(tag)
        else if (!empty) open.push(tag)
      }
      expect(open).toEqual([])
      // These words get into the markup when a coordinate is calculated from a missing value or
      // divided by zero.
      expect(markup).not.toMatch(/NaN|undefined|Infinity/)
      expect(markup.match(/</g)?.length).toBe(markup.match(/>/g)?.length)
    }
  })

  it('has at least ten zones, and a group for each', () => {
    const zones = polygonsOf(car.zone).map(Number)
    // `parseInt` takes the leading digits only, so a zone may carry a suffix.
    const offered = carGroups.flatMap((group) => group.zones.map((zone) => Number.parseInt(zone, 10)))
    expect(zones.length).toBeGreaterThanOrEqual(10)
    // Several groups may offer the same zone, hence the set. Without a comparison of numbers, 10
    // would sort before 2.
    expect([...new Set(offered)].toSorted((a, b) => a - b)).toEqual(zones.toSorted((a, b) => a - b))
  })

  it.each([
    ['bonnet', 3, [50, 55]],
    ['headlamp', 2, [50, 83]],
    ['front door', 6, [116, 80]],
    ['side window', 16, [124, 45]],
    ['front wheel', 13, [78, 100]],
    ['roof', 10, [130, 20]],
    ['tailgate', 11, [22, 185]],
    ['tail lamp', 15, [55, 182]],
    ['right rear door', 7, [108, 176]],
  ] as const)('meets the zone of the %s where the overview shows it', (_name, zone, spot) => {
    const areas = [...car.zone.matchAll(/<g id="ZAVID_\d{3}(\d{3})">(.*?)<\/g>/g)].filter(([, , paths = '']) =>
      [...paths.matchAll(/d="([^"]+)"/g)].some(([, path = '']) => {
        // Each `M` starts a new border of the area.
        const borders = path.split('M').filter(Boolean)
        const around = borders.filter((border) => inside(spot, cornersOfPath(border)))
        // An odd number of borders around the spot means that it is on the area. A spot in an
        // opening lies within the outer and the inner border, which makes two, and so is off it.
        return around.length % 2 === 1
      }),
    )
    // Where areas overlap, the last one in the markup is on top and counts. If none is met, the
    // result is NaN and the test fails.
    expect(Number(areas.at(-1)?.[1])).toBe(zone)
  })

  it('names every part in both languages, and numbers it once', () => {
    expect(carParts.size).toBe(carGroups.flatMap((group) => group.parts).length)
    for (const group of carGroups) {
      const [english, other] = [groupOf(group.key).parts, groupOf(group.key, german).parts]
      // The same order in both languages is what lets the next line pair the names by index.
      expect(english.map((part) => part.dvnLeft)).toEqual(other.map((part) => part.dvnLeft))
      for (const [index, part] of english.entries()) expect([part.desc, other[index]!.desc]).not.toContain('')
    }
  })

  it('keeps the drawn German names beside translations, and only there', () => {
    const bonnet = /<text id="ZAVID_STNR_103010"[^>]*>([^<]+)</
    const [english, other] = [groupOf(3).graphics, groupOf(3, german).graphics]
    // The whole match includes the attributes of the text element, the first group only the name
    // that is shown.
    expect(english.match(bonnet)?.[0]).toContain('data-oritext="Motorhaube"')
    expect(english.match(bonnet)?.[1]).toBe('Bonnet')
    expect(other.match(bonnet)?.[1]).toBe('Motorhaube')
    expect(other).not.toContain('data-oritext')
  })

  it.each(['fr', 'hu', 'el'] as const)('has room on the paper for the names in "%s"', (language) => {
    const translated = sampleCar(language)
    const pages = [...Object.values(translated.groups).map((group) => group.graphics), translated.hail[0]!]
    for (const graphics of pages) {
      const width = Number(/viewBox="0 0 (\d+)/.exec(graphics)![1])
      const names = [...graphics.matchAll(/<text id="\w+" x="([\d.]+)"[^>]*>([^<]+)</g)]
      // A name begins at its x, so x plus its width is where it ends. Those that run over the
      // right edge are listed by name.
      expect(names.filter(([, x, name]) => Number(x) + widthOf(name!) > width).map(([, , name]) => name)).toEqual([])
      expect(graphics).not.toContain('Further')
    }
  })

  it('leaves the window of a door open', () => {
    const [, door] = outlines(groupOf(5).graphics).find(([id]) => id.endsWith('010'))!
    // Keeps each corner that has occurred before. The joined outline runs round the door to its
    // start, round the window to its start, and back to the first corner, which makes three
    // repeats.
    const repeated = door.filter(([x, y], index) => door.findIndex((point) => point[0] === x && point[1] === y) < index)
    expect(repeated.length).toBe(3)
    // A spot within the window, which must not count as part of the door.
    const middle: Point = [137, 82]
    expect(inside(middle, door)).toBe(false)
  })
})

it('offers further work in both languages, with the supplies that it needs', () => {
  const {
    additionalRepairProcesses: work,
    additionalRepairProcessGroups: groups,
    operatingSupplies,
  } = car.addDialogData
  const numbers = groups.map(({ number }) => number)
  // The filter collects the offenders, work in an unknown group or without a description, so that
  // a failure shows them.
  expect(work.filter(({ group, desc }) => !numbers.includes(group!) || !desc)).toEqual([])
  // None is free of charge.
  expect(work.filter(({ workTime, time, price }) => !workTime && time !== '*' && price !== '*')).toEqual([])
  expect(work.map(({ desc }) => desc)).not.toEqual(
    german.addDialogData.additionalRepairProcesses.map(({ desc }) => desc),
  )
  // Supplies are filed under number and repair code together. Each of their keys needs its work,
  // but work may do without supplies.
  const known = work.map(({ dvn, rc }) => `${dvn}/${rc}`)
  expect(known).toEqual(expect.arrayContaining(Object.keys(operatingSupplies)))
})

it('has a large car for measuring', () => {
  const large = sampleCar('en', 'large')
  const { entries, graphics } = groupOf(1, large)
  // Three digits cannot tell 2000 outlines apart, so polygon numbers recur here, and `polygonsOf`
  // reduces them to one each before the comparison with the entries.
  expect(outlines(graphics)).toHaveLength(2000)
  expect(Object.values(large.groups).flatMap(({ parts }) => parts).length).toBeGreaterThanOrEqual(3000)
  expect(Object.keys(entries).toSorted()).toEqual(polygonsOf(graphics).filter(Number).toSorted())
})

describe('prices and times', () => {
  const of = (dvn: number) => carWork.get(dvn)!

  // The ranges are the lowest and highest accepted value, both included; the hours are those for
  // code `E`.
  it.each<[string, number, price: [number, number], hours: [number, number]]>([
    ['front door', 5010, [400, 900], [2, 4]],
    ['front bumper cover', 1010, [250, 600], [1, 2.5]],
    ['windscreen', 44_910, [250, 600], [1.5, 3]],
    ['bonnet', 3010, [300, 700], [0.5, 1.5]],
    ['clip', 1200, [0.3, 3], [0, 0.1]],
  ])('a %s costs what one costs', (_name, dvn, price, hours) => {
    expect(of(dvn).price).toBeGreaterThanOrEqual(price[0])
    expect(of(dvn).price).toBeLessThanOrEqual(price[1])
    expect(of(dvn).hours.E).toBeGreaterThanOrEqual(hours[0])
    expect(of(dvn).hours.E).toBeLessThanOrEqual(hours[1])
  })

  it('has work for every code that a part offers, and paint work for painted parts', () => {
    for (const part of Object.values(car.groups).flatMap((group) => group.parts))
      for (const [dvn, codes] of [
        [part.dvnLeft, part.rcsLeft],
        [part.dvnRight, part.rcsRight],
      ] as const)
        for (const code of dvn ? (codes ?? []) : []) {
          const work = of(dvn!)
          // Code `L` is looked up under the part's own `lacquerE` and must take some time. `I`,
          // `R` and `U` need no hours of their own; for any other code a number must exist, and 0
          // will do.
          if (code === 'L') expect(work.lacquer?.[part.lacquerE!]?.hours, `${dvn}`).toBeGreaterThan(0)
          else if (!'IRU'.includes(code)) expect(work.hours[code], `${dvn} ${code}`).toBeTypeOf('number')
        }
  })
})

it('lets the form ask how many wheels of a side are replaced, but not how many headlamps', () => {
  // Has to come before `checkRender` is called below.
  openFields()
  const asks = [12010, 2010].map((processNumber) => {
    const part = carGroups.flatMap(({ key }) => groupOf(key).parts).find(({ dvnLeft }) => dvnLeft === processNumber)
    return commonFieldData.amount.checkRender!(contextOf('amount', { type: 1, processNumber, repairCode: 'E' }, part))
  })
  // Stands before the assertion, because a failing one throws and would leave the stubbed globals
  // in place.
  vi.unstubAllGlobals()
  expect(asks).toEqual([true, false])
})
