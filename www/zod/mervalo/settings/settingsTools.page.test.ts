/*
 * Checks in a real document which fields a save sends, how the two surcharge boxes exclude each
 * other, and how the settings dialog opens, applies its rules and refuses to close. answeringPage
 * stands in for the server: its function gives the answers, and the array it returns collects the
 * requests. The dialog tests share openDialog, which comes back only when the data has arrived and
 * saving is possible.
 */
import { expect, onTestFinished, test } from 'vitest'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { browserData } from '../../zaziduvarureriv/model/browserData.ts'
import { zidAdSettings } from '../zidAdSettings.ts'
import { settingsTools } from './settingsTools.ts'

const field = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)!
const save = () => settingsTools.doSave('a.page', 'save', { chapterId: 'chapter', extraFields: { extra: true } })

test('the fields of a chapter are sent; an empty one only when it takes a stored value away', async () => {
  const requests = answeringPage(() => ({}))
  document.body.innerHTML = `<form id="settingsForm"><input name="outside" value="1"><div id="chapter">
    <input type="checkbox" name="box" disabled><input type="radio" name="kind" value="a" checked><input type="radio" name="kind" value="b">
    <input name="number" value=" 12 "><input name="off" value="1" disabled><input type="hidden" name="unseen" value="1">
    <input id="late" name="late"><textarea id="header" name="header">Old</textarea></div></form>`
  // The text area was drawn with Old, so its default value is still filled and the emptied field
  // is sent as an empty text.
  field('header').value = ''
  await save()
  // A checkbox is sent even when disabled, hence box. The unticked radio, the disabled off, the
  // hidden unseen and the empty late, which never had a value, send nothing. No untouched list
  // appears, as noteStoredValues has not run.
  expect(requests).toEqual([
    {
      componentName: 'a.page',
      action: 'save',
      cid: '',
      extra: 'true',
      box: 'false',
      kind: 'a',
      number: '12',
      header: '',
    },
  ])
  // The first round sends new and thereby marks the field as stored; only because of that does the
  // second round send the empty text.
  for (const value of ['new', '']) {
    field('late').value = value
    await save()
    expect(requests.at(-1)!.late).toBe(value)
  }
})

test('the two ways to show the surcharge exclude each other', () => {
  answeringPage(() => ({}))
  document.body.innerHTML =
    '<input type="checkbox" id="chkShowSparePartSurcharge" checked><input type="checkbox" id="chkSparePartSurchargeSeparated">'
  // Ticking this box calls checkSelection for the other one with false, and a call with false goes
  // no further, so the two do not call each other endlessly.
  settingsTools.checkSelection('chkSparePartSurchargeSeparated', true)
  expect([...document.querySelectorAll(':checked')]).toEqual([field('chkSparePartSurchargeSeparated')])
})

/**
 * The given input is spread after id and name, so it can replace the name: the two style radios
 * keep their own ids but share one name and form a group.
 */
const row = (id: string, input: object, more = {}) => ({ label: id, input: [{ id, name: id, ...input }], ...more })
const rows = [
  row('chkShowCalculators', { type: 'checkbox', checked: true }),
  row('chkTooltipLeft', { type: 'checkbox', checked: true }, { labelClass: 'calculator-custom-label' }),
  row('chkCalculationOptimization', { type: 'checkbox' }),
  row('calculationOptimizationURL', { value: 'https://a.example' }),
  row('html5', { type: 'checkbox' }, { rowClassPrefix: 'chkZodUseHtml5' }),
  row('fiWorkNumberSetting', { value: '1000' }),
  row('optGroupsZodStyleDesktop', { type: 'radio', name: 'inputZodStyle', value: 'desktop' }),
  row('optGroupsZodStyleIOS', { type: 'radio', name: 'inputZodStyle', value: 'iOS' }),
]

async function openDialog() {
  const chapters = [{ id: 'user_zidAdPanel', body: { chapterCol: { rows } } }]
  // Only loading the data succeeds. A save gets the failure that the last test waits for.
  const requests = answeringPage(({ action }) =>
    action === 'getZidAdChapterData' ? { chapters, settings: { isSolvenra: true, isZavInternal: true } } : outOfOrder(),
  )
  zidAdSettings.showZidAdSettingsDialog()
  expect(field('dlgBtnSave').disabled).toBe(true)
  await expect.poll(() => field('dlgBtnSave').disabled).toBe(false)
  return requests
}

test('the dialog applies its rules from the start', async () => {
  await openDialog()
  expect(field('chkTooltipLeft')).toMatchObject({ checked: true, disabled: false })
  expect(field('calculationOptimizationURL').disabled).toBe(true)
  expect(field('html5').checkVisibility()).toBe(false)
  await expect.poll(() => field('optGroupsZodStyleDesktop').checked).toBe(true)
  // Unticking the box has to untick and disable the dependent field and grey its label.
  field('chkShowCalculators').click()
  expect(field('chkTooltipLeft')).toMatchObject({ checked: false, disabled: true })
  expect(field('chkTooltipLeftLabel').className).toContain('disabled-text-color')
})

test('without a choice the running style is preset, and the dialog can be left without saving', async () => {
  browserData.style = 'iOS'
  // browserData is shared by the tests of this module, so the style is put back even if this test
  // fails.
  onTestFinished(() => void (browserData.style = 'default'))
  const requests = await openDialog()
  await expect.poll(() => field('optGroupsZodStyleIOS').checked).toBe(true)
  field('dlgBtnCancel').click()
  // The single request is the one that loaded the data.
  expect([document.querySelector('#zidAdSettingsDialog'), requests.length]).toEqual([null, 1])
})

test('neither an invalid form nor a failed save closes the dialog or writes a cookie', async () => {
  const requests = await openDialog()
  const panel = () => document.querySelector('dialog #summaryValidation')?.textContent
  field('optGroupsZodStyleIOS').click()
  field('fiWorkNumberSetting').value = '1,5'
  field('dlgBtnSave').click()
  await expect.poll(panel).toContain('digits only')
  // Validation stops the save before anything is posted, so the count stays at the loading
  // request.
  expect(requests).toHaveLength(1)
  field('fiWorkNumberSetting').value = '15'
  field('dlgBtnSave').click()
  // The text is looked up inside a dialog element, so finding it also shows that the dialog is
  // still open.
  await expect.poll(panel).toContain('Out of order')
  expect(settingsTools.readCookie('zidAdStyle')).toBeNull()
})
