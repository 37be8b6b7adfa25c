/*
 * Feeds shortened user-agent texts of several browsers and devices to browserFacts and checks the
 * facts that tell them apart.
 */
import { expect, test } from 'vitest'
import { browserFacts } from './browserFacts.ts'

test.each([
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', { msie: true, gecko: false, version: '11.0' }],
  ['Mozilla/5.0 (X11; Linux; rv:128.0) Gecko/20100101 Firefox/128.0', { firefox: true, mozilla: true, gecko: true }],
  [
    'Mozilla/5.0 (Linux; Android 14.1; Pad) AppleWebKit/537.36 Chrome/120.0.0.0 Safari/537.36',
    { chrome: true, safari: false, mozilla: false, version: '120.0.0.0', androidVersion: '14.1', mobile: true },
  ],
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 16_1 like Mac OS X) AppleWebKit/605.1.15',
    { iphone: true, iphoneVersion: '16.1', ipadVersion: '0', androidVersion: 0, safari: true, mobile: true },
  ],
  [
    'Mozilla/5.0 (compatible; MSIE 9.0; Windows Phone OS 7_5)',
    { winMobile: true, winMobileVersion: '7_5', mobile: false },
  ],
])('%s', (agent, facts) => {
  // Facts that a row leaves out are not compared. Types count: a missing iPad version is the text
  // "0", a missing Android version the number 0.
  expect(browserFacts(agent)).toMatchObject(facts)
})
