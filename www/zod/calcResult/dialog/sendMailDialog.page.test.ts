/*
 * Drives the mail dialog in a real browser page against queued server answers, and checks both
 * what the user is told and what was requested. Each opening makes a start request of its own, so
 * the recorded requests begin with that one and the sent mails or drafts follow. The module
 * remembers its open dialog, which is why every test must leave it closed.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { asksBeforeUnload } from '../../testing/unloading.ts'
import { sendMailDialog } from './sendMailDialog.ts'
import type { MailStart } from './sendMailDialog/records.ts'

const byId = (id: string) => document.getElementById(id) as HTMLInputElement
const notice = () => byId('summaryValidation')?.textContent
const editor = () => document.querySelector<HTMLElement>('[role="textbox"]')!

/**
 * The start request gets the user's data, overlaid by what the test passes. Any other request
 * takes the next answer from the queue, so the answers must stand in the order of the sends.
 */
function serve(answers: unknown[], start: MailStart = {}): Fields[] {
  const user = { az: '17', dossierName: 'D-1', userName: 'Anna', userPhone: '040 1', userMail: 'anna@example.org' }
  return answeringPage(({ action }) => (action === 'startSendEmailFiles' ? { ...user, ...start } : answers.shift()))
}

/**
 * The click disables the button at once, so its being enabled again marks the end of the try.
 * After a success the button is gone, and the missing element counts as not disabled.
 */
async function send(): Promise<void> {
  byId('dlgBtnOk').click()
  await expect.poll(() => byId('dlgBtnOk')?.disabled ?? false).toBe(false)
}

// A dialog left open would make the next test's opening only focus it, without a request.
afterEach(() => byId('dlgBtnCancel')?.click())

const address = 'schadenservice.kraftfahrt@versicherung-hamburg.example.com'

test('the mail stays in its dialog until the server has sent it', async () => {
  const refusal = { error: 'Wrong address', title: 'Not sent', resultNote: 'Standard: 2' }
  const requests = serve([refusal, outOfOrder(), {}], { resultNote: 'Standard: 1' })
  await sendMailDialog.sendEmailFiles(null, false, 'glass')
  await send()
  expect(notice()).toContain('An e-mail address is missing')
  expect(asksBeforeUnload()).toBe(false)
  await userEvent.fill(byId('txtEmail'), address)
  await userEvent.type(editor(), 'Hi')
  expect(asksBeforeUnload()).toBe(true)
  await send()
  // "Hi" has 2 characters; the tags around it do not count towards the 5.
  expect(notice()).toContain('at least 5 characters')
  await userEvent.type(editor(), '{Enter}there')
  document.querySelector<HTMLElement>('[data-ref="rtl"] button')!.click()
  // Opening again while the dialog is open asks the server nothing. The single request so far also
  // shows that both refused tries stopped in the browser.
  await sendMailDialog.sendEmailFiles(null, false, 'glass')
  expect(requests).toHaveLength(1)

  await send()
  expect(notice()).toMatch(/Not sent\s+Wrong address/)
  await send()
  expect(notice()).toContain('Out of order. (500)')
  await send()
  expect([notice()?.trim(), byId('sendFilesByEmail')]).toEqual(['The e-mail was sent.', null])
  expect(asksBeforeUnload()).toBe(false)
  // Index 3 is the third mail, after the start, the refusal and the failure. It carries "Standard:
  // 2", which the refusal had put in place of "Standard: 1".
  expect(requests[3]).toMatchObject({
    emailsupport: 'false',
    calculationType: 'glass',
    az: '17',
    txtEmail: address,
    resultNote: 'Standard: 2',
  })
  expect(requests[3]!.txtMessage).toMatch(/^<p>Hi<\/p><p dir="rtl">there/)
})

test('a support request checks the sender, and tells its boxes as true or false', async () => {
  const requests = serve([{}])
  await sendMailDialog.sendEmailFiles('help@example.org', false, null)
  await userEvent.type(editor(), 'It fails')
  byId('paint').click()
  for (const [id, wrong, text, right] of [
    ['fromPhone', '12', '3 to 20 characters', '123'],
    ['fromAddress', 'anna', 'valid e-mail address', 'anna@example.org'],
    ['fromCCAddress', 'a@b.de;', 'not valid', 'a@b.de ; c.d@e.org'],
    ['fromCCAddress', `${'a'.repeat(150)}@b.de`, 'at most 150', 'a@b.de ; c.d@e.org'],
  ] as const) {
    byId(id).value = wrong
    await send()
    expect(notice()).toContain(text)
    byId(id).value = right
  }
  await send()
  // The array must match in length too: five tries, but one mail. An unticked box is sent as false
  // and not left out.
  expect(requests.slice(1)).toMatchObject([
    {
      emailsupport: 'true',
      txtEmail: 'help@example.org',
      calculation: 'false',
      paint: 'true',
      responseRequired: 'true',
      fromName: 'Anna',
    },
  ])
})

test('a Swiss mail has its subject and a cleaned opening', async () => {
  serve([], { isSwitzerlandProcess: true, messageIntro: '<b onclick="steal()">Grüezi</b>' })
  await sendMailDialog.sendEmailFiles(null, false, null)
  expect([byId('txtSubject').value, byId('txtMailIntroMessage').innerHTML]).toEqual(['D-1', '<b>Grüezi</b>'])
})

test('a draft is saved as a file; an answer without one says so', async () => {
  const requests = serve([{}, { emailFile: 'Subject: x' }])
  const saved: string[] = []
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download)
  })
  onTestFinished(() => click.mockRestore())
  await sendMailDialog.sendEmailFiles(null, true, null)
  expect(notice()).toContain('The draft could not be made')
  await sendMailDialog.sendEmailFiles(null, true, null)
  expect(saved).toEqual(['draft.eml'])
  expect(requests[1]).toMatchObject({ action: 'createEmailDraft', txtSubject: 'D-1' })
  // The note shown with the draft is a dialog of its own, which the clean-up after each test does
  // not close.
  byId('btnExtSelOK').click()
})
