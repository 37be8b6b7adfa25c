/*
 * Tests the dialogs for filling quantities, legends, repair tips and rims, and the picture on the
 * paint button. The tests put their records into the shared model objects or hand them over, open
 * the dialog by its public method and read the result from the document. A fresh page is prepared
 * before each test; afterwards open dialogs are closed and spies restored, so that neither reaches
 * the next test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import '../../../styles/theme.css'
import { dialogOf } from '../../global/dialog.ts'
import { provide } from '../../modules.ts'
import { equipmentController } from '../controller/equipmentController.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { legend } from '../view/legend.ts'
import { paintSelectionView } from '../view/paintSelectionView.ts'
import { quantityInfo } from '../view/quantityInfo.ts'
import { aircTipsDialog } from './aircTipsDialog.ts'
import { fillingQuantitiesDialog } from './fillingQuantitiesDialog.ts'
import { legendDialog } from './legendDialog.ts'
import { rimEquipmentDialog } from './rimEquipmentDialog.ts'

const all = <E extends HTMLElement>(selector: string): E[] => [...document.querySelectorAll<E>(selector)]
/**
 * Runs of white space become one blank, so that line breaks in the markup do not matter to the
 * comparisons.
 */
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim())
/**
 * Throws when nothing matches, so a missing button fails the test at once.
 */
const click = (selector: string) => all(selector)[0]!.click()

beforeEach(openPageForDialogs)
afterEach(() => {
  for (const frame of all('dialog')) dialogOf(frame)?.close()
  vi.restoreAllMocks()
})

describe('filling quantities', () => {
  beforeEach(() => {
    // The three records differ in their amounts: a range gives '4,5 - 4,7 l', a maximum alone
    // 'max. 2,0 l', and the value 0 without a maximum shows no amount at all, just the usage.
    addDialogData.fillingQuantities = [
      { type: 1, descType: 'Oil', descCode: '<E1>', value: 4.5, valueMax: 4.7, valueUnit: 'l', products: ['A', 'B'] },
      { type: 3, descType: 'Gear oil', valueMax: 2, valueUnit: 'l', intvType: 'Change', intvDesc: 'yearly' },
      { type: 4, descType: 'Brake fluid', value: 0, usage: 'Brakes' },
    ]
  })

  // Called without types and callback, the dialog is a plain list without inputs. The code '<E1>'
  // must come out as text and not as an element.
  test('all are listed with what is known of them, and nothing can be chosen', () => {
    fillingQuantitiesDialog.showFillingQuantities()
    expect(texts('.zidAdFillings > dt')).toEqual(['Oil <E1>', 'Gear oil', 'Brake fluid'])
    expect(texts('.zidAdFillings dl dd')).toEqual(['4,5 - 4,7 l', 'A', 'B', 'max. 2,0 l', 'Change: yearly', 'Brakes'])
    expect(all('.zidAdFillings input')).toEqual([])
  })

  // The columns are the types asked for, the boxes clicked in this order, and the amount handed
  // back. Boxes are numbered across the records: for types 1 and 3 the amounts 4.5, 4.7 and 2 are
  // boxes 0, 1 and 2. Box 0 is ticked from the start, so clicking it clears it.
  test.each([
    ['the first amount is chosen beforehand', [1, 3], [], 4.5],
    ['a maximum can be the first', [3], [], 2],
    ['another box takes the choice', [1, 3], [1, 2], 2],
    ['a cleared box leaves no amount', [1], [0], null],
    ['a type without records has none', [9], [], null],
  ])('%s', (_, types, boxes, amount) => {
    const callback = vi.fn()
    fillingQuantitiesDialog.showFillingQuantities(types, callback)
    for (const box of boxes) click(`#fillAmount_${box}`)
    expect(all('.zidAdFillings :checked')).toHaveLength(amount ? 1 : 0)
    click('#btnFillingQuantitiesOK')
    // The callback runs exactly once, with null as the amount if nothing is ticked, and the dialog
    // is gone.
    expect([callback.mock.calls, all('dialog')]).toEqual([[[{ amount }]], []])
  })

  test('a failed load is told, but only for the dialog that is still open', () => {
    // The load does nothing here, so both dialogs keep waiting and the test decides when each one
    // fails.
    const load = vi.spyOn(addDialogData, 'loadMissingData').mockImplementation(() => {})
    fillingQuantitiesDialog.showFillingQuantities()
    fillingQuantitiesDialog.showFillingQuantities()
    // The third argument of the load is its failure callback. Call 0 belongs to the dialog that
    // the second opening replaced: its failure must leave the waiting one as it is.
    const fail = (call: number) => load.mock.calls[call]![2]!(undefined as never, '', 'Timeout')
    fail(0)
    expect(all('#zidAdDlgWaiting')).toHaveLength(1)
    fail(1)
    expect(texts('dialog .zidAdDialogContent')).toEqual(['error retrieving data for filling quantities Timeout'])
  })

  // Holds entries that must be passed over: a null among the capacities and a plain string among
  // the recommendations. The nested object under `other` still yields its description, with its
  // markup shown as text.
  const oil = {
    desc: 'Engine',
    code: 'E1',
    capacities: [{ desc: 'Oil', min: 4.3, max: 4.5, unit: 'l' }, null, { desc: 'Dry', min: 5, condition: 'cold' }],
    recommendations: [{ useCases: [{ desc: 'Normal' }], note: 'skipped', other: { a: { desc: '<i>Extra' } } }],
  }
  // A list is shown as rows, an object as a message, in which the error wins over the warning.
  test.each([
    [
      [null, oil],
      '.zidAdFillings dl > *',
      ['Capacity', 'Oil 4,30 - 4.5 l', 'Dry 5,00 cold', 'Use', 'Normal', '<i>Extra'],
    ],
    [{ error: 'Broken', warning: 'Old' }, 'dialog .zidAdDialogContent', ['Broken']],
    [{ warning: 'Old' }, 'dialog .zidAdDialogContent', ['Old']],
  ])('the web page shows the answer %j', async (answer, selector, shown) => {
    const { pageDialogs } = await import('../../global/pageDialogs.ts')
    // Answers at once with the test's own answer, so that the dialog is filled as soon as
    // openDialog returns.
    const serverCall = (_suffix: string, _data: object, show: (answer: unknown) => void) => show(answer)
    Object.assign(zavInstance, pageDialogs, { serverCall, decimalSeparator: ',', thousandsSeparator: '.' })
    quantityInfo.openDialog()
    expect(texts(selector)).toEqual(shown)
  })
})

describe('legends', () => {
  // Finds the coloured shape that stands before a label. An attribute that is not set comes back
  // as null, which tells a solid colour from a half transparent one.
  const swatch = (label: string) => {
    const shape = all('li')
      .find((item) => item.textContent === label)!
      .previousElementSibling!.querySelector('rect')!
    return ['fill', 'fill-opacity'].map((name) => shape.getAttribute(name))
  }

  // Carbon is #1F1F1F at half opacity in the web page's legend. Mixed with white, each channel
  // becomes (31 + 255) / 2 = 143, which is the solid #8f8f8f here. Glass keeps its own colour and
  // opacity.
  test('the dialog mixes every material but glass with white', () => {
    legendDialog.showDialog()
    expect(['Carbon', 'Plastic', 'Glass'].map(swatch)).toEqual([
      ['#8f8f8f', null],
      ['#ffff80', null],
      ['#0066FF', '0.5'],
    ])
  })

  test('the window of the web page opens once, at the top right, with one line for plastic', () => {
    for (let time = 0; time < 2; time++) legend.openDialog('chapter', null, null, null)
    const places = all('dialog').map((frame) => frame.getBoundingClientRect())
    // One entry proves that the second opening added no window. It lies 10 pixels from the right
    // edge and 50 from the top, 450 wide.
    expect(places.map(({ right, top, width }) => [innerWidth - right, top, width])).toEqual([[10, 50, 450]])
    expect(all('#chapterzidadLegend .zidadLegendLi')).toHaveLength(28)
    expect(swatch('Carbon')).toEqual(['#1F1F1F', '0.5'])
  })
})

describe('repair tips', () => {
  // constGrp 0 marks a tip for the whole vehicle. The key 'a&b' needs encoding once it is put into
  // a link.
  const tips = [
    { key: 'a&b', name: 'Door', constGrp: 5 },
    { key: 1, name: 'Welding', constGrp: 0 },
  ]
  // Group 6 has no tip of its own and shows the general one alone. In the last two cases nothing
  // is left to show, be it for want of a match or because the tips are no list, and then no dialog
  // opens.
  test.each([
    [tips, 5, ['For the whole vehicle', 'Welding', 'For this group', 'Door']],
    [tips, 6, ['For the whole vehicle', 'Welding']],
    [tips.slice(0, 1), 0, []],
    [{}, 5, []],
  ])('of %j the group %i shows its own and the general ones', (aircTips, currentGroup, rows) => {
    Object.assign(vehicleDependentData, { aircTips })
    Object.assign(layoutData, { currentGroup })
    aircTipsDialog.showAircTips()
    expect([texts('tr'), all('dialog').length > 0]).toEqual([rows, rows.length > 0])
  })

  // The link is the site's address followed by the encoded key, so 'a&b' ends as a%26b. An address
  // with the scheme javascript: must give an anchor without href.
  test.each([
    ['https://tips.example/?tipnr=', 'https://tips.example/?tipnr=a%26b'],
    ['javascript:', null],
  ])('the site %s gives the link %s', (aircUrl, link) => {
    Object.assign(vehicleDependentData, { aircTips: tips })
    Object.assign(layoutData, { currentGroup: 5 })
    configurationData.aircUrl = aircUrl
    aircTipsDialog.showAircTips()
    // The general tips come first, so the last anchor is that of the door.
    expect(all('a').at(-1)!.getAttribute('href')).toBe(link)
  })
})

describe('rims', () => {
  const updateEquipment = vi.fn<(dvns: string, equipment: string) => Promise<Record<string, unknown>>>()
  const rims = [500, 501, 502].map((equipmentNumber) => ({ equipmentNumber, name: 'Rim', imageBase64: '' }))
  const sent = () => updateEquipment.mock.calls.map(([, equipment]) => JSON.parse(equipment) as unknown)

  // Each call names 500 as the vehicle's rim, even after another was chosen, so an earlier choice
  // has to come from the controller. Without an argument the preselected rim is accepted. The
  // accept method is called directly because its promise can be awaited.
  async function choose(rim?: number): Promise<void> {
    rimEquipmentDialog.showRimsDialog({ equipments: [500] }, rims)
    if (rim) click(`[value="${rim}"]`)
    await rimEquipmentDialog._onAcceptDialog()
  }

  // The controllers are registered under the names by which they are looked up. The reset keeps
  // the choice of one test out of the next.
  beforeEach(() => {
    browserData.mobileMode = true
    equipmentController.reset()
    updateEquipment.mockReset().mockResolvedValue({})
    provide('zod.controller.equipmentController', equipmentController)
    provide('zod.controller.mobileController', { updateEquipment })
  })

  test('only a new choice is sent, and the later one decides', async () => {
    await choose()
    await choose(501)
    await choose(502)
    // The first call sends nothing, as 500 was chosen already. A sent choice names the rims that
    // were not taken as deselected, 500 included.
    expect(sent()).toEqual([
      { selected: [501], deselected: [500, 502] },
      { selected: [502], deselected: [500, 501] },
    ])
    expect(all('dialog')).toEqual([])
  })

  test('a choice that the server did not get is told, can be tried again, and goes with no other save', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    updateEquipment.mockRejectedValue('tamberil.noConnection')
    await choose(501)
    expect(texts('.zidAdMsgDlg')).toEqual([expect.stringContaining('could not be changed')])
    // The rim stays ticked and enabled, so OK can be pressed again, yet the controller holds no
    // modification that another save would carry along.
    expect(all<HTMLInputElement>('.rimEquipmentDialog :checked:enabled').map(({ value }) => value)).toEqual(['501'])
    expect(equipmentController.hasModifications()).toBe(false)
  })
})

test('a lacquer method without a picture keeps the tooltip of the one before', () => {
  document.body.innerHTML = '<button id="btnPsZav" class="zidAdToolbarBtn"></button>'
  const button = all('button')[0]!
  paintSelectionView.paintSelectImage('CZ')
  // The whole class attribute is replaced, so the toolbar class that the button had is gone.
  expect(button.className).toBe('centroZaragoza iceCmdBtn')
  paintSelectionView.paintSelectImage('FULLY_MANUAL')
  // The second method changes the class but leaves the title, which still speaks of the first.
  expect([button.className, button.title]).toEqual(['iceCmdBtn', expect.stringMatching(/^Centro zaragoza\. \w/)])
})
