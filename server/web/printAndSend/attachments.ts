/** The documents of a contract. Their files are kept under ids of ours; the name that was sent is only shown. */
import { randomUUID } from 'node:crypto'
import type { AttachedPicture, AttachmentRow } from '../../../www/zod/mervalo/printAndSendPage/records.ts'
import { FileAnswer, Refusal } from '../../handler.ts'
import { storedContent, thumbnailOf } from '../../media/pictures.ts'
import { sayIn, filled } from '../../language.ts'
import type { Attachment } from '../../contracts/contract.ts'
import { serverBasePath } from '../../webAddresses.ts'
import { changeOpenContract, contractOf, writableContractOf, type Component, type WebCall } from '../call.ts'
import { filesIn } from '../components/imagesRemoteHelper/uploads.ts'
import { refusal } from '../../refusals.ts'

const largestMegabytes = 20
/**
 * In capitals, because addAttachment stores the file's extension that way as docType.
 */
const pictureTypes = ['JPG', 'JPEG', 'PNG', 'GIF', 'WEBP']

/** A replaced file gets a new address: a page never fetches a picture again that it has shown, whatever the headers say. */
function linkOf(call: WebCall, componentName: string, action: string, { id, revision }: Attachment): string {
  const query = new URLSearchParams({ componentName, action, cid: call.conversation.cid, id })
  // A file that was never replaced has no revision in its address; the first replacement adds
  // revision=1.
  if (revision) query.set('revision', String(revision))
  return `${serverBasePath}dispatcher--/call?${query}`
}

const rowOf = (call: WebCall, attachment: Attachment): AttachmentRow => ({
  id: attachment.id,
  description: attachment.description,
  docType: attachment.docType || sayIn(call.language)('File', 'Datei'),
  link: linkOf(call, 'vehicleRepair.printAndSendPage', 'getAttachment', attachment),
})

export const attachmentRowsOf = (call: WebCall): AttachmentRow[] =>
  contractOf(call).attachments.map((attachment) => rowOf(call, attachment))

/**
 * Looks only among the attachments of the call's own contract, so an id that belongs elsewhere is
 * refused like an unknown one.
 */
function askedAttachment(call: WebCall): Attachment {
  const attachment = contractOf(call).attachments.find(({ id }) => id === call.parameters.get('id'))
  if (!attachment) throw refusal('unknownItem', call.language)
  return attachment
}

interface Upload {
  filename: string
  type: string
  bytes: Uint8Array
}

async function uploadIn(call: WebCall): Promise<Upload> {
  // The result isn't needed. The call stands first so that a contract that can't be changed is
  // refused before the upload is read.
  writableContractOf(call)
  const [file] = await filesIn(call)
  if (!file) throw refusal('unreadable', call.language)
  // Some senders include a path, with either kind of slash: "C:\docs\a.pdf" becomes "a.pdf". Of a
  // long name the last 200 characters stay, which keeps the extension that addAttachment reads.
  const filename = file.name.split(/[/\\]/).at(-1)!.slice(-200)
  const say = sayIn(call.language)
  // Exactly 20 MB, or 20,971,520 bytes, still passes. The size is checked before the bytes are
  // taken out of the file.
  if (file.size > largestMegabytes * 2 ** 20)
    throw new Refusal(
      413,
      filled(say('The file is larger than {0} MB', 'Die Datei ist größer als {0} MB'), largestMegabytes),
    )
  return { filename, type: file.type || 'application/octet-stream', bytes: await file.bytes() }
}

/** As after an upload whose answer was lost. */
const isAttached = (call: WebCall, { filename, bytes }: Upload): boolean =>
  contractOf(call).attachments.some(
    (one) => one.filename === filename && Buffer.compare(storedContent(call.store, one).bytes, bytes) === 0,
  )

/** Gives its id. With that of an attachment, the file takes its place. */
function addAttachment(call: WebCall, { filename, type, bytes }: Upload, id: string = randomUUID()): string {
  // The extension in capitals, so "photo.jpeg" gives "JPEG". A name without one, or with one
  // longer than eight characters, gives an empty text, for which rowOf shows a general word.
  const docType = /\.(\w{1,8})$/.exec(filename)?.[1]!.toUpperCase() ?? ''
  // The contract is changed before the file is stored, so if that change throws, the earlier
  // content under this id remains. A replacement also overwrites the description with the new file
  // name.
  changeOpenContract(call, ({ attachments }) => {
    const named = { filename, description: filename, docType }
    const replaced = attachments.find((one) => one.id === id)
    if (replaced) Object.assign(replaced, named, { revision: (replaced.revision ?? 0) + 1 })
    else attachments.push({ id, ...named })
  })
  call.store.setFile(id, type, bytes)
  return id
}

/** One that is gone already is no failure: the list says how things are. */
function deleteAttachment(call: WebCall): void {
  const id = call.parameters.get('id')
  // Only an id in this contract's list gets as far as deleteFile, which is also why the id can't
  // be null there.
  if (!writableContractOf(call).attachments.some((attachment) => attachment.id === id)) return
  changeOpenContract(call, (contract) => (contract.attachments = contract.attachments.filter((one) => one.id !== id)))
  call.store.deleteFile(id!)
}

/**
 * Both modes answer with the whole list as it then stands, so a repeated upload or deletion gets
 * the same kind of answer as the first.
 */
export const attachmentActions: Component = {
  async editAttachments(call) {
    const mode = call.parameters.get('mode')
    if (mode === 'new') {
      const upload = await uploadIn(call)
      if (!isAttached(call, upload)) addAttachment(call, upload)
    } else if (mode === 'delete') deleteAttachment(call)
    else throw refusal('unreadable', call.language)
    return attachmentRowsOf(call)
  },

  getAttachment(call) {
    const attachment = askedAttachment(call)
    const { bytes, type } = storedContent(call.store, attachment)
    return new FileAnswer(bytes, type, attachment.filename)
  },
}

export const attachmentMgmtComponentMvl: Component = {
  // What counts as a picture is decided by the extension in docType, not by the content type that
  // was sent.
  getPictures: (call): AttachedPicture[] =>
    contractOf(call)
      .attachments.filter(({ docType }) => pictureTypes.includes(docType))
      .map((attachment) => ({
        ...rowOf(call, attachment),
        thumbnail: linkOf(call, 'vehicleRepair.attachmentMgmtComponentMvl', 'getThumbnail', attachment),
      })),

  /** A copy can be saved even when somebody has deleted the original meanwhile. */
  async savePicture(call) {
    // An undefined id makes addAttachment choose a new one, which is how a copy comes about.
    // Otherwise the original is looked up only after the upload has been read, so one deleted
    // during that time is refused and not added again under its old id.
    const id = addAttachment(
      call,
      await uploadIn(call),
      call.parameters.get('asCopy') === 'true' ? undefined : askedAttachment(call).id,
    )
    return { id, rows: attachmentRowsOf(call) }
  },

  getThumbnail: (call) => thumbnailOf(storedContent(call.store, askedAttachment(call)), '400x300'),
}
