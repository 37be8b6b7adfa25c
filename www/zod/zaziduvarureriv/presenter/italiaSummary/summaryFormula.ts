/**
 * The sums of an Italian result, for the summary while the user types and for the server. Each stage works on the rounded figures of
 * the one before, so that they can be checked as they are shown.
 */

/** The identifiers of the summary's rows. */
export const rowIds = {
  multiLayer: 'LACQUER_VEVAV_EXTRA_CHARGE_ONLY_FOR_MULTI_LAYER_PERCENTAGE',
  allLayers: 'LACQUER_VEVAV_EXTRA_CHARGE_FOR_ALL_LAYERS_PERCENTAGE_VALUE',
  body: 'SOLVENRA BODY WORK TOTAL',
  paint: 'SOLVENRA VE',
  mechanic: 'SOLVENRA ME',
  work: 'SOLVENRA WORK TOTAL',
  parts: 'SOLVENRA PARTS',
  material: 'SOLVENRA VE MATERIAL',
  consumables: 'CONSUMABLES',
  bench: 'SOLVENRA WORKBENCH',
  waste: 'SOLVENRA WASTE DISPOSAL',
  subtotal: 'SOLVENRA SUBTOTAL',
  total: 'SOLVENRA TOTAL',
} as const

export interface Discount {
  disc: number | null
  /** "€" stands for an amount, in whatever currency. */
  type: '%' | '€'
}

/** What the user can't type into the summary: steps, and one discount on paint wage and material. It follows the row's own discount. */
interface Further {
  further?: Discount
}

/** Without the rows that only add up. */
export interface SummaryInput extends Further {
  /** The base time first. A row with an identifier is a percentage, any other a fixed time. */
  lacquer: { identifier?: string; hours: number; percentage: number | null }[]
  /** `flat` is an agreed amount in place of hours and wage. */
  work: ({ identifier: string; hours: number; wage: number | null; flat?: number; discount: Discount } & Further)[]
  totals: ({ identifier: string; net: number; discount: Discount } & Further)[]
  /** On the sum of the corrected amounts. */
  discount: Discount
  /** Percent. */
  vat: number
}

export interface TotalLine {
  net: number
  netCorrected: number
  vat: number
  gross: number
}

/** The lists follow those of the input. */
export interface SummaryFigures {
  lacquer: number[]
  lacquerTotal: number
  /** No amounts without hours or wage. */
  work: { hours: number; undiscounted: number | null; total: number | null }[]
  workTotal: number
  totals: TotalLine[]
  subtotal: TotalLine
  total: TotalLine
}

/** Halves go up, also where a binary fraction is a little less than what people write. */
export const toHundredths = (value: number): number => Math.round(Number((value * 100).toPrecision(12))) / 100 || 0

const sum = (values: readonly number[]): number => toHundredths(values.reduce((total, value) => total + value, 0))
const share = (base: number, percentage: number | null): number => toHundredths((base * (percentage ?? 0)) / 100)

/** Never takes off more than there is. */
export function after(base: number, { disc, type }: Discount): number {
  const deduction = type === '%' ? share(base, disc) : (disc ?? 0)
  return toHundredths(base - Math.min(deduction, Math.max(0, base)))
}

const afterBoth = (base: number, { discount, further }: { discount: Discount } & Further): number =>
  further ? after(after(base, discount), further) : after(base, discount)

/** The same discount in the other form. No percentage of nothing makes an amount. */
export function converted({ disc, type }: Discount, base: number): Discount {
  if (type === '%') return { disc: share(base, disc), type: '€' }
  return { disc: base ? toHundredths(((disc ?? 0) / base) * 100) : 0, type: '%' }
}

const mostHoursForAllLayers = 3

function lacquerTimes(rows: SummaryInput['lacquer']): number[] {
  const times: number[] = []
  for (const [index, { identifier, hours, percentage }] of rows.entries()) {
    if (index === 0 || !identifier) times.push(hours)
    else if (identifier === rowIds.allLayers) times.push(Math.min(share(sum(times), percentage), mostHoursForAllLayers))
    else times.push(share(times[0]!, percentage))
  }
  return times
}

export function summarise(input: SummaryInput): SummaryFigures {
  const lacquer = lacquerTimes(input.lacquer)
  const lacquerTotal = sum(lacquer)

  const work = input.work.map((row) => {
    const { identifier, hours: own, wage, flat } = row
    const hours = identifier === rowIds.paint && lacquer.length > 0 ? lacquerTotal : own
    const undiscounted = flat ?? (hours && wage ? toHundredths(hours * wage) : null)
    return { hours, undiscounted, total: undiscounted === null ? null : afterBoth(undiscounted, row) }
  })
  const workTotal = sum(work.map(({ total }) => total ?? 0))

  function line(net: number, netCorrected: number): TotalLine {
    const vat = share(netCorrected, input.vat)
    return { net, netCorrected, vat, gross: sum([netCorrected, vat]) }
  }
  const totals = input.totals.map((row) => {
    const net = row.identifier === rowIds.work && work.length > 0 ? workTotal : row.net
    return line(net, afterBoth(net, row))
  })
  const subtotal = line(sum(totals.map(({ net }) => net)), sum(totals.map(({ netCorrected }) => netCorrected)))
  const total = line(subtotal.netCorrected, afterBoth(subtotal.netCorrected, input))
  return { lacquer, lacquerTotal, work, workTotal, totals, subtotal, total }
}
