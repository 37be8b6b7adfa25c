/** What a mail must have before it is sent. The server checks the form of the recipient's address. */
import { addValidationMethod } from '../../../global/validation.ts'
import { message } from '../../../global/zavInstance.ts'

const copyAddress = /^\w+([-.]\w+)*@[a-z\d]+([.-][a-z\d]+)*\.[a-z\d]+$/i

const textIn = (html: string): string => new DOMParser().parseFromString(html, 'text/html').body.textContent.trim()

// The tags of an empty paragraph would be long enough by themselves.
addValidationMethod('minTextLength', (html, _field, least: number) => textIn(html).length >= least)

export const initValidation = () => ({
  rules: {
    fromName: { required: true },
    fromPhone: { required: true, minlength: 3, maxlength: 20 },
    fromAddress: { required: true, email: true },
    fromCCAddress: { maxlength: 150 },
    txtMessage: { required: true, minTextLength: 5 },
  },
  messages: {
    fromPhone: message('vehicleRepair.lbl.phoneVm'),
    fromAddress: message('vehicleRepair.lbl.emailVm'),
    txtMessage: message('vehicleRepair.lbl.descriptionVm'),
  },
})

export function prepareValidData(form: HTMLFormElement): void {
  const { rules, messages } = initValidation()
  zavInstance.setValidateOptions(form, rules, messages)
}

/** What is wrong is shown in the status panel. */
export async function isReadyToSend(form: HTMLFormElement): Promise<boolean> {
  const valueOf = (id: string): string => form.querySelector<HTMLInputElement>(`#${id}`)?.value.trim() ?? ''
  const copies = valueOf('fromCCAddress') ? valueOf('fromCCAddress').split(';') : []
  if (valueOf('txtEmail') && copies.every((address) => copyAddress.test(address.trim())))
    return zavInstance.isFormValid(form)
  zavInstance.showExceptions(message('vehicleRepair.lbl.errorEmail'))
  return false
}
