/** Radios and multiple selects switch the fields that belong to their choices. */
import { selectMenuOf } from '../../../../global/widgets/selectMenu.ts'
import { fieldOf } from '../names.ts'
import { ratePage } from '../page/types.ts'
import type { Descriptor, IncludeChange } from '../types.ts'
import {
  giveBack,
  isBlocked,
  labelFinder,
  labelsIn,
  setAside,
  setEditable,
  setEnabled,
  setLabelMandatory,
  switchOff,
  type Field,
} from './fieldState.ts'
import { notifyChangeToPartsSelection } from './hostEvent.ts'
import { isRestoring } from './restoring.ts'

/** The descriptors of a control that switch other fields on and off. */
export interface IncludeChanges {
  /**
   * Their ids have no prefix; `prefix` is put in front to find the fields on the page.
   */
  changes: Descriptor[]
  prefix: string
}

interface Dependant extends IncludeChange {
  field: Field
  row: Element
}

/**
 * Entries whose field or row isn't on the page are dropped, and so are locked fields. Callers can
 * therefore switch whatever they get without checking again.
 */
const dependantsIn = ({ changes, prefix }: IncludeChanges): Dependant[] =>
  changes
    .flatMap(({ includeChanges = [] }) => includeChanges)
    .flatMap((entry) => {
      const field = fieldOf<Field>(prefix, entry.id)
      const row = field?.closest('li')
      return field && row && !isBlocked(field) ? [{ ...entry, field, row }] : []
    })

/**
 * The match is by part of the id: descriptor `lumpSum` fits a radio whose id ends in `_lumpSum`.
 * An id contained in another radio's id would fit there too.
 */
const dependantsOf = (radio: HTMLInputElement, params?: IncludeChanges): Dependant[] =>
  params ? dependantsIn({ ...params, changes: params.changes.filter(({ id }) => radio.id.includes(id)) }) : []

const fieldsIn = (row: Element): Field[] =>
  [...row.querySelectorAll<Field>('[type="text"], select:not(.hierarchy)')].filter((field) => !isBlocked(field))

const radiosIn = (row: Element): HTMLInputElement[] => [...row.querySelectorAll<HTMLInputElement>('[type="radio"]')]

/**
 * What becomes of the content depends on the kind: a checkbox keeps its tick, a select's value is
 * put aside for `giveBack`, and a text is emptied unless `contentSilient` is set.
 */
function closeDependant({ field, row, withRaidoChange }: Dependant, contentSilient: boolean): void {
  if (field.type === 'checkbox') return setEnabled(field, false)
  if (field instanceof HTMLSelectElement) {
    setAside(field)
    return setEnabled(field, false)
  }
  switchOff(field, contentSilient)
  setLabelMandatory(labelsIn(row), false)
  if (withRaidoChange) for (const radio of radiosIn(row)) radio.disabled = true
}

function openDependant({ field, row, withRaidoChange, noMandatory, hasMandatoryLabel }: Dependant): void {
  if (withRaidoChange) {
    const radios = radiosIn(row)
    for (const radio of radios) radio.disabled = false
    // The row's own radios decide over the field, so it stays closed until one of them is chosen.
    if (!radios.some(({ checked }) => checked)) return
  }
  setEnabled(field, true)
  if (field instanceof HTMLSelectElement) giveBack(field)
  if (field.type !== 'text') return
  setEditable(field, true)
  // The field's mark and the label's are set apart: `noMandatory` holds back the first,
  // `hasMandatoryLabel` asks for the second. With `withRaidoChange` both are set regardless.
  if (withRaidoChange || !noMandatory) field.classList.add('mandatory')
  if (withRaidoChange || hasMandatoryLabel) setLabelMandatory(labelsIn(row), true)
}

function closeOption(row: Element, contentSilient: boolean): void {
  const fields = fieldsIn(row)
  for (const field of fields) switchOff(field, contentSilient)
  setLabelMandatory(labelsIn(row), false)
  // A rate that keeps its value also goes on following the set above.
  if (contentSilient || !ratePage().hierarchyData?.hierarchyLevel) return
  // A value set by script fires no change event, so one is sent by hand. This is a second loop
  // because a listener that compares several fields of the row must find them all emptied already.
  for (const field of fields) if (field.type === 'text') field.dispatchEvent(new Event('change'))
}

function openOption(row: Element): void {
  const fields = fieldsIn(row)
  // One field marked `noMandatory` or `inputHidden` frees the whole row.
  const isMandatory = !fields.some((field) => field.matches('.noMandatory, .inputHidden'))
  for (const field of fields) {
    field.classList.toggle('mandatory', isMandatory)
    setEditable(field, true)
  }
  setLabelMandatory(labelsIn(row), isMandatory)
  // While inherited values are being restored, nobody has clicked, so no menu may spring open.
  if (fields[0] && !isRestoring()) selectMenuOf(fields[0])?.open()
}

/**
 * Every option of the group is closed, the chosen one included, before that one is opened. A field
 * that two options share is thus closed for the one and opened for the other, in this order;
 * opening inside the loop would let a later option close it again.
 */
export function handleRadioChange(radio: HTMLInputElement, params?: IncludeChanges, contentSilient = false): void {
  if (isBlocked(radio) || !radio.name) return
  for (const option of document.querySelectorAll<HTMLInputElement>(
    `[type="radio"][name="${CSS.escape(radio.name)}"]`,
  )) {
    const row = option.closest('li')
    if (row) closeOption(row, contentSilient)
    for (const dependant of dependantsOf(option, params)) closeDependant(dependant, contentSilient)
  }
  const row = radio.closest('li')
  if (row) openOption(row)
  dependantsOf(radio, params).forEach(openDependant)
  notifyChangeToPartsSelection()
}

/** Of a multiple select. */
export function followChoices({ selectedOptions }: HTMLSelectElement, params: IncludeChanges): void {
  const chosen = [...selectedOptions].map(({ value }) => value)
  for (const { field, active_val, defaultValue = '' } of dependantsIn(params)) {
    // Each dependent field hangs on one value of the select, whatever else is chosen.
    const isActive = chosen.some((value) => value === active_val)
    field.classList.remove('error')
    field.classList.toggle('mandatory', isActive)
    if (!isActive) setAside(field)
    else {
      giveBack(field)
      // A value given back wins over the default: a counter of 3 returns as 3, and only a field
      // that is still empty gets its 1.
      field.value ||= String(defaultValue)
    }
    setEditable(field, isActive)
    // Unlike a text closed by a radio, which is only read-only, this one is disabled as well.
    setEnabled(field, isActive)
    setLabelMandatory(labelFinder(field), isActive)
  }
}
