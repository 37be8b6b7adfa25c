/*
 * Fills each car group with a grid of shrunken drawings until it has the wanted number of shapes.
 * The original drawings are collected once per call and shared by all groups; copying renumbers
 * their parts, and the results then run through the same lookup and markup steps as ordinary
 * parts. Shapes and parts are matched by number alone, so the numbering must agree in all these
 * steps.
 */
import type { GroupKey } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { itemAt, type Point } from './drawing/geometry.ts'
import { joinBorders } from './drawing/outline.ts'
import { pageMarkup, pathOf, tidied, type DrawnPart } from './drawing/page.ts'
import { carGroups, pageSize, partAt, sheetOf, type GroupsData } from './groups.ts'
import type { CarPart } from './parts.ts'
import { locate, polygonOf, repairCodes, selectablePart, type Language } from './records.ts'

/**
 * A car for measuring: the groups of the sample car, each with many more parts. Their drawings are small copies of the
 * sample car's drawings side by side, without fine lines. The first group has the largest drawing.
 */
const shapesOf = (key: GroupKey): number => (key === 1 ? 2000 : 182)
/** A drawing can tell 999 parts apart; more shapes than that are second pictures of the same parts. */
const mostParts = 999

interface Copied {
  part: CarPart
  borders: Point[][]
}

const originals = (): Copied[][] =>
  carGroups.map((group) =>
    sheetOf(group).drawings.flatMap((drawing, index) =>
      drawing ? [{ part: partAt(itemAt(group.drawn, index)[0]), borders: drawing.borders }] : [],
    ),
  )

/**
 * Begins at the page of the group's own key, so groups differ in what they show first. The last
 * page is cut off once the wanted number is reached.
 */
function copies(key: GroupKey, pages: readonly Copied[][]): Copied[] {
  const wanted = shapesOf(key)
  const average = pages.flat().length / pages.length
  // With 20 shapes a page on average, 2000 shapes need 100 places; 10 * 1.06 is rounded up to 11
  // columns, which leaves spare places for pages with fewer shapes.
  const columns = Math.ceil(Math.sqrt(wanted / average) * 1.06)
  const result: Copied[] = []
  for (let place = 0; result.length < wanted; place++) {
    const [left, upper] = [(place % columns) / columns, Math.floor(place / columns) / columns]
    for (const { part, borders } of itemAt(pages, place + key - 1)) {
      if (result.length === wanted) break
      const move = ([x, y]: Point): Point => [
        left * pageSize.width + x / columns,
        upper * pageSize.height + y / columns,
      ]
      // Runs from 1 to 999 and starts again, so the number never spills into the next thousand and
      // its last three digits are never 000.
      const number = (result.length % mostParts) + 1
      const dvn = key * 1000 + number
      // Facts that point to other numbers must go: a pair would claim the next number, which
      // belongs to the next copy, and `like` would move the part to another polygon.
      result.push({
        part: {
          ...part,
          dvn,
          english: `${part.english} ${number}`,
          german: `${part.german} ${number}`,
          pair: false,
          rightOnly: false,
          includes: [],
          like: undefined,
          version: false,
          otherSeries: false,
          family: undefined,
        },
        borders: tidied(
          borders.map((border) => border.map(move)),
          0.02,
        ),
      })
    }
  }
  return result
}

/**
 * The layer keeps repeated numbers apart: in group 1 the shape at index 0 becomes 001001 and the
 * one at index 999 becomes 002001.
 */
const drawn = ({ part, borders }: Copied, index: number): DrawnPart => {
  const art = `<path d="${pathOf(borders, true, 0)}" fill="#e3e9ef" fill-rule="evenodd" stroke="#2b3138" stroke-width="0.08"/>`
  const layer = String(Math.floor(index / mostParts) + 1).padStart(3, '0')
  return {
    id: `${layer}${polygonOf(part.dvn)}`,
    dvns: [part.dvn],
    codes: repairCodes(part),
    drawing: { art, borders, outline: joinBorders(borders), guides: [] },
  }
}

export function largeGroups(language: Language): GroupsData {
  const pages = originals()
  return Object.fromEntries(
    carGroups.map(({ key }) => {
      const shapes = copies(key, pages)
      // Later shapes repeat these numbers, so they go into the graphics but not into the list of
      // parts.
      const parts = shapes.slice(0, mostParts).map(({ part }) => part)
      const data = {
        ...locate({ key }, parts, language),
        parts: parts.map((part) => selectablePart(part, [key], language, partAt)),
        graphics: pageMarkup({ name: `g${key}`, ...pageSize, parts: shapes.map(drawn) }),
      }
      return [key, data]
    }),
  )
}
