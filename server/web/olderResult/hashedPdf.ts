import { createHash } from 'node:crypto'
import { changeOpenContract, writableContractOf, type Action } from '../call.ts'
import { calculationFile } from '../resultPage/mail.ts'
import { shownResultOf } from '../resultPage/shownResult.ts'

/** Attaches the calculation to its contract, with a checksum by which a copy can be told from an altered one. */
export const generateHashedPdf: Action = async (call) => {
  writableContractOf(call)
  // Somebody may go on calculating while the file is written.
  const total = shownResultOf(call)?.costs.gross
  const { filename, type, bytes } = await calculationFile(call)
  const hash = createHash('sha256').update(bytes).digest('hex')
  changeOpenContract(call, ({ attachments }) => {
    if (!attachments.some(({ id }) => id === hash))
      attachments.push({ id: hash, filename, description: `SHA-256 ${hash}`, docType: '', total })
  })
  call.store.setFile(hash, type, bytes)
  return {}
}
