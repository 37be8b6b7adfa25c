/*
 * Drives the real editor in a browser page and compares what it stores with what a user did. Each
 * test mounts an editor with `open`, acts on it by taps, keys or events made by hand, and then
 * reads `getData()`, the parsed stored form or the live writing area. The current editor and the
 * two listener mocks are shared by all tests, so `open` has to come first, and the cleanup after
 * each test ends that editor and forgets the recorded calls.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fieldSettingsOf } from '../app/case/textBlocks/fieldSettings.ts'
import '../styles/theme.css'
import { pluginNames, textBlocksWidgetName, type EditorConfig, type TextBlockSettings } from './config.ts'
import { createEditor, type RichTextEditor } from './editor.ts'

/**
 * The three fields differ on purpose: Make has a `depending_on` but no `detail_filter`, and Sketch
 * is resizable with a `format` of '120', which the dialog is expected to offer as its height.
 */
const fields = fieldSettingsOf([
  {
    name: 'Vehicle',
    group_translation_key: 'car',
    group_name_translations: ['Vehicle', 'Fahrzeug'],
    fields: [
      { name: 'Plate', xpath: 'car/plate', datatype: 'TEXT', depending_on: 'D1', detail_filter: 'F1' },
      { name: 'Make', xpath: 'car/make', datatype: 'TEXT', format: 'upper', depending_on: 'D2' },
      { name: 'Sketch', xpath: 'car/sketch', datatype: 'OBJECT', format: '120', resizable: true },
    ],
  },
])
/**
 * JavaScript lists a whole-number key such as 2024 before other keys, so only `groups` can put
 * Openings first. The title in tags shows whether titles are treated as text, and the `onclick`
 * whether a block is cleaned on its way in.
 */
const blocks: TextBlockSettings = {
  groups: [['Openings'], ['2024']],
  textblockTitles: { Openings: [['<b>Hello</b>']], 2024: [['Prices']] },
  textblockContents: { '<b>Hello</b>': [['<p onclick="alert(1)">Dear all</p>']], Prices: [['<p>Dearer</p>']] },
}
/**
 * One string serves as the setting, the expected `style` attribute and the expected value of the
 * list, so the three cannot drift apart.
 */
const solid = 'border-width: 0 0 1px 0; border-bottom-style: solid;'
/**
 * The keys also become `extraPlugins` in `open`, so an entry added here switches its plugin on in
 * nearly every test.
 */
const pluginSettings = {
  [pluginNames.SAVE]: {},
  [pluginNames.CASE_DATA_VAR_WIDGET]: fields,
  [pluginNames.INVOICE_DATA_VAR_WIDGET]: fields,
  [pluginNames.CASE_TEXT_BLOCKS]: blocks,
  [textBlocksWidgetName]: blocks,
  [pluginNames.HORIZONTAL_SEPARATOR]: { availableStyles: [['Solid', [solid]]] },
  [pluginNames.CASE_IMAGE_WIDGET]: { thumbnails: ['data:,secret'], fullsize: ['/files/7'], description: ['Front'] },
}

let editor: RichTextEditor
const listeners = { onSave: vi.fn(), onChange: vi.fn() }

/**
 * `changes` replaces whole settings and merges nothing within them: `extraPlugins: ''` turns the
 * plugins off although their settings stay. A test that opens twice must destroy the first editor
 * itself, as the cleanup knows only the latest.
 */
function open(value: string, changes: Partial<EditorConfig> = {}): void {
  // The text area must be in the document and filled beforehand, because `createEditor` places its
  // frame next to it and takes the starting text from it.
  const textArea = document.body.appendChild(Object.assign(document.createElement('textarea'), { value }))
  const config: EditorConfig = {
    language: 'en',
    toolbarGroups: [{ name: 'all', groups: ['document', 'undo', 'insert', 'styles', 'cleanup', 'colors'] }],
    removedButtons: 'HorizontalRule',
    styles: [{ name: 'Thick', element: 'td', styles: { border: '2px solid #000' } }],
    extraPlugins: Object.keys(pluginSettings).join(),
    pluginSettings,
  }
  editor = createEditor(textArea, { ...config, ...changes }, listeners)
}
afterEach(() => {
  editor.destroy()
  document.body.replaceChildren()
  vi.clearAllMocks()
})

/**
 * The exact name keeps longer labels out. `index` tells buttons of the same name apart: 'Text
 * blocks' is the list of titles at 0 and the dialog with groups at 1.
 */
const tap = (name: string, index = 0) => page.getByRole('button', { name, exact: true }).nth(index).click()
/**
 * The selector matches the written attribute that `createEditor` sets, so the input fields of a
 * dialog, whose role is only implied, are not found.
 */
const area = () => document.querySelector<HTMLElement>('[role=textbox]')!
const stored = () => new DOMParser().parseFromString(editor.getData(), 'text/html').body
/**
 * Copies each `dataset` into a plain object in document order, so `data-category-key` is compared
 * as `categoryKey`.
 */
const storedFields = () => [...stored().querySelectorAll('var')].map((field) => ({ ...field.dataset }))
/**
 * The answer of a dialog arrives asynchronously, and the insertion follows it. Waiting for the
 * dialog to go keeps the next check from reading the old text.
 */
async function confirm(): Promise<void> {
  await tap('OK')
  await expect.poll(() => document.querySelector('dialog')).toBeNull()
}

// A row with one entry expects its text back unchanged, through the default of `expected`. Of the
// two tables only the one without a `border` attribute gets lines; `border="0"` counts as a
// decision and stays.
test.each([
  ['', ''],
  [
    '<p class="a" style="color: red">Grüße <b>x</b><i>y</i></p>',
    '<p class="a" style="color: red">Grüße <strong>x</strong><em>y</em></p>',
  ],
  [
    '<table><tbody><tr><td>a</td></tr></tbody></table><table border="0"></table>',
    '<table border="1" cellpadding="4" style="border-collapse: collapse;"><tbody><tr><td>a</td></tr></tbody></table><table border="0"></table>',
  ],
  ['<p onclick="x()"><a href="javascript:x()">a</a><script>x()</script><input></p>', '<p><a>a</a></p>'],
  ['<p>a</p><div class="qv-free-distribution-text-blocks"></div><div class="qv-horizontal-separator"></div>'],
  ['<p><var class="qv-case-data" data-xpath="gone" data-category="Alt">Früher</var></p>'],
])('the text %j is stored with its layout and without anything that runs', (text, expected = text) => {
  open(text)
  expect(editor.getData()).toBe(expected)
  // Loading a text is no change by the user: `setData` holds `isReady` at false while it sets the
  // value.
  expect(listeners.onChange).not.toHaveBeenCalled()
})

async function paste(types: Record<string, string>, ...files: File[]): Promise<void> {
  await userEvent.click(area())
  const clipboardData = new DataTransfer()
  for (const [type, text] of Object.entries(types)) clipboardData.setData(type, text)
  for (const file of files) clipboardData.items.add(file)
  // An event made by a script has no default action, so whatever appears in the text was put there
  // by the editor.
  area().dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
}

test('pasted markup is cleaned before it is shown, and its fields become units', async () => {
  open('')
  await paste({ 'text/html': '<form><input></form><var class="qv-case-data" data-xpath="car/make">M</var>' })
  await expect.poll(() => area().querySelector('var')?.contentEditable).toBe('false')
  expect(area().querySelector('form, input')).toBeNull()
})

test('signs that a word processor writes as letters of another font are signs on every device', async () => {
  open('')
  const seal = '<span style="font:7pt Arial">ü</span>'
  await paste({
    'text/html': `<p><span style="font-family:Wingdings">ü${seal}</span>§<font face="Symbol">·</font>\uf0b7</p>`,
  })
  await expect.poll(() => stored().textContent).toBe('✓ü§••')
  expect(editor.getData()).not.toMatch(/Wingdings|Symbol/)
})

const pixel = Uint8Array.from(
  atob('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='),
  (character) => character.charCodeAt(0),
)
const pixelFile = new File([pixel], 'a.png', { type: 'image/png' })
/**
 * Two digits for each byte, so 10 is written as 0a; without the padding the pairs after it would
 * shift.
 */
const pixelInHex = Array.from(pixel, (byte) => byte.toString(16).padStart(2, '0')).join('')
/**
 * A `file:` address fails `isReachable`, so the picture has to come from elsewhere on the
 * clipboard.
 */
const onDisk = '<img src="file:///C:/clip_image001.png" width="20">'

// The sources differ: the first two rows carry a file, the last has none and holds the picture's
// bytes only as hex digits within its RTF.
test.each<[string, Record<string, string>, File[]]>([
  ['a screenshot', {}, [pixelFile]],
  ['a picture alone', { 'text/html': onDisk }, [pixelFile]],
  [
    'a text of a word processor',
    {
      'text/html': `<p>Seal ${onDisk}</p>`,
      'text/rtf': `{\\rtf1{\\pict{\\*\\picprop}\\picw1\\pngblip\\bliptag-12{\\*\\blipuid 8c3f}\n${pixelInHex}\n}}`,
    },
    [],
  ],
])('%s brings its picture from the clipboard', async (_, types, files) => {
  open('<p>a</p>')
  await paste(types, ...files)
  // Who saves at once must not lose it.
  await tap('Save')
  await expect.poll(() => listeners.onSave.mock.lastCall?.[0]).toMatch(/<img[^>]* src="data:image\/(png|jpeg);base64,/)
  expect(document.querySelector('dialog')).toBeNull()
})

// The same clipboard gives two results: with `isPrinted` a web address counts as out of reach and
// the file is used, otherwise the address is kept.
test('a logo copied from a web page lies in a text that is printed, and keeps its address in a mail', async () => {
  const copied = { 'text/html': '<img src="https://company.example/logo.png">' }
  open('', { extraPlugins: '', isPrinted: true })
  await paste(copied, pixelFile)
  // Once this has settled the picture stands in the text, so the next line can read it without
  // polling.
  await editor.pasted()
  expect(editor.getData()).toContain('src="data:image/')
  editor.destroy()
  open('', { extraPlugins: '' })
  await paste(copied, pixelFile)
  await expect.poll(() => editor.getData()).toContain('src="https://company.example/logo.png"')
})

test("a text whose picture is on nobody's clipboard says so, and offers the photos in its place", async () => {
  open('')
  await paste({ 'text/html': `<p>Before ${onDisk}after</p>` })
  await expect.element(page.getByText(/pasted without pictures/)).toBeVisible()
  expect(editor.getData()).toBe('<p>Before after</p>')
  // As the library does a moment later.
  area().normalize()
  // This OK answers the note about missing pictures and opens the photo dialog, which `confirm`
  // closes. The remembered range must survive `normalize()`, which removes the empty gap and joins
  // 'Before ' with 'after', or the photo would land elsewhere.
  await tap('OK')
  await expect.element(page.getByRole('radio')).toBeVisible()
  await confirm()
  expect(editor.getData()).toMatch(/^<p>Before <img class="qv-case-image" src="\/files\/7"[^>]*>after<\/p>$/)
})

// Italian has no label of its own here and is expected to fall back to the English one.
test.each([
  ['bg', 'Запис'],
  ['it', 'Save'],
])('in "%s" the button "%s" saves once, also while the text is only to be read', async (language, label) => {
  open('<p>a</p>', { language })
  editor.setReadOnly(true)
  await tap(label)
  expect(listeners.onSave.mock.calls).toEqual([['<p>a</p>']])
})

// Name and category follow the settings and the missing `format` is filled in, but the stored type
// ENUM wins over the TEXT of the settings.
test("a stored field gets today's names, and what it lacks from the settings", () => {
  open('<p><var class="qv-case-data" data-xpath="car/make" data-category="Fahrzeug" data-type="ENUM">Marke</var></p>')
  expect(stored().textContent).toBe('Make')
  expect(storedFields()).toMatchObject([{ category: 'Vehicle', categoryKey: 'car', type: 'ENUM', format: 'upper' }])
})

test('several fields go in at the cursor, in order, each with its own data and a blank, as one step', async () => {
  open('<p>ab</p>')
  await userEvent.click(area())
  await userEvent.keyboard('{End}{ArrowLeft}')
  await tap('Case data')
  // Sketch is ticked before Make, yet Make is expected first: the order is that of the settings,
  // not of the taps.
  await page.getByLabelText('Sketch').click()
  await expect.element(page.getByLabelText('Height in Pixels')).toHaveValue('120')
  await page.getByLabelText('Make').click()
  await expect.element(page.getByLabelText('Height in Pixels')).toBeDisabled()
  await confirm()

  expect(stored().textContent).toBe('aMake Sketch b')
  // Make has only `depending_on: 'D2'`, which is stored as `detail_filter`, while `depending_on`
  // itself is left empty.
  expect(storedFields()).toMatchObject([
    { xpath: 'car/make', detail_filter: 'D2', depending_on: '', height: '' },
    { xpath: 'car/sketch', detail_filter: '', type: 'OBJECT' },
  ])
  expect(editor.getData()).not.toMatch(/widget|contenteditable/)
  await tap('Undo')
  expect(editor.getData()).toBe('<p>ab</p>')
})

test('a field is changed by two taps; Cancel inserts nothing; the user writes on after an invoice field', async () => {
  open('<p><var class="qv-case-data" data-xpath="car/plate">Plate</var> </p><p>b</p>')
  await userEvent.dblClick(area().querySelector('var')!)
  await page.getByLabelText('Sketch').click()
  await confirm()
  expect(storedFields()).toMatchObject([{ xpath: 'car/sketch', height: '120px' }])

  editor.setData('')
  await tap('Case data')
  await tap('Cancel')
  await tap('Invoice data')
  expect(page.getByLabelText('Height in Pixels').query()).toBeNull()
  await confirm()
  await userEvent.keyboard('x')
  expect(stored().textContent).toBe('Plate x')
  // Backspace takes the x away and leaves the fixed blank after the field. As a comma now follows
  // it, `removeMarks` drops that blank, giving 'Plate, x' and not 'Plate , x'.
  await userEvent.keyboard('{Backspace}, x')
  expect(stored().textContent).toBe('Plate, x')
  expect(stored().querySelector('var.qv-invoice-data')!.getAttributeNames()).not.toContain('data-height')
  expect(listeners.onChange).toHaveBeenLastCalledWith(editor.getData())
})

test('the list offers the titles as text in the order of their groups; one undo takes a block out', async () => {
  open('<p>ab</p>')
  await userEvent.click(area())
  await userEvent.keyboard('{End}{ArrowLeft}')
  await tap('Text blocks')
  const titles = [...document.querySelectorAll('.rich-text__choices button')].map(({ textContent }) => textContent)
  expect(titles).toEqual(['<b>Hello</b>', 'Prices'])
  await tap('<b>Hello</b>')
  // The paragraph is split at the cursor, so the block stands between its halves and not inside
  // one.
  expect(area().innerHTML).toBe('<p>a</p><p>Dear all</p><p>b</p>')
  await tap('Undo')
  expect(editor.getData()).toBe('<p>ab</p>')
})

test('a block chosen by its group is followed by its marker', async () => {
  open('<p>a</p>')
  await tap('Text blocks', 1)
  await page.getByRole('combobox', { name: 'Group' }).selectOptions('2024')
  await page.getByRole('combobox', { name: 'Text block' }).selectOptions('Prices')
  await confirm()
  // The empty paragraph at the end gives the cursor a place after the marker, which cannot be
  // edited.
  expect(editor.getData()).toBe('<p>a</p><p>Dearer</p><div class="qv-free-distribution-text-blocks"></div><p><br></p>')
})

test('a separator has a style from the start, and Enter opens it with that chosen', async () => {
  open('<p>a</p>')
  await tap('Horizontal Line')
  await confirm()
  await userEvent.keyboard('b')
  expect(editor.getData()).toBe(`<p>a</p><div class="qv-horizontal-separator" style="${solid}"></div><p>b</p>`)
  await userEvent.click(area().querySelector('div')!)
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('combobox')).toHaveValue(solid)
})

test('a photo is shown from its thumbnail, whose address never reaches the stored text', async () => {
  open('')
  await tap('Case photos')
  await confirm()
  // Loading the stored text again proves that the thumbnail is found from '/files/7' alone,
  // without marks left over from the insertion.
  editor.setData(editor.getData())
  expect(area().querySelector('img')!.src).toBe('data:,secret')
  expect(editor.getData()).toBe('<p><img class="qv-case-image" src="/files/7" alt="Front" style="width: 50%;"></p>')
})

test('removing the formats leaves fields, lines and photos as they are', async () => {
  const field = '<var class="qv-case-data" data-xpath="car/plate">Plate</var>'
  const others = `<div class="qv-horizontal-separator" style="${solid}"></div><p><img class="qv-case-image" src="/files/7" style="width: 25%">z</p>`
  open(`<p>a<strong>b${field}c</strong></p>${others}`)
  // Taken from the editor and not from the input, so that differences made by storing do not count
  // as effects of the command.
  const before = editor.getData()
  await userEvent.click(area())
  await userEvent.keyboard('{Control>}a{/Control}')
  await tap('Clear Formatting')
  expect(editor.getData()).toBe(before.replaceAll(/<\/?strong>/g, ''))
  await tap('Undo')
  expect(editor.getData()).toBe(before)
})

test('the touch that picks a colour does not go on to the text beneath, where it would move the cursor', async () => {
  open('<p>a</p>')
  await userEvent.click(area())
  await userEvent.keyboard('{Control>}a{/Control}')
  await userEvent.click(document.querySelector('.jodit-toolbar-button_brush button')!)
  const red = document.querySelector('.jodit-tab_active [data-color="#CC0000"]')!
  const touch = (type: string) => red.dispatchEvent(new Event(type, { bubbles: true, cancelable: true }))
  // Has to precede `touchend`, because the listener that cancels the tap is only added when the
  // touch begins.
  touch('touchstart')
  // `dispatchEvent` returns false when a listener has called `preventDefault`, which is what stops
  // the browser from making a click of the touch.
  expect(touch('touchend')).toBe(false)
  expect(stored().querySelector('span')!.style.color).toBe('rgb(204, 0, 0)')
})

test('a cell takes a border', async () => {
  open('<table><tbody><tr><td>a</td></tr></tbody></table>')
  await userEvent.click(area().querySelector('td')!)
  await tap('Cell border')
  await tap('Thick')
  expect(stored().querySelector('td')!.style.borderWidth).toBe('2px')
})
