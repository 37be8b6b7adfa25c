/*
 * Opens the damage report against a page whose server answers are scripted, and checks what is
 * sent, shown and kept. The first test follows one text through a refused save and a second,
 * accepted one. The second test opens the dialog repeatedly on an emptied document, as after a
 * reload, while session storage lives on. Its `record` plays the stored report and is changed in
 * place between openings.
 */
import { expect, onTestFinished, test } from 'vitest'
import type { PageData } from '../global/pageRecord.ts'
import { answeringPage } from '../testing/answeringPage.ts'
import { damageReportPopup } from './damageReportPopup.ts'
import type { DamageReport, SavedReport } from './damageReportPopup/record.ts'

const area = (name: string) => document.querySelector<HTMLTextAreaElement>(`#${name}DescTextArea`)

test('the later of two who change a text reads what it replaces, and the dialog shows what others have stored', async () => {
  const record: DamageReport = { damageDesc: 'Door', accidentDesc: '', selCheckBoxes: [] }
  const typed = { ...record, damageDesc: 'Bonnet' }
  // Used up in order: the load, the refused save, the accepted save. One more request would get
  // undefined.
  const answers: (DamageReport | SavedReport)[] = [
    record,
    { error: 'Changed elsewhere', replaced: { damageDesc: 'Wing' } },
    { stored: { ...typed, accidentDesc: 'Parking' } },
  ]
  const requests = answeringPage(() => answers.shift())
  damageReportPopup.openDamageReportPopup('test')
  await expect.poll(() => area('damage')?.value).toBe('Door')
  area('damage')!.value = 'Bonnet'
  document.querySelector<HTMLElement>('#dlgBtnOk')!.click()
  // The second save must wait for this notice, since 'Wing' is noted as seen while the refusal is
  // handled.
  await expect.poll(() => document.querySelector('#summaryValidation')?.textContent).toContain('Changed elsewhere')
  expect(area('damage')!.value).toBe('Bonnet')

  // Called directly rather than by the button, which would close the dialog before its fields can
  // be compared.
  await damageReportPopup.setDamageDialogJson('test')
  // The first request is the load, which carries neither text.
  const sent = requests.slice(1).map(({ data, shown }) => [data, shown].map((text) => JSON.parse(text!) as unknown))
  expect(sent).toEqual([
    [typed, record],
    [typed, { ...record, damageDesc: 'Wing' }],
  ])
  expect([area('damage')!.value, area('accident')!.value]).toEqual(['Bonnet', 'Parking'])
})

test('a report that was being written comes back after the tab was ended, until it is saved or cancelled', async () => {
  onTestFinished(() => sessionStorage.clear())
  const data = { openContract: { id: '7', name: 'WEB-7', vehicle: '' } } as PageData
  const record: DamageReport = { damageDesc: 'Door', accidentDesc: '', selCheckBoxes: ['chkBox_1_1', 'chkBox_1_2'] }
  async function open(): Promise<[string, string[]]> {
    // Without this the old dialog would still be found, and opening would return at once.
    document.body.replaceChildren()
    answeringPage(({ action }) => (action === 'getDamageDialogJson' ? record : null), { data })
    damageReportPopup.openDamageReportPopup('test')
    // The fields are read-only until the record has been shown, so this marks the end of loading.
    await expect.poll(() => area('damage')?.readOnly).toBe(false)
    const { damageDesc, selCheckBoxes } = damageReportPopup.getDamageDialogInputValues()
    return [damageDesc, selCheckBoxes]
  }
  const tap = (id: string) => document.getElementById(id)!.click()
  function write(text: string): void {
    area('damage')!.value = text
    // Setting a value by script fires no event, so the typing has to be announced.
    area('damage')!.dispatchEvent(new Event('input', { bubbles: true }))
  }
  await open()
  write('Door and wing')
  for (const id of ['chkBox_1_1', 'chkBox_5_5']) tap(id)
  // A colleague adds a point meanwhile. The user's own two changes, 1_1 removed and 5_5 added,
  // must be applied on top of it: 1_2, 1_4 and 5_5 remain.
  record.selCheckBoxes.push('chkBox_1_4')
  expect(await open()).toEqual(['Door and wing', ['chkBox_1_2', 'chkBox_1_4', 'chkBox_5_5']])
  tap('dlgBtnCancel')
  await expect.poll(() => sessionStorage.length).toBe(0)
  expect(await open()).toEqual(['Door', record.selCheckBoxes])

  write('Door, printed')
  await damageReportPopup.setDamageDialogJson('test')
  // Had the saved entries still been kept, 'Door, printed' would come back instead of this text.
  record.damageDesc = 'Changed by a colleague since'
  expect((await open())[0]).toBe(record.damageDesc)
})
