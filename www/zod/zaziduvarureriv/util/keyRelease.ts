/** A key counts where it was pressed: the one that closes a message is released over the element behind it. */
export function onKeyRelease(element: HTMLElement, handle: (event: KeyboardEvent) => void): void {
  const pressed = new Set<string>()
  element.addEventListener('keydown', ({ key }) => pressed.add(key))
  element.addEventListener('blur', () => pressed.clear())
  element.addEventListener('keyup', (event) => {
    if (pressed.delete(event.key)) handle(event)
  })
}
