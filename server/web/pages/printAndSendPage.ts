/*
 * Describes the flow's last step, where a case is printed and sent. The address, vehicle and
 * insurance are written by one writer made for the contract and the user's language. Attachments,
 * the facts about sending and a note beside the button come from the call itself.
 */
import type { FooterButton } from '../../../www/zod/global/pageRecord.ts'
import type { PrintAndSendData } from '../../../www/zod/mervalo/printAndSendPage/records.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import { sayIn, filled } from '../../language.ts'
import { contractOf, type WebCall } from '../call.ts'
import { contactOutputOf, dayText, vehicleRecordOf } from '../contactRecords.ts'
import { isInsuredEvent } from '../contractOpening/fields.ts'
import { attachmentRowsOf } from '../printAndSend/attachments.ts'
import { insuranceRecordOf } from '../printAndSend/insuranceRecord.ts'
import { hasResult, sendingFactsOf } from '../printAndSend/sending.ts'
import { unreadWarnings } from '../resultPage/besideResult.ts'
import type { WebPage } from '../webPage.ts'

/**
 * With a result, the note joins the unread warnings and the day of the last sending; without one,
 * it says what is to be done first.
 */
function sendingNoteOf(call: WebCall): string | undefined {
  const say = sayIn(call.language)
  const day = dayText(contractOf(call).claim?.sent)
  if (hasResult(call)) {
    // Without a day of sending this stays empty and adds no note.
    const sent = day && filled(say('The case was last sent on {0}.', 'Der Fall wurde zuletzt am {0} gesendet.'), day)
    const notes = [...unreadWarnings(call), ...(sent ? [sent] : [])]
    // Each note ends with exactly one full stop: "A" and "B." become "A. B.". No notes at all give
    // an empty text, which `||` turns into undefined.
    return notes.map((text) => (text.endsWith('.') ? text : `${text}.`)).join(' ') || undefined
  }
  return say(
    'There is no calculation to send yet. Mark the damage in the part selection first.',
    'Es gibt noch keine Kalkulation zum Senden. Erfassen Sie zuerst den Schaden in der Teileauswahl.',
  )
}

/**
 * These two do not depend on the case, unlike the send button, which the page adds as its last
 * one.
 */
const printing: FooterButton[] = [
  { id: 'printButton', title: 'common.btn.print', click: ['printAndSend.print'] },
  { id: 'damageReportButton', title: 'vehicleRepair.lbl.damageReportShort', click: ['printAndSend.damageReport'] },
]
const send: FooterButton = {
  id: 'sendButton',
  classes: 'webButtonMain',
  title: 'vehicleRepair.lbl.sendNow',
  click: ['printAndSend.send'],
}

export const printAndSendPage: WebPage = {
  title: 'mervalo.lbl.menu.printAndSend',
  component: 'vehicleRepair.printAndSendPage',
  menu: 'flow',
  // The insurance chapter appears only for an insured event, although `data` below fills the
  // insurance record in either case.
  chapters: (call) => [
    { id: 'pnlOwner', title: 'vehicleRepair.lbl.chapter.owner' },
    { id: 'pnlVehicle', title: 'common.lbl.vehicle' },
    ...(isInsuredEvent(contractOf(call)) ? [{ id: 'pnlInsurance', title: 'vehicleRepair.lbl.insurance' }] : []),
    { id: 'pnlAttachments', title: 'common.lbl.attachments' },
    { id: 'pnlAttachmentMgmt', title: 'vehicleRepair.lbl.attachedPictures' },
  ],
  buttons: () => printing,
  // The button is offered only if the facts about sending mark a GDV case; undefined leaves the
  // place empty.
  lastButton: (call) => (sendingFactsOf(call).isGdvCase ? send : undefined),
  data(call): PrintAndSendData {
    const contract = contractOf(call)
    const writer = writerFor(contract, call.language)
    // A contract may have no owner; `ownerAddress` then stays empty instead of being written from
    // nothing.
    const { owner } = contract.parties
    return {
      ownerAddress: owner && contactOutputOf(owner, writer),
      vehicle: vehicleRecordOf(writer),
      insurance: insuranceRecordOf(writer),
      attachments: attachmentRowsOf(call),
      sending: sendingFactsOf(call),
      sendingNote: sendingNoteOf(call),
    }
  },
}
