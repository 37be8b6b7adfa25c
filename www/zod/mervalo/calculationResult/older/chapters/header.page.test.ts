/*
 * Checks the upper chapters of the result in a browser: the calculation types with their saving,
 * the halved equipment lists, and the comparison shown for a double request. Data goes in through
 * `showResult`, whose optional second argument answers the requests the page sends. It returns the
 * list of those requests, so a test can tell a step that only changes the page from one that asks
 * the server.
 */
import { expect, test } from 'vitest'
import type { DoubleRequestData } from '../records.ts'
import { find, rowTexts, shownChapters, showResult } from '../testing/resultPage.ts'

const textsOf = (selector: string): string[] =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent)

// From 1000 to 800 the saving is 200, which is 20 percent of the first amount. With zero on both
// sides the percentage must read 0.00% although there is nothing to divide by.
test.each([
  [1000, 800, ['With original parts only|1000.00|With the chosen alternatives|800', 'Saving|200.00|Saving %|20.00%']],
  [0, 0, ['With original parts only|0.00|With the chosen alternatives|0', 'Saving|0.00|Saving %|0.00%']],
])('only the type with alternative parts shows what it saves of %d', async (before, after, rows) => {
  const data = { calcType: { hasCalcType_1: true, hasCalcType_10: true }, spoData: { before, after } }
  const requests = showResult({ ...data, calcTypeNum: 1 }, () => ({ updData: { ...data, calcTypeNum: 10 } }))
  expect(find('#pnlCalculationResultCalcType').innerText.split('\n')).toEqual(['Standard', 'SPO'])
  // The saving data is there from the start, so its absence here depends on the calculation type
  // alone.
  expect(shownChapters()).not.toContain('pnlSPO')
  find('#lblCalcType10').click()
  await expect.poll(shownChapters).toContain('pnlSPO')
  expect(requests).toMatchObject([{ action: 'changeCalcType', calcType: '10' }])
  expect(rowTexts('#pnlSPOContent tr')).toEqual(rows)
})

// Four names give 4 / 2 + 1 = 3 on the left. In `a-cde` the dash is a hidden entry: it takes the
// second of three left places, so only `a` and `c` are seen there.
test.each([
  ['abcd', 'abc', 'd'],
  ['abcde', 'abc', 'de'],
  ['a-cde', 'ac', 'de'],
  ['', '', ''],
])('the equipment "%s" is split into "%s" and "%s"', (names, left, right) => {
  const list = names.split('').map((desc) => ({ desc, caavKzAnzeige: desc === '-' ? 1 : 0 }))
  showResult({
    equipment: { listSpecialEquipments: list, listStandardAndSpecialEquipments: [{ desc: 'z', caavAv: 7 }] },
  })
  // The combined list is present too; this finds just two halves because that list then uses other
  // ids.
  expect(textsOf('#spEquipChTableLeft, #spEquipChTableRight')).toEqual([left, right])
  expect(rowTexts('#crpStandardAndOptionalEquipment .iceZavTblCol7')).toEqual(['z|7'])
})

const comparison: DoubleRequestData = {
  doubleRequestDialogActive: true,
  doubleRequestChanged: 'vehicleRepair.lbl.doubleRequest.changed',
  doubleRequestNotChanged: 'vehicleRepair.lbl.doubleRequest.notChanged',
  doubleRequestNo: 'vehicleRepair.lbl.doubleRequest.no',
  doubleRequestYes: 'vehicleRepair.lbl.doubleRequest.yes',
}

// Changed and allowed are judged apart: equal dates with an exceeded delay are unchanged yet not
// allowed. A missing VIN and an empty one count as changed, and an empty list of added positions
// counts as unchanged. A vehicle name without its key leaves the cell empty.
test.each<[string, object, object, DoubleRequestData, string]>([
  [
    'date',
    { date: '1.2.' },
    { date: '1.2.' },
    { diffDays: 0, isExceedNaxDelay: true },
    '1.2.|1.2.|unchanged|not allowed',
  ],
  ['date', {}, {}, { diffDays: 1 }, '||changed|allowed'],
  [
    'vehicleTypeKey',
    { vehicleTypeKey: 5, vehicleTypeBenn: '<Car>' },
    { vehicleTypeKey: '5' },
    {},
    '05 <Car>|5|changed|not allowed',
  ],
  ['vehicleMainTypeKey', { vehicleMainTypeBenn: 'Alva' }, {}, {}, '||unchanged|allowed'],
  ['vin', {}, { vin: '' }, {}, '||changed|not allowed'],
  ['equipments', {}, { equipments: [1] }, { dRequipmentsAdded: [1], isPartsChanged: true }, '|1|changed|allowed'],
  ['positions', {}, {}, { dRpositionsAdded: [], isPartsChanged: true }, '||unchanged|not allowed'],
])('a double request compares its %s: %j and %j', (entity, earlier, later, flags, cells) => {
  const beans = { oldDoubleRequestBean: { ...earlier }, newDoubleRequestBean: { ...later } }
  showResult({ ...comparison, ...flags, ...beans, doubleRequestEntities: [entity] })
  // The first cell holds the label, and the lazy match cuts just that one off.
  expect(rowTexts('#doubleRequestChTableLeft tr')[0]!.replace(/^.*?\|/, '')).toBe(cells)
})

test('the comparison marks what differs; it is put aside without a request, and confirmed with one', async () => {
  const data: DoubleRequestData = {
    ...comparison,
    doubleRequestEntities: ['positions'],
    oldDoubleRequestBean: { positions: [1, 2, 3, 4, 5, 6, 7, 8, 9] },
    newDoubleRequestBean: { positions: [1, 'x'] },
    dRpositionsRemoved: [2],
    dRpositionsAdded: ['x'],
  }
  const requests = showResult(data, () => ({ updData: {} }))
  // Positions are broken into lines of eight, so the ninth starts a new one.
  expect(find('.doubleRequestColWidth').innerText.trim().replaceAll(/\s*\n/g, '|')).toBe('1 2 3 4 5 6 7 8|9')
  expect([textsOf('.dR_removed'), textsOf('.dR_changed')]).toEqual([['2'], ['x', 'changed']])
  find('#dRCancel').click()
  expect(find('.dR_modal')).toBeNull()
  // Cancelling only put the dialog aside: the button brings it back.
  find('#btnActualize').click()
  find('#dRok').click()
  // The second click comes before the answer and must not send a second request.
  find('#dRok').click()
  await expect.poll(() => find('.dR_modal')).toBeNull()
  expect(requests).toMatchObject([{ action: 'recalculate', positions: '1,x' }])
})

test('with reasons against a double request the button asks first', async () => {
  const surchargeDiscount = { surchargeDiscountData: [{ id: 1 }] }
  // The empty reason `b` must not leave a bare dash among the lines.
  const reasons = {
    showDoubleRequestConfirmationDialog: true,
    doublerequestReason: { a: '<b>Late', b: '', c: 'Parts' },
  }
  const requests = showResult({ ...reasons, surchargeDiscount }, () => ({ updData: {} }))
  find('#tblSurchargeDiscountMain input').click()
  find('#btnActualize').click()
  const lines = find('dialog[open] p').innerText.trim().split(/ *\n/)
  expect(lines).toEqual(['Kein Doppelabruf wegen:', '- <b>Late', '- Parts', '', 'Aktenzeichen Kalkulieren?'])
  // Nothing may be sent before the question is answered.
  expect(requests).toEqual([])
  find('dialog[open] .btn_ok').click()
  await expect.poll(() => find('#pnlSurchargeDiscount')).toBeNull()
})
