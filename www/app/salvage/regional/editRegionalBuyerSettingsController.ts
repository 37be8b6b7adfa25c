/*
 * Lets the stored mail of the regional market be edited and hands the result to close, with the
 * address lists in the server's form. The three head fields are noted in kept at each change, so a
 * later opening starts from what was typed.
 */
import { reactive, watch } from 'vue'
import type { withEditor } from '../../editor/services.ts'
import type { EnteredMail, MailDialogParameters } from '../tab/steps.ts'

type Needs = Pick<ReturnType<typeof withEditor>, 'addressBookService' | 'richTextConfigFactory'>

/** The address fields join by ",", the server splits at ";". */
const asStored = (addresses: string): string => addresses.replaceAll(',', ';')

/** Behind the form for the mail to the regional buyers. */
export function EditRegionalBuyerSettingsController(
  { addressBookService, richTextConfigFactory }: Needs,
  { regionalMarket, saveFn, kept }: MailDialogParameters,
  close: (result: EnteredMail) => void,
) {
  const { mail_cc, mail_bcc, mail_subject, mail_body } = regionalMarket.data
  const storedBcc = mail_bcc ?? ''
  const draft = kept.read()
  // The draft is spread after the stored head fields and so wins over them, but before body, which
  // therefore always starts from the market.
  const mail = reactive({
    cc: mail_cc ?? '',
    bcc: storedBcc,
    subject: mail_subject ?? '',
    ...draft,
    body: mail_body ?? '',
  })
  watch(mail, ({ cc, bcc, subject }) => kept.note({ cc, bcc, subject }, subject))

  return {
    mail,
    isRestored: draft !== undefined,
    editorOptions: richTextConfigFactory.create().disableSpellChecker().make(),
    getEmailsSuggestions: addressBookService.getEmailsSuggestions,
    // Both sides go through asStored, so lists that differ only in "," against ";" count as equal.
    canResetBcc: (): boolean => storedBcc !== '' && asStored(mail.bcc) !== asStored(storedBcc),
    resetBcc: (): void => void (mail.bcc = storedBcc),
    saveFn,
    ok: (body: string): void => close({ ...mail, cc: asStored(mail.cc), bcc: asStored(mail.bcc), body }),
  }
}
