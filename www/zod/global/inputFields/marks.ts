import { aidButtonsOf, elementsOfField } from './elements.ts'
import type { FieldHost } from './host.ts'

const indicatorOf = (id: string): HTMLElement | null => document.getElementById(`${id}Mandatory`)

type Mark = 'ismandatory' | 'isdisabled' | 'isinvalid'
const isMarked = (id: string, mark: Mark): boolean => indicatorOf(id)?.dataset[mark] === 'true'
function mark(id: string, name: Mark, set: boolean): void {
  const indicator = indicatorOf(id)
  if (indicator) indicator.dataset[name] = String(set)
}

const isTextInput = (field: Element): field is HTMLInputElement | HTMLTextAreaElement =>
  field instanceof HTMLTextAreaElement ||
  (field instanceof HTMLInputElement && field.type !== 'checkbox' && field.type !== 'radio')

/** Whether a field is mandatory, invalid or disabled. */
export function marksOf(host: FieldHost) {
  const { classOf } = host

  const isMandatory = (id: string): boolean => isMarked(id, 'ismandatory')
  const isDisabled = (id: string): boolean => isMarked(id, 'isdisabled')
  const isInvalid = (id: string): boolean => isMarked(id, 'isinvalid')

  /** The asterisk and the label's emphasis; an empty label is never emphasised. */
  function showRequired(id: string, required: boolean): void {
    const indicator = indicatorOf(id)
    if (!indicator) return
    indicator.hidden = !required
    if (required) indicator.style.removeProperty('display')
    const label = indicator.closest(`.${classOf('ExtSelLabel')}`)
    label?.classList.toggle(classOf('LabelRequired'), required && label.classList.contains(classOf('DotLeader')))
  }

  /** Marks a field as mandatory. A disabled field only remembers it until it is enabled. */
  function setMandatory(id: string, mandatory: boolean): void {
    const fields = elementsOfField(id)
    if (fields.length === 0) return
    mark(id, 'ismandatory', mandatory)
    if (isDisabled(id)) return
    for (const field of fields) field.classList.toggle(classOf('InputRequired'), mandatory)
    showRequired(id, mandatory)
  }

  /** Marks a field as invalid. A disabled field only remembers it until it is enabled. */
  function setInvalid(id: string, invalid: boolean): void {
    const fields = elementsOfField(id)
    if (fields.length === 0) return
    mark(id, 'isinvalid', invalid)
    const shown = invalid && !isDisabled(id)
    for (const field of fields) field.classList.toggle(classOf('InputInvalid'), shown)
  }

  function setDisabled(id: string, disabled: boolean): void {
    const fields = elementsOfField(id)
    if (fields.length === 0) return
    mark(id, 'isdisabled', disabled)
    if (disabled) {
      showRequired(id, false)
      _setFieldDisabled(fields, true, false)
      for (const field of fields) field.classList.remove(classOf('InputInvalid'))
      return
    }
    _setFieldDisabled(fields, false, isMandatory(id))
    setMandatory(id, isMandatory(id))
    setInvalid(id, isInvalid(id))
  }

  /** Switches the inputs of one field off or on. A text stays selectable: an input that holds one becomes read-only instead. */
  function _setFieldDisabled(fields: readonly HTMLElement[], disabled: boolean, mandatory: boolean): void {
    const first = fields[0]
    if (!first) return
    const keepsText = isTextInput(first) && first.value !== ''
    for (const field of fields) {
      if (isTextInput(field)) field.readOnly = disabled && keepsText
      if ('disabled' in field) field.disabled = disabled && !keepsText

      if (disabled) field.tabIndex = -1
      else field.removeAttribute('tabindex')

      field.classList.toggle(classOf('InputRequired'), mandatory)
      if (!mandatory && 'value' in field && field.value === '') field.classList.remove(classOf('InputInvalid'))

      for (const button of aidButtonsOf(field)) button.disabled = disabled
    }
  }

  return { isMandatory, isDisabled, isInvalid, setMandatory, setInvalid, setDisabled, _setFieldDisabled }
}
