import { labelIdStart, polygonOf, withoutSuffix } from './drawingIds.ts'
import type { Box } from './geometry.ts'
import { formatText, splitIntoLines } from './labelLines.ts'
import { measure } from './svgElements.ts'
import { renderCheckDelay, type LabelElement, type Labels, type Subject, type SvgHelper } from './viewer.ts'

const translationOf = (element: Element): string | null => formatText(element.getAttribute('data-trans'))

/** Cuts the texts of one number into labels: lines that stand directly below each other belong together. */
function labelsOf(texts: readonly LabelElement[]): LabelElement[][] {
  const sorted = texts.toSorted(({ box: a }, { box: b }) => (Math.abs(a.x - b.x) > 1 ? a.x - b.x : a.y - b.y))
  const labels: LabelElement[][] = []
  for (const text of sorted) {
    const above = labels.at(-1)?.at(-1)?.box
    const isNextLine =
      above && Math.abs(above.x - text.box.x) <= 1 && Math.abs(above.y + above.height - text.box.y) <= 1
    if (isNextLine) labels.at(-1)!.push(text)
    else labels.push([text])
  }
  return labels
}

function showTranslations(viewer: SvgHelper, texts: readonly LabelElement[]): void {
  for (const id of new Set(texts.map(({ element }) => element.id))) {
    const sameText = texts.filter(({ element }) => element.id === id)
    const translation = translationOf(sameText[0]!.element)
    for (const label of labelsOf(sameText)) {
      const { element } = label[0]!
      if (label.length > 1) viewer.splitString(label)
      else if (translation !== null && element.hasAttribute('data-trans')) element.textContent = translation
    }
  }
}

interface LabelBox {
  text: SVGTextElement
  polygons: SVGPolygonElement[]
  line: Element | undefined
}

/** The box drawn around a text: its polygon, perhaps with a copy in the colour of the material, and at most one line. */
function boxAround(text: SVGTextElement): LabelBox | null {
  const siblings = [...(text.parentElement?.children ?? [])].filter(
    (sibling) => sibling !== text && sibling.tagName !== 'metadata',
  )
  const polygons = siblings.filter((sibling) => sibling instanceof SVGPolygonElement)
  const lines = siblings.filter((sibling) => sibling.tagName === 'path')
  const isBox = polygons.length - polygons.filter(({ id }) => id.endsWith('_mat')).length === 1 && polygons.length <= 2
  const isAlone = lines.length <= 1 && polygons.length + lines.length === siblings.length
  return isBox && isAlone ? { text, polygons, line: lines[0] } : null
}

function cornersOf({ x, y, width, height }: Box): string {
  const [x1, y1, x2, y2] = [x - 0.2, y - 0.2, x + width + 0.2, y + height + 0.2]
  return [x1, y1, x2, y1, x2, y2, x1, y2, x1, y1].join(' ')
}

/** Fits the boxes to their texts; the area that the label chooses follows. */
function fitBoxes(viewer: SvgHelper, texts: readonly SVGTextElement[]): void {
  const boxes = texts.map(boxAround).filter((box) => box !== null)
  for (const { line } of boxes) line?.remove()
  // All are measured before the first changes, since a change costs a new layout of the drawing.
  const sizes = boxes.map(({ text }) => measure(text))
  boxes.forEach(({ text, polygons }, index) => {
    const size = sizes[index]
    if (!size) return
    // A line that its translation leaves empty has no box.
    const points = text.textContent === '' ? '' : cornersOf(size)
    for (const polygon of polygons) polygon.setAttribute('points', points)
    const id = text.parentElement?.id ?? ''
    for (const area of viewer.areas.get(polygonOf(id)) ?? []) {
      if (area.id !== withoutSuffix(id)) continue
      area.outline?.setAttribute('points', points)
      area.path?.remove()
      area.path = null
    }
  })
}

/** A filled box takes the touches beside the letters; it shows no material. */
function fillBox(box: SVGPolygonElement): void {
  box.setAttribute('fill', '#fafaff')
  box.removeAttribute('fill-opacity')
  box.removeAttribute('filter')
}

/** The texts in a drawing, which were laid out for the language that it was drawn in. */
export const labels: Subject<Labels> = {
  /** The preparation works on the drawing as it was drawn. */
  restoreOriTexts() {
    for (const text of this.$svgElement?.querySelectorAll('text[data-oritext]') ?? []) {
      text.setAttribute('data-trans', text.textContent)
      text.textContent = text.getAttribute('data-oritext')
    }
  },

  resizeTextBoxes() {
    this.labelsRetryTimeout = null
    const texts = [...(this.$svgElement?.querySelectorAll<SVGTextElement>(`text[id^="${labelIdStart}"]`) ?? [])]
    const measured = texts.flatMap((element) => {
      const box = measure(element)
      return box ? { element, box } : []
    })
    const isRendered = measured.some(({ box }) => box.width > 0) || texts.every((text) => text.textContent === '')
    if (!isRendered) {
      this.labelsRetryTimeout = setTimeout(() => this.resizeTextBoxes(), renderCheckDelay)
      return
    }
    showTranslations(this, measured)
    fitBoxes(this, texts)
    for (const text of texts)
      for (const sibling of text.parentElement?.children ?? [])
        if (sibling instanceof SVGPolygonElement) fillBox(sibling)
  },

  splitString(lines) {
    const [{ element: first }] = lines as [LabelElement]
    const translation = translationOf(first)
    // Without a translation lines that differ are the label as drawn.
    if (translation === null && new Set(lines.map(({ element }) => element.textContent)).size > 1) return
    const text = translation ?? formatText(first.textContent) ?? ''
    const widths = new Map<string, number>()
    const measureText = (words: string): number => {
      if (!widths.has(words)) {
        first.textContent = words
        widths.set(words, measure(first)?.width ?? 0)
      }
      return widths.get(words)!
    }
    const drawing = this.$svgElement && measure(this.$svgElement)
    const parts = splitIntoLines(
      text,
      lines.map(({ element, box }) => ({
        x: box.x,
        width: box.width,
        isTranslated: element.hasAttribute('data-oritext'),
      })),
      drawing ? drawing.x + drawing.width : 0,
      measureText,
    )
    lines.forEach(({ element }, index) => (element.textContent = parts[index]!))
  },
}
