import { attribute, createElement, markup } from '../markup.ts'
import { message } from '../zavInstance.ts'
import { selectMenu, type SelectMenu, type SelectMenuOptions } from './selectMenu.ts'

interface FilterMenuOptions extends SelectMenuOptions {
  /** Changes the `data-class` of the option that the icon names by `data-filter-id`: "icon-fav" or "icon-favNot". */
  setFavoriteFunc(icon: HTMLElement, isToBeFavorite: boolean): void
}

const isNoFavorite = (icon: Element): boolean => icon.classList.contains('icon-favNot')

function iconOf({ id, dataset }: HTMLOptionElement): HTMLElement {
  const icon = createElement(
    markup`<span class="favorite-icon ${dataset.class}" data-filter-id="${id}"${attribute('style', dataset.style)}></span>`,
  )
  if (!isNoFavorite(icon)) Object.assign(icon, { role: 'img', ariaLabel: message('common.lbl.favorite') })
  return icon
}

/** A select menu of filters, whose stars are switched right in the open list: by a click, or by the right arrow key. */
export function filterselectmenu(
  select: HTMLSelectElement,
  { setFavoriteFunc, ...options }: FilterMenuOptions,
): SelectMenu {
  function switchFavorite(icon: HTMLElement): void {
    setFavoriteFunc(icon, isNoFavorite(icon))
    menu.refresh()
  }
  const menu = selectMenu(select, {
    position: 'above',
    ...options,
    funcCustomRender(target, option, isButton) {
      const icon = iconOf(option)
      if (isButton) return target.prepend(icon)
      icon.title = message(isNoFavorite(icon) ? 'common.tt.addFavorite' : 'common.tt.removeFavorite')
      icon.addEventListener('click', (event) => {
        event.stopPropagation()
        switchFavorite(icon)
      })
      target.append(icon)
    },
  })
  menu.widget.addEventListener('keydown', ({ key }) => {
    if (key === 'ArrowRight' && menu.activeOption) switchFavorite(iconOf(menu.activeOption))
  })
  return menu
}
