/** What the contract page checks before it sends its form. A condition or a check is the name of one of the page's. */
import type { FormMessages, FormRules } from '../../../www/zod/global/validation.ts'
import type { Language } from '../../handler.ts'
import { colonIn, sayIn, textIn } from '../../language.ts'
import { roleNames } from '../../contracts/roleNames.ts'
import { prefixes, roles } from './addresses.ts'
import { mostAmount } from './kinds.ts'

/**
 * Spread in after `required`, or given alone where the amount may be left out, as for
 * txtCommitmentToPay. It sets no decimalPlaces, which `count` puts at 0.
 */
const amount = { validateNumber: { min: 0, max: mostAmount } }
/** Kilometres, miles and hours may be typed in groups; the page then writes them as digits. */
const count = { digits: false, validateNumber: { min: 0, max: 999_999_999, decimalPlaces: 0 } }
/**
 * `required` holds the name of a condition here, so these dates are demanded just where
 * isWearField applies; lastMFK and damageDate carry dtChck without such a demand.
 */
const pastDay = { required: 'isWearField', dtChck: true }
/** The insurer's panel is out of sight in most countries. */
const withEmail = prefixes.filter((prefix) => prefix !== 'insurance')

/**
 * The keys are names of form fields. A plain string names a single check; an object joins several,
 * or ties `required` to a condition. The e-mail rules are built from withEmail, so a new prefix in
 * addresses.ts gets its rule by itself, while insurancetxtEmail gets none.
 */
export const validationRules: FormRules = {
  cboEconomicRegionsRU: 'cbo',
  txtRegistrationNumber: { required: 'isInsuranceField' },
  regDate: pastDay,
  regDateLatest: pastDay,
  gInspectionDate: 'isDate',
  vehicleBulidYear: { digits: true, min: 1900 },
  lastMFK: 'dtChck',
  txtVin: { required: 'isVinRequiredF' },
  txtKilometer: { required: 'isWearField', ...count },
  txtKilometerMiles: count,
  txtKilometerGesch: count,
  txtKilometerAng: count,
  txtMiles: count,
  txtOperatingHours: count,
  cboInsurance: 'cbo',
  txtInsuranceSelb: { required: 'isDeductibleField', ...amount },
  txtInsuranceSelfFlat: { required: 'isDeductibleField', ...amount },
  txtInsuranceSelfPercent: { required: 'isDeductibleField', validateNumber: { min: 0, max: 100 } },
  rbsTransferDeclarationExisting: 'rbsJa',
  rbsCoverType: { required: 'rbs' },
  damageDate: 'dtChck',
  txtCommitmentToPay: amount,
  txtReplacementCarPerDay: amount,
  txtFlatRateAgreementInclVat: amount,
  txtFlatRateAgreementExclVat: amount,
  opponenttxtRegistrationNumber: { required: 'isLiabilityField' },
  ...Object.fromEntries(withEmail.map((prefix) => [`${prefix}txtEmail`, 'email'])),
}

/** For the fields whose label would not tell which one is meant. */
export function validationMessagesIn(language: Language): FormMessages {
  const say = sayIn(language)
  const invalidEmail = say('Please enter a valid e-mail address.', 'Bitte geben Sie eine gültige E-Mail-Adresse ein.')
  // This walks the same withEmail as the rules, so a field with the e-mail check has its text too.
  // The role's name goes in front because these fields share one sentence.
  const emails = withEmail.map((prefix) => [
    `${prefix}txtEmail`,
    `${textIn(language, roleNames[roles[prefix]])}${colonIn(language)}${invalidEmail}`,
  ])
  // A key must be spelled as in validationRules, or its text belongs to no rule. There is one text
  // for a field, whichever of its checks fails: txtInsuranceSelb can be missing or out of range.
  return {
    ...Object.fromEntries(emails),
    cboEconomicRegionsRU: say('Please choose the economic region.', 'Bitte wählen Sie die Wirtschaftsregion.'),
    cboInsurance: say('Please choose the insurer.', 'Bitte wählen Sie die Versicherung.'),
    rbsCoverType: say('Please choose the kind of cover.', 'Bitte wählen Sie die Versicherungsart.'),
    txtInsuranceSelb: say(
      'Please enter the amount of the excess.',
      'Bitte geben Sie den Betrag der Selbstbeteiligung ein.',
    ),
    txtCommitmentToPay: say(
      'Please enter the commitment to pay as an amount.',
      'Bitte geben Sie die Kostenübernahme als Betrag ein.',
    ),
    rbsTransferDeclarationExisting: say(
      'Please say whether there is a declaration of assignment.',
      'Bitte geben Sie an, ob eine Abtretungserklärung vorliegt.',
    ),
    opponenttxtRegistrationNumber: say(
      'Please enter the registration number of the third party.',
      'Bitte geben Sie das Kennzeichen des Unfallgegners ein.',
    ),
  }
}
