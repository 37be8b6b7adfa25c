/** Which handler hears of which field. A locked field has none. */
import { eventManager, type IncludeChanges } from '../eventManager.ts'
import { fieldId, radiosOf, splitId } from '../names.ts'
import { accordionProperty } from '../rows/elements.ts'
import type { Descriptor } from '../types.ts'
import type { FactorTab } from './factorTab.ts'

/** The fields inside an accordion have changes of their own. */
const onChange = (element: HTMLElement | null, handler: () => void): void =>
  element?.addEventListener('change', ({ target }) => target === element && handler())

/**
 * Handlers call this at the moment of the event, so getVData also yields the descriptors of rows
 * that addRows brought in after the binding. Descriptors with an empty or missing includeChanges
 * are left out.
 */
const includeChangesOf = (tab: FactorTab, properties: readonly string[]): IncludeChanges => ({
  changes: tab.getVData().filter(({ id, includeChanges }) => properties.includes(id) && includeChanges?.length),
  prefix: tab.prefix,
})

/**
 * The changes of all radios of the name are gathered, not just those of the clicked one, since
 * choosing one also ends the choice of another. Undefined stands for a group without such changes.
 */
function getRadioIncludeChanges(tab: FactorTab, name: string): IncludeChanges | undefined {
  const properties = radiosOf(tab.prefix, name).map(({ id }) => splitId(id)[1])
  const found = includeChangesOf(tab, properties)
  return found.changes.length > 0 ? found : undefined
}

function bindField(tab: FactorTab, field: HTMLElement, { id, name = id, type, contentSilient }: Descriptor): void {
  if (field instanceof HTMLInputElement) {
    field.addEventListener('focus', () => field.classList.remove('error'))
    if (type === 'text') onChange(field, () => eventManager.handleTextChange(field))
    if (type === 'radio')
      field.addEventListener('click', () =>
        eventManager.handleRadioChange(field, getRadioIncludeChanges(tab, name), contentSilient),
      )
  }
  if (field instanceof HTMLSelectElement && field.multiple)
    onChange(field, () =>
      eventManager.handleMultipleSelectChange(field, { ...includeChangesOf(tab, [id]), costrateBase: tab }),
    )
  // Registered last, so for a text field handleTextChange has run before the parts selection is
  // told. A radio's click handler also precedes its change event.
  onChange(field, eventManager.notifyChangeToPartsSelection)
}

/** A change of any field of a group counts as one of the group's main field. */
function bindHierarchy(tab: FactorTab, descriptor: Descriptor, property: string): void {
  const { hierarchyGroupFields: group, rdiscount, radioName = property } = descriptor
  const mainId = fieldId(tab.prefix, radioName)
  // The group that processInheritanceFactors builds begins with the main id already; the Set keeps
  // that field from getting two listeners. An id that is not drawn gives null, which onChange
  // passes over.
  const fields = [...new Set([mainId, ...(group ?? [])])].map((id) => document.getElementById(id))
  for (const field of [...fields, ...radiosOf(tab.prefix, radioName)])
    onChange(field, () => eventManager.handleHierchyFactorValueChange(field!, group || rdiscount ? mainId : undefined))
}

/**
 * It has to stay one module-level function: addEventListener ignores the same function added
 * again, while a new closure per tab would run handleHierchyCheck once for each drawn tab.
 */
function onHierarchyControl({ target }: Event): void {
  const isControl = target instanceof HTMLInputElement || target instanceof HTMLSelectElement
  if (isControl && target.matches('.hierarchy')) eventManager.handleHierchyCheck(target)
}

export function bindEvents(tab: FactorTab, descriptors: readonly Descriptor[]): void {
  // One listener serves all tabs, and the controls of the lacquer method beside them.
  if (tab.hierarchyLevel) document.addEventListener('change', onHierarchyControl)
  for (const descriptor of descriptors) {
    // blockPositions sets the mark while the rows are made, so binding before createRows would
    // give locked fields their handlers.
    if (descriptor.blocked) continue
    const { id, type, rdiscount } = descriptor
    const property = type === 'accordion' ? accordionProperty(descriptor) : id
    const field = tab.field<HTMLElement>(property)
    if (field) bindField(tab, field, descriptor)
    for (const radio of rdiscount ? radiosOf(tab.prefix, id) : [])
      onChange(radio, eventManager.notifyChangeToPartsSelection)
    if (tab.hierarchyLevel && descriptor.hierarchyLevel) bindHierarchy(tab, descriptor, property)
  }
}
