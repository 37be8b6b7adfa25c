/*
 * Puts together the proposed mail to the regional buyers from fixed phrases, the vehicle's name
 * and the case number. patchMarket compares a sent subject with this result, so the same record
 * and language must give the same text.
 */
import { vehicleName } from '../../vehicleCatalogue/vehicleName.ts'
import { joined } from '../../joined.ts'
import type { Language } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { writtenIn } from '../../language.ts'

/**
 * writtenIn picks the entry, so each language it can return needs one here.
 */
const texts = {
  en: {
    subject: 'Damaged vehicle on offer',
    body: '<p>Dear Sir or Madam,</p><p>We ask for your bid for the vehicle that is described in the attachment.</p><p>Kind regards</p>',
  },
  de: {
    subject: 'Restwertanfrage',
    body: '<p>Sehr geehrte Damen und Herren,</p><p>wir bitten um Ihr Gebot für das im Anhang beschriebene Fahrzeug.</p><p>Mit freundlichen Grüßen</p>',
  },
}

/** The mail to the regional buyers until the user has written another. */
export const defaultMail = (record: CaseRecord, language: Language) => ({
  mail_subject: joined([texts[writtenIn(language)].subject, vehicleName(record), record.admin_data.case_no], ' · '),
  mail_body: texts[writtenIn(language)].body,
})
