/** How the next shape looks. The settings outlive the dialog. */
import { weighted, weightOn, type Point, type Shape, type Tool } from '../../../../global/drawing/shapes.ts'
import { colorPicker } from '../../../../global/widgets/colorPicker.ts'
import { zodInstance } from '../../model/zodClass.ts'
import { find } from '../../view/visualInformationView/page.ts'
import { dependencies, type Opening } from './state.ts'

const usual = { strokeValue: 5, fontValue: 18, fontFamilyValue: 'Verdana', boldFlag: false }
/**
 * Shared by every opening and changed in place. Colour and opacity are not among the usual values,
 * so a change of tool leaves them alone.
 */
const format = { ...usual, _color: 'blue', _alphaValue: 1 }

const lineWidths = Array.from({ length: 10 }, (_, index) => index + 1)
/**
 * The even sizes from 10 to 34, the usual 18 among them.
 */
const fontSizes = Array.from({ length: 13 }, (_, index) => 10 + 2 * index)

/**
 * Measured from the end of the line; the last point is the tip. Width 5 puts it 30 ahead, width 10
 * puts it 55 ahead.
 */
const arrowShape = (width: number): Point[] => [
  [-10, -10],
  [3, 0],
  [-10, 10],
  [30 + 5 * (width - 5), 0],
]

/**
 * The points are copied, so that later taps can't alter a finished shape. The filling is read from
 * its box at this moment.
 */
const plainShape = (action: Tool, points: readonly Point[], lastPos: Point, text: string): Shape => ({
  action,
  points: [...points],
  lastPos,
  line: format._color,
  fill: find<HTMLInputElement>('#chkfillcolor')?.checked ? format._color : null,
  width: format.strokeValue,
  opacity: format._alphaValue,
  isSoft: true,
  head: arrowShape(format.strokeValue),
  text,
  font: `${JSON.stringify(format.fontFamilyValue)}, sans-serif`,
  fontSize: format.fontValue,
  isBold: format.boldFlag,
  textBaseline: 'top',
})

/**
 * Sizes are weighted by the photo, so that a line doesn't become too thin on a large one.
 */
export const shapeOn = (
  photo: HTMLCanvasElement,
  action: Tool,
  points: readonly Point[],
  lastPos: Point,
  text = '',
): Shape => weighted(plainShape(action, points, lastPos, text), weightOn(photo))

export function formatTextBox(): void {
  const { view } = dependencies
  // Without an open text box the styles go to a throwaway object, so this can be called at any
  // time.
  Object.assign(find('#text_tool')?.style ?? {}, {
    fontSize: `calc(${format.fontValue}px * var(--textScale, 1))`,
    color: format._color,
  })
  view.toggleOnChangeInFontWeight(format.boldFlag)
  // Read back from the drop-down, which therefore has to be filled first.
  format.fontFamilyValue = view.onFontSelection()
}

/** One drop-down holds the line width or the font size. The one that it doesn't show goes back to the usual. */
export function offerFormatsFor(tool: Tool | null): void {
  const { view } = dependencies
  if (tool === 'text') {
    // After a pen of width 9, the text tool sets the width back to 5; leaving the text tool sets
    // the font size back to 18.
    Object.assign(format, { strokeValue: usual.strokeValue, boldFlag: false })
    view.offerSizes(fontSizes, format.fontValue)
    // The set keeps the usual font from being listed twice when the server's fonts include it.
    view.fontFamilySelect([...new Set([usual.fontFamilyValue, ...zodInstance.visualFonts])])
    formatTextBox()
  } else {
    format.fontValue = usual.fontValue
    view.offerSizes(lineWidths, format.strokeValue)
  }
}

export function serveFormats(opening: Opening): void {
  // Also restyles an open text box, so that the user sees the change while typing.
  const set = (change: Partial<typeof format>): void => {
    Object.assign(format, change)
    formatTextBox()
  }
  const [size, opacity] = [find<HTMLSelectElement>('#drpfontsize')!, find<HTMLSelectElement>('#drpopacity')!]
  // The tool is looked up at the moment of the change, since the same list may hold font sizes or
  // line widths by then.
  size.addEventListener('change', () =>
    set(opening.tool === 'text' ? { fontValue: Number(size.value) } : { strokeValue: Number(size.value) }),
  )
  // The drop-down is new with each dialog, while the setting was kept.
  opacity.value = String(format._alphaValue)
  opacity.addEventListener('change', () => set({ _alphaValue: Number(opacity.value) }))
  find('#btnbold')!.addEventListener('click', () => set({ boldFlag: !format.boldFlag }))
  find('#drpFontFamily')!.addEventListener('change', formatTextBox)
  colorPicker(find('#wcolorpicker')!, {
    color: format._color,
    withOpacity: false,
    onChange: (color) => set({ _color: color! }),
  })
  // No tool is chosen yet, so the list starts with line widths.
  offerFormatsFor(null)
}
