/*
 * Mounts the mail dialog, types into it as a user would, and checks what reaches close.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage, type } from '../../testing/showPage.ts'
import RegionalMailDialog from './RegionalMailDialog.vue'

test('who gets a copy of the mail in secret is named in no other field', async () => {
  const close = vi.fn()
  const kept = { read: () => undefined, note: () => {}, drop: () => {} }
  const data = { mail_cc: 'a@x.example', mail_bcc: 'b@x.example', mail_subject: 'Wreck', mail_body: '<p>Car</p>' }
  const page = await showPage(RegionalMailDialog, {
    props: { parameters: { regionalMarket: { data }, saveFn: async () => {}, kept }, close },
    // Whatever the page requests is answered with a plain success, so the test needs no stored
    // case.
    prepare: ({ server }) => vi.spyOn(server, 'send').mockResolvedValue({ status: 'SUCCESS' }),
  })
  onTestFinished(page.close)
  // The typed address joins the one already there, so bcc holds both, split by ";", while cc keeps
  // only its own.
  await type(page.field('Blind copy'), 'c@x.example')
  await type(page.field('Subject'), 'Damaged car')
  page.root.querySelector<HTMLElement>('.button--main')!.click()
  const mail = { cc: 'a@x.example', bcc: 'b@x.example;c@x.example', subject: 'Damaged car', body: '<p>Car</p>' }
  await expect.poll(() => close.mock.calls).toEqual([[mail]])
})
