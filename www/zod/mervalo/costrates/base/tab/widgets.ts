/** Makes the drawn fields of a tab work. */
import { setAccordionDisabled, startAccordion } from '../../../../global/accordion.ts'
import { createElement, markup } from '../../../../global/markup.ts'
import { multipleSelect } from '../../../../global/widgets/multipleSelect.ts'
import { selectMenu } from '../../../../global/widgets/selectMenu.ts'
import { accordionId, APP } from '../constants.ts'
import { ratePage } from '../page/types.ts'
import { accordionProperty } from '../rows/elements.ts'
import { sectionValuesOf } from '../rows/templates.ts'
import type { Descriptor } from '../types.ts'
import { getTextValue } from '../values.ts'
import type { FactorTab } from './factorTab.ts'

/**
 * In one product variant a readOnly select stays enabled; blocked and disabled count in all of
 * them.
 */
const _shouldDisableSelectmenu = ({ blocked, disabled, readOnly }: Descriptor): boolean =>
  Boolean(blocked || disabled || (readOnly && ratePage().productVariante !== APP.zelkora))

function drawIcon(target: HTMLElement, option: HTMLOptionElement): void {
  const [style, names] = [option.getAttribute('datastyle'), option.getAttribute('dataclass')]
  if (style) target.prepend(createElement(markup`<span class="ui-icon rateIcon ${names}" style="${style}"></span>`))
}

function startSelect(select: HTMLSelectElement, descriptor: Descriptor): void {
  if (select.multiple) return void multipleSelect(select)
  // The device's own list is the better one, but it can't show icons.
  const hasIcons = descriptor.type === 'imgselectmenu' && select.querySelector('[datastyle]')
  const menu = selectMenu(select, {
    disabled: _shouldDisableSelectmenu(descriptor),
    ...(hasIcons && { funcCustomRender: drawIcon }),
  })
  if (descriptor.type !== 'editableSelect') return
  menu.makeManual(true)
  // The text is set apart from the options because an editable select may hold a value that is not
  // among them.
  menu.setManualText(getTextValue({ value: descriptor.selectValue }))
}

/** The user's choice of a panel is a "change" of the accordion, like that of any other field. */
function startChoice(accordion: HTMLElement, tab: FactorTab): void {
  // The factor stores a panel's value, not its place: with panels of the values 0 and 2, a stored
  // 2 opens the one at index 1. A missing value becomes NaN, is not found, and the -1 is raised to
  // 0, the first panel.
  const open = sectionValuesOf(accordion).indexOf(Number(tab.factor[accordionId]))
  // The event has the accordion itself as target, as onChange in the bindings demands. It doesn't
  // bubble, so the hierarchy listener on the document is not reached.
  startAccordion(accordion, Math.max(open, 0), () => accordion.dispatchEvent(new Event('change')))
  setAccordionDisabled(accordion, tab.isBlocked(accordionId) || tab.isBlocked('smallSparePartCalculationModel'))
}

export function startWidgets(tab: FactorTab, descriptors: readonly Descriptor[]): void {
  for (const descriptor of descriptors) {
    const isAccordion = descriptor.type === 'accordion'
    // getVData also lists descriptors that were not drawn; their element is null and both branches
    // pass over it.
    const element = tab.field<HTMLElement>(isAccordion ? accordionProperty(descriptor) : descriptor.id)
    if (element instanceof HTMLSelectElement) startSelect(element, descriptor)
    else if (element && isAccordion) startChoice(element, tab)
  }
}

export function prepareKeyboards(): void {
  const page = ratePage()
  if (!page.data.isHasVirtualKeyboard) return
  page.isHideVirtualKeyboardIcons = page.data.isHideVirtualKeyboardIcons
  // The search covers the whole document, not just the tab drawn last. A field with both classes
  // gets the negative layout, and the layouts are set before prepareVirtualKeyboards is called.
  for (const field of document.querySelectorAll<HTMLElement>('.float, .negative'))
    field.dataset.keyboardLayout = field.matches('.negative') ? 'custom-float-negative' : 'custom-float'
  page.prepareVirtualKeyboards()
}
