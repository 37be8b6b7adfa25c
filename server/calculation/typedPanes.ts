/** Panes that somebody has typed in his own words, as he must for a van without drawings, and what he has typed for them. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { isOwnWork } from './catalogue.ts'

const rearWindowDvn = 10_040

/** By the part of the catalogue that they stand for; the rates for glass tell no other window from the rear one. */
const panes: [dvn: number, words: RegExp][] = [
  [
    rearWindowDvn,
    /(?:heck|seiten|tür|dreiecks?)-?scheibe|(?:rear|side|door|quarter) (?:window|windscreen|windshield|glass)|lunette arrière|vitre|hátsó szélvédő/iu,
  ],
  [
    windscreenDvn,
    /(?:windschutz|front|verbundglas)-?scheibe|\bwss\b|windscreen|windshield|pare-?brise|szélvédő|(?:лобов|вітров)\p{L}* (?:стекл|скл)|voorruit|παρμπρ[ίι]ζ/iu,
  ],
]

/** As in "Seal of the windscreen", or "Freight for the windscreen". */
const fittings =
  /entsorg|fracht|versand|aufpreis|zuschlag|disposal|freight|shipping|surcharge|klebe(?:r|satz|set)|klebstoff|dichtung|dichtgummi|leiste|rahmen|wisch|wasch|sensor|folie|adhesive|seal|mo?ulding|trim|frame|wiper|washer|joint|colle|essuie|tömít|ragaszt|törlő|клей|уплотн|ущільн/iu

const further =
  /scheibenkleb|klebe?satz|klebeset|vignette|plakette|splitter|adhesive (?:kit|set)|sticker|splinter|[ck]alibr.*[ck]amera|[ck]amera.*[ck]alibr/iu

const paneNamedIn = (name: string): number | undefined => panes.find(([, words]) => words.test(name))?.[0]

/** What else is named may come with the pane, as in "Windscreen with sensor". But "Remove and refit windscreen" names it last. */
function firstWords(name: string): string {
  const own = name.split(/[,;(+]| (?:mit|inkl\w*|incl\w*|with|avec)\b/iu)[0]!
  const words = own.split(/(?= (?:und|and|et) )/iu)
  return words.slice(0, words.findIndex((some) => paneNamedIn(some) !== undefined) + 1).join('')
}

/** The part of the catalogue that a typed pane stands for. */
export function typedPaneOf(position: RepairPosition): number | undefined {
  const name = firstWords(position.processName ?? '')
  const pane = fittings.test(name) ? undefined : paneNamedIn(name)
  return pane && !further.test(name) && isOwnWork(position) ? pane : undefined
}

/** It may have the code of a new part, with which typed lines begin. */
export const isTypedPaneRepair = (position: RepairPosition): boolean =>
  typedPaneOf(position) !== undefined &&
  (/^[I/]$/.test(position.repairCode ?? '') ||
    /reparatur|reparier|verharz|repair|réparation/iu.test(position.processName ?? ''))

/** Such as its seal, or the work that a new one brings with it. */
export const isTypedForPane = (position: RepairPosition): boolean =>
  (paneNamedIn(position.processName ?? '') !== undefined || further.test(position.processName ?? '')) &&
  isOwnWork(position)
