/*
 * Drives the tyre tab of the add dialog in a real page: each test puts tyre data and positions in
 * place, opens the dialog, works its controls and compares what OK has stored. Two stores are
 * checked, the axles in tiresData with size, brand and price, and the repair positions in
 * positionsData. The models are shared modules, so the order of loading, opening and confirming
 * within a test matters, and several tests open the dialog again to see what was kept.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import '../../../../styles/theme.css'
import { answeringPage } from '../../../testing/answeringPage.ts'
import { addDialogData, type Tire } from '../../model/addDialogData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { openPageForAddDialog, optionsOf, rowsOf } from '../../testing/addDialog.ts'
import { enter, find } from '../../testing/dialogs.ts'
import { graphical, loadPositions } from '../../testing/positions.ts'
import { positionAddDialog as dialog } from '../positionAddDialog.ts'

/**
 * The two tyres differ in each value that the filters use; only the large one has a second load
 * rate and a safety mark.
 */
const small: Tire = { lnr: 1, size: '195/65 R15', loadRate: 91, loadRate2: 0, speed: 'H', price: 70 }
const large: Tire = { lnr: 2, size: '205/55 R16', loadRate: 109, loadRate2: 107, speed: 'T', savety: 'RFT', price: 90 }
const brands = [
  { lnr: 21, manuf: 5, desc: 'Snow', price: 99 },
  { lnr: 22, manuf: 4, desc: 'Sun', price: 81 },
]
/**
 * Both maps are keyed by the tyre's lnr, not by the axle: whichever axle takes tyre 2 is offered
 * brands 21 and 22.
 */
const fitted = { selectedTires: { 1: small, 2: large }, tireBrandData: { 1: [], 2: brands } }

beforeEach(async () => {
  await openPageForAddDialog()
  // Part numbers by wheel: 1234 belongs to the controls ending in 1l, 1235 to 1r and 55 to R. The
  // second axle has none, and so gets no boxes.
  tiresData.dvnPos = { LO_0: 1234, RO_0: 1235, LO_100: 55 }
})

function open(data: object = fitted): void {
  // Cloned, so that changes made by the dialog do not reach the constants shared by the tests.
  // Manufacturer 4 is Zeta and 5 Alpha, which makes sorting by name differ from sorting by number.
  addDialogData.tireData = structuredClone({ tires: [large, small], manufacturers: { 4: 'Zeta', 5: 'Alpha' }, ...data })
  dialog.showPositionAddDialog('tires')
}
const confirm = () => find('btnAddPosOK').click()
/**
 * Gives each position as number, code and discount, such as "1235 E 5"; sorted, so that the order
 * of storing does not matter.
 */
const stored = () =>
  positionsData.currentPositions
    .map((p) => [p.processNumber, p.repairCode, p.discountPercentage].join(' ').trim())
    .toSorted()

test('a size is found by the filter, and goes to every axle that has none', async () => {
  answeringPage(() => brands)
  open({})
  find('selTireBtn2').click()
  expect([optionsOf('tireSearchLoad'), find('tireSearchType')]).toEqual([['No value', '91', '109'], null])
  const filter = (id: string, value: string) => {
    enter(id, value)
    find('tireApplyFilter').click()
    return rowsOf('zidAdTiresTable').map((row) => row.slice(0, 3))
  }
  const pickFirst = () => find('zidAdTiresTable').querySelector<HTMLElement>('tbody td')!.click()
  // The search must ignore blanks and match inside the size: "55R1" finds "205/55 R16".
  expect(filter('tireSearchSize', '55R1')).toEqual(['205'])
  expect(filter('tireSearchSize', 'R1')).toEqual(['195', '205'])
  pickFirst()
  expect(find('btnTiresOK').disabled).toBe(false)
  // Filtering again drops the picked row, so OK is disabled once more. A second load rate of 0
  // finds the small tyre.
  expect([filter('tireSearchLoad2', '0'), find('btnTiresOK').disabled]).toEqual([['195'], true])
  // Filters add up: RFT together with the 0 still set finds nothing, and only clearing the 0
  // brings the large tyre back.
  expect([filter('tireSearchSafety', 'RFT'), filter('tireSearchLoad2', '')]).toEqual([[], ['205']])
  pickFirst()
  find('btnTiresOK').click()
  // The size was chosen through the button of axle 2, yet R shows it too, as it had none.
  expect(optionsOf('selTireDropR')).toEqual(['205/55 R16 109/107 T RFT', 'Another size …'])
  await expect.poll(() => find('tireSelManuf1') && optionsOf('tireSelManuf1')).toEqual(['No value', 'Alpha', 'Zeta'])
  // Closing without OK must leave the axles untouched.
  dialog.closeDialog()
  expect([tiresData.axles, tiresData.modified]).toEqual([{}, false])
})

test('OK stores what each axle shows, also after a look at other sizes', () => {
  open()
  enter('selTireDrop1', 2)
  expect(find('tirePriceInfo1').textContent).toBe('⌀ 90,00')
  enter('tireSelManuf1', 4)
  enter('tireSelBrand1', 22)
  enter('tirePriceR', '1.012,5')
  // The value -1 is the entry for another size; cancelling has to bring back tyre 1, not leave -1
  // selected.
  enter('selTireDrop2', -1)
  find('btnTiresCancel').click()
  expect([find('tirePriceInfo1').textContent, find('selTireDrop2').value]).toEqual(['81,00', '1'])
  confirm()
  const plain = { mreiLnr: '1', priceAvg: 70, manuf: null, brand: null, priceMan: null }
  // Axles are stored under 0, 1 and 100 for the controls 1, 2 and R. The average price stays 90
  // although the brand's 81 was displayed, and the typed "1.012,5" becomes 1012.5.
  expect(tiresData).toMatchObject({
    modified: true,
    axles: {
      0: { mreiLnr: '2', priceAvg: 90, manuf: '4', brand: '22' },
      1: plain,
      100: { ...plain, priceMan: 1012.5 },
    },
  })
})

test('the boxes add, change and remove positions, but not before all input is valid', () => {
  loadPositions(graphical(1234, 'E'), graphical(1235, 'E', { discountPercentage: 5 }), graphical(55, 'P'))
  open()
  expect([find('tireDiscount1r').value, find('tireRcE2l')]).toEqual(['5,00', null])
  // Ticking R for this wheel unticks E, and the discount row disappears with it.
  find('tireRcR1r').click()
  find('tireRcWR').click()
  expect([find('tireRcE1r').checked, find('tireDiscRow1r').hidden]).toEqual([false, true])
  enter('tireDiscount1l', '101')
  enter('tirePrice2', 'much')
  confirm()
  expect(
    [...document.querySelectorAll('.zidAdValidationErrorDlg li')].map((li) => li.textContent.split(':')[0]),
  ).toEqual(['Axle 1 left, Discount', 'Axle 2, Price, net'])
  // One bad input holds back everything, including the boxes that were ticked correctly.
  expect([stored(), tiresData.axles]).toEqual([['1234 E', '1235 E 5', '55 P'], {}])
  find('btnExtSelOK').click()
  enter('tireDiscount1l', '12,5')
  enter('tirePrice2', '')
  confirm()
  // The right tyre changes from E to R and loses its discount of 5, while W is added beside the P
  // that 55 already had.
  expect([stored(), dialog.$dialog]).toEqual([['1234 E 12.5', '1235 R', '55 P', '55 W'], null])
})

test('the surcharge that a tyre has from the Italian result is no discount, and ends with one', () => {
  loadPositions(graphical(1234, 'E', { discountPercentage: 5, discountType: 'M' }))
  const tyre = () => positionsData.currentPositions[0]!
  // The second round builds on the first, which must have left 5 and M in place.
  for (const [typed, kept] of [
    ['', [5, 'M']],
    ['3', [3, 'S']],
  ] as const) {
    open()
    // The field stays empty although 5 is stored, because type M is not shown as a discount.
    expect(find('tireDiscount1l').value).toBe('')
    enter('tireDiscount1l', typed)
    confirm()
    expect([tyre().discountPercentage, tyre().discountType]).toEqual(kept)
  }
})

test('the price of a tyre that was entered last counts, wherever that was', () => {
  const tyres = () => positionsData.currentPositions.map(({ price }) => price ?? null)
  const work = [graphical(1234, 'E', { price: 180 }), graphical(1235, 'E', { price: 180 })]
  tiresData.axles = { 0: { mreiLnr: 1, priceMan: 120 } }
  loadPositions(...work)
  open()
  // Both tyres carry the same own price of 180, so the axle's field shows that instead of the
  // stored 120.
  expect([find('tirePrice1').value, find('tireOwnPrice1l').textContent]).toEqual(['180,00', ''])
  confirm()
  // Confirming without typing must change neither the axle's price nor those of the tyres.
  expect([tiresData.axles[0]?.priceMan, tyres()]).toEqual([120, [180, 180]])
  open()
  enter('tirePrice1', '150')
  confirm()
  // A newly typed axle price replaces the tyres' own prices, which are cleared.
  expect([tiresData.axles[0]?.priceMan, tyres()]).toEqual([150, [null, null]])

  loadPositions(work[0]!, graphical(1235, 'E'))
  open()
  // With only one of two tyres priced at 180, the axle keeps its 150 and the differing price is
  // displayed at that tyre.
  expect([find('tirePrice1').value, find('tireOwnPrice1l').textContent]).toEqual(['150,00', 'Price, net: 180,00'])
  confirm()
  expect([tiresData.axles[0]?.priceMan, tyres()]).toEqual([150, [180, null]])

  loadPositions(work[0]!)
  open()
  expect([find('tirePrice1').value, find('tireOwnPrice1l').textContent]).toEqual(['150,00', 'Price, net: 180,00'])
  find('tireRcE1r').click()
  confirm()
  // The tyre added on the right gets no price of its own; the left one keeps 180.
  expect(tyres()).toEqual([180, null])
})

test('the price of a tyre whose size the catalogue lacks stays, and it gets no size of another axle', () => {
  // Axle 0 has a price but no size, and must not borrow the size that axle 1 has.
  tiresData.axles = { 0: { priceMan: 180 }, 1: { mreiLnr: 1 } }
  open()
  confirm()
  expect([tiresData.axles[0], tiresData.axles[1]?.mreiLnr]).toEqual([{ priceMan: 180 }, '1'])
})

test('the tyres are those that the vehicle has by now, and an own choice until it is stored', async () => {
  // One answer is used up by each opening that asks for data; the last brings no axles, so that
  // the stored choice shows.
  const answers: object[] = [{ 0: { mreiLnr: 2, priceMan: 130 } }, { 0: { mreiLnr: 2, priceMan: 140 } }, {}]
  answeringPage(({ action }) =>
    action === 'getAddDialogData'
      ? { tireData: { tires: [large, small], selectedTires: { 2: large }, tireBrandData: {}, axles: answers.shift() } }
      : [],
  )
  tiresData.axles = { 0: { mreiLnr: 1, priceMan: 70 } }
  const openAnew = async () => {
    dialog.showPositionAddDialog('tires')
    await expect.poll(() => find('selTireDrop1')).toBeTruthy()
    return [find('selTireDrop1').value, find('tirePrice1').value]
  }
  expect(await openAnew()).toEqual(['2', '130,00'])
  dialog.closeDialog()
  // Nothing was confirmed, so opening again takes the newer answer with 140.
  expect(await openAnew()).toEqual(['2', '140,00'])
  enter('selTireDrop1', -1)
  find('tireApplyFilter').click()
  find('zidAdTiresTable').querySelector<HTMLElement>('tbody td')!.click()
  find('btnTiresOK').click()
  confirm()
  // The new size is stored together with the price that came with the answer.
  expect(tiresData.axles[0]).toMatchObject({ mreiLnr: '1', priceMan: 140 })
  expect(await openAnew()).toEqual(['1', '140,00'])
})

test('OK stores the tyres also when it has first asked for what was typed in another tab', () => {
  open()
  find('addTabHeader-man').click()
  enter('manDesc', 'Roof box')
  confirm()
  // The first OK only asked about the typed text; cancelling that must not keep the second OK from
  // storing the tyres.
  find('btnExtSelCancel').click()
  find('addTabHeader-tires').click()
  enter('selTireDrop1', 2)
  confirm()
  expect([dialog.$dialog, tiresData.axles[0]?.mreiLnr]).toEqual([null, '2'])
})

test('who replaces a tyre without saying which is asked for its size, as on the drawing', async () => {
  const ask = (zavInstance.showTireDialog = vi.fn())
  const isAskedAfter = async (wheel: string, data = {}): Promise<boolean> => {
    ask.mockClear()
    open(data)
    find(wheel).click()
    confirm()
    // Lets a pending microtask run, since the question may come just after OK has returned.
    await Promise.resolve()
    return ask.mock.calls.length > 0
  }
  // Only E without a known size leads to the question: P does not, nor does E when the sizes are
  // given.
  expect(await isAskedAfter('tireRcP1l')).toBe(false)
  expect(await isAskedAfter('tireRcE1l')).toBe(true)
  expect(await isAskedAfter('tireRcE1r', fitted)).toBe(false)
  // Removed again because the global object outlives this test.
  delete zavInstance.showTireDialog
})

test('a tyre that no drawing has brought yet is named like its part', async () => {
  tiresData.dvnPos = { LO_0: 77 }
  answeringPage(({ action, dvn }) =>
    action === 'getGroupDataForDvn' ? { group: 10, selectablePartsData: [{ dvnLeft: Number(dvn), desc: 'Tyre' }] } : [],
  )
  open()
  // The name comes with the answer for the part, so the box may be ticked only after that has
  // arrived.
  await expect.poll(() => selectablePartsData.partsByDvn[77]).toBeDefined()
  find('tireRcE1l').click()
  confirm()
  expect(positionsData.currentPositions).toMatchObject([{ processNumber: 77, repairCode: 'E', processName: 'Tyre' }])
})

test('who unticks a new tyre, but not its balancing, reads that this is still charged', async () => {
  loadPositions(graphical(1234, 'E'), graphical(1234, 'W'))
  open()
  find('tireRcE1l').click()
  confirm()
  // Unticking E removes just that position; W stays, which is what the message has to tell.
  expect(stored()).toEqual(['1234 W'])
  await expect.poll(() => document.querySelector('.zidAdMsgDlg')?.textContent).toContain('Balancing')
})

test('a tyre that is removed in another tab stays removed', () => {
  loadPositions(graphical(1234, 'E'))
  open()
  find('tireRcPR').click()
  find('addTabHeader-manDvn').click()
  // Removes 1234 elsewhere while the tyre tab has a change of its own pending; OK must store the
  // 55 P without putting 1234 back.
  find('removePosManDvn0').click()
  confirm()
  expect(stored()).toEqual(['55 P'])
})

test('without tyre data the tab goes, and leaves the stored axles alone', () => {
  tiresData.axles = { 0: { mreiLnr: 1 } }
  open({ tires: [] })
  expect(find('addTabHeader-tires').hidden).toBe(true)
  // With the tab hidden OK has no axle input to store, and must not take that for cleared axles.
  confirm()
  expect([tiresData.axles, tiresData.modified]).toEqual([{ 0: { mreiLnr: 1 } }, false])
})
