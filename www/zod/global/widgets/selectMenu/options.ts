import type { Side } from '../../floatAt.ts'

export interface SelectMenuOptions {
  /** The user has chosen another entry. */
  change?(event: Event, ui: { item: HTMLOptionElement }): void
  /** The control has lost the cursor. */
  blur?(): void
  /** Pixels, or a length of CSS. */
  width?: number | string
  disabled?: boolean
  /** Makes no difference: the menu and its select are always in step. */
  synchronized?: boolean

  /** Where the list opens when there is room. With this option and those after it, the list is our own and not the browser's. */
  position?: Side
  maxHeight?: number
  /** The classes of an option also go to its entry and to the button's text. */
  transferCssClasses?: boolean
  /** Our own list is always searched by the characters that are typed. */
  withExtendedKeyboardSearch?: boolean
  buildRegExForFilteringByKeyboard?(searchText: string): RegExp
  /** Shows the flag that an option names by its classes, such as "country countryDE". */
  renderCountries?: boolean
  /** The target holds the option's text. */
  funcCustomRender?(target: HTMLElement, option: HTMLOptionElement, isButton: boolean): void
  /** Milliseconds in which the list fades in. */
  animationDuration?: number
}

const ownListOptions = [
  'position',
  'maxHeight',
  'transferCssClasses',
  'withExtendedKeyboardSearch',
  'renderCountries',
  'funcCustomRender',
  'animationDuration',
] as const

export const needsOwnList = (options: SelectMenuOptions): boolean => ownListOptions.some((name) => options[name])
