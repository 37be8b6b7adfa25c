/** A signing from the link to the signed files in the case. */
import { randomUUID } from 'node:crypto'
import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import { declarationsOfAssignment } from '../../documents/letters.ts'
import { joined } from '../../joined.ts'
import type { World } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import { facts, paragraph } from '../../pdf/blocks.ts'
import type { PdfSection } from '../../pdf/document.ts'
import { addFile } from '../../media/caseFiles.ts'
import { storeFiles } from '../media/changeFiles.ts'
import { hashOf, jobsIn, shownDocuments, type Job } from './jobs.ts'
import { attachmentOf, printSections, runOf, sectionsOf, type Run } from './printing.ts'
import { figuresIn } from './signedFigures.ts'
import { templateOf } from './templates.ts'

export const signingPath = '/signing/'
const validFor = 24 * 60 * 60 * 1000

/** Where the signed form of a document waits among the store's files. */
export const signedCopyOf = ({ id }: JobDocumentRecord): string => `${id}.signed`

export const signerOf = ({ participant }: Run): string =>
  joined([participant.name1, participant.name2]) || joined([participant.type_label])

const signatureSheet = (run: Run, { display_name }: JobDocumentRecord): PdfSection => ({
  title: sayIn(run.language)('Signature', 'Unterschrift'),
  content: [
    facts([
      [sayIn(run.language)('Document', 'Dokument'), display_name],
      [sayIn(run.language)('Signed by', 'Unterschrieben von'), signerOf(run)],
    ]),
    paragraph(
      sayIn(run.language)(
        'Signed on the stand-in for the signature service. This is not a valid signature.',
        'Unterschrieben auf der Testseite für den Unterschriftsdienst. Dies ist keine gültige Unterschrift.',
      ),
    ),
  ],
})

/** Stands for what its templates print of the case as it is now. */
export async function contentsOf(run: Run): Promise<string> {
  const printed = run.job.documents.filter(({ key }) => templateOf(key))
  return hashOf(await Promise.all(printed.map((document) => sectionsOf(run, document))))
}

/** The signed copies are printed now, so that they say what the signer gets to read, however the case changes until then. */
export async function openSigning(run: Run): Promise<Partial<Job> & { insign_link: string }> {
  for (const document of shownDocuments(run.job)) {
    // This server can't add a sheet to a finished file.
    const bytes = templateOf(document.key)
      ? await printSections(run, [...(await sectionsOf(run, document)), signatureSheet(run, document)])
      : (await attachmentOf(run, document)).bytes
    run.world.store.setFile(signedCopyOf(document), 'application/pdf', bytes)
  }
  return {
    contents: await contentsOf(run),
    figures: figuresIn(run.record),
    insign_state: 'SIGNING',
    insign_link: run.origin + signingPath + randomUUID(),
    insign_session_valid_until: new Date(Date.now() + validFor).toISOString(),
  }
}

function addSignedFiles(run: Run): void {
  const { world, record, job } = run
  // Some companies have names of several lines.
  const signer = signerOf(run)
    .slice(0, 40)
    .replace(/[ ,]+$/, '')
  for (const document of shownDocuments(job)) {
    const name = `${document.display_name} – ${signer} (${sayIn(run.language)('signed', 'unterschrieben')})`
    const file = addFile(record, `${name.replaceAll(/[/\\]/g, '-')}.pdf`, {
      signed: true,
      ...(document.template_category === 'ASSESSMENT' && { signed_figures: job.figures }),
      ...(declarationsOfAssignment.some(({ key }) => key === document.key) && {
        document_type: 'DECLARATION_OF_ASSIGNMENT',
      }),
    })
    world.store.setFile(file.id, 'application/pdf', world.store.getFile(signedCopyOf(document))!.bytes)
  }
  storeFiles(run, record)
}

/** A signing ends once; whatever comes later changes nothing. */
export function endSigning(run: Run, insign_state: 'FINISHED' | 'EXPIRED'): void {
  const { world, job, userId } = run
  if (job.insign_state !== 'SIGNING') return
  if (insign_state === 'FINISHED') addSignedFiles(run)
  for (const document of shownDocuments(job)) world.store.deleteFile(signedCopyOf(document))
  job.insign_state = insign_state
  jobsIn(world).set(job.id, job)
  const { id, participant_id, insign_link } = job
  const data = { id, participant_id, insign_state, insign_link }
  world.push(`participant.distribution.signing.${insign_state.toLowerCase()}`, { data }, userId)
}

/** No clock runs for the links: whoever looks at jobs calls this first. */
export function expireOverdueSignings(world: World): void {
  for (const job of jobsIn(world).all()) {
    const isOverdue = job.insign_state === 'SIGNING' && Date.parse(job.insign_session_valid_until ?? '') < Date.now()
    const run = isOverdue && runOf(world, job)
    if (run) endSigning(run, 'EXPIRED')
  }
}

/** The signing whose link ends in this key. */
export function signingOf(world: World, key: string): Run | undefined {
  expireOverdueSignings(world)
  const job = jobsIn(world)
    .all()
    .find(({ insign_link }) => insign_link?.endsWith(signingPath + key))
  return runOf(world, job)
}
