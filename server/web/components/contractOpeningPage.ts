/*
 * Binds the actions of country and insurer to their functions, stores the sent form and compares a
 * typed check digit with the one worked out from the VIN.
 */
import type { Component } from '../call.ts'
import { countryActions } from '../contractOpening/country.ts'
import { storeForm } from '../contractOpening/form.ts'
import { respInsuranceRequest } from '../contractOpening/insurers.ts'
import { checkDigitOf } from '../contractOpening/vinChecksum.ts'

export const contractOpeningPage: Component = {
  ...countryActions,
  respInsuranceRequest,

  /** Takes the whole form while the page stays. */
  savePostData(call) {
    storeForm(call)
    return ''
  },

  verifyVinWithChecksum({ parameters }) {
    // Small letters and outer blanks don't count: ' x ' equals 'X'.
    const typed = (name: string): string => (parameters.get(name) ?? '').trim().toUpperCase()
    return { checksumVerification: checkDigitOf(typed('vin')) === typed('checksum') ? 'ok' : 'nok' }
  },
}
