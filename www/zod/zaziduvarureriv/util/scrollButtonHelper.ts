/*
 * Gives a scrollable area two end buttons, a thin bar and dragging by mouse. The buttons and the
 * bar are laid over the area as its siblings, and `updateScrollButtons` derives their place and
 * visibility from the current sizes and scroll position. Buttons, bar and dragging all end in a
 * changed scroll position followed by that update, which also runs on the area's own scroll
 * events. An axis table supplies the property names, so the same code serves both directions.
 * `setDirection` must come before an update, since without an axis there is nothing to place.
 */
import '../css/scrolling.css'
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'

const DIR_UP = 0
const DIR_DOWN = 1
const DIR_LEFT = 2
const DIR_RIGHT = 3
type Direction = 0 | 1 | 2 | 3

/** Milliseconds until a press on a button counts as held, and between its steps; also how long a second click is awaited. */
const repeatDelay = 300
/** Pixels that a button takes of the area. */
const buttonLength = 32
/** A press that moves the content further is no click on it. */
const clickTolerance = 5

/**
 * Names of the DOM and style properties for one axis; `horizontal` must have the same keys. A
 * button is given as its class suffix, the suffix of its arrow, its message key and its direction.
 */
const vertical = {
  size: 'clientHeight',
  across: 'clientWidth',
  scrollSize: 'scrollHeight',
  position: 'scrollTop',
  offset: 'offsetTop',
  pointer: 'clientY',
  start: 'top',
  length: 'height',
  thickness: 'width',
  edge: 'right',
  buttons: [
    ['Top', 'Up', 'zozavarudu.lbl.up', DIR_UP],
    ['Bottom', 'Down', 'zozavarudu.lbl.down', DIR_DOWN],
  ],
} as const

const horizontal = {
  size: 'clientWidth',
  across: 'clientHeight',
  scrollSize: 'scrollWidth',
  position: 'scrollLeft',
  offset: 'offsetLeft',
  pointer: 'clientX',
  start: 'left',
  length: 'width',
  thickness: 'height',
  edge: 'bottom',
  buttons: [
    ['Left', 'Left', 'zozavarudu.lbl.toLeft', DIR_LEFT],
    ['Right', 'Right', 'zozavarudu.lbl.toRight', DIR_RIGHT],
  ],
} as const

/**
 * Keeps the browser from its own reaction, such as selecting text, and other listeners further
 * along from seeing the event.
 */
const hold = (event: Event): void => {
  event.preventDefault()
  event.stopPropagation()
}

/** Lets an area scroll by buttons at its ends, by a thin bar, and by dragging its content with the mouse. */
class ScrollButtonHelper {
  readonly #area: HTMLElement
  readonly #parent: HTMLElement
  readonly #baseClass: string
  /**
   * Null while there are no buttons; updating, dragging and pressing then do nothing.
   */
  #axis: typeof vertical | typeof horizontal | null = null
  #buttons: HTMLElement[] = []
  #bar: HTMLElement | null = null
  #isPointerOver = false
  #barTimer?: ReturnType<typeof setTimeout>
  /** The press has moved the content, so the click that follows is none. */
  #dragged = false
  /** A click waits for a second one, which would scroll a whole page. */
  #clickTimer: ReturnType<typeof setTimeout> | null = null

  /**
   * The area's listeners are added once, here, and outlive a change of direction, whereas buttons
   * and bar are made anew each time. The area must already have a parent, which takes them in.
   */
  constructor(area: HTMLElement, baseClass: string) {
    this.#area = area
    this.#parent = area.parentElement!
    this.#baseClass = baseClass
    area.classList.add('zidAdScrollArea')
    area.addEventListener('scroll', () => this.updateScrollButtons())
    // Listening in the capture phase lets the area act before its content, so a held event never
    // reaches the content.
    area.addEventListener('mousedown', (event) => this.#startDrag(event, false), { capture: true })
    area.addEventListener('click', (event) => this.#endDrag(event), { capture: true })
    this.#followPointer(area)
    this.setDirection(false)
    this.updateScrollButtons()
  }

  /** To be followed by `updateScrollButtons`. */
  setDirection(isHorizontal: boolean): void {
    const axis = isHorizontal ? horizontal : vertical
    // Keeps the present buttons when the direction stays the same.
    if (this.#axis === axis) return
    // This resets the axis to null, so the new one can be set only afterwards.
    this.removeScrollButtons()
    this.#axis = axis
    this.#bar = createElement(markup`<div class="zidAdScrollBar"></div>`)
    this.#bar.addEventListener('mousedown', (event) => this.#startDrag(event, true))
    this.#buttons = axis.buttons.map(([place, arrow, text, direction]) => {
      const title = `${message(text)} - ${message('zozavarudu.lbl.scrollBtnInfo')}`
      const button = createElement(
        markup`<div class="zidAdScrollButton ${this.#baseClass}${place}" title="${title}"><div
          class="${this.#baseClass}Arrow${arrow}"></div></div>`,
      )
      button.addEventListener('mousedown', (event) => this.#press(event, direction))
      return button
    })
    // These elements lie outside the area, so its own mouse listeners wouldn't notice the pointer
    // over them.
    for (const element of [this.#bar, ...this.#buttons]) this.#followPointer(element)
    this.#parent.append(this.#bar, ...this.#buttons)
  }

  /** To be called whenever the area or its content has another size than before. */
  updateScrollButtons(): void {
    const axis = this.#axis
    const [start, end] = this.#buttons
    if (!axis || !start || !end || !this.#bar) return
    const area = this.#area
    // Read first, then written: the browser would lay the page out again for each value that is read after a change.
    const [size, content, offset, across] = [
      area[axis.size],
      area[axis.scrollSize],
      area[axis.offset],
      area[axis.across],
    ]
    // Rounding down makes a position below one pixel count as the start.
    const isAtStart = content <= size || Math.floor(area[axis.position]) <= 0
    const position = isAtStart ? 0 : area[axis.position]
    // Written only if it differs, because a change fires a scroll event that leads back into this
    // method.
    if (area[axis.position] !== position) area[axis.position] = position
    start.hidden = isAtStart
    start.style[axis.start] = `${offset}px`
    // Scroll positions can be fractions: at 599.6 of 900 the rest is 300.4, which rounds down to
    // 300 and counts as the end of an area of 300.
    end.hidden = Math.floor(content - position) <= size
    end.style[axis.start] = `${offset + size - buttonLength}px`
    this.#bar.hidden = content <= size
    // The bar has the share of the area that the area has of the content, but at least 10 pixels
    // so that it can be grabbed. 300 of 900 gives 100.
    const length = Math.max(10, Math.ceil((size / content) * size))
    // The limit matters when the length was raised: at the end of 100000 pixels the start would be
    // 300, and 290 keeps a bar of 10 inside an area of 300.
    const barStart = Math.min(Math.ceil((position / content) * size), size - length)
    Object.assign(this.#bar.style, {
      [axis.start]: `${offset + barStart}px`,
      [axis.length]: `${length}px`,
      [axis.thickness]: `${across > 40 ? 8 : 4}px`,
      [axis.edge]: '0',
    })
    // With the pointer over the area the bar is already shown and must not be hidden by a timer.
    if (this.#isPointerOver) return
    this.#showBar(true)
    // Each change starts the second anew. The pointer is looked at again when the time is up, as
    // it may have arrived meanwhile.
    clearTimeout(this.#barTimer)
    this.#barTimer = setTimeout(() => this.#showBar(this.#isPointerOver), 1000)
  }

  /**
   * The direction alone picks the property, regardless of the current axis, and the browser limits
   * the result to the valid range. The explicit update is needed because the scroll event arrives
   * only later.
   */
  scroll(direction: Direction, pixels: number): void {
    const position = direction === DIR_UP || direction === DIR_DOWN ? 'scrollTop' : 'scrollLeft'
    this.#area[position] += direction === DIR_UP || direction === DIR_LEFT ? -pixels : pixels
    this.updateScrollButtons()
  }

  /**
   * The listeners on the area stay. As the axis is null afterwards, the next `setDirection` builds
   * new buttons, even for the same direction.
   */
  removeScrollButtons(): void {
    for (const element of [this.#bar, ...this.#buttons]) element?.remove()
    this.#bar = null
    this.#buttons = []
    this.#axis = null
  }

  #showBar(isShown: boolean): void {
    this.#bar?.classList.toggle('zidAdScrollBarShown', isShown)
  }

  #followPointer(element: HTMLElement): void {
    const move = (isOver: boolean) => {
      this.#isPointerOver = isOver
      this.#showBar(isOver)
    }
    element.addEventListener('mouseenter', () => move(true))
    element.addEventListener('mouseleave', ({ relatedTarget }) => {
      // Collected at the time of the event, so buttons made after a change of direction count too.
      // If the pointer leaves the window there is no related target, and the bar is hidden.
      const own = [this.#area, this.#bar, ...this.#buttons]
      if (!own.some((part) => part?.contains(relatedTarget as Node | null))) move(false)
    })
  }

  #startDrag(press: MouseEvent, isBar: boolean): void {
    const axis = this.#axis
    if (!axis || press.button !== 0) return
    hold(press)
    const area = this.#area
    const start = area[axis.position]
    // A press on the content may still turn out to be a click; one on the bar counts as a drag at
    // once.
    this.#dragged = isBar
    if (isBar) this.#bar!.classList.add('zidAdScrollBarGrabbed')
    else area.style.cursor = 'grabbing'
    // One signal removes both document listeners on release.
    const drag = new AbortController()
    const listening = { capture: true, signal: drag.signal }
    const move = (event: MouseEvent) => {
      hold(event)
      const offset = event[axis.pointer] - press[axis.pointer]
      const size = area[axis.size]
      // The bar scales by hidden content over free track: (900 - 300) / (300 - 100) = 3. The
      // content itself moves against the scroll position, hence -1.
      const perPixel = isBar
        ? (area[axis.scrollSize] - size) / (size - this.#bar!.getBoundingClientRect()[axis.length])
        : -1
      // Reckoned from the position at the press, so rounding doesn't add up over many moves.
      area[axis.position] = start + offset * perPixel
      // Stays set even if the pointer comes back to where it started.
      if (Math.abs(offset) > clickTolerance) this.#dragged = true
      this.updateScrollButtons()
    }
    const release = (event: MouseEvent) => {
      hold(event)
      drag.abort()
      area.style.cursor = ''
      this.#bar?.classList.remove('zidAdScrollBarGrabbed')
      this.#showBar(this.#isPointerOver)
    }
    document.addEventListener('mousemove', move, listening)
    document.addEventListener('mouseup', release, listening)
  }

  /**
   * The click follows the release, so the mark is used up here and the next click gets through.
   */
  #endDrag(click: MouseEvent): void {
    if (this.#dragged) hold(click)
    this.#dragged = false
  }

  #press(press: MouseEvent, direction: Direction): void {
    const axis = this.#axis
    if (!axis) return
    hold(press)
    const page = this.#area[axis.size]
    const step = Math.min(100, page)
    // A running timer means that the previous click still waits. Stopping it keeps its single step
    // from being added to the page.
    const isSecondClick = this.#clickTimer !== null
    clearTimeout(this.#clickTimer ?? undefined)
    this.#clickTimer = null
    let isHeld = false
    const repeat = setInterval(() => {
      isHeld = true
      this.scroll(direction, step)
    }, repeatDelay)
    const release = (event: MouseEvent) => {
      hold(event)
      // What lies under the pointer after the scrolling wasn't clicked.
      document.addEventListener('click', hold, { capture: true })
      // The click is sent right after the release and so before this timeout. If none comes, the
      // listener is gone before it could swallow a later one.
      setTimeout(() => document.removeEventListener('click', hold, { capture: true }))
      clearInterval(repeat)
      // A held button has already scrolled, so its release adds neither a step nor a page.
      if (isHeld) return
      if (isSecondClick) return this.scroll(direction, page)
      this.#clickTimer = setTimeout(() => {
        this.#clickTimer = null
        this.scroll(direction, step)
      }, repeatDelay)
    }
    // On the document, so that a release outside the button ends the repetition too.
    document.addEventListener('mouseup', release, { capture: true, once: true })
  }
}

export type { ScrollButtonHelper }

export const scrollButtonHelper = {
  DIR_UP,
  DIR_DOWN,
  DIR_LEFT,
  DIR_RIGHT,
  /** Equips an area inside a positioned element. It scrolls vertically until `setDirection` says otherwise. */
  getInstance: (area: HTMLElement, baseClass: string, _moveButtons?: boolean): ScrollButtonHelper =>
    new ScrollButtonHelper(area, baseClass),
} as const

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.scrollButtonHelper': typeof scrollButtonHelper
  }
}
