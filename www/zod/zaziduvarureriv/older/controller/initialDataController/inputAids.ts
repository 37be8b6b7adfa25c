/** The pop-up calculator and the key pad, for the fields of the page's modules. */
import { reportFailure } from '../../../../global/reportFailure.ts'
import { listen } from '../../model/panelEvents.ts'
import { zodInstance } from '../../model/zodClass.ts'
import { initialDataView } from '../../view/initialDataView.ts'

const numberFields = new Map([
  [
    'damageScope',
    `input.priceManual, .timeManual, .numberManual, .timeProcess, .priceProcess, .quantity, .priceDetail, .dpnDetail, .timeDetail,
    .discountDetail, .numberDetail, .materialDetail, .discountManual, .materialManual`,
  ],
  ['dataEntry', 'input.numbers, .discounts, .integers'],
])

export function displayCalculator({ action }: { action: string }): void {
  if (!zodInstance.useCalculatorsOnInputFields) return
  const selector = numberFields.get(action)
  if (selector) for (const field of document.querySelectorAll(selector)) field.classList.add('numkeyboard')
  zavInstance.loadCalculator().catch(reportFailure)
}

let stopWriting: (() => void) | undefined

export function openKeyPad(field: HTMLInputElement, click: Event): void {
  if (!initialDataView.hasKeyPad()) return
  // First, since a key pad that is still open hands its value to the field that it was opened for.
  initialDataView.showKeyPad({ maximum: field.maxLength, oValue: field.value }, click)
  stopWriting?.()
  stopWriting = listen('setKeyPadValue', (value) => {
    field.value = value
    field.dispatchEvent(new Event('change', { bubbles: true }))
  })
}
