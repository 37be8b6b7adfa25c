/*
 * Turns the hail page into markup and into the part data that goes with it. Both exported
 * functions number the areas through polygonOf, which is what makes a touched area in the picture
 * lead to the right entry; the two must keep using it alike. The button for further parts is no
 * real panel, so each function adds it by hand.
 */
import { sayIn } from '../language.ts'
import type {
  EntriesOfGroup,
  GraphicEntry,
  GroupKey,
  LocationsOfGroup,
  SelectablePart,
} from '../../www/zod/zaziduvarureriv/model/records.ts'
import { captionSize } from './drawing/captions.ts'
import type { Point } from './drawing/geometry.ts'
import { pageMarkup, type DrawnPart, type Drawing } from './drawing/page.ts'
import { viewOf } from './drawing/view.ts'
import { captionOf, drawnParts, drawSheet, groupsByPart, partAt, type Sheet } from './groups.ts'
import { furtherParts, hailGroup, hailPage } from './hail.ts'
import { locate, selectablePart, type Language } from './records.ts'

/** Parts and places of the hail drawings, as the start of the part selection takes them. */
export interface HailParts {
  allParts: SelectablePart[]
  entriesByGroup: Record<GroupKey, EntriesOfGroup>
  positionsByGroup: Record<GroupKey, LocationsOfGroup>
}

/** The parts come from many groups, in which they may have the same number. */
const polygonOf = (dvn: number): string => {
  // The number is the place in hailPage.drawn, counted from 1: 3010 comes first and gives "001",
  // 4010 is fourth and gives "004". A part that is not drawn yields -1, hence 0, and falls back to
  // 99, "099". Reordering drawn renumbers the areas.
  const place = hailPage.drawn.findIndex(([part]) => part === dvn)
  return String(place + 1 || furtherParts.polygon).padStart(3, '0')
}

const paper = { width: 260, height: 170 }
/**
 * Drawn on the first call and kept for later ones. It must stay free of language, which is applied
 * afterwards in drawnParts.
 */
let sheet: Sheet | undefined

function drawButton({ left, top, width, height }: typeof furtherParts.button): Drawing {
  const [right, bottom] = [left + width, top + height]
  const outline: Point[] = [
    [left, top],
    [right, top],
    [right, bottom],
    [left, bottom],
    [left, top],
  ]
  const art = `<g fill="#fafaff" stroke="#4a5866" stroke-width="0.7"><rect x="${left}" y="${top}" width="${width}" height="${height}" rx="4"/></g>`
  return { art, borders: [outline], outline, guides: [] }
}

export function hailMarkup(language: Language): string {
  sheet ??= drawSheet('hail', hailPage.drawn, hailPage.view, paper)
  const { dvn, codes, textNumber, button } = furtherParts
  const caption = captionOf(furtherParts, language)
  // The size is needed to centre the caption: one 20 wide starts at 209 + (48 - 20) / 2 = 223.
  const { width, height } = captionSize(caption.drawn)
  const further: DrawnPart = {
    id: `001${polygonOf(dvn)}`,
    dvns: [dvn],
    codes,
    drawing: drawButton(button),
    caption: {
      at: [button.left + (button.width - width) / 2, button.top + (button.height - height) / 2],
      textNumber,
      ...caption,
    },
  }
  const view = viewOf(hailPage.view)
  return pageMarkup({
    name: 'hail',
    ...paper,
    ghosts: hailPage.ghosts.map((ghost) => ghost(view)),
    parts: [...drawnParts(hailPage.drawn, sheet, language, polygonOf), further],
  })
}

export function hailParts(language: Language): HailParts {
  const parts = [...hailPage.drawn.map(([dvn]) => dvn), ...hailPage.undrawn].map(partAt)
  const { entries, positions } = locate({ key: hailGroup }, parts, language, polygonOf)
  const { dvn, codes, textNumber, english, german } = furtherParts
  const further: GraphicEntry = {
    dvn,
    rcsLeft: codes,
    desc: sayIn(language)(english, german),
    descId: textNumber,
    polygon: furtherParts.polygon,
  }
  // Further parts appear among the entries but not in allParts. Each part listed must be a key of
  // groupsByPart, since the lookup is not checked.
  return {
    allParts: parts.map((part) => selectablePart(part, groupsByPart.get(part)!, language, partAt)),
    entriesByGroup: { [hailGroup]: { ...entries, [polygonOf(dvn)]: [further] } },
    positionsByGroup: { [hailGroup]: positions },
  }
}
