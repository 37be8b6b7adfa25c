/*
 * Shows the general tyre data in a page with a made-up tyre screen and checks what its fields do
 * with input. The operations are mocks, so the tests look at the calls they received. The vehicle
 * never changes here, which lets a refused entry be recognised by its old number.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { computed, defineComponent, h, provide, reactive } from 'vue'
import { leave, showPage, type } from '../../testing/showPage.ts'
import GeneralTyreData from './GeneralTyreData.vue'
import { tyreScreenKey } from './screen.ts'

/**
 * By default two mounted axles without entries, matching the total of 2 below.
 */
async function show(mounted = [{}, {}]) {
  const vehicle = reactive<Record<string, unknown>>({
    vehicle_number_of_axles_total: '2',
    vehicle_state_tires_code: 'GOOD',
  })
  const saved = async () => ({ resultCode: 'OK', responseStatus: 200 })
  const tyres = {
    tiresData: { mounted },
    mayChangeAxlesCount: vi.fn(async (count: number) => count > 2),
    changeAxlesCountTotal: vi.fn(saved),
    getAxles: vi.fn(saved),
  }
  const saveCaseField = vi.fn<(path: string, value: unknown, ...more: boolean[]) => Promise<unknown>>(saved)
  const screen = { tyres, saveCaseField, vehicle: computed(() => vehicle), getValidator: () => undefined }
  const page = await showPage(
    defineComponent(() => {
      provide(tyreScreenKey, screen as never)
      return () => h(GeneralTyreData)
    }),
  )
  // Registered per page, so a test that shows several has each of them closed at its end.
  onTestFinished(page.close)
  return { ...page, tyres, saveCaseField }
}

test('fewer axles than there are tyres for take a question; after a "no" the number is as before', async () => {
  const { field, tyres } = await show()
  const axles = field('Number of axles')
  await type(axles, '3')
  await leave(axles)
  // The typed text "3" arrives as a number.
  await expect.poll(() => tyres.changeAxlesCountTotal.mock.calls).toEqual([[3]])
  await type(axles, '1')
  await leave(axles)
  // Back to the vehicle's own total, and the count of calls below shows that nothing was sent for
  // the 1.
  await expect.poll(() => axles.value).toBe('2')
  expect(tyres.changeAxlesCountTotal).toHaveBeenCalledTimes(1)
})

test('driven axles are stored as a number, and another unit of the depth fetches the depths anew', async () => {
  const { field, tyres, saveCaseField } = await show()
  await type(field('Driven axles'), '1')
  await leave(field('Driven axles'))
  // The number 1, not the text "1" that was typed.
  await expect.poll(() => saveCaseField.mock.lastCall).toEqual(['vehicle_data/vehicle_number_of_axles_driven', 1])
  expect(tyres.getAxles).not.toHaveBeenCalled()

  const unit = field('Unit of the tread depth') as unknown as HTMLSelectElement
  // Takes whichever option is not selected, so the change is a real one whatever unit is preset.
  unit.selectedIndex = [...unit.options].findIndex((option) => option !== unit.selectedOptions[0])
  unit.dispatchEvent(new Event('change', { bubbles: true }))
  // One fetch, which the driven axles above did not cause.
  await expect.poll(() => tyres.getAxles.mock.calls.length).toBe(1)
  expect(saveCaseField.mock.lastCall![0]).toBe('vehicle_data/vehicle_tread_depth_unit')
})

test('entered depths are told to keep their numbers in another unit only where there are some', async () => {
  const isTold = async (depth?: number) => {
    // The depth is put on the second axle, so looking at the first alone would not be enough.
    const { root } = await show([{}, { tread_depth_left_outer: depth }])
    return root.textContent.includes('Depths that are already entered')
  }
  // The first page has the member but no value in it, which does not count as an entered depth.
  expect([await isTold(), await isTold(5)]).toEqual([false, true])
})
