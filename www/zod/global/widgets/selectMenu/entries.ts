/*
 * Draws the options of a select as the user sees them. `drawText` serves both the button and the
 * lines of the list, so an entry is built the same way in both places, and `drawEntries` wraps it
 * in a line that carries the option's index.
 */
import { createElement, markup } from '../../markup.ts'
import type { SelectMenuOptions } from './options.ts'

/**
 * Needs capitals right after the word: `country countryDE` gives `DE`, and `country` alone gives
 * an empty string.
 */
const countryOf = ({ className }: HTMLOptionElement): string => /\bcountry([A-Z]+)\b/.exec(className)?.[1] ?? ''

/** What an entry of the list, or the button, shows for an option. */
export function drawText(option: HTMLOptionElement, options: SelectMenuOptions, isButton: boolean): HTMLElement {
  const { transferCssClasses, renderCountries, funcCustomRender } = options
  const text =
    transferCssClasses && option.className
      ? markup`<span class="${option.className}">${option.label}</span>`
      : option.label
  const flag = renderCountries && markup`<span class="countryFlag flag${countryOf(option)}"></span>`
  const target = createElement(
    markup`<span class="${isButton ? 'ui-selectmenu-text' : 'ui-menu-item-wrapper'}">${flag}${text}</span>`,
  )
  // Runs last, so that it finds the flag and the text in place and can change them.
  funcCustomRender?.(target, option, isButton)
  return target
}

/**
 * An option in a disabled group doesn't report itself as disabled, so the group is asked too. The
 * option must have a parent.
 */
export const isDisabled = (option: HTMLOptionElement): boolean =>
  option.disabled || option.parentElement!.matches('optgroup[disabled]')

/** The lines of the list, with the titles of its groups. An entry's id ends with the index of its option. */
export const drawEntries = (select: HTMLSelectElement, options: SelectMenuOptions): HTMLElement[] =>
  [...select.querySelectorAll<HTMLOptionElement | HTMLOptGroupElement>(':is(option, optgroup):not([hidden])')].map(
    (source) => {
      if (source instanceof HTMLOptGroupElement) {
        return createElement(markup`<li role="presentation" class="ui-selectmenu-optgroup">${source.label}</li>`)
      }
      const entry = createElement(
        markup`<li role="option" id="${select.id}-entry${source.index}" data-index="${source.index}" aria-selected="${String(source.selected)}"${
          isDisabled(source) && markup` class="ui-state-disabled" aria-disabled="true"`
        }></li>`,
      )
      entry.append(drawText(source, options, false))
      return entry
    },
  )
