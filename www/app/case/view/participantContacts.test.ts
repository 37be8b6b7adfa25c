/*
 * Checks which rows and link targets contactRows makes of a participant's contacts.
 */
import { expect, test } from 'vitest'
import { contactRows } from './participantContacts.ts'

test('a mobile number can be called and written to, and empty contacts give no row', () => {
  // The e-mail address begins like the SMS marker, but its target begins with mailto:, so it must
  // stay a mail link.
  const contacts = [
    { name: 'Telefon', value: '+49 40 1' },
    { name: 'Mobil', value: '+49 176 2' },
    { name: 'E-Mail', value: 'sendSms(1)@example.org' },
    { name: 'Fax', value: '+49 40 3' },
    { name: 'Skype', value: '' },
  ]
  expect(contactRows(contacts).map(({ name, href }) => [name, href])).toEqual([
    ['Telefon', 'tel:+49 40 1'],
    ['Mobil', 'tel:+49 176 2'],
    ['Mobil', 'sms:%2B49%20176%202'],
    ['E-Mail', 'mailto:sendSms(1)@example.org'],
    ['Fax', undefined],
  ])
})
