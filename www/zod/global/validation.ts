import type { CalculatorRule } from './calculator.ts'
import { reportFailure } from './reportFailure.ts'
import { failedMethod, messageFor, type Field, type FieldMessages, type FieldRules } from './validation/rules.ts'

export { addValidationMethod, type Field, type FieldMessages, type FieldRules } from './validation/rules.ts'

/** By field name. A text names the one method of the field. */
export type FormRules = Record<string, FieldRules | string | undefined>
export type FormMessages = Record<string, FieldMessages | undefined>

export interface FieldError {
  element: Field
  method: string
  message: string
}

interface ValidationSettings {
  rules: FormRules
  messages: FormMessages
  /** The fields that are left out, besides the disabled ones. */
  ignore: string | ((field: Field) => boolean)
  errorClass: string
  validClass: string
  showErrors(errorMap: Record<string, string>, errorList: FieldError[]): void
  /** Takes the place of the browser's own submission of a form that has passed. */
  submitHandler?(form: HTMLFormElement): void
}

const defaults: Omit<ValidationSettings, 'rules' | 'messages'> = {
  ignore: '.ignoreValid',
  errorClass: 'error',
  validClass: 'valid',
  showErrors: (errorMap, errorList) => zavInstance.showValidationErrors(errorMap, errorList),
}

/** Classes that bring the rule of their name. */
const classRules = ['required', 'digits', 'email']

const isChoice = (field: Field): boolean => field.type === 'radio' || field.type === 'checkbox'

/** Checks a form when it is asked to or submitted, never while the user types. */
class FormValidator {
  /** Those of the last check. */
  errorList: FieldError[] = []
  readonly #form: HTMLFormElement
  settings: ValidationSettings

  constructor(form: HTMLFormElement, settings: ValidationSettings) {
    this.#form = form
    this.settings = settings
    form.noValidate = true
    form.addEventListener('submit', (event) => {
      event.preventDefault()
      this.#submit().catch(reportFailure)
    })
  }

  get errorMap(): Record<string, string> {
    return Object.fromEntries(this.errorList.map(({ element, message }) => [element.name, message]))
  }

  rulesOf(field: Field): FieldRules {
    const own = this.settings.rules[field.name]
    return {
      ...Object.fromEntries(classRules.filter((name) => field.classList.contains(name)).map((name) => [name, true])),
      ...(typeof own === 'string' ? { [own]: true } : own),
    }
  }

  /** Checks all fields, marks them, and shows what is wrong. */
  async form(): Promise<boolean> {
    const errors: FieldError[] = []
    for (const field of this.#fields()) errors.push(...(await this.#check(field)))
    this.#show(errors)
    return errors.length === 0
  }

  /** The same for one field; what the other fields were told stays. */
  async element(field: Field): Promise<boolean> {
    const errors = await this.#check(field)
    this.#show([...this.errorList.filter(({ element }) => element.name !== field.name), ...errors])
    return errors.length === 0
  }

  async #submit(): Promise<void> {
    if (!(await this.form())) return
    if (this.settings.submitHandler) this.settings.submitHandler(this.#form)
    // A form without an address is sent by its page; the browser would load the page anew and lose the entries.
    else if (this.#form.hasAttribute('action')) this.#form.submit()
  }

  #inputs = (): Field[] => [...this.#form.querySelectorAll<Field>(':is(input, select, textarea)[name]')]

  #group = (field: Field): Field[] =>
    isChoice(field) ? this.#inputs().filter(({ name }) => name === field.name) : [field]

  #isLeftOut(field: Field): boolean {
    const { ignore } = this.settings
    return field.matches(':disabled') || (typeof ignore === 'string' ? field.matches(ignore) : ignore(field))
  }

  /** The first that takes part stands for a group of radio buttons or check boxes. */
  #fields = (): Field[] =>
    this.#inputs().filter((field) => {
      const group = this.#group(field)
      return field === (group.find((member) => !this.#isLeftOut(member)) ?? group[0])
    })

  async #check(field: Field): Promise<FieldError[]> {
    const group = this.#group(field)
    const rules = this.#isLeftOut(field) ? {} : this.rulesOf(field)
    const value = isChoice(field) ? (group.find((member) => member.matches(':checked'))?.value ?? '') : field.value
    const method = await failedMethod(value, field, rules)
    for (const member of group) this.#mark(member, method !== undefined, Object.keys(rules).length > 0)
    if (!method) return []
    return [{ element: field, method, message: messageFor(field, method, rules, this.settings.messages[field.name]) }]
  }

  #mark(field: Field, hasFailed: boolean, hasRules: boolean): void {
    // A box without rules may share its parent with one that has just been marked.
    if (!hasRules && !field.ariaInvalid) return
    const { classList } = isChoice(field) ? field.parentElement! : field
    classList.toggle(this.settings.errorClass, hasFailed)
    classList.toggle(this.settings.validClass, !hasFailed)
    field.ariaInvalid = hasFailed ? 'true' : null
  }

  #show(errors: FieldError[]): void {
    this.errorList = errors
    this.settings.showErrors(this.errorMap, errors)
  }
}

const validators = new WeakMap<Element, FormValidator>()

const formOf = (form: HTMLFormElement | string | undefined): Element | null | undefined =>
  typeof form === 'string' ? document.getElementById(form) : (form ?? document.forms[0])

/** Of a form, of the form with that id, or else of the page's form; none until its rules are set. */
export function validatorOf(form?: HTMLFormElement | string): FormValidator | undefined {
  const element = formOf(form)
  return element ? validators.get(element) : undefined
}

export interface PageValidation {
  /** A second call for a form replaces its rules. */
  setValidateOptions(
    form: HTMLFormElement | string,
    rulesObj?: FormRules,
    messagesObj?: FormMessages,
    settingsObj?: Partial<ValidationSettings>,
  ): FormValidator
  /** Of the page's form unless another is named; one without rules passes. What is wrong is shown in the status panel. */
  isFormValid(form?: HTMLFormElement | string): boolean | Promise<boolean>
  /** The rules by which a field's form checks it. */
  validationRules(field: Element): CalculatorRule
}

export const validation: PageValidation = {
  setValidateOptions(form, rulesObj, messagesObj, settingsObj = {}) {
    const element = formOf(form)
    if (!(element instanceof HTMLFormElement)) throw new Error('There is no form to validate')
    const settings = {
      ...defaults,
      ...settingsObj,
      rules: rulesObj ?? settingsObj.rules ?? {},
      messages: messagesObj ?? settingsObj.messages ?? {},
    }
    const validator = validators.get(element) ?? new FormValidator(element, settings)
    validator.settings = settings
    validators.set(element, validator)
    return validator
  },

  isFormValid: (form) => validatorOf(form)?.form() ?? true,

  validationRules(field) {
    const form = field.closest('form')
    return (form && validatorOf(form)?.rulesOf(field as Field)) ?? {}
  },
}
