/*
 * Plays the print-and-send page through in a document, from the data it opens with to the requests
 * it makes. Each test calls `open` with its own data and a function that answers as the server,
 * then clicks or calls page methods, and compares the visible text with the recorded requests.
 * What follows from a reply shows up later, so those checks poll. Leaving the page is replaced by
 * mocks, whose calls tell where it would have gone.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { outOfOrder, type Fields } from '../testing/answeringPage.ts'
import { showWebPage } from '../testing/webPage.ts'
import { pageClass } from './printAndSendPage.ts'
import { page } from './printAndSendPage/page.ts'
import type { AttachmentRow, PrintAndSendData, SendingFacts } from './printAndSendPage/records.ts'

/**
 * The `!` is for the type alone: with no match it still gives null, and several checks below rely
 * on that to show that a dialog has gone.
 */
const find = <E extends HTMLElement = HTMLInputElement>(selector: string) => document.querySelector<E>(selector)!
/**
 * Empty cells come back as empty strings, which is why some callers filter them out and others
 * count on them.
 */
const texts = (selector: string) => [...document.querySelectorAll(selector)].map((cell) => cell.textContent.trim())
/**
 * Gives an empty string while there is no panel, so it can be polled before the first message
 * appears.
 */
const status = () => find('#summaryValidation')?.textContent ?? ''

/**
 * The server's part of the sending dialog. The tests count on its details: the preset provider 2,
 * the comment limit of 5, the note that is sent back, and an `onerror` that must not survive.
 */
const dialogHtml = `<div class="pnlServiceProviderCbo">
    <select class="cboServiceProvider" defval="2"><option value="1">One</option><option value="2">Two</option></select></div>
  <div class="templatesListContainer"><div id="templatesList"></div></div>
  <output id="spResultNote">Standard: 1</output>
  <select class="multiselect" multiple><option value="a">A</option><option value="b">B</option></select>
  <div class="serviceProviderCommentContainer"><textarea id="spComment" maxlength="5">Hello</textarea></div>
  <img src="x" onerror="window.hacked = true">`

/**
 * Gives the list of requests, which goes on growing while the test runs. Pictures and the dialog's
 * HTML are answered here, so a test's own function sees the other requests only.
 */
async function open(own: Partial<PrintAndSendData>, answer: (fields: Fields) => unknown = () => undefined) {
  const chapters = ['pnlOwner', 'pnlVehicle', 'pnlInsurance', 'pnlAttachments', 'pnlAttachmentMgmt']
  // The merge is shallow: a test that passes `sending` or `vehicle` replaces that whole object.
  const data = { chapters: chapters.map((id) => ({ id })), vehicle: {}, attachments: [], sending: {}, ...own }
  const requests = await showWebPage(pageClass, data, (fields) => {
    if (fields.action === 'getPictures') return []
    return fields.action === 'getSpDialogHtml' ? new Response(dialogHtml) : (answer(fields) ?? [])
  })
  // Has to follow `showWebPage`, since the mocks are set on the page that it has opened.
  page().menuClick = vi.fn()
  page().relocate = vi.fn()
  return requests
}

describe('the insurance chapter', () => {
  // There is a house number but no street. The 7 must therefore not appear, and the address is
  // left with "20457 Town".
  const names = {
    cpkkNameKurz: '<b>Firm</b>',
    cpkkVorname: 'Ada',
    cpanStrNr: '7',
    cpanPlzStr: '20457',
    cpanOrt: 'Town',
  }

  test.each([
    ['true', '<b>Firm</b>'],
    ['false', 'Ada'],
  ])('with the company flag %s names %s as text, and no house number without a street', async (flag, name) => {
    await open({ insurance: { ...names, isCompanyAdress: flag, txtZip2: '1' } })
    // `textContent` gives the tags back only if they were written as text; as markup the name
    // would read "Firm".
    expect(texts('#insurChTable2 .colValue').filter(Boolean)).toEqual([name, '20457 Town'])
    // Two empty strings mean that both elements exist and are blank. The zip code alone, without
    // `printManualInsuranceData`, does not fill them.
    expect(texts('#insurChTableTitle, #insurChTable4')).toEqual(['', ''])
  })

  test('joins what it has of the insurer’s address', async () => {
    // Zip code and town share a cell with a slash between them, while the post office box has its
    // own. No insurer name is given, and no gap is left for it.
    await open({ insurance: { printManualInsuranceData: true, txtZip2: '1', txtCity: 'Town', txtPOBox: '99' } })
    expect(texts('#insurChTable4 .colValue').filter(Boolean)).toEqual(['1 / Town', '99'])
  })
})

describe('attachments', () => {
  const row = (id: string, link = `/${id}`): AttachmentRow => ({ id, description: `Scan ${id}`, docType: 'PDF', link })
  const names = () => texts('#tblAttachments td:nth-child(2)')

  test('sort, and the row that is deleted is the one that was clicked', async () => {
    const requests = await open({ attachments: [row('10'), row('9', 'javascript:alert(1)')] }, () => [row('10')])
    find('#sortBy_description').click()
    // Numbers inside the text count as numbers: "Scan 9" comes before "Scan 10", where a plain
    // comparison of characters would turn them round. One link is left of two, as the address of
    // row 9 is not a web address and its type stays plain text.
    expect([names(), texts('#tblAttachments a')]).toEqual([['Scan 9', 'Scan 10'], ['PDF']])
    find('.deleteEntity').click()
    await expect.poll(names).toEqual(['Scan 10'])
    expect(requests).toContainEqual(expect.objectContaining({ action: 'editAttachments', mode: 'delete', id: '9' }))
    // Pictures are asked for twice: when the page opens, and again after the new list has arrived.
    await expect
      .poll(() => requests.filter(({ action }) => action === 'getPictures').map((fields) => fields.componentName))
      .toEqual(Array(2).fill('vehicleRepair.attachmentMgmtComponentMvl'))
    expect(find('#pnlAttachmentMgmt').hidden, 'a chapter without pictures').toBe(true)
  })

  test('a double tap on a bin spares the row that moves up', async () => {
    const requests = await open({ attachments: [row('1'), row('2')] }, () => [row('2')])
    // Made together, they are as close in time as two taps, however long the answer takes.
    const [first, second] = [1, 2].map(() => new MouseEvent('click', { bubbles: true }))
    find('.deleteEntity').dispatchEvent(first!)
    // Waits until row 2 has moved up, so that the second click lands on the bin of another row.
    await expect.poll(names).toEqual(['Scan 2'])
    find('.deleteEntity').dispatchEvent(second!)
    // A request made after the second click. Once it is answered, a deletion caused by that click
    // would be in the list too, so its absence means something.
    await page().serverCall('edit', {})
    expect(requests.filter(({ mode }) => mode === 'delete')).toMatchObject([{ id: '1' }])
  })

  test('an upload that is answered with a text keeps the table and the chosen file', async () => {
    await open({ attachments: [row('1')] }, () => new Response('Disk full'))
    find('.newEntity').click()
    // A file input takes its files from a `FileList`, and a `DataTransfer` is the way to make one
    // in script.
    const transfer = new DataTransfer()
    transfer.items.add(new File(['x'], 'x.txt'))
    find('[name="uploadFile"]').files = transfer.files
    find('#btnUploadOK').click()
    await expect.poll(status).toContain('Disk full')
    expect([names(), find('[name="uploadFile"]').files!.length]).toEqual([['Scan 1'], 1])
  })
})

describe('sending', () => {
  const asked = { showGdvSendDialog: true, isGdvCase: true }

  // The columns are the name, the facts from the server, the button that answers the question
  // (null where none is asked), and where the page should go. The last two rows differ in the
  // question: cancelling it leads outside in spite of the event list.
  test.each<[string, SendingFacts, string | null, 'back' | 'outside']>([
    ['an insurer that is out of reach', { ...asked, cfvuKzVersaG: 'N' }, '#dlgBtnOk', 'outside'],
    ['no question', { isGdvCase: true }, null, 'outside'],
    ['no question, from the event list', { isEventList: true }, null, 'back'],
    ['a cancelled question, from the event list', { ...asked, isEventList: true }, '#dlgBtnCancel', 'outside'],
  ])('inside another site the page is left unsent after %s', async (_, sending, button, way) => {
    await open({ sending })
    page().lastExternalCall('https://host.example/')
    if (button) {
      // While the question is open, nothing may have moved yet.
      expect(page().relocate).not.toHaveBeenCalled()
      find(button).click()
    }
    // The page may leave through either method, so the calls of both are put together. The
    // expected list then also proves that it left once.
    const calls = () => [...vi.mocked(page().relocate).mock.calls, ...vi.mocked(page().menuClick).mock.calls]
    await expect
      .poll(calls)
      .toEqual([[way === 'back' ? { post: false, target: 'globalBack' } : 'https://host.example/']])
  })

  test('comment and choices outlast a failure and a refusal, and the success leads on', async () => {
    const refusal = { errorMessage: 'Refused', resultNote: 'Standard: 2' }
    // Used up one by one, by requests that name an action: first a failure, then a refusal, then
    // the success. A request without an action asks for templates.
    const answers = [outOfOrder(), refusal, { redirect: true, errorMessage: 'Half', target: 'out' }]
    const template = { id: 7, name: 'T', networkType: { name: 'NET' } }
    const requests = await open({ sending: { ...asked, insuranceName: '<$&>' } }, ({ action }) =>
      action ? answers.shift() : [template],
    )
    page().sendOrNotSendToGdv()
    // In the replacement text of `String.replace`, `$&` stands for the matched part. The name must
    // come through unchanged, and as text.
    expect(texts('#sendOrNotsendToGdv')).toEqual(['Send the case to <$&>?'])
    find('#dlgBtnOk').click()
    // The templates arrive after the dialog. Until then `find` gives null and the click throws,
    // which makes `waitFor` try again.
    await vi.waitFor(() => find('[name="template"][value="7"]').click())
    expect(find('#pnlServiceProvider [onerror]')).toBeNull()
    find('.multiselectBar [value="all"]').click()
    // A value set by script is not held to `maxlength`, so the page has to cut it on the key
    // event: the first five characters of "Too long" are "Too l".
    Object.assign(find('#spComment'), { value: 'Too long' }).dispatchEvent(new KeyboardEvent('keyup'))

    await expect(page().submitSp()).rejects.toThrow('(500)')
    await page().submitSp()
    // After the refusal the template's network type must not have stayed on the page, while the
    // shortened comment has.
    expect([status().includes('Refused'), page().networkType, find('#spComment').value]).toEqual([
      true,
      undefined,
      'Too l',
    ])
    await page().submitSp()
    // The provider is the preset one, and the note is that of the refusal, which has taken the
    // place of "Standard: 1".
    const sent = { templateId: '7', networkType: 'NET', selectedSp: '2', 'selectedAt[]': 'b', comment: 'Too l' }
    expect(requests.at(-1)).toMatchObject({ ...sent, resultNote: 'Standard: 2' })
    expect(find('#pnlServiceProvider')).toBeNull()
    await expect.poll(status).toMatch(/The case was sent.*Half/s)
    expect(page().menuClick).toHaveBeenCalledExactlyOnceWith({ post: false, target: 'out' })
  })

  test('a typed comment is not lost by a reload, nor by closing the dialog while it is sent', async () => {
    await open({ sending: { claimId: 'Z-1', networkType: 'FLEET' } }, outOfOrder)
    await page().openSpDialog('Insurer')
    // `dispatchEvent` gives false if a listener has prevented the default, which a `beforeunload`
    // listener does to hold the page. That works only with a cancelable event.
    const mayReload = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
    // The event alone marks the comment as typed; its text is still "Hello".
    find('#spComment').dispatchEvent(new Event('input', { bubbles: true }))
    // Not awaited yet, so that the click on close falls into the time of sending. The dialog must
    // survive it and can be closed after the failure.
    const sent = page().submitSp()
    find('.zidAdDialogClose').click()
    await expect(sent).rejects.toThrow('(500)')
    expect([find('#spComment')?.value, mayReload()]).toEqual(['Hello', false])
    find('.zidAdDialogClose').click()
    expect([find('#spComment'), mayReload()]).toEqual([null, true])
  })

  test('a typed comment comes back after the tab was ended, in the same contract only', async () => {
    // The comment lies in the session storage, where it would reach later tests. This clears it
    // even if the test fails.
    onTestFinished(() => sessionStorage.clear())
    // Opens the page afresh for a contract and gives what the comment field then holds, which
    // stands for the tab being started again.
    async function comment(id: string): Promise<string> {
      const openContract = { id, name: `WEB-${id}`, vehicle: '' }
      await open({ sending: { claimId: 'Z-1', networkType: 'FLEET' }, ...{ openContract } })
      await page().openSpDialog('Insurer')
      return find('#spComment').value
    }
    await comment('1')
    Object.assign(find('#spComment'), { value: 'Call' }).dispatchEvent(new Event('input', { bubbles: true }))
    // The calls run from left to right: contract 2 is opened first and shows the server's text,
    // then contract 1 brings back its own.
    expect([await comment('2'), await comment('1')]).toEqual(['Hello', 'Call'])
  })

  test('without an insurer a template is needed, of the glass source in the glass edition', async () => {
    const requests = await open({})
    // Set before the dialog opens, because the request for templates already carries the source.
    page().productVariant = 'lorbeckPro'
    await page().openSpDialog(undefined)
    await expect.poll(() => find('#templatesList [role="radiogroup"]')).not.toBeNull()
    await page().submitSp()
    expect(status()).toContain('Please choose a template')
    // The request for templates is still the last one, so nothing was sent without a choice.
    expect(requests.at(-1)).toMatchObject({ sources: 'glass' })
  })

  test('a claim that exists is sent with its network type, and hidden parts as empty fields', async () => {
    const requests = await open({ sending: { claimId: 'Z-1', networkType: 'FLEET' } }, () => ({ redirect: true }))
    await page().openSpDialog('')
    expect(find('.templatesListContainer').hidden).toBe(true)
    await page().submitSp()
    // The dialog's HTML has a comment and a preset provider, yet both go out empty because their
    // parts are hidden.
    expect(requests.at(-1)).toMatchObject({
      claimId: 'Z-1',
      networkType: 'FLEET',
      templateId: '',
      selectedSp: '',
      comment: '',
    })
  })
})
