/*
 * Keeps a label with its e-mail addresses and writes them as one text. Missing fields are filled
 * with an empty label and an empty list.
 */
import { BaseSkeleton } from './entitySkeleton.ts'
import { deepMerge, type DataRecord } from './paths.ts'

interface EmailAddresses {
  label: string
  email_addresses: string[]
}

/** The e-mail addresses of a participant under one label. */
export class EmailContainer extends BaseSkeleton<EmailAddresses> {
  constructor(record?: DataRecord) {
    super(deepMerge({ label: '', email_addresses: [] }, record))
  }

  getEmailAddresses(): string[] {
    return this.data?.email_addresses ?? []
  }

  hasEmailAddresses(): boolean {
    return this.getEmailAddresses().length > 0
  }

  getAsString(): string {
    const label = this.data?.label ?? ''
    // With label "Ann" and two addresses this gives "Ann (first; second)"; without addresses just
    // "Ann".
    return this.hasEmailAddresses() ? `${label} (${this.getEmailAddresses().join('; ')})` : label
  }
}
