import { setMarkup } from '../../../global/markup.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { FieldContext, FieldOptions } from '../../model/fields.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { descriptorOf, hasInfo, initialValue } from './descriptors.ts'
import { formatting, rowOf } from './elements.ts'
import { getContext, getFieldValue } from './fieldContext.ts'
import { submitField, validateField } from './fieldSubmission.ts'
import { fieldTypes, isMessageField, isTimeField, showsHoursOnly } from './fieldTypes.ts'
import { isDisabled, isMandatory, setDisabled, setInvalid, setMandatory } from './marks.ts'
import { addExtendedTimeInputEvents } from './timeInputs.ts'

export type ChangeCallback = (context: FieldContext, event: Event) => void

/** Tells a field that another one changed on which it depends. */
const internalChangeEvent = '_zidAdInternalChange'

const eventsOf = { choice: ['change'], click: ['click'], edit: ['input', 'change', 'keyup', 'paste'] }

/** Some keyboards delete without telling; the value is read again when they are done. */
const deletionDelay = 100

function showRow(id: string, shown: boolean): void {
  for (const row of [rowOf(id), rowOf(`${id}hint`)]) {
    if (!row) continue
    row.hidden = !shown
    if (shown) row.style.removeProperty('display')
  }
}

/** The element that is read and listened to. */
function elementOf(id: string, isTime: boolean): HTMLElement | null {
  return document.getElementById(isTime ? `${id}Hours` : id)
}

/** Makes a drawn field work: first states, live checks, and the fields that depend on it. */
export function initField(
  fieldName: string,
  prefix: string,
  pos: RepairPosition,
  { changeCallback, ...options }: FieldOptions & { changeCallback?: Maybe<ChangeCallback> } = {},
): void {
  const descriptor = descriptorOf(fieldName)
  if (!descriptor) return
  const context = getContext(fieldName, prefix, pos, options)
  if (descriptor.checkRender && !descriptor.checkRender(context)) return
  descriptor.onInit?.(context)
  context.oriValue = initialValue(context)

  const id = prefix + fieldName
  const isTime = isTimeField(descriptor)
  if (isTime) initTimePair(id, descriptor.type === 'lacquerTime', options.isInTable)
  const element = elementOf(id, isTime)
  if (!element) return

  if (hasInfo(context)) {
    document.getElementById(`${id}_info`)?.addEventListener('click', () => descriptor.showInfoCallback?.(context))
  }
  initStates(id, context)
  listen(element, context, changeCallback)
}

function initTimePair(id: string, lacquer: boolean, isInTable: Maybe<boolean>): void {
  addExtendedTimeInputEvents(id, lacquer, true)
  if (!isInTable) return
  const unused = document.getElementById(showsHoursOnly(lacquer) ? `${id}Units` : `${id}Hours`)
  // The wrapper also takes the buttons that stand beside the input, now or later.
  const wrapper = unused?.closest<HTMLElement>('.zidAdExtSelInputTimeFields')
  if (wrapper) wrapper.hidden = true
}

function initStates(id: string, context: FieldContext): void {
  const { fieldData: descriptor, mandatory, disabled } = context
  if (descriptor.checkHidden?.(context)) {
    setDisabled(id, true)
    showRow(id, false)
  } else if (disabled || configurationData.readOnly) setDisabled(id, true)
  else if (descriptor.checkDisabled) setDisabled(id, descriptor.checkDisabled(context))

  if (mandatory || descriptor.mandatory) setMandatory(id, true)
  else if (descriptor.checkMandatory) setMandatory(id, descriptor.checkMandatory(context))
}

function flipCheckbox(checkbox: HTMLElement): void {
  const isTicked = checkbox.dataset.checked !== '1'
  checkbox.dataset.checked = isTicked ? '1' : '0'
  checkbox.ariaChecked = String(isTicked)
}

function listen(element: HTMLElement, context: FieldContext, changeCallback: Maybe<ChangeCallback>): void {
  const { changesOn } = fieldTypes[context.fieldData.type]
  const change = (event: Event, isInternal: boolean) => onFieldChange(context, event, changeCallback, isInternal)

  for (const name of eventsOf[changesOn]) {
    element.addEventListener(name, (event) => {
      if (changesOn === 'click') flipCheckbox(element)
      change(event, false)
    })
  }
  if (changesOn === 'edit') {
    element.addEventListener(
      'keydown',
      (event) => {
        if (event.key !== 'Backspace' && event.key !== 'Delete') return
        setTimeout(() => {
          if (element.isConnected) change(event, false)
        }, deletionDelay)
      },
      { capture: true },
    )
  }
  if (changeCallback) element.addEventListener(internalChangeEvent, (event) => change(event, true))
  // A click into a table cell must not select the table's row.
  if (changesOn !== 'click') element.addEventListener('click', (event) => event.stopPropagation())
}

/**
 * Follows a change of a field: checks the value, marks it, and brings the fields up to date that depend on it. An internal change
 * comes from such a field and goes no further, so that two fields can depend on each other.
 */
export function onFieldChange(
  context: FieldContext,
  event: Event,
  changeCallback?: Maybe<ChangeCallback>,
  internalChange?: Maybe<boolean>,
): void {
  const { prefix, fieldName } = context
  const id = prefix + fieldName
  const { fieldData: descriptor } = context
  context.disabled = isDisabled(id)
  context.mandatory = isMandatory(id)
  context.value = getFieldValue(prefix, fieldName, descriptor, context)
  if (descriptor.checkSubmit && !descriptor.checkSubmit(context)) return

  context.error = validateField(context.value, descriptor, context)
  setInvalid(id, Boolean(context.error))
  descriptor.onChange?.(context, event)
  changeCallback?.(context, event)
  if (!internalChange) {
    for (const dependency of descriptor.changeDependencies ?? []) {
      if (dependency === '*updateRC') updateRepairCodes(context)
      else updateDependentField(dependency, context)
    }
  }
  if (event.type === 'click') event.stopPropagation()
}

function updateRepairCodes({ fieldName, prefix, pos, part, relatedPositions, dialog }: FieldContext): void {
  if (!pos.processNumber || !dialog?.updateRcSelections) return
  submitField(fieldName, prefix, pos, { part, relatedPositions })
  dialog.updateRcSelections(pos.processNumber, pos.repairCode)
}

/** The callbacks of the dependent field are given the context of the field that changed. */
function updateDependentField(fieldName: string, context: FieldContext): void {
  const descriptor = descriptorOf(fieldName)
  if (!descriptor) return
  const id = context.prefix + fieldName
  const isHidden = Boolean(descriptor.checkHidden?.(context))
  showRow(id, !isHidden)
  if (isHidden) setDisabled(id, true)
  else {
    // A field that was hidden is disabled still.
    if (descriptor.checkDisabled) setDisabled(id, descriptor.checkDisabled(context))
    else if (descriptor.checkHidden) setDisabled(id, false)
    if (descriptor.checkMandatory) setMandatory(id, descriptor.checkMandatory(context))
  }

  const element = elementOf(id, isTimeField(descriptor))
  if (!element) return
  if (!isMessageField(descriptor)) element.dispatchEvent(new CustomEvent(internalChangeEvent))
  else if (descriptor.getValue) setMarkup(element, formatting().escapeQuotes(descriptor.getValue(context)))
}

/** Writes a hint or warning anew after the data behind it changed. */
export function updateMessageField(
  fieldName: string,
  prefix: string,
  pos: RepairPosition,
  options?: Pick<FieldOptions, 'part'>,
): void {
  const id = prefix + fieldName
  const element = document.getElementById(id)
  const descriptor = descriptorOf(fieldName)
  if (!element || !descriptor) return
  const context = getContext(fieldName, prefix, pos, options)
  const isHidden = descriptor.checkHidden ? descriptor.checkHidden(context) : Boolean(descriptor.hidden)
  if (!isHidden) setMarkup(element, formatting().escapeQuotes(initialValue(context)))
  showRow(id, !isHidden)
}
