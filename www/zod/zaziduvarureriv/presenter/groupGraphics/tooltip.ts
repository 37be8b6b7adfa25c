/*
 * Builds the tooltip for the parts under the pointer, for both the group drawing and the hail
 * drawing. An entry is first reduced to the numbers of those sides that are on offer, and these
 * joined numbers decide whether it is dropped, shown as a manual hail part or given a full line. A
 * full line combines the goodwill note, the numbers, the position codes from the positions
 * controller, the description and the material. The modules it needs for that are looked up while
 * the line is built.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { use } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, GraphicEntry, Maybe, RepairCode, SelectablePart } from '../../model/records.ts'
import { svgFormatter } from '../../util/svgFormatter.ts'
import { partOf } from './contextMenu.ts'

/** Stands for the hail-damaged parts that the user enters by hand; no part has it. */
export const manualHailDvn = 5

/**
 * The number is searched with its commas, so 21 does not match inside ',121,'. The first and last
 * numbers of the list therefore need an outer comma too.
 */
const isInGoodwillSystem = (dvn: Maybe<Dvn>): boolean =>
  Boolean(dvn && configurationData.goodwillDVNs?.includes(`,${dvn},`))

/** Code of the material's name: the part's own, else by its glass or lacquer data. */
function materialCode({ materialAttr, glasAttr, lacquerPartType }: SelectablePart): string | null {
  if (materialAttr) return String(materialAttr)
  if (glasAttr === 'J') return '80011'
  if (glasAttr === 'R') return '80012'
  if (svgFormatter.metalEtBauart.includes(lacquerPartType ?? '')) return '80010'
  return svgFormatter.plasticEtBauart.includes(lacquerPartType ?? '') ? '8004' : null
}

/**
 * Null for an unknown part or one without a material code; the line then has no bracket.
 */
function materialName(part: SelectablePart | undefined): string | null {
  const code = part && materialCode(part)
  return code ? use('zod.util.formattingHelper').formatMessage(`mervalo.lbl.werkStoff${code}`) : null
}

function lineOf(entry: GraphicEntry, dvns: string): Markup {
  const { dvn, dvn2, desc } = entry
  const goodwill = [dvn, dvn2].some(isInGoodwillSystem)
    ? markup`${use('zod.util.formattingHelper').formatMessage('zozavarudu.lbl.opelGoodwillTooltip')} `
    : null
  const codes = use('zod.controller.positionsController').createSelInfo('tooltip', dvn, null, dvn2, null)
  // One material stands for the whole entry: that of the first number, or of the second only when
  // there is no first.
  const material = materialName(dvn ? partOf(dvn) : partOf(dvn2))
  return markup`${goodwill}<b>${dvns}</b> ${codes}${(desc ?? '').replace('@', ' / ')}${material && ` (${material})`}<br>`
}

/** The parts under the pointer with their numbers, positions and materials; null when there is nothing to tell. */
export function tooltipOf(entries: readonly GraphicEntry[]): Markup | null {
  const isBasic = configurationData.isBrisklane()
  const onlyReplaceable = isBasic || configurationData.isRevudade()
  // A side counts only with both a number and a list of repair codes. In the two restricted
  // editions the list must also hold 'E'.
  const isOffered = (dvn: Maybe<Dvn>, codes: Maybe<RepairCode[]>): boolean =>
    Boolean(dvn && codes && (!onlyReplaceable || codes.includes('E')))
  const seen = new Set<string>()
  const lines = entries.flatMap((entry) => {
    const sides = [
      isOffered(entry.dvn, entry.rcsLeft) && entry.dvn,
      isOffered(entry.dvn2, entry.rcsRight) && entry.dvn2,
    ]
    // Sides not on offer are false and fall out: 11 and 12 give '11/12', the left side alone gives
    // '11', none gives ''.
    const dvns = sides.filter(Boolean).join('/')
    // Stands before the check for duplicates, since different manual entries share this number and
    // differ only in their description.
    if (dvns === String(manualHailDvn)) return markup`${entry.desc}`
    if (dvns === '' || seen.has(dvns)) return []
    seen.add(dvns)
    return isBasic ? [] : lineOf(entry, dvns)
  })
  return lines.length > 0 ? markup`${lines.map((line) => markup`<p>${line}</p>`)}` : null
}
