/** What is measured, with its goal; the keys name the figures that the runs note. */
const rows = {
  start: ['start page to a usable sign-in form', 'under 1000 ms', 'ms'],
  script: ['script that the start page loads, compressed', 'at most 350 KB', 'KB'],
  case: ["case page after a tap, beyond the server's answer", 'under 150 ms', 'ms'],
  list: ["case list after a tap, beyond the server's answer", 'under 150 ms', 'ms'],
  field: ['leaving a field to the request on its way', 'under 50 ms', 'ms'],
  open: ['part selection with 3,000 parts and 300 positions from the stored contract', 'under 1000 ms', 'ms'],
  dialog: ['tap on a part to its dialog, over a drawing with 2,000 shapes', 'under 100 ms', 'ms'],
  marks: ['marks of all 300 positions', 'under 50 ms', 'ms'],
  pan: ['pan of a drawing with 2,000 shapes', '60 frames per second', 'frames per second'],
  zoom: ['zoom of a drawing with 2,000 shapes', '60 frames per second', 'frames per second'],
} as const

export type Figure = keyof typeof rows

const noted = new Map<Figure, number[]>()

export function note(figure: Figure, value: number): void {
  noted.set(figure, [...(noted.get(figure) ?? []), value])
}

const median = (values: readonly number[]): number => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!

/** The medians, as a table for the README. */
export function table(): string {
  const lines = Object.entries(rows).map(([figure, [what, goal, unit]]) => {
    const value = Math.round(median(noted.get(figure as Figure)!))
    return `| ${what} | ${goal} | ${value} ${unit} |`
  })
  return ['| what | goal | measured |', '|---|---|---|', ...lines].join('\n')
}
