/** What the settings page and the settings dialog of the part selection share. */
import { createCookie, readCookie } from '../../global/cookies.ts'
import { postAction } from '../../global/postAction.ts'
import type { RequestData } from '../../global/requests.ts'
import type { Field } from '../../global/validation.ts'

const input = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)
const inputs = (...ids: string[]): HTMLInputElement[] => ids.flatMap((id) => input(id) ?? [])

const excluding: Record<string, string | undefined> = {
  chkShowSparePartSurcharge: 'chkSparePartSurchargeSeparated',
  chkSparePartSurchargeSeparated: 'chkShowSparePartSurcharge',
}

/** The fields are usable while the box is ticked. */
function follow(boxId: string, fields: HTMLInputElement[]): void {
  const isOn = input(boxId)?.checked ?? false
  for (const field of fields) {
    field.disabled = !isOn
    if (!isOn) field.checked = false
    for (const label of field.labels ?? []) {
      if (label.matches('.calculator-custom-label')) label.classList.toggle('disabled-text-color', !isOn)
    }
  }
}

const fieldsIn = (area: ParentNode): Field[] => [...area.querySelectorAll<Field>(':is(input, select, textarea)[name]')]

/** The fields of which the server has a value. An empty field is sent only to take such a value away. */
const stored = new WeakSet<Field>()

/** What each field would have sent when the page was drawn, or has sent with the last save. */
const seen = new WeakMap<Field, string | boolean | undefined>()

function wasDrawnFilled(field: Field): boolean {
  if (!(field instanceof HTMLSelectElement)) return field.defaultValue.trim() !== ''
  return [...field.options].some(({ defaultSelected, value }) => defaultSelected && value !== '')
}

function valueToSend(field: Field): string | boolean | undefined {
  const value = field.value.trim()
  if (field instanceof HTMLInputElement) {
    if (field.type === 'checkbox') return field.checked
    if (field.type === 'radio') return field.checked ? value : undefined
    if (field.type !== 'text' && field.type !== 'url') return undefined
  }
  return !field.disabled && (value || stored.has(field) || wasDrawnFilled(field)) ? value : undefined
}

interface SaveOptions<Parameters> {
  button?: HTMLElement | null
  /** Without it the whole page is saved. */
  chapterId?: string | null
  /** Runs after the save, with the parameters. */
  callback?: ((parameters: Parameters) => unknown) | null
  parameters?: Parameters
  extraFields?: RequestData
  /** Runs when the fields are right and written as they are sent. */
  sending?(): void
}

export const settingsTools = {
  readCookie,
  createCookie,

  checkSelection(id: string, checked: boolean): void {
    const box = input(id)
    if (box) box.checked = checked
    const other = excluding[id]
    if (checked && other) settingsTools.checkSelection(other, false)
  },

  checkShowCalculatorsSetting: (): void =>
    follow('chkShowCalculators', inputs('chkTooltipLeft', 'chkHideCalculatorIcons')),

  checkOptimizationCalculationSetting: (): void =>
    follow('chkCalculationOptimization', inputs('calculationOptimizationURL', 'calculationOptimizationParams')),

  /** For a page that fills fields after it has drawn them: what they hold now can be emptied. */
  noteStoredValues(area: ParentNode): void {
    for (const field of fieldsIn(area)) {
      if (field.value.trim()) stored.add(field)
      seen.set(field, valueToSend(field))
    }
  },

  /** Saves the fields of a chapter, or of the whole page. False for an invalid form; a failure is shown, and rejects. */
  async doSave<Parameters>(
    componentName: string,
    action: string,
    { button, chapterId, callback, parameters, extraFields, sending }: SaveOptions<Parameters> = {},
  ): Promise<boolean> {
    if (!(await zavInstance.isFormValid('settingsForm'))) return false
    sending?.()
    const fields = fieldsIn(chapterId ? document.getElementById(chapterId)! : document)
    const entries = fields.map((field) => ({ field, name: field.name, value: valueToSend(field) }))
    const sent = entries.filter(({ value }) => value !== undefined)
    // Somebody else may have changed them since.
    const untouched = sent.filter(({ field, value }) => seen.get(field) === value).map(({ name }) => name)
    for (const field of fields) if (field.value.trim()) stored.add(field)
    button?.style.setProperty('opacity', '0.6')
    try {
      await postAction({
        componentName,
        action,
        ...extraFields,
        ...(untouched.length > 0 && { untouched: JSON.stringify(untouched) }),
        ...Object.fromEntries(sent.map(({ name, value }) => [name, value])),
      })
    } finally {
      button?.style.removeProperty('opacity')
    }
    // Also those that sent nothing: a choice that is taken back later is a change again.
    for (const { field, value } of entries) seen.set(field, value)
    zavInstance.showSavePostInfo()
    await callback?.(parameters as Parameters)
    return true
  },
}
