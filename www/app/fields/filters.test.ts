/*
 * Checks with tables of examples how codes are grouped for reading and how a party's contacts
 * become links, including empty values and unknown names.
 */
import { expect, test } from 'vitest'
import { callTo, participantContact, qvFormatter } from './filters.ts'

test.each([
  ['0603BJM', 'KBA', '0603/BJM'],
  ['0603/BJM', 'KBA', '0603/BJM'],
  ['ABCDEFGHIJKLMNOPQRSTUVWX', 'ECODE', 'AB CDE FGH IJK LMNO PQRST UVWX'],
  ['ABCDEFGHIJKLMNOPQRSTUVWX', 'ECODEDASHED', 'AB-CDE-FGH-IJK-LMNO-PQRST-UVWX'],
  ['x', 'other', 'x'],
  ['', 'KBA', undefined],
])('%s as %s', (code, type, shown) => expect(qvFormatter(code, type)).toBe(shown))

/**
 * The first entry has no value, so 'mobile' and 'sms' must pass over it and find '0171 1' in the
 * second.
 */
const contacts = [
  { name: 'Handy', value: '' },
  { name: 'MOBIL', value: '0171 1' },
  { name: 'E-Mail', value: 'a@b.de' },
  { name: 'Skype', value: 'me?chat&topic=x' },
]
// 'constructor' is a name that plain objects inherit; it must give no link, just like 'phone', for
// which no contact is listed.
test.each([
  ['mobile', 'tel:0171 1'],
  ['sms', '0171 1'],
  ['email', 'mailto:a@b.de'],
  ['skype', 'skype:me%3Fchat%26topic=x?call'],
  ['phone', ''],
  ['constructor', ''],
])('calling by %s', (service, link) => expect(callTo(contacts, service)).toBe(link))

test('a mobile number can be called and written to, and an unknown kind of contact gives no link', () => {
  expect(participantContact({ name: 'MOBILE', value: '0171 1' })).toMatchObject({
    value: [{ value: 'tel:0171 1' }, { value: "sendSms('0171 1')" }],
  })
  expect([participantContact({ name: 'Fax', value: '1' }), participantContact(undefined)]).toEqual(['', undefined])
})
