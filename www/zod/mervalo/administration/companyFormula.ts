/** What the company's data must be like. The page tells the user; the server refuses what gets past it. */
import type { CompanyFieldId } from './records.ts'

export interface CompanyRule {
  maxlength?: number
  required?: boolean
  digits?: boolean
  email?: boolean
}

/**
 * One source for three uses: the maxlength of the fields, the star at their labels and the options
 * of the form's validation.
 */
export const companyRules: Record<CompanyFieldId, CompanyRule> = {
  txtNameShort: { maxlength: 30 },
  txtNameLong: {},
  txtStreet: { maxlength: 50 },
  txtStreetNumber: { maxlength: 15 },
  txtZip: { maxlength: 20, required: true, digits: true },
  txtCity: { maxlength: 40 },
  txtPhone: { maxlength: 20 },
  txtFax: { maxlength: 20 },
  txtEmail: { maxlength: 50, email: true },
  txtAccountNumber: { maxlength: 25, required: true },
  txtBankCodeNumber: { maxlength: 15, required: true },
  txtBank: { maxlength: 100, required: true },
  txtIban: { maxlength: 34 },
  txtBic: { maxlength: 11 },
  txtSalesTaxIdentificationNumber: { maxlength: 11, required: true },
  txtTaxNumber: { maxlength: 15, required: true },
}

/**
 * With satisfies the type keeps the exact keys, from which the contact table takes the names its
 * text columns may have.
 */
export const contactRules = {
  vorname: { maxlength: 50 },
  name: { maxlength: 50 },
  telGesch: { maxlength: 20 },
  EMail: { maxlength: 100, email: true },
} satisfies Record<string, CompanyRule>

export const formsOfAddress = ['titleMr', 'titleMrs']

/**
 * Judges the trimmed text, and an empty one fails only where the field is required. For txtZip, "
 * 12345 " passes with five digits, while "D-123" fails. An e-mail address needs one @ with text on
 * both sides, so "a@b" passes.
 */
export function follows(text: string, { maxlength = Infinity, required, digits, email }: CompanyRule): boolean {
  const value = text.trim()
  if (value === '') return !required
  return value.length <= maxlength && (!digits || /^\d+$/.test(value)) && (!email || /^[^\s@]+@[^\s@]+$/.test(value))
}
