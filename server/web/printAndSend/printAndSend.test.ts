/*
 * Drives the print-and-send page over HTTP against a running server: its warnings, its
 * attachments, what a sending puts into the outbox, and the presets that the print dialogs offer.
 * Before each test a new server is started and a visitor opens the same contract, so no test sees
 * the changes of another. Contract states are mostly written straight into the store, while
 * uploads, dialogs and sendings go through the web calls. Outcomes are read from the replies, the
 * page data and the outbox, whose entry 0 is taken as the latest.
 */
import { once } from 'node:events'
import { request, type IncomingMessage } from 'node:http'
import { text } from 'node:stream/consumers'
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import type { AttachmentRow, PrintAndSendData } from '../../../www/zod/mervalo/printAndSendPage/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { door } from '../../calculation/testing/testContract.ts'
import { changeContract, type Contract } from '../../offlineService/contracts.ts'
import { outboxOf } from '../../outbox.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { windscreenDvn } from '../../sampleCar/windscreens.ts'
import { insurances } from '../../samples/companies.ts'
import { beginConversation } from '../conversations.ts'
import { Visitor } from '../testing/visitor.ts'

const componentName = 'vehicleRepair.printAndSendPage'
const id = '600008'

let server: RunningServer
let anna: Visitor
let earlier: number
const outbox = () => outboxOf(server.world.store, 'nordlicht')
beforeEach(async () => {
  server = await startServer()
  anna = await (await new Visitor(server).signIn()).open(id)
  // The outbox may hold messages from the start, so tests compare its length with this count
  // instead of with zero.
  earlier = outbox().length
})
afterEach(() => server.close())

/**
 * Writes to the store directly, past the checks of the web calls. Object.assign is shallow: a
 * member given here replaces the whole stored one.
 */
const change = (members: Partial<Contract>) =>
  changeContract(server.world.store, id, (one) => Object.assign(one, members))
/**
 * Replaces all parties, so the contract keeps nobody but the insurer, and of that only the name.
 */
const insuredBy = (index: number): Partial<Contract> => ({ parties: { insurer: { name: insurances[index]!.name } } })
const pageData = async (visitor = anna) => (await visitor.page<PrintAndSendData>('printAndSendPage')).data
/**
 * Passing an empty cookie asks as somebody who is not signed in.
 */
const get = (path: string, cookie = anna.cookie) => fetch(server.address + path, { headers: { cookie } })

/**
 * The content type is left out of the headers on purpose: fetch writes it itself, with the
 * boundary that separates the parts of the form.
 */
function upload(name: string, content: BlobPart = 'text'): Promise<Response> {
  const body = new FormData()
  body.set('uploadFile', new File([content], name))
  const query = new URLSearchParams({ cid: anna.cid, componentName, action: 'editAttachments', mode: 'new' })
  const headers = { cookie: anna.cookie }
  return fetch(`${server.address}/web/dispatcher--/fileUpload?${query}`, { method: 'POST', headers, body })
}
/**
 * An upload answers with the whole list of attachments, and the new one stands last.
 */
const attach = async (name: string) => ((await (await upload(name)).json()) as AttachmentRow[]).at(-1)!

test('whoever prints or sends a calculation reads first what speaks against it, unless he has read it with the result', async () => {
  // The two windscreens differ in line number and process number, so both together are two
  // versions of one part. The slice below leaves a single one and with it no reason to warn.
  const windscreens = [windscreenDvn, 9020].map((processNumber, index) => door('E', { lnr: index + 1, processNumber }))
  const warning = /Two versions of one part are charged: Windscreen/
  const note = async (visitor = anna) => (await pageData(visitor)).sendingNote ?? ''
  change({ positions: windscreens.slice(1) })
  expect(await note()).not.toMatch(warning)
  change({ positions: windscreens })
  expect(await note()).toMatch(warning)
  // Opening the result page counts as having read the warning, but only for that visitor's
  // session: the new sign-in below is warned again.
  await anna.page('calculationResultPage')
  expect(await note()).not.toMatch(warning)
  expect(await note(await (await new Visitor(server).signIn()).open(id))).toMatch(warning)
})

describe('attachments', () => {
  test('are kept without the path that was sent, and belong to their contract alone', async () => {
    const row = await attach('../../Prüfung.pdf')
    expect(row).toMatchObject({ description: 'Prüfung.pdf', docType: 'PDF' })
    const other = await (await new Visitor(server).signIn()).open('600001')
    expect((await other.call(componentName, 'getAttachment', { id: row.id })).status).toBe(404)
    // A delete from another contract must have no effect. The next line proves it by still reading
    // the file through its link.
    await other.call(componentName, 'editAttachments', { mode: 'delete', id: row.id })
    expect(await (await get(row.link)).text()).toBe('text')

    const rest = await anna.call(componentName, 'editAttachments', { mode: 'delete', id: row.id })
    // Deleting removes both the row in the list and the stored file.
    expect([await rest.json(), server.world.store.getFile(row.id)]).toEqual([[], undefined])
  })

  test('that are sent again after a lost answer are listed once, unlike another file of that name', async () => {
    // The name is the same three times, so only the content tells a repetition from a new file.
    for (const content of ['first', 'first', 'second']) await upload('a.txt', content)
    const contents = (await pageData()).attachments.map(async ({ link }) => (await get(link)).text())
    expect(await Promise.all(contents)).toEqual(['first', 'second'])
  })

  test('that are more than the server reads at all are refused in plain words', async () => {
    // Announces 1 GiB but sends only the headers, so the server has to refuse by the announced
    // length without waiting for the body.
    const headers = { 'Content-Type': 'multipart/form-data; boundary=x', 'Content-Length': 2 ** 30 }
    const sending = request(`${server.address}/web/dispatcher--/fileUpload`, { method: 'POST', headers })
    // The server hangs up on the body that is still owed.
    sending.on('error', () => {}).flushHeaders()
    const [answer] = (await once(sending, 'response')) as [IncomingMessage]
    expect(await text(answer)).toBe('The file is too large to be uploaded')
    sending.destroy()
  })

  test('are refused when too large, or when the contract is read-only', async () => {
    // One byte more than 20 MiB.
    expect((await upload('big.bin', new Uint8Array(20 * 2 ** 20 + 1))).status).toBe(413)
    change({ profile: 'readOnly' })
    expect((await upload('a.txt')).status).toBe(423)
    expect((await pageData()).attachments).toEqual([])
  })
})

describe('sending', () => {
  const send = async (fields: Record<string, string | string[]>) =>
    (await anna.call(componentName, 'completeCalculationEvent', fields)).json()

  test('lands in the outbox once, also when it is tried again, and makes the claim', async () => {
    // Both files are attached, but the destructuring keeps only the first. As b.txt is not chosen,
    // it must be missing from the message below.
    const [chosen] = [await attach('a.txt'), await attach('b.txt')]
    const fields = { selectedSp: '2', templateId: '21', 'selectedAt[]': [chosen.id], comment: '<i>', sendingId: 's' }
    // Both tries run at the same time with the same sending id. Each must be told of success,
    // although only one of them writes to the outbox.
    for (const answer of await Promise.all([send(fields), send(fields)]))
      expect(answer).toEqual({ redirect: true, target: 'outboxPage' })
    expect(outbox()).toHaveLength(earlier + 1)
    expect(outbox()[0]).toMatchObject({
      channel: 'GDV',
      body: '<p>&#60;i&#62;</p>',
      attachments: [{ filename: 'WEB-108.pdf' }, { filename: 'a.txt' }],
    })
    expect((await pageData()).sending).toMatchObject({ claimId: `Z-${id}`, networkType: 'FLEET' })
  })

  test('the damage report is offered, and goes along, once it is written', async () => {
    const dialog = async () => (await anna.call(componentName, 'getSpDialogHtml')).text()
    const offer = '<option value="damageReport" selected>Damage report for the insurer</option>'
    // A report whose texts are empty and whose boxes are unticked counts as not written, so it is
    // not offered.
    change({ damageReport: { damageDesc: '', accidentDesc: '', selCheckBoxes: [] } })
    expect(await dialog()).not.toContain('damageReport')
    change({ damageReport: { damageDesc: 'Bonnet', accidentDesc: '', selCheckBoxes: ['chkBox_1_3'] } })
    expect(await dialog()).toContain(offer)
    await send({ selectedSp: '1', 'selectedAt[]': 'damageReport', sendingId: 'r' })
    expect(outbox()[0]!.attachments).toMatchObject([
      { filename: 'WEB-108.pdf' },
      { filename: 'Damage report for the insurer.pdf' },
    ])
  })

  test('an archived calculation goes along unasked only while it is the present one', async () => {
    change({ positions: [door('E', { lnr: 1 })] })
    // Archives the calculation as a PDF among the attachments, together with the total it had.
    await anna.call('vehicleRepair.calculationResultPage', 'generateHashedPdf')
    // The group in the pattern is ' selected' for a ticked option and undefined for an unticked
    // one. If the option itself were missing, exec would return null and the test would fail.
    const ticked = async () =>
      /<option value="\w{64}"( selected)?>SHA-256/.exec(
        await (await anna.call(componentName, 'getSpDialogHtml')).text(),
      )![1]
    expect(await ticked()).toBe(' selected')
    // Another repair method and time change the total, so the archived paper no longer agrees with
    // the present result.
    change({ positions: [door('I', { lnr: 1, manualWorkTime: 1, time: 2 })] })
    expect(await ticked()).toBeUndefined()
  })

  test('the insurer gets the result that was chosen, which the dialog has named with its total', async () => {
    const show = (calcTypeName: string) =>
      anna.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName })
    await show('spo')
    const dialog = await (await anna.call(componentName, 'getSpDialogHtml')).text()
    // The whole match serves as the note that the dialog would send back, and the group inside it
    // is the bare total, looked for in the PDF at the end.
    const [resultNote, total] = /Alternative parts: ([\d.,]+) EUR with tax/.exec(dialog)!
    await show('common')
    // The user read the total with alternative parts, but the standard result is shown by now. The
    // refusal brings along the note of the standard result.
    const refusal = await send({ selectedSp: '1', resultNote })
    expect(refusal).toMatchObject({ errorMessage: expect.stringMatching(/has changed .*Standard: /) })
    await show('spo')
    // Now the refusal's own note is outdated, because the shown result was switched back. The
    // answer names the first note again, and a sending with that one goes through.
    const { resultNote: named } = await send({ selectedSp: '1', ...refusal })
    expect(named).toBe(resultNote)
    await send({ selectedSp: '1', resultNote: named })
    const { bytes } = server.world.store.getFile(outbox()[0]!.attachments[0]!.id)!
    const paper = (await readPdf(new Uint8Array(bytes).buffer)).join(' ')
    expect(paper).toMatch(new RegExp(`^Calculation with alternative parts .* Repair cost ${total} `))
  })

  test('a second try with another comment is not taken for the first', async () => {
    // The dialog's id stays the same while the comment differs, so both messages must arrive.
    for (const comment of ['Front', 'Rear']) await send({ selectedSp: '1', comment, sendingId: 's' })
    expect(outbox().map(({ body }) => body)).toContain('<p>Rear</p>')
  })

  // Each row gives the expected reason, a change to the contract and the fields sent. The three
  // that do not fit are: no insurer and neither template nor claim; an insurer but no provider;
  // and an insurer other than the one the user was asked about.
  test.each<[string, Partial<Contract>, Record<string, string>]>([
    ['no calculation', { positions: [] }, { selectedSp: '1' }],
    ['takes no cases', insuredBy(2), { selectedSp: '1' }],
    ['do not fit', { parties: {} }, {}],
    ['do not fit', {}, { templateId: '11' }],
    ['do not fit', insuredBy(1), { selectedSp: '1', insuranceName: insurances[0]!.name }],
    ['was deleted', {}, { selectedSp: '1', 'selectedAt[]': 'gone' }],
  ])('is refused with "%s"', async (reason, members, fields) => {
    change(members)
    expect(await send(fields)).toEqual({ errorMessage: expect.stringContaining(reason) })
    expect(outbox()).toHaveLength(earlier)
  })

  test.each([
    [0, true],
    [1, false],
  ])('inside another site, for insurer %i, is asked for as the administration says: %s', async (index, isAsked) => {
    change(insuredBy(index))
    const facts = { clientId: 'nordlicht', contractId: id, outside: { clientLocation: 'https://host.example/' } }
    const { cid } = beginConversation(server.world.store, { ...facts, language: 'en' })
    // This visitor does not sign in. The conversation begun above, known by its cid, is all that
    // identifies him, as when the page is embedded elsewhere.
    const site = Object.assign(new Visitor(server), { cid })
    expect((await pageData(site)).sending.showGdvSendDialog).toBe(isAsked)
  })

  test('templates go by their sources, to those who are signed in', async () => {
    const path = '/web/httpClientDispatcher/zelkoraV1/templates?sources=glass'
    expect(await (await get(path)).json()).toMatchObject([{ name: 'Glass repair' }])
    expect((await get(path, '')).status).toBe(401)
  })
})

test('what an assessor says about prints is what the print dialogs offer', async () => {
  const printLayouts = [{ key: 'own', name: 'Workshop', withPartNumbers: true }]
  const save = (visitor: Visitor, data: object, more?: Record<string, string>) =>
    visitor.call('vehicleRepair.layoutAdminPage', 'saveLayouts', { data: JSON.stringify(data), ...more })
  const dana = await new Visitor(server).signIn('dana@example.org')
  // Dana may not save at all, whereas Anna is refused only because an empty list of layouts is
  // unreadable.
  expect((await save(dana, { presetProducts: [], printLayouts })).status).toBe(403)
  expect((await save(anna, { presetProducts: [], printLayouts: [] })).status).toBe(400)
  await save(anna, { presetProducts: [3], printLayouts })
  // Another window, drawn before that, has changed nothing of either.
  const untouched = JSON.stringify(['presetProducts', 'printLayouts'])
  const standard = [{ key: 'standard', name: 'Standard', withPartNumbers: false }]
  // This save carries other values for both members but names both as untouched. The presets and
  // layouts saved before it must therefore survive, which the two dialogs below show.
  await save(anna, { presetProducts: [1], printLayouts: standard }, { untouched })

  const printActName = 'CalculationUnifiedPrintAct'
  const manager = await (await anna.call('printSrv.PrintService', 'renderDlgPrintManager', { printActName })).text()
  expect(manager.match(/checked>[^<]+/g)).toEqual(['checked>Parts list'])
  const offer = await anna.call('vehicleRepair.calculationPrintDlgHelper', 'getPrintData')
  expect(await offer.json()).toMatchObject({ calcLayouts: [['own', 'Workshop']] })
})
