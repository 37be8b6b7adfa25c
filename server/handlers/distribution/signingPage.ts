/** Stands in for the page of the signature service. The signer has no account: the key in the link is his permission. */
import type { FastifyInstance } from 'fastify'
import { escape } from '../../escape.ts'
import { FileAnswer, Redirect, Refusal, type World } from '../../handler.ts'
import { page } from '../../htmlPage.ts'
import { writtenIn } from '../../language.ts'
import { serve } from '../../serve.ts'
import { shownDocuments } from './jobs.ts'
import { attachmentOf, type Run } from './printing.ts'
import { signsOldData } from './signedData.ts'
import { endSigning, signerOf, signingOf, signingPath } from './signing.ts'

/**
 * The keys FINISHED and EXPIRED are values of insign_state as well, so signingPage can look up its
 * closing sentence by the state itself. A key that is added has to exist in both languages.
 */
const texts = {
  en: {
    title: 'Sign documents',
    outdated: 'The case was changed after these documents were made. Please ask for new ones before you sign.',
    note: 'This page stands in for the signature service. Nothing that is signed here is binding.',
    sign: 'Sign',
    expire: 'Let expire',
    FINISHED: 'The documents are signed. You can close this page.',
    EXPIRED: 'This link has expired. Please ask for a new one.',
  },
  de: {
    title: 'Dokumente unterschreiben',
    outdated:
      'Der Fall wurde geändert, seit diese Dokumente erstellt wurden. Bitte fragen Sie vor dem Unterschreiben nach neuen.',
    note: 'Diese Seite vertritt den Unterschriftsdienst. Was hier unterschrieben wird, ist nicht verbindlich.',
    sign: 'Unterschreiben',
    expire: 'Ablaufen lassen',
    FINISHED: 'Die Dokumente sind unterschrieben. Sie können diese Seite schließen.',
    EXPIRED: 'Dieser Link ist abgelaufen. Bitte fordern Sie einen neuen an.',
  },
}

const style = `<style>
  li a { display: inline-block; padding: 12px 0 }
  button { min-height: 48px; margin: 8px 8px 0 0; padding: 0 24px; font: inherit }
</style>`

/**
 * Builds the whole page from the state of the job. Once signing has ended, one sentence is left,
 * without links or buttons. Until then the reader gets the list of documents and a form with two
 * targets: its own action signs, and the second button overrides that with its formaction.
 */
async function signingPage(run: Run, address: string): Promise<string> {
  const { job, record } = run
  const language = writtenIn(job.insign_language ?? run.language)
  const text = texts[language]
  if (job.insign_state === 'FINISHED' || job.insign_state === 'EXPIRED')
    return page(text.title, `<p role="status">${text[job.insign_state]}</p>`, language)
  // The link ends in the id and .pdf, which is exactly what the route for files compares with.
  // Change both together.
  const documents = shownDocuments(job).map(
    ({ id, display_name }) => `<li><a href="${address}/${id}.pdf">${escape(display_name)}</a></li>`,
  )
  // The answer is used twice: for the warning, and for the told mark in the address of the form,
  // by which the sign route knows that the warning was on the page.
  const isOutdated = await signsOldData(run.world, job)
  const content = `${style}
    <p>${text.note}</p>
    ${isOutdated ? `<p role="alert"><strong>${text.outdated}</strong></p>` : ''}
    <h2>${escape(signerOf(run))} · ${escape(record.admin_data.case_no)}</h2>
    <ul>${documents.join('')}</ul>
    <form method="post" action="${address}/sign${isOutdated ? '?told' : ''}">
      <button>${text.sign}</button><button formaction="${address}/expire">${text.expire}</button>
    </form>`
  return page(text.title, content, language)
}

interface Request {
  Params: { key: string; file?: string }
  Querystring: { told?: string }
}

export function mountSigningPage(app: FastifyInstance, world: World): void {
  app.get<Request>(`${signingPath}:key`, async ({ params: { key } }, reply) => {
    // The key is looked up anew on each request, so nothing about the signer is kept between the
    // page, its files and its buttons.
    const run = signingOf(world, key)
    reply.type('text/html').header('Cache-Control', 'no-store')
    // Without a run there is no job to take a language from, so this page is in English.
    if (!run) return reply.code(404).send(page(texts.en.title, '<p>This link is not valid any more.</p>'))
    return reply.send(await signingPage(run, signingPath + key))
  })

  app.get<Request>(`${signingPath}:key/:file`, ({ params: { key, file } }, reply) =>
    serve(world, reply, { operation: 'signingDocument' }, async () => {
      const run = signingOf(world, key)
      const document = run && shownDocuments(run.job).find(({ id }) => `${id}.pdf` === file)
      // An unknown key, a job that is not being signed and a file that is not among the shown
      // documents all end in the same 404.
      if (run?.job.insign_state !== 'SIGNING' || !document) throw new Refusal(404, { message: 'No such document' })
      const { bytes, type, filename } = await attachmentOf(run, document)
      return new FileAnswer(bytes, type, filename)
    }),
  )

  for (const [action, outcome] of [
    ['sign', 'FINISHED'],
    ['expire', 'EXPIRED'],
  ] as const) {
    app.post<Request>(`${signingPath}:key/${action}`, ({ params: { key }, query }, reply) =>
      serve(world, reply, { operation: 'signing' }, async () => {
        // A bare ?told arrives as an empty string, so the check is for undefined and not for a
        // falsy value. Letting the link expire needs no warning first.
        const run = signingOf(world, key)
        // The case may have changed since the page was opened. Who signs reads that first.
        const isUntold = run && action === 'sign' && query.told === undefined && (await signsOldData(world, run.job))
        if (run && !isUntold) endSigning(run, outcome)
        // The redirect follows in every case. Who was not told yet lands on the page again, now
        // with the warning and a form that carries the mark.
        return new Redirect(signingPath + encodeURIComponent(key))
      }),
    )
  }
}
