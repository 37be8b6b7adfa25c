/** The documents of a valuation. Each is written once, a moment after it was ordered, and goes with the next run. */
import { writtenIn } from '../../language.ts'
import type { ValuationDocumentRecord } from '../../../www/app/valuation/types.ts'
import { valuationDocument, valuationDocumentKinds } from '../../documents/valuation.ts'
import { fail, FileAnswer, languageOf, ok, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { writePdf } from '../../pdf/document.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { lastResultsOf } from '../../valuation/caseResults.ts'
import { documentTypesOf, offersFor } from '../../valuation/view.ts'
import { wordingIn, type Wording } from '../../vehicleCatalogue/types.ts'
import { caseOf, casesOf } from '../cases/access.ts'
import { changeValuation } from './access.ts'

const writingTime = 1500

/**
 * Without documents this gives a new array that does not belong to the record, so whatever is
 * pushed into it would be lost. orderDocument can push because removeDocuments has set the list
 * just before.
 */
const documentsOf = ({ valuation }: CaseRecord): ValuationDocumentRecord[] =>
  (valuation.documents as ValuationDocumentRecord[] | null | undefined) ?? []

/** All of them, or those of one type. */
export function removeDocuments({ world }: Call, record: CaseRecord, type?: string): void {
  const [documents, isMeant] = [
    documentsOf(record),
    ({ category }: ValuationDocumentRecord) => !type || category === type,
  ]
  // The files go while the list still names them; afterwards their ids would be lost. A document
  // still being written vanishes from the list too, and write then finds nothing to complete.
  for (const { id } of documents.filter(isMeant)) world.store.deleteFile(id)
  record.valuation.documents = documents.filter((document) => !isMeant(document))
}

/**
 * Makes the PDF and then records how it went. The case may change while the PDF is being made, so
 * the result goes into the case as it is stored by then and not into the record handed over.
 */
async function write(call: Call, record: CaseRecord, { id, category }: ValuationDocumentRecord): Promise<void> {
  const { world } = call
  let bytes: Uint8Array | undefined
  try {
    bytes = await writePdf(valuationDocument({ world, record, language: writtenIn(languageOf(call)) }, category))
  } finally {
    // Runs after a failure as well, so that no document stays PENDING; the error itself still goes
    // on to the caller.
    casesOf(call).update(record.id, (now) => {
      const document = documentsOf(now).find((each) => each.id === id)
      // The document was removed or replaced in the meantime. Its bytes are dropped, so no file is
      // left that no list names.
      if (!document) return
      document.state = bytes ? 'READY' : 'NONE'
      if (!bytes) return
      // The file lies under the id of the document, and the link is built from category and id the
      // way getDocuments and getFile take it apart again.
      world.store.setFile(id, 'application/pdf', bytes)
      document.link = `/api/cases/${record.id}/valuation/documents/${category.toLowerCase()}/${id}.pdf`
    })
  }
}

/** Orders a document of a case that has been valued, in place of an earlier one of its type. The caller stores the case. */
export function orderDocument(call: Call, record: CaseRecord, category: string): void {
  // The category has to be a key of valuationDocumentKinds, or reading its title throws.
  const title = wordingIn(languageOf(call), valuationDocumentKinds[category]!.title)
  const document: ValuationDocumentRecord = {
    id: crypto.randomUUID(),
    state: 'PENDING',
    category,
    properties: [{ id: 'title', value: title }],
    filename: `${title} ${record.admin_data.case_no}.pdf`,
    created: new Date().toISOString(),
  }
  // Must come before the push: it clears the earlier document of this type and makes sure that the
  // record has a list to push into.
  removeDocuments(call, record, category)
  documentsOf(record).push(document)
  // By then the caller must have stored the case, as write looks for the document by its id in the
  // store and gives up without it.
  call.world.lateWork.after(writingTime, () => write(call, record, document))
}

/**
 * The first obstacle that applies is the one the user reads: no valuation, then an outdated one,
 * then a type that this valuation lacks. The protocol is exempt from the last check. Undefined
 * means that the document can be ordered.
 */
function obstacleTo(call: Call, record: CaseRecord, category: string): Wording | undefined {
  if (!lastResultsOf(record)) return ['Value the vehicle first.', 'Bewerten Sie zuerst das Fahrzeug.']
  if (offersFor(call.world.store, record).outdated)
    return ['The data have changed. Value the vehicle again.', 'Die Angaben wurden geändert. Bewerten Sie erneut.']
  if (category === 'PROTOCOL' || documentTypesOf(record).some(({ key }) => key === category)) return undefined
  return [
    'This valuation has no document of the chosen type. Choose another one.',
    'Die gewählte Dokumentart gibt es für diese Bewertung nicht. Wählen Sie eine andere.',
  ]
}

function getFile(call: Call, record: CaseRecord): FileAnswer {
  // The request names the file by id, while the download gets the readable name with the title and
  // the case number.
  const document = documentsOf(record).find(({ id }) => `${id}.pdf` === call.parameters.filename)
  const file = document && call.world.store.getFile(document.id)
  // Also the answer for a document that is listed but not yet written, or whose writing failed.
  if (!file) throw new Refusal(404, { resultCode: 'DocumentNotAvailable' })
  return new FileAnswer(file.bytes, file.type, document.filename)
}

function getDocuments(call: Call) {
  const category = call.parameters.docType!.toUpperCase()
  let record = caseOf(call)
  // A file name settles the request before anything is ordered, even if `create` is given too.
  if (call.parameters.filename) return getFile(call, record)
  if (call.query.create === 'true') {
    const obstacle = obstacleTo(call, record, category)
    if (obstacle) return { ...fail('valuation.document-not-available'), message: wordingIn(languageOf(call), obstacle) }
    // Goes on with the case as stored, so the list in the answer already holds the new document,
    // still PENDING.
    record = changeValuation(call, (stored) => orderDocument(call, stored, category))
  }
  return ok({ ...success(), content: { files: documentsOf(record).filter((each) => each.category === category) } })
}

export const valuationDocumentHandlers: Handlers = {
  caseValuationDocumentForType: { GET: getDocuments },
  caseValuationAvailableDocuments: { GET: (call) => ok({ content: documentTypesOf(caseOf(call)) }) },
}
