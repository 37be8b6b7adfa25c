/*
 * Collects the figures of the runs in memory and turns their medians into a Markdown table, which
 * replaces the one in SPEED.md. The runs call note with a key of rows, and writeTable comes last,
 * through table. Since the values live in this module, the runs and writeTable have to share one
 * process, and each row needs at least one value by then.
 */
import { readFile, writeFile } from 'node:fs/promises'

/** What is measured, with its goal; the keys name the figures that the runs note. */
const rows = {
  start: ['start page to a usable sign-in form', 'under 1000 ms', 'ms'],
  script: ['script that the start page loads, as sent', 'at most 350 KB', 'KB'],
  case: ["case page after a tap, beyond the server's answer", 'under 150 ms', 'ms'],
  list: ["case list after a tap, beyond the server's answer", 'under 150 ms', 'ms'],
  field: ['leaving a field to the request on its way', 'under 50 ms', 'ms'],
  vehicle: ["vehicle tab after a tap, beyond the server's answers", 'under 200 ms', 'ms'],
  media: ["media tab with 200 photos after a tap, beyond the server's answers", 'under 300 ms', 'ms'],
  thumbnails: ['thumbnails fetched there before any scrolling', 'those near the screen', 'of 200'],
  uploads: ['twenty photos of 12 megapixels, picked at once, until all are stored', 'under 4000 ms', 'ms'],
  uploadPause: ['longest time between two frames meanwhile', 'at most 50 ms', 'ms'],
  downloadPause: [
    'a case with 50 photos comes onto the device: longest standstill of its bar',
    'steady progress',
    'ms',
  ],
  sendBackPause: ['the same on its way back', 'steady progress', 'ms'],
  offlineEdit: ['an offline edit until it is on the device, with 20 cases there', 'under 50 ms', 'ms'],
  open: ['part selection with 3,000 parts and 300 positions from the stored contract', 'under 1000 ms', 'ms'],
  search: ['part search among those 3,000 parts, from the tap to the hits', 'under 100 ms', 'ms'],
  dialog: ['tap on a part to its dialog, over a drawing with 2,000 shapes', 'under 100 ms', 'ms'],
  marks: ['marks of all 300 positions', 'under 50 ms', 'ms'],
  result: ['result of 300 positions drawn', 'under 200 ms', 'ms'],
  pan: ['pan of a drawing with 2,000 shapes', '60 frames per second', 'frames per second'],
  zoom: ['zoom of a drawing with 2,000 shapes', '60 frames per second', 'frames per second'],
  wheel: ['wheel zoom of that drawing, processor slowed 4 times', 'less than the bare page', 'ms a frame'],
  bareWheel: ['the same in a bare page with `svg-pan-zoom`', '', 'ms a frame'],
  webPage: ['web page without the part selection: the list of contracts', 'under 500 ms', 'ms'],
  webScript: ['script that this page loads, as sent', 'at most 120 KB', 'KB'],
  ratesPage: ['cost rates of a contract, all open chapters', 'under 500 ms', 'ms'],
  ratesScript: ['script that they load, as sent', 'at most 120 KB', 'KB'],
  ratesTab: ['another lacquer method there, after a tap on its tab', 'under 100 ms', 'ms'],
  newerResult: ['result page with 300 positions', 'under 500 ms', 'ms'],
  newerResultScript: ['script that it loads, as sent', 'at most 120 KB', 'KB'],
  olderResult: ['older result page with 300 positions', 'under 500 ms', 'ms'],
  olderResultScript: ['script that it loads, as sent', 'at most 120 KB', 'KB'],
  slowLogo: ['slow line, first visit: something to see', 'under 1000 ms', 'ms'],
  slowForm: ['slow line, first visit: a sign-in form to type in', 'under 1000 ms', 'ms'],
  slowStart: ['slow line, first visit: the app that signs in', 'under 2500 ms', 'ms'],
  slowOpen: ['slow line, first damage of a vehicle: "Mark damage on the car" to the zones', 'under 1800 ms', 'ms'],
  slowGroup: ['the same: a tap on a group at once, to its drawing', 'under 1500 ms', 'ms'],
} as const

/**
 * Ties the calls of note to the rows: a new measurement needs its row first, or its name doesn't
 * compile.
 */
type Figure = keyof typeof rows

const noted = new Map<Figure, number[]>()

/**
 * Adds to the earlier values of the figure instead of replacing them, so a run can repeat a step
 * and leave the choice to the median.
 */
export function note(figure: Figure, value: number): void {
  noted.set(figure, [...(noted.get(figure) ?? []), value])
}

/**
 * Compares as numbers, since the default order is that of text and puts 100 before 20. An even
 * count gives the upper of the two middle values: 40, 50, 60 and 90 give index 2, so 60. An empty
 * list gives undefined.
 */
const median = (values: readonly number[]): number => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!

/** The medians. */
export function table(): string {
  // The lines come in the order in which the rows are declared.
  const lines = Object.entries(rows).map(([figure, [what, goal, unit]]) => {
    // A figure without any value throws here, before anything is written, so SPEED.md keeps its
    // old table after an incomplete run.
    const value = Math.round(median(noted.get(figure as Figure)!))
    return `| ${what} | ${goal} | ${value} ${unit} |`
  })
  // Each line begins and ends with a pipe; by that writeTable finds the table again next time.
  return ['| what | goal | measured |', '|---|---|---|', ...lines].join('\n')
}

/** What stands around the table is written by hand. */
export async function writeTable(): Promise<void> {
  // Taken from the place of this module, so the folder in which the command is started doesn't
  // matter.
  const file = new URL('../../SPEED.md', import.meta.url)
  const text = await readFile(file, 'utf8')
  // The match is greedy and crosses line breaks: it runs from the first line that begins with a
  // pipe to the last one that ends with a pipe. The document can therefore hold just this one
  // table, as text between two would be replaced too. The replacement is a function so that a
  // dollar sign in a row is not read as a pattern.
  await writeFile(
    file,
    text.replace(/^\|.*\|$/ms, () => table()),
  )
}
