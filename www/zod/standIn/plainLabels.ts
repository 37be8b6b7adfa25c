/** Spreads the words evenly, top line first. */
function splitEvenly(text: string, count: number): string[] {
  const lines: string[][] = Array.from({ length: count }, () => [])
  let at = 0
  for (const word of text.split(' ')) {
    lines[Math.floor((count * at) / text.length)]!.push(word)
    at += word.length + 1
  }
  return lines.map((words) => words.join(' '))
}

/**
 * For a drawing that is shown without the part selection's viewer. In another language than the drawing's own, each line of a label
 * comes with the whole text.
 */
export function splitLabels(drawing: SVGSVGElement): void {
  const texts = [...drawing.querySelectorAll('text[data-oritext]')]
  for (const lines of Map.groupBy(texts, (line) => `${line.id} ${line.getAttribute('x')}`).values()) {
    const parts = splitEvenly(lines[0]!.textContent, lines.length)
    lines.forEach((line, index) => (line.textContent = parts[index]!))
  }
}
