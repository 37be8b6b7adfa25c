/*
 * Turns a button into a control for one colour: the button shows the current colour, and a click
 * opens or closes a popup of swatches with, depending on the options, an opacity slider and a
 * choice of none. The colour is kept in two parts, the channels as "255, 0, 0" and the opacity
 * apart, so that either can change without the other. A change in the popup sets one part, is
 * painted by show(), and reaches the caller as the text that show() returns.
 */
import './colorPicker.css'
import { createElement, markup } from '../markup.ts'
import { message } from '../zavInstance.ts'
import { openPopup } from './popup.ts'

export const palette: readonly (readonly string[])[] = [
  ['#000000', '#555555', '#AAAAAA', '#FFFFFF'],
  ['#FF0000', '#FF9900', '#FFCC00', '#FFFF00'],
  ['#0000FF', '#007aff', '#4466EE', '#66bbff'],
  ['#008000', '#00CC00', '#00FF00', '#32CD32'],
  ['#00FFFF', '#008080', '#FF00FF', '#800080'],
]

interface ColorPickerOptions {
  /** Any colour of a style sheet. */
  color: string | null
  /** Offers "None", which is told as null. */
  allowEmpty?: boolean
  /** Switched off where the opacity has a control of its own. */
  withOpacity?: boolean
  /** Gets "rgb(…)", or "rgba(…)" for a colour that is not opaque. */
  onChange(color: string | null): void
}

/** The browser knows every way to write a colour. */
function channelsOf(color: string): { rgb: string; opacity: number } {
  // The canvas rewrites a valid colour as "#rrggbb" or "rgba(…)" and ignores an invalid one, which
  // leaves its initial black. The span then turns the hex form into "rgb(…)", so "#FF9900" ends as
  // "255, 153, 0" with opacity 1, as there is no fourth number.
  const context = document.createElement('canvas').getContext('2d')!
  context.fillStyle = color
  const { style } = document.createElement('span')
  style.color = context.fillStyle
  const [red, green, blue, opacity = 1] = style.color.match(/[\d.]+/g)!.map(Number)
  return { rgb: `${red}, ${green}, ${blue}`, opacity }
}

/**
 * The pressed swatch is found by its channels alone, so red at half opacity still marks red. The
 * slider stands only at steps of 5: an opacity of 0.33 shows as 35, yet the colour keeps 0.33
 * until the slider is moved.
 */
const drawPopup = (
  chosen: string | null,
  opacity: number,
  { allowEmpty, withOpacity = true }: ColorPickerOptions,
) => markup`
  <div class="colorPopup" role="dialog" aria-label="${message('common.lbl.chooseColor')}">
    <div class="colorSwatches">${palette.flat().map(
      (color) =>
        markup`<button type="button" value="${color}" style="background: ${color}" aria-label="${color}"
          aria-pressed="${String(channelsOf(color).rgb === chosen)}"></button>`,
    )}</div>
    ${withOpacity && markup`<label>${message('common.lbl.opacity')}<input type="range" min="10" max="100" step="5" value="${opacity * 100}"></label>`}
    ${allowEmpty && markup`<button type="button" value="" class="colorNone">${message('common.lbl.noColor')}</button>`}
  </div>`

/** Makes a button show a colour, and open swatches and a slider for the opacity. */
export function colorPicker(button: HTMLElement, options: ColorPickerOptions): void {
  const { color, onChange } = options
  const first = color === null ? null : channelsOf(color)
  // A fully transparent colour counts as none, and the opacity then starts at 1, else the swatch
  // picked next would be invisible.
  let rgb = first?.opacity ? first.rgb : null
  let opacity = first?.opacity || 1
  let close: (() => void) | null = null

  function show(): string | null {
    const text = rgb && (opacity < 1 ? `rgba(${rgb}, ${opacity})` : `rgb(${rgb})`)
    // Null removes the property.
    button.style.setProperty('--color', text)
    button.textContent = text ? '' : message('common.lbl.noColor')
    return text
  }

  function open(): void {
    const popup = createElement(drawPopup(rgb, opacity, options))
    popup.addEventListener('input', ({ target }) => {
      opacity = (target as HTMLInputElement).valueAsNumber / 100
      // Without a colour the opacity is only remembered, for the swatch picked next.
      if (rgb) onChange(show())
    })
    popup.addEventListener('click', ({ target }) => {
      if (!(target instanceof HTMLButtonElement)) return
      rgb = target.value ? channelsOf(target.value).rgb : null
      onChange(show())
      close?.()
    })
    button.ariaExpanded = 'true'
    close = openPopup(popup, {
      anchor: button,
      onClose() {
        close = null
        button.ariaExpanded = 'false'
      },
    })
    // A colour outside the palette has no pressed swatch, so the first button gets the focus.
    const swatch = popup.querySelector<HTMLElement>('[aria-pressed="true"]') ?? popup.querySelector('button')!
    swatch.focus()
  }

  button.classList.add('imgColorPicker')
  Object.assign(button, { ariaHasPopup: 'dialog', ariaExpanded: 'false' })
  button.addEventListener('click', () => (close ?? open)())
  show()
}
