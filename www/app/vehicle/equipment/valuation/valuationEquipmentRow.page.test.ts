/*
 * Checks how an equipment's price, date and residual value appear in its valuation row, what the
 * row passes to the edit dialog and what it stores from there. showRow mounts the row beside a
 * separate percentage field, because a stored choice can move the focus to it. Date and
 * devaluation are checked on the controller without a page, and the last case mounts the dialog
 * alone.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h, nextTick, shallowReactive } from 'vue'
import { Config } from '../../../shell/config.ts'
import { write } from '../../../testing/fillFields.ts'
import { showPage } from '../../../testing/showPage.ts'
import EditValuationEquipmentDialog from '../../../valuation/modals/EditValuationEquipmentDialog.vue'
import type { EquipmentRecord } from '../../caseEditService.ts'
import { Equipment } from '../equipment.ts'
import ValuationEquipmentRow from './ValuationEquipmentRow.vue'
import { ValuationEquipmentRowController, type ValuationEquipmentRowInputs } from './valuationEquipmentRowController.ts'

/**
 * The case's record is spread last, so it can replace a default or blank it with null. Net and
 * gross amounts differ, 100 against 119 and 50 against 59.5, to show which one was used.
 */
const inputsFor = (record: EquipmentRecord) => ({
  equipment: new Equipment({
    description: 'Tow bar',
    valuation_install_date: '2021-03-05',
    valuation_original_price: 100,
    valuation_original_price_gross: 119,
    valuation_zav_residual_value: 40,
    valuation_residual_value: 50,
    valuation_residual_value_gross: 59.5,
    ...record,
  }),
  comboBoxes: {
    decrease_type: [
      { code: 'L', value: 'Linear' },
      { code: 'D', value: 'Degressive' },
    ],
  },
  storeFn: vi.fn<ValuationEquipmentRowInputs['storeFn']>(async () => ({})),
  openEditValuationEquipmentModal: vi.fn<ValuationEquipmentRowInputs['openEditValuationEquipmentModal']>(),
})

async function showRow(group: 'optional' | 'additional', record: EquipmentRecord) {
  const props = shallowReactive({ ...inputsFor(record), group, amountType: false, manual: 'true' })
  const id = 'valuation_equipment.additional.input_text.valuation_residual_value_percentage'
  const page = await showPage(
    { render: () => [h(ValuationEquipmentRow, { ...props }), h('input', { id, value: '53.89' })] },
    {
      // A fixed currency and date format keep the expected strings independent of the case's
      // settings.
      prepare({ i18nService, currencyLabelService }) {
        vi.spyOn(currencyLabelService, 'getCaseCurrencyValue').mockReturnValue('€')
        vi.spyOn(i18nService, 'getLibraryDateFormat').mockReturnValue('DD.MM.YYYY')
      },
    },
  )
  onTestFinished(() => page.close())
  // The separator of decimals is the locale's business.
  const text = () =>
    page.root.innerText
      .replaceAll(/\s+/g, ' ')
      .replaceAll(/,(?=\d)/g, '.')
      .trim()
  // In `text` a comma right before a digit becomes a point, so '100,00 €' reads '100.00 €', while
  // the comma after a date stands before a space and stays.
  return { props, root: page.root, text }
}

// With 'ZAV' the amount is the catalogue's 40, with 'ASSESSOR_TABLE' the other residual value, 50.
// A residual value of 0 drops out with its label, and a null price with its brackets. The
// additional rows show the install date, without its time, and the optional ones do not.
test.each<['optional' | 'additional', EquipmentRecord, string]>([
  ['optional', { valuation_residual_value_sel: 'ZAV' }, 'Tow bar (100.00 €) Catalogue: 40.00 €'],
  [
    'optional',
    { valuation_residual_value_sel: 'ZAV', valuation_zav_residual_value: 0, valuation_original_price: null },
    'Tow bar',
  ],
  [
    'additional',
    { valuation_residual_value_sel: 'ASSESSOR_TABLE' },
    'Tow bar (05.03.2021, 100.00 €) Assessor’s table: 50.00 €',
  ],
  [
    'additional',
    { valuation_original_price: null, valuation_install_date: '2021-03-05T12:00:00' },
    'Tow bar (05.03.2021)',
  ],
])('%s row with %j', async (group, record, expected) => {
  expect((await showRow(group, record)).text()).toBe(expected)
})

test('gross amounts show at once and reach the dialog, whose choices are stored', async () => {
  const { props, root, text } = await showRow('optional', { valuation_residual_value_sel: 'ASSESSOR' })
  props.amountType = true
  await nextTick()
  expect(text()).toBe('Tow bar (119.00 €) Assessor: 59.50 €')
  root.querySelector('button')!.click()
  const [dialog] = props.openEditValuationEquipmentModal.mock.lastCall!
  expect(dialog).toMatchObject({ grossValues: true, manual: true, locale: {} })

  const path = 'valuation_residual_value_sel'
  // Clearing the choice is stored as 'ZAV', not as an empty string.
  await dialog.patchEquipment(path, '')
  expect(props.storeFn).toHaveBeenLastCalledWith({ equipment: props.equipment, path, value: 'ZAV' })
  // A refused store must leave the focus alone; the same choice, once accepted, moves it to the
  // percentage field and selects the text there.
  props.storeFn.mockResolvedValueOnce({ status: 'FAIL' })
  await dialog.patchEquipment(path, 'ASSESSOR')
  expect(document.activeElement).not.toBe(root.querySelector('input'))
  await dialog.patchEquipment(path, 'ASSESSOR')
  expect(document.activeElement).toBe(root.querySelector('input'))
  expect(getSelection()?.toString()).toBe('53.89')
})

// '3/2021' has no day and becomes the first of March, which is month 2 for Date. A missing type
// code falls back on 'L', but an unknown one gives no devaluation at all.
test.each<[EquipmentRecord, Date | undefined, string | undefined]>([
  [{ valuation_install_date: '3/2021' }, new Date(2021, 2, 1), 'L'],
  [{ valuation_install_date: '5.3.2021', valuation_decrease_type_code: 'D' }, new Date(2021, 2, 5), 'D'],
  [{ valuation_install_date: 'spring', valuation_decrease_type_code: 'X' }, undefined, undefined],
])('fitting date and devaluation of %j', (record, date, code) => {
  const row = new ValuationEquipmentRowController(inputsFor(record), Config.dateConvertFormats)
  expect([row.fittingDate, row.devaluation?.code]).toEqual([date, code])
})

test('an emptied price shows again what counts in its place', async () => {
  const { equipment, comboBoxes } = inputsFor({ valuation_residual_value_sel: 'ASSESSOR' })
  const patchEquipment = vi.fn(async () => ({}))
  const options = { equipment, comboBoxes, grossValues: false, locale: {}, patchEquipment }
  const page = await showPage(EditValuationEquipmentDialog, {
    props: { options, close: () => {} },
    prepare: ({ caseService }) => vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(true),
  })
  onTestFinished(page.close)
  const price = page.root.querySelector('input')!
  // The mock answers without changing the equipment, so the field has to return from empty to the
  // 100 still held there.
  await write(price, '')
  expect(patchEquipment).toHaveBeenCalledOnce()
  await expect.poll(() => price.value).toBe('100.00')
})
