import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, reactive, type Component } from 'vue'
import type { Calculation } from '../../case/calculationsService.ts'
import { removePath, writePath } from '../../entities/paths.ts'
import { entriesIn, fillFields } from '../../testing/fillFields.ts'
import { showPage } from '../../testing/showPage.ts'
import { formatCalculationData } from '../formatCalculationData.ts'
import CalculationLaborPaintRates from './CalculationLaborPaintRates.vue'
import CalculationOptions from './CalculationOptions.vue'

const paintTypes = ['1', '2'].map((code) => ({ code, value: `Paint ${code}` }))
const paintMethods = ['manufacturer', 'azt'].map((code) => ({ code, value: code, paintTypes }))

/** Opens the rates or options of a calculation as the server has it; their edits are stored there. */
async function open(form: Component, stored: Calculation) {
  const page = await showPage(
    defineComponent(() => () => h(form, { scope, caseData: { id: 'C', vehicle_data: {} } })),
    {
      prepare({ caseCalculationsService, navigation, settingsService }) {
        const calculation = formatCalculationData(caseCalculationsService, { content: structuredClone(stored) })
        Object.assign(scope, { calculation })
        vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
        vi.spyOn(settingsService, 'getPaintMethods').mockResolvedValue({ content: paintMethods } as never)
        vi.spyOn(caseCalculationsService, 'patchCalculation').mockImplementation(async (_case, _id, operations) => {
          for (const { op, path = '', value } of operations)
            if (op === 'remove') removePath(stored, path.replace('/', '.'))
            else writePath(stored, path.replace('/', '.'), value)
          return { resultCode: 'OK', responseStatus: 200 }
        })
      },
    },
  )
  onTestFinished(page.close)
  return page
}
const scope = reactive({})

test.each([
  ['rates', CalculationLaborPaintRates],
  ['options', CalculationOptions],
])('each field of the %s shows its own entry when the page is opened again', async (_name, form) => {
  const stored: Calculation = { id: '1' }
  const { root, close } = await open(form, stored)
  await vi.waitUntil(() => !root.querySelector('ion-spinner'))
  await fillFields(root)
  const entered = entriesIn(root)
  close()
  const again = await open(form, stored)
  await expect.poll(() => entriesIn(again.root)).toEqual(entered)
})

test('a tap on an option of the menu turns it over', async () => {
  const stored: Calculation = { id: '1', repair_parameters: { allIncludedWork: true } }
  const { root, services } = await open(CalculationOptions, stored)
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockReturnValue(undefined as never)
  root.querySelector<HTMLElement>('[title="More options"]')!.click()
  const [descriptions, work] = setup.mock.lastCall![0]
  expect([descriptions!.icon, work!.icon].map(Boolean)).toEqual([false, true])
  for (const { callback } of [descriptions!, work!]) await callback!()
  expect(stored.repair_parameters).toEqual({ longWorkDescriptions: true })
})
