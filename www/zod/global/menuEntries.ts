/**
 * Shows, hides, enables and disables links of the menu bar, and turns the main menu into a
 * drop-down. Visibility is set on the list item around a link, the enabled state on the link and
 * its labels, so either can change alone. For the drop-down, `followPointer` keeps the one active
 * row in its closure, and pointer and focus events move it from row to row.
 */
export interface MenuEntries {
  /** `entries` are the links of the menu bar. Without `isEnabled` they stay enabled or disabled as they are. */
  toggleMenuEntryVisibility(entries: Iterable<HTMLElement>, isVisible: boolean, isEnabled?: boolean | null): void
  /** Turns the main menu into a drop-down whose submenus follow the pointer. */
  expandAimMenu(data?: unknown): void
}

function enable(entry: HTMLElement, isEnabled: boolean): void {
  // Null removes the `aria-disabled` attribute. A link has no `disabled` property of its own, so
  // for links the attribute is written separately below.
  Object.assign(entry, { disabled: !isEnabled, ariaDisabled: isEnabled ? null : 'true' })
  const labels = [...entry.querySelectorAll('span')]
  for (const element of entry.matches('a') ? [entry, ...labels] : labels) {
    if (isEnabled) element.removeAttribute('disabled')
    else element.setAttribute('disabled', 'disabled')
  }
  for (const { classList } of labels) {
    classList.toggle('menuBarItemLabelItemLabel', isEnabled)
    classList.toggle('menuBarItemLabelItemLabel-dis', !isEnabled)
  }
}

/** Milliseconds for which the pointer may cross other rows on its way into the open submenu. */
const crossingTime = 300

function showSubmenu(menu: HTMLElement, row: HTMLElement, isShown: boolean): void {
  row.querySelector('a')?.classList.toggle('maintainHover', isShown)
  const submenu = document.getElementById(row.dataset.submenuId ?? '')
  // Measured at each call, so the place follows the menu's current size: a menu 200 wide and 100
  // high gives a left of 266px and a minimum height of 108px.
  const place = { top: '17px', left: `${menu.offsetWidth + 66}px`, minHeight: `${menu.offsetHeight + 8}px` }
  if (submenu) Object.assign(submenu.style, isShown ? { display: 'block', ...place } : { display: 'none' })
}

function followPointer(menu: HTMLElement): void {
  // Never reset, so the last submenu stays open when the pointer leaves the menu.
  let active: HTMLElement | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  function activate(row: HTMLElement): void {
    // Stops a row that still waits from taking over after the focus has opened another one.
    clearTimeout(timer)
    // Hiding comes before showing: when the same row is activated again, the reverse order would
    // leave its submenu closed.
    if (active) showSubmenu(menu, active, false)
    active = row
    showSubmenu(menu, row, true)
  }
  for (const row of menu.querySelectorAll<HTMLElement>(':scope > li')) {
    row.addEventListener('pointerenter', () => {
      // The first row opens at once. Later ones wait, and leaving a row cancels its wait, so a row
      // crossed in 100 ms doesn't close the open submenu.
      if (active) timer = setTimeout(() => activate(row), crossingTime)
      else activate(row)
    })
    row.addEventListener('pointerleave', () => clearTimeout(timer))
    row.addEventListener('focusin', () => activate(row))
  }
}

export const menuEntries: MenuEntries = {
  toggleMenuEntryVisibility(entries, isVisible, isEnabled) {
    for (const entry of entries) {
      if (typeof isEnabled === 'boolean') enable(entry, isEnabled)
      const item = entry.closest('li')
      if (item) item.hidden = !isVisible
    }
  },

  expandAimMenu() {
    const block = document.getElementById('menubarBlock')
    // An inline `display` would override `hidden`, so it is removed too.
    if (block) Object.assign(block, { hidden: false }).style.removeProperty('display')
    document.getElementById('rightMenu')?.remove()
    const menu = document.getElementById('ulMainMenu')
    if (menu) followPointer(menu)
  },
}
