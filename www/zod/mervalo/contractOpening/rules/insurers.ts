/** The choice of the insurer, and the query for the vehicle's policy. */
import { defineActions } from '../../../global/actions.ts'
import { createElement, trustedMarkup } from '../../../global/markup.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { selectMenu } from '../../../global/widgets/selectMenu.ts'
import { message } from '../../../global/zavInstance.ts'
import { buttonIcons, drawIcon, type Icon } from '../../../icons/icons.ts'
import { all, byId, selectById } from '../elements.ts'
import { page } from '../page.ts'
import type { PolicyAnswer } from '../records.ts'
import { followInsurerAddress } from './insurerAddress.ts'
import { showWarning } from './warning.ts'

/** By the class of an option; the first that it has counts. */
const icons: [string, Icon][] = [
  ['kzVersaGN', buttonIcons.btnCancelRed],
  ['insuranceInactive', buttonIcons.btnZidadInvalid],
  ['kzVersaGJ', 'check'],
  ['insurance', 'building'],
]

/**
 * Only the first entry of the list that the option matches is drawn: one with both kzVersaGN and
 * insuranceInactive gets the red cancel icon alone. An option with none of the four classes stays
 * as it is. The icon is hidden from screen readers, as it only decorates the entry.
 */
function drawEntry(target: HTMLElement, { classList }: HTMLOptionElement): void {
  const [name, icon] = icons.find(([one]) => classList.contains(one)) ?? []
  if (!name || !icon) return
  target.classList.add('withInsuranceImage', name)
  target.prepend(Object.assign(createElement(trustedMarkup(drawIcon(icon))), { ariaHidden: 'true' }))
}

const text = (name: string): string => message(`vehicleRepair.message.contractOpening.insurance.${name}`)

/** The number that the query has entered. */
let foundNumber: string | undefined

/** Another insurer, or a corrected plate, can be asked anew. */
function reopenQuery(): void {
  page().uconExecuted = false
  page().updateInsuranceQuery()
}

/** The number of a policy is its insurer's. */
function followInsurer(): void {
  // Only a number that the query has entered is cleared. If it entered 123 and the field still
  // holds 123, the field is emptied; if the user has made it 1234, that stays. With nothing found
  // yet, foundNumber is undefined and equals no field value.
  const number = byId('txtInsuranceNumber')!
  if (number.value === foundNumber) number.value = ''
  foundNumber = undefined
  reopenQuery()
}

async function askForPolicy(): Promise<void> {
  const [plate, number] = [byId('txtRegistrationNumber')!, byId('txtInsuranceNumber')!]
  // Both values are kept from before the request, to be sent and then compared with the form once
  // the answer is there.
  const [insurance, registrationNumber] = [selectById('cboInsurance').value, plate.value]
  if (registrationNumber.trim() === '') {
    plate.focus()
    return page().showExceptions(text('query.noPlate'))
  }
  // A rejection ends the function here, so uconExecuted is not set and the query can be repeated.
  // The caller reports the failure.
  const { policyNumber } = await postAction<PolicyAnswer>({
    componentName: page().pageComponentDef,
    action: 'respInsuranceRequest',
    insurance,
    registrationNumber,
  })
  // The user may have chosen another insurer or changed the plate during the request. The answer
  // then belongs to neither and is dropped without a notice.
  if (insurance !== selectById('cboInsurance').value || registrationNumber !== plate.value) return
  // Has to be set before the update, which reads it to disable the button until reopenQuery resets
  // it.
  page().uconExecuted = true
  page().updateInsuranceQuery()
  // A number that the user has typed stays; the notice names the insurer's.
  if (number.value === '' || number.value === foundNumber) number.value = foundNumber = policyNumber
  page().showInfo('vehicleRepair.message.contractOpening.insurance.query.found', number.value !== policyNumber)
  page().formatErrorMessage(policyNumber)
}

defineActions({ 'contractOpening.queryInsurance': () => page().doRespInsuranceRequest() })

export const insurers = {
  /** Chooses the insurer that the attribute "defval" names, else none. */
  setupInsuranceCombobox(selector: string): void {
    for (const select of all<HTMLSelectElement>(selector)) {
      select.value = select.getAttribute('defval') ?? ''
      // The attribute counts once: a further call that finds none sets the select to the empty
      // value.
      select.removeAttribute('defval')
      // These classes decide on the icon in drawEntry and on the warning in onChangeInsurance. Any
      // value but N counts as kzVersaGJ.
      for (const option of select.querySelectorAll('[kzversag]'))
        option.classList.add(option.getAttribute('kzversag') === 'N' ? 'kzVersaGN' : 'kzVersaGJ')
      selectMenu(select, {
        funcCustomRender: drawEntry,
        change: (_event, { item }) => page().onChangeInsurance(item, text('not.active'), text('kzVersaGN')),
      })
    }
    // foundNumber outlives a drawing of the form, so it is reset here, and the button gets its
    // first state. The number field and the button must exist by now.
    followInsurer()
  },

  /** Once the form is drawn. */
  followPlate: (): void => byId('txtRegistrationNumber')!.addEventListener('change', reopenQuery),

  onChangeInsurance(option: HTMLOptionElement, inactiveText: string, unreachableText: string): void {
    if (option.matches('.kzVersaGN')) showWarning('Insurance', unreachableText)
    else if (option.matches('.insuranceInactive')) showWarning('Insurance', inactiveText)
    // The select has to hold the new choice first, since the two calls below read its selected
    // option. A warning does not stop the choice.
    page().cbo(option.value, selectById('cboInsurance'))
    followInsurerAddress()
    followInsurer()
  },

  updateInsuranceQuery(): void {
    const [option] = selectById('cboInsurance').selectedOptions
    const button = byId('btnInsuranceQuery')!
    // No query without an insurer, for one marked notHaveGdv, or again after an answer for the
    // same insurer and plate.
    button.disabled = !option?.value || option.matches('.notHaveGdv') || Boolean(page().uconExecuted)
    button.classList.toggle('btn_search', !button.disabled)
    button.classList.toggle('btn_search-dis', button.disabled)
  },

  doRespInsuranceRequest: (): void => void askForPolicy().catch(reportFailure),
}
