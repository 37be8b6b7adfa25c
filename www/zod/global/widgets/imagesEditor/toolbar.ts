/*
 * Draws the editor's toolbar and turns clicks and input into calls on the drawing handler, the
 * zoom handler and the host's commands. A button's `data-type` names either a command, which runs
 * at once, or a tool, which is marked and switched on. The chosen tool decides which option fields
 * are shown, and those are read when it starts; later input goes straight to the drawing handler
 * while a tool is on. In the other direction, canvas events keep the zoom list and the undo and
 * redo buttons in step.
 */
import type { Canvas } from 'fabric'
import { drawIcon, type OutlineName } from '../../../icons/icons.ts'
import { markup, setMarkup, trustedMarkup, type Markup } from '../../markup.ts'
import { reportFailure } from '../../reportFailure.ts'
import { colorPicker } from '../colorPicker.ts'
import type { DrawingOptions } from './canvas.ts'
import type { DrawableHandler, ToolType } from './drawableHandler.ts'
import { textKey, tooltipKey } from './texts.ts'
import type { ZoomHandler } from './zoomHandler.ts'

type Command = 'zoomIn' | 'zoomOut' | 'undo' | 'redo' | 'export' | 'print' | 'delete' | 'selection' | 'remove'

const entries: Record<Command | ToolType, [icon: OutlineName, tooltip: string]> = {
  zoomIn: ['zoom-in', 'view.toolbar.tooltip.zoomIn'],
  zoomOut: ['zoom-out', 'view.toolbar.tooltip.zoomOut'],
  undo: ['arrow-back-up', 'toolbar.tooltip.btnUndo'],
  redo: ['arrow-forward-up', 'menu.lbl.redo'],
  export: ['download', 'menu.lbl.export'],
  print: ['printer', 'toolbar.tooltip.btnPrint'],
  delete: ['trash', 'menu.lbl.remove'],
  crop: ['crop', 'toolbar.tooltip.btnCrop'],
  selection: ['pointer', 'toolbox.tooltip.btnSelect'],
  rect: ['square', 'toolbox.tooltip.btnPaintSquare'],
  circle: ['circle', 'toolbox.tooltip.btnPaintEllipse'],
  polygon: ['polygon', 'toolbox.tooltip.btnPaintPolygon'],
  triangle: ['triangle', 'toolbox.tooltip.btnPaintTriangle'],
  custom: ['pencil', 'toolbox.tooltip.btnPaintPen'],
  arrow: ['arrow-up-right', 'toolbox.tooltip.btnPaintArrow'],
  text: ['letter-t', 'toolbox.tooltip.btnPaintText'],
  remove: ['eraser', 'toolbar.tooltip.btnRemove'],
}
type Entry = keyof typeof entries

interface ToolbarHost {
  canvas: Canvas
  drawing: DrawableHandler
  zooming: ZoomHandler
  /** Without `delete` there is no such button. */
  commands: Record<Exclude<Command, 'delete' | 'selection'>, () => unknown> & { delete?: () => unknown }
  jpegQuality: number
  onQuality(quality: number): void
}

const icon = (name: OutlineName): Markup => trustedMarkup(drawIcon(name))

const buttons = (...names: Entry[]): Markup[] =>
  names.map(
    (name) =>
      markup`<button type="button" data-type="${name}"${tooltipKey(entries[name][1])}>${icon(entries[name][0])}</button>`,
  )

/** From the highest factor down to the lowest, in tenths. */
const percents = (highest: number, lowest: number, chosen: number): Markup[] =>
  Array.from(
    { length: Math.round((highest - lowest) * 10) + 1 },
    (_, index) => Math.round(highest * 100) - 10 * index,
  ).map(
    (value) =>
      markup`<option value="${value}"${value === Math.round(chosen * 100) && markup` selected`}>${value}%</option>`,
  )

/**
 * `tools` is a list separated by blanks; `#mark` shows the field when the chosen entry is in it.
 */
const field = (tools: string, key: string, control: Markup): Markup =>
  markup`<label data-tools="${tools}"><span${textKey(`toolbox.tooltip.${key}`)}></span>${control}</label>`
const number = (name: string, max: number, value: number): Markup =>
  markup`<input type="number" name="${name}" min="1" max="${max}" value="${value}">`
const validate = (value: boolean, key: string, name: OutlineName): Markup =>
  markup`<button type="button" data-tools="crop" name="validate" value="${String(value)}">${icon(name)}<span${textKey(key)}></span></button>`
/**
 * Has no `data-tools`, so `#mark` never hides it.
 */
const colour = (name: string, key: string): Markup =>
  markup`<label><span${textKey(`toolbox.tooltip.${key}`)}></span><button type="button" name="${name}"></button></label>`

const draw = ({ zooming, commands, jpegQuality }: ToolbarHost): Markup => markup`
  <div class="imagesEditorRow">
    <div>${buttons('zoomIn', 'zoomOut')}<select name="zoom"${tooltipKey('lbl.zoom')}>${percents(zooming.getMaxZoom(), zooming.getMinZoom(), 1)}</select></div>
    <div>${buttons('undo', 'redo', 'export', 'print')}${commands.delete && buttons('delete')}${buttons('crop')}</div>
    <div><label><span${textKey('lbl.quality', 'Quality')}></span><select name="quality">${percents(1, 0.1, jpegQuality)}</select></label></div>
  </div>
  <div class="imagesEditorRow">
    <div>${buttons('selection', 'rect', 'circle', 'polygon', 'triangle', 'custom', 'arrow', 'text', 'remove')}</div>
    <div>${colour('stroke', 'color')}${colour('fill', 'colorFill')}</div>
    <div class="toolOptions" hidden>
      ${field('rect circle polygon triangle custom arrow', 'ddlTickness', number('strokeWidth', 10, 3))}
      ${field('text', 'font', markup`<select name="fontFamily"><option>Arial</option></select>`)}
      ${field('text', 'fontSize', number('fontSize', 70, 30))}
      ${validate(true, 'btn.confirmCrop', 'check')}${validate(false, 'btn.cancelCrop', 'x')}
    </div>
  </div>`

/** A number may be typed beyond its limits. */
function valueOf({ type, value, min, max }: HTMLInputElement): string {
  // An emptied field counts as 0 and so becomes the minimum: with limits 1 and 10, '' gives '1'
  // and '25' gives '10'. The field itself keeps what was typed.
  return type === 'number' ? String(Math.min(Math.max(Number(value), Number(min)), Number(max))) : value
}

export class Toolbar {
  readonly #element: HTMLElement
  readonly #host: ToolbarHost
  /**
   * The colour buttons hold no value to read, so the last choices live here and go along whenever
   * a tool starts.
   */
  readonly #colours = { stroke: '#F00', fill: 'transparent' }

  constructor(element: HTMLElement, host: ToolbarHost) {
    this.#element = element
    this.#host = host
    // The steps below look up elements in this markup, so it has to be there first.
    setMarkup(element, draw(host))
    this.#listen()
    this.#followCanvas()
    this.endTool()
  }

  endTool(): void {
    this.#host.drawing.disable()
    this.#mark('selection')
  }

  #all<Found extends HTMLElement>(selector: string): Found[] {
    return [...this.#element.querySelectorAll<Found>(selector)]
  }

  #mark(chosen: Entry): void {
    for (const button of this.#all('[data-type]')) {
      const isChosen = button.classList.toggle('selected', button.dataset.type === chosen)
      button.ariaPressed = isChosen ? 'true' : null
    }
    // Runs before the next line, which counts what is left visible: for `selection` nothing is,
    // and the whole box goes.
    for (const option of this.#all('[data-tools]')) option.hidden = !option.dataset.tools!.split(' ').includes(chosen)
    this.#all('.toolOptions')[0]!.hidden = this.#all('[data-tools]:not([hidden])').length === 0
  }

  async #choose(entry: Entry): Promise<void> {
    const { drawing, commands } = this.#host
    if (entry === 'selection') return this.endTool()
    if (entry in commands) {
      // Undo and redo leave the tool in use switched on; the other commands end it before they
      // run.
      if (entry !== 'undo' && entry !== 'redo') this.endTool()
      // Awaited, so that a failure of the command reaches `reportFailure` in the click listener.
      await commands[entry as keyof typeof commands]?.()
      return
    }
    // Has to come before the fields are collected, since only visible ones count: `rect` yields
    // `strokeWidth`, `text` yields `fontFamily` and `fontSize`. The crop buttons carry
    // `data-tools` themselves and have no named element inside, so the selector passes them by.
    this.#mark(entry)
    const fields = this.#all<HTMLInputElement>('[data-tools]:not([hidden]) [name]')
    drawing.setType(entry as ToolType)
    drawing.setOptions({ ...this.#colours, ...Object.fromEntries(fields.map((own) => [own.name, valueOf(own)])) })
    drawing.enable()
  }

  #listen(): void {
    const { drawing, zooming, onQuality } = this.#host
    const setOption: DrawableHandler['setOption'] = (name, value) => {
      // Without a tool nothing is sent on; a changed value stays in its field or in `#colours` and
      // is read when the next tool starts.
      if (drawing.isEnabled()) drawing.setOption(name, value)
    }
    this.#element.addEventListener('click', ({ target }) => {
      // The click may land on the icon or the text inside a button.
      const button = (target as Element).closest('button')
      if (button?.dataset.type) this.#choose(button.dataset.type as Entry).catch(reportFailure)
      else if (button?.name === 'validate') setOption('validate', button.value === 'true')
    })
    this.#element.addEventListener('input', ({ target }) => {
      const own = target as HTMLInputElement
      if (own.name === 'zoom') zooming.zoom(Number(own.value) / 100)
      else if (own.name === 'quality') onQuality(Number(own.value) / 100)
      else setOption(own.name as keyof DrawingOptions, valueOf(own))
    })
    for (const name of ['stroke', 'fill'] as const) {
      colorPicker(this.#all(`[name="${name}"]`)[0]!, {
        color: this.#colours[name],
        // Else a fill, once chosen, could never be taken away again.
        allowEmpty: name === 'fill',
        // The colour is stored before `setOption` checks for a tool, so a choice made with none on
        // is kept. No colour at all becomes 'transparent'.
        onChange: (color) => setOption(name, (this.#colours[name] = color ?? 'transparent')),
      })
    }
  }

  #followCanvas(): void {
    const { canvas } = this.#host
    // The list has steps of ten only, so it shows the nearest one: a zoom of 0.87 gives '90',
    // while the canvas stays at 0.87.
    canvas.on('zoom:changed', ({ zoom }) => {
      this.#all<HTMLSelectElement>('[name="zoom"]')[0]!.value = String(Math.round(zoom * 10) * 10)
    })
    for (const name of ['undo', 'redo'] as const) {
      const { classList } = this.#all(`[data-type="${name}"]`)[0]!
      // Both start as disabled; from then on the canvas events decide.
      classList.add('disabled')
      canvas.on(`edition:${name}Disabled`, () => classList.add('disabled'))
      canvas.on(`edition:${name}Enabled`, () => classList.remove('disabled'))
    }
  }
}
