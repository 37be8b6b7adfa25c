import type { Component } from '../call.ts'
import { storeForm } from '../contractOpening/form.ts'
import { checkDigitOf } from '../contractOpening/vinChecksum.ts'

export const contractOpeningPage: Component = {
  /** Takes the whole form while the page stays. */
  savePostData(call) {
    storeForm(call)
    return ''
  },

  verifyVinWithChecksum({ parameters }) {
    const typed = (name: string): string => (parameters.get(name) ?? '').trim().toUpperCase()
    return { checksumVerification: checkDigitOf(typed('vin')) === typed('checksum') ? 'ok' : 'nok' }
  },
}
