import type { Cursor } from './cursor.ts'

/** The widget that is selected, and nothing beside it. */
export function selectedWidget(cursor: Cursor): HTMLElement | undefined {
  const { startContainer, endContainer, startOffset, endOffset } = cursor.current()
  const node =
    startContainer === endContainer && endOffset === startOffset + 1 && startContainer.childNodes[startOffset]
  return node instanceof HTMLElement && node.dataset.widget ? node : undefined
}

/**
 * Removing formats takes away every inline element and every style, which would turn a field into its bare name and leave a line or a
 * photo without its look. While it runs, widgets don't count as inline. Gives the step that ends this.
 */
export function shieldWidgets(area: HTMLElement): () => void {
  const widgets = [...area.querySelectorAll<HTMLElement>('[data-widget]')]
  const styles = widgets.map((widget) => widget.getAttribute('style'))
  for (const widget of widgets) widget.style.display = 'block'
  return () => {
    for (const [index, widget] of widgets.entries()) {
      widget.setAttribute('style', styles[index] ?? '')
      if (styles[index] === null) widget.removeAttribute('style')
    }
  }
}

/** A tap selects a widget; a second tap, however late, or Enter opens it. */
export function operateWidgets(
  area: HTMLElement,
  cursor: Cursor,
  open: (widget: HTMLElement) => void,
  signal: AbortSignal,
): void {
  let tapped: HTMLElement | null = null

  function onTap({ target }: MouseEvent): void {
    const before = tapped
    tapped = (target as Element).closest<HTMLElement>('[data-widget]')
    if (!tapped) return
    const range = new Range()
    range.selectNode(tapped)
    cursor.moveTo(range)
    if (tapped !== before) return
    open(tapped)
    tapped = null
  }

  function onKey(event: KeyboardEvent): void {
    tapped = null
    const widget = event.key === 'Enter' && area.contains(event.target as Node) && selectedWidget(cursor)
    if (!widget) return
    event.preventDefault()
    event.stopPropagation()
    open(widget)
  }

  area.addEventListener('click', onTap, { signal })
  // Before the editor, which would put a new line in the widget's place.
  area.parentElement!.addEventListener('keydown', onKey, { signal, capture: true })
}
