/*
 * Tests the decision wizard through a running server: storing, printing, resetting and the
 * refusals on a read-only contract. The tests share one server, but each `visit` adds a contract
 * of its own and signs in a visitor, so no run reaches another test. Uploads go through `save`,
 * the other actions through the visitor.
 */
import pdfmake from 'pdfmake'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { addContract, type Contract } from '../../offlineService/contracts.ts'
import { writePdf } from '../../pdf/document.ts'
import { formWith, signedField } from '../../pdf/testing/formPdf.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const componentName = 'vehicleRepair.decisionWizard'
/**
 * It claims to be a PNG but can't be drawn, which is what the print has to survive.
 */
const broken = { name: 'broken.png', size: '1 B', dataUrl: 'data:image/png;base64,AA==' }
const run = { progress: [{ page: 1, values: [{ id: 'a', text: 'Files', value: [broken] }] }], result: [] }

/**
 * `known` overrides the contract's defaults, as the read-only test does with `profile`.
 */
async function visit(known: Partial<Contract> = {}) {
  const { id } = addContract(server.world.store, { clientId: 'nordlicht', name: 'Wizard', ...known })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  // Sends the record as a file in a multipart form, the shape in which the wizard's `save` expects
  // it, and gives only the status.
  async function save(record: unknown): Promise<number> {
    const body = new FormData()
    body.append('progressAndResult', new Blob([JSON.stringify(record)]))
    const query = new URLSearchParams({ cid: visitor.cid, componentName, action: 'save' })
    const options = { method: 'POST', body, headers: { cookie: visitor.cookie } }
    const answer = await fetch(`${server.address}/web/dispatcher--/fileUpload?${query}`, options)
    // The body is read to its end although nobody needs it, so that the connection becomes free.
    await answer.arrayBuffer()
    return answer.status
  }
  const stored = async () => (await (await visitor.call(componentName, 'getData')).json()).progressAndResult
  return { visitor, save, stored }
}

test('keeps a run for its contract, refuses what is none, and prints it in spite of a broken picture', async () => {
  const { visitor, save, stored } = await visit()
  // The second record differs only in a null among its values. The next line shows that its
  // refusal left the first run in place.
  expect([await save(run), await save({ ...run, progress: [{ page: 1, values: [null] }] })]).toEqual([200, 400])
  // The second visit has another contract, where no run is stored.
  expect([await stored(), await (await visit()).stored()]).toEqual([JSON.stringify(run), null])
  const printActNames = 'DecisionWizardPrintAct,DecisionWizardAttachmentPrintAct'
  const printed = await visitor.call('printSrv.PrintService', 'printWithAttachments', { printActNames })
  const [answers, pictures] = await readPdf(await printed.arrayBuffer())
  expect(answers).toContain('broken.png (1 B)')
  expect(pictures).toContain('broken.png cannot be printed')
  await visitor.call(componentName, 'reset')
  expect(await stored()).toBeNull()
})

test('attached PDFs follow the printed answers; those that would not stay what they are, or are locked, are named as missing', async () => {
  const { visitor, save } = await visit()
  const open = await writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: 'Open', content: [] }] })
  // It has the fonts since the document before.
  const locked = await pdfmake.createPdf({ content: 'Locked', userPassword: 'secret' }).getBuffer()
  // Both forms have a field called `name`, but with different values. In one PDF, fields of the
  // same name share one value, so only the first form can be attached unchanged.
  const [hansen, petersen] = ['Hansen', 'Petersen'].map((name) => formWith(`/FT/Tx/T(name)/V(${name})`))
  // The order counts: `hansen` comes before `petersen`, so it is the latter that is reported as
  // missing.
  const files = { open, locked, hansen: hansen!, petersen: petersen!, signed: formWith(signedField) }
  const value = Object.entries(files).map(([name, bytes]) => ({
    name: `${name}.pdf`,
    size: '1 kB',
    dataUrl: `data:application/pdf;base64,${Buffer.from(bytes).toString('base64')}`,
  }))
  await save({ ...run, progress: [{ page: 1, values: [{ id: 'a', text: 'Files', value }] }] })
  const printActNames = 'DecisionWizardPrintAct,DecisionWizardAttachmentPrintAct'
  const printed = await visitor.call('printSrv.PrintService', 'printWithAttachments', { printActNames })
  const [answers, ...others] = await readPdf(await printed.arrayBuffer())
  // Collects the names from the notes in the printed answers, in the order of the files.
  const missing = [...answers!.matchAll(/(\w+)\.pdf \(1 kB\) is not in this print/g)].map(([, name]) => name)
  expect(missing).toEqual(['locked', 'petersen', 'signed'])
  // Two pages follow the answers: that of `open`, and the form of `hansen`, in which `readPdf`
  // finds no text.
  expect(others).toEqual([expect.stringMatching(/^Open /), ''])
})

test('a read-only contract takes neither a run nor a reset', async () => {
  // The run itself is valid, so the 423 comes from the contract's profile.
  const { visitor, save } = await visit({ profile: 'readOnly' })
  expect([await save(run), (await visitor.call(componentName, 'reset')).status]).toEqual([423, 423])
})
