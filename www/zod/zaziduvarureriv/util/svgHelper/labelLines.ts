/** One line element of a label, as it was drawn. */
export interface LabelLine {
  x: number
  width: number
  /** The drawing was made in another language, so the width of the drawn text tells the room there is. */
  isTranslated: boolean
}

/** Turns a stored label text into what is shown. Line breaks may be stored as "\n". */
export const formatText = (stored: string | null | undefined): string | null =>
  stored === null || stored === undefined
    ? null
    : stored
        .replaceAll('\\n', '\n')
        .split(/[\r\n]+/)
        .map((line) => line.trim().replace(/\s+/g, ' '))
        .join('\n')
        .trim()

/** A lone "/" or "+" never starts a line; a single East Asian character is a word of its own. */
function joinLoneSigns(words: readonly string[]): string[] {
  const joined = [...words]
  for (let i = joined.length - 1; i > 0; i -= 1) {
    const word = joined[i]!
    if (word.length === 1 && word.charCodeAt(0) < 255) joined.splice(i - 1, 2, `${joined[i - 1]} ${word}`)
  }
  return joined
}

/** Spreads a text over the lines of a label, top line first; lines without text are empty. */
export function splitIntoLines(
  text: string,
  lines: readonly LabelLine[],
  /** Where the drawing ends. */
  rightEdge: number,
  measure: (text: string) => number,
): string[] {
  const given = text.trim().split(/[\r\n]+/)
  if (given.length > 1 && given.length <= lines.length) return lines.map((_, index) => given[index]?.trim() ?? '')

  const words = joinLoneSigns(text.trim().split(/\s+/))
  const blank = measure('x')
  const widths = words.map(measure)
  const total = widths.reduce((sum, width) => sum + width, 0) + blank * (words.length - 1)
  const average = total / lines.length + 2 * blank
  const room = (line: LabelLine) => rightEdge - line.x

  const result = lines.map(() => '')
  let at = 0
  let length = 0
  let target = lines[0]!.isTranslated ? Math.max(average, lines[0]!.width) : average
  words.forEach((word, index) => {
    const width = widths[index]!
    const isFull = length + width > target || length + width > room(lines[at]!)
    if (result[at] !== '' && at < lines.length - 1 && isFull) {
      at += 1
      const line = lines[at]!
      if (line.isTranslated) target = Math.max(average, line.width)
    }
    length = result[at] === '' ? width : length + blank + width
    result[at] = result[at] === '' ? word : `${result[at]} ${word}`
  })
  return result
}
