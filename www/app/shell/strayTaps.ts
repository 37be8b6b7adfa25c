/** Two taps that lie further apart were meant for two places. In CSS pixels. */
const nearness = 24

/** The second half of a double tap would take back what the first has done. */
const toggles = 'input[type=checkbox], [role=switch], [role=checkbox], [aria-pressed], button[aria-expanded]'

/** What a tap on the element works on. A label stands for its field. */
function controlOf(element: Element | null): Element | null {
  const control = element?.closest('label, button, a, select, textarea, [role]')
  return (control instanceof HTMLLabelElement ? control.control : control) ?? element
}

/**
 * Gloves and wet fingers often tap twice. When the first tap has brought something else under the finger, such as another page, a menu
 * or a question, the second one is not for that. Nor does it switch off again what the first has switched on.
 */
export function ignoreStrayTaps(): void {
  let first: { x: number; y: number; control: Element | null } | undefined
  const check = (event: MouseEvent): void => {
    const { clientX: x, clientY: y, detail, target } = event
    if (!first || detail < 2 || Math.hypot(x - first.x, y - first.y) > nearness) {
      first = { x, y, control: controlOf(target instanceof Element ? target : null) }
    } else if (
      first.control?.matches(toggles) ||
      controlOf(document.elementFromPoint(first.x, first.y)) !== first.control
    ) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  addEventListener('click', check, { capture: true })
  // Who has typed in between taps anew.
  addEventListener('beforeinput', () => (first = undefined), { capture: true })
}
