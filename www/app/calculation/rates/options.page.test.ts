/*
 * Runs the pages of rates and options against a server that is played by the object `stored`. The
 * function open puts a copy of it into the shared scope, shows the page, and lets patchCalculation
 * write each operation back into `stored`, so a test can compare what is on screen, what was sent
 * and what was kept. With holdAnswers a test delays these answers, to try what happens while a
 * request is under way. That matters most for the order of wages and a change of their unit.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive, type Component } from 'vue'
import type { Calculation } from '../../case/calculationsService.ts'
import { removePath, writePath } from '../../entities/paths.ts'
import { entriesIn, fillFields } from '../../testing/fillFields.ts'
import { finishEditing, saveRefusedAgain } from '../../fields/useSaving.ts'
import { FailedRequest } from '../../shell/serverRequests.ts'
import { leave, showPage, type } from '../../testing/showPage.ts'
import { formatCalculationData } from '../formatCalculationData.ts'
import CalculationLaborPaintRates from './CalculationLaborPaintRates.vue'
import CalculationOptions from './CalculationOptions.vue'

/**
 * One paint level with the label Surface, whose price goes to lacquerLevelPrice1. Both paint types
 * share it, so their prices meet in the same place of the record.
 */
const lacquer_level_data = { lacquer_levels: [{ field_name: 'lacquerLevelPrice1', group_value: 'Surface', unit: 'h' }] }
const paintTypes = ['1', '2'].map((code) => ({ code, value: `Paint ${code}`, lacquer_level_data }))
const paintMethods = ['manufacturer', 'azt'].map((code) => ({ code, value: code, paintTypes }))

/** Opens the rates or options of a calculation as the server has it; their edits are stored there. */
async function open(form: Component, stored: Calculation) {
  const page = await showPage(
    defineComponent(() => () => h(form, { scope, caseData: { id: 'C', vehicle_data: {} } })),
    {
      prepare({ caseCalculationsService, navigation, settingsService }) {
        // The page gets a copy, so that `stored` changes through patchCalculation alone. Otherwise
        // an edit that was never sent could look as if it had been stored.
        const calculation = formatCalculationData(caseCalculationsService, { content: structuredClone(stored) })
        Object.assign(scope, { calculation })
        vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
        vi.spyOn(settingsService, 'getPaintMethods').mockResolvedValue({ content: paintMethods } as never)
        vi.spyOn(caseCalculationsService, 'patchCalculation').mockImplementation(async (_case, _id, operations) => {
          // `late` is read when the request comes in, so a later holdAnswers does not hold up one
          // that already waits. Nothing is written before the answer is released.
          await late
          for (const { op, path = '', value } of operations)
            if (op === 'remove') removePath(stored, path.replace('/', '.'))
            else writePath(stored, path.replace('/', '.'), value)
          return { resultCode: 'OK', responseStatus: 200 }
        })
      },
    },
  )
  // Closes the page also when an expectation fails halfway.
  onTestFinished(page.close)
  return page
}
const scope = reactive({})
/** What the server waits for before it stores anything. */
let late: Promise<void> | undefined

test.each([
  ['rates', CalculationLaborPaintRates],
  ['options', CalculationOptions],
])('each field of the %s shows its own entry when the page is opened again', async (_name, form) => {
  const stored: Calculation = { id: '1' }
  const { root, close } = await open(form, stored)
  // The paint methods arrive through a promise, so the page is not complete at first.
  await vi.waitUntil(() => !root.querySelector('ion-spinner'))
  await fillFields(root)
  const entered = entriesIn(root)
  close()
  // The second page knows only what reached `stored`. A field that is saved under one path and
  // read from another, or two fields that share a path, would show a different entry here.
  const again = await open(form, stored)
  await expect.poll(() => entriesIn(again.root)).toEqual(entered)
})

test('beside a field that changes no amount stands that it is only noted', async () => {
  const { field } = await open(CalculationOptions, { id: '1', idle_fields: ['repair_parameters/partsCorrection'] })
  const hintOf = (label: string) => field(label).closest('.field')?.textContent
  expect(hintOf('Surcharge')).toContain('changes no amount')
  expect(hintOf('Procuring spare parts')).not.toContain('changes no amount')
})

test('the wages that change no amount are named while they are in sight', async () => {
  // The first path is no wage and has to stay out of the sentence. The wage carBody2 is named only
  // once the button below has brought it into sight.
  const idle_fields = ['repair_parameters/lacquerWithRack', 'repair_wages/carBody2', 'repair_wages/dents']
  const { root } = await open(CalculationLaborPaintRates, { id: '1', idle_fields })
  const named = () => /change no amount: (.*)\./.exec(root.innerText)?.[1]
  expect(named()).toBe('Pushing dents')
  root.querySelector<HTMLElement>('.wages__mode')!.click()
  await expect.poll(named).toBe('Body work 2, Pushing dents')
})

test('who charges paint material in another way reads which discounts on paint no longer count', async () => {
  const additional_parameters = { selLacquerManufacturer: 0, selAppreciationLacquerWages: 0 }
  // The 8 percent on paint wages count while material is charged separately, code 0, and are left
  // out under code 1. The 5 percent on parts do not depend on the material and must not be named.
  const repair_parameters = { lacquerWageDiscountPercentage: 8, partsDiscountPercentage: 5 }
  const { root } = await open(CalculationLaborPaintRates, { id: '1', additional_parameters, repair_parameters })
  const named = () => /these discounts do not count: (.*)\./.exec(root.innerText)?.[1]
  expect(named()).toBeUndefined()
  // Written straight into the scope, without a request: the page has to follow a change of the
  // record that did not come from its own fields.
  writePath(scope, 'calculation.additional_parameters.selLacquerManufacturer', 1)
  await expect.poll(named).toBe('On paint work')
})

test('who can take over no body shop’s rates reads why, once that is known', async () => {
  const { root } = await open(CalculationLaborPaintRates, { id: '1' })
  const isTold = () => root.innerText.includes('No body shop of this case has rates yet')
  expect(isTold()).toBe(false)
  // A missing bodyShop means that it is not known yet, null that there is none. Only the latter
  // may bring up the message.
  Object.assign(scope, { bodyShop: null })
  await nextTick()
  expect(isTold()).toBe(true)
})

test('a tap on an option of the menu turns it over', async () => {
  const stored: Calculation = { id: '1', repair_parameters: { allIncludedWork: true } }
  const { root, services } = await open(CalculationOptions, stored)
  // Keeps the sheet from opening and records the buttons it was given, in the order of calcMenu.
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockReturnValue(undefined as never)
  root.querySelector<HTMLElement>('[title="More options"]')!.click()
  const [descriptions, work] = setup.mock.lastCall![0]
  expect([descriptions!.icon, work!.icon].map(Boolean)).toEqual([false, true])
  for (const { callback } of [descriptions!, work!]) await callback!()
  // Turning an option off removes its entry instead of storing false, so allIncludedWork is gone.
  expect(stored.repair_parameters).toEqual({ longWorkDescriptions: true })
})

/**
 * Requests sent from now on wait until the returned promise is resolved. Those after that pass at
 * once, until the function is called again.
 */
function holdAnswers(): PromiseWithResolvers<void> {
  const answer = Promise.withResolvers<void>()
  late = answer.promise
  return answer
}
/**
 * Typing alone sends nothing; the entry goes out when the field is left.
 */
async function enter(input: HTMLInputElement, text: string): Promise<void> {
  await type(input, text)
  await leave(input)
}
/**
 * Setting the value in code fires no event, so the change has to be dispatched by hand.
 */
async function choose(select: HTMLInputElement, code: string): Promise<void> {
  select.value = code
  select.dispatchEvent(new Event('change'))
  await nextTick()
}

test('wages are stored in the unit in which they were typed', async () => {
  const { root, field, services } = await open(CalculationLaborPaintRates, { id: '1' })
  const wage = root.querySelector<HTMLInputElement>('.wages input')!
  const answer = holdAnswers()
  await enter(wage, '120')
  await enter(wage, '130')
  await choose(field('Time system'), 'true')
  // While 120 waits for its answer, 130 and the new unit queue up behind it. Were the unit to
  // overtake 130, the server would take that wage for one in the new unit.
  answer.resolve()
  await finishEditing()
  const sent = vi.mocked(services.caseCalculationsService.patchCalculation).mock.calls
  expect(sent.map(([, , [operation]]) => operation!.value)).toEqual([120, 130, true])

  const conversion = holdAnswers()
  await choose(field('Time system'), 'false')
  // saveField waits for the end of typing before it sets isConverting, so the field is not locked
  // right after the choice.
  await vi.waitUntil(() => wage.readOnly)
  conversion.resolve()
  await vi.waitUntil(() => !wage.readOnly)
})

test('a wage that could not be stored is not tried again while all are brought into another unit', async () => {
  const { root, field, services } = await open(CalculationLaborPaintRates, { id: '1' })
  const wage = root.querySelector<HTMLInputElement>('.wages input')!
  // Only the first request is refused; later ones are stored by the server of open again.
  const patch = vi.mocked(services.caseCalculationsService.patchCalculation).mockRejectedValueOnce(new Error('refused'))
  await enter(wage, '120')
  await finishEditing()
  const conversion = holdAnswers()
  await choose(field('Time system'), 'true')
  await vi.waitUntil(() => wage.readOnly)
  // Called while the conversion is still held. The 120 was typed in the former unit, so it is not
  // sent again and the result is false, as a wage remains unsaved.
  const isSaved = saveRefusedAgain()
  conversion.resolve()
  expect(await isSaved).toBe(false)
  expect(patch.mock.calls.map(([, , [operation]]) => operation!.value)).toEqual([120, true])
})

test('while it is not known in which unit the server has the wages, none is entered', async () => {
  const { root, field, services } = await open(CalculationLaborPaintRates, { id: '1' })
  const wage = root.querySelector<HTMLInputElement>('.wages input')!
  // Stands for a request whose answer was lost. The server may have converted the wages or not, so
  // saveField leaves isConverting on and the wages stay locked.
  vi.mocked(services.caseCalculationsService.patchCalculation).mockRejectedValueOnce(new FailedRequest(0, ''))
  await choose(field('Time system'), 'true')
  await finishEditing()
  await nextTick()
  expect(wage.readOnly).toBe(true)
  // Sends the time system again. This time it is answered, which settles the unit and unlocks the
  // wages.
  expect(await saveRefusedAgain()).toBe(true)
  await nextTick()
  expect(wage.readOnly).toBe(false)
})

test('a wage that is being typed when its unit is to change is written to the end, and goes first', async () => {
  const { root, field, services } = await open(CalculationLaborPaintRates, { id: '1' })
  const [first, second] = root.querySelectorAll<HTMLInputElement>('.wages input')
  const answer = holdAnswers()
  await enter(first!, '120')
  await choose(field('Time system'), 'true')
  second!.focus()
  // The field is not left yet, so the change of unit has to wait at endOfTyping.
  await type(second!, '13')
  answer.resolve()
  const { mock } = vi.mocked(services.caseCalculationsService.patchCalculation)
  // Once 120 is stored nothing but the open entry holds the change of unit back. If it did not
  // wait, true would be sent before 135.
  await vi.waitUntil(() => mock.settledResults[0]?.type === 'fulfilled')
  await enter(second!, '135')
  await finishEditing()
  expect(mock.calls.map(([, , [operation]]) => operation!.value)).toEqual([120, 135, true])
})

test('a discount on the total is out of sight while single items are chosen, and comes back with the total', async () => {
  const additional_parameters = { selDiscountSingleTotal: 2 }
  const stored = { id: '1', additional_parameters, repair_parameters: { discountPercentage: 3 } }
  const { field, root } = await open(CalculationOptions, stored)
  // Finds the discount by its value, whatever its decimals: 3 and 3.00 match, 30 does not.
  const shown = () =>
    [...root.querySelectorAll('input')].map(({ value }) => value).filter((value) => /^3\b/.test(value))
  expect(shown()).toHaveLength(1)
  await choose(field('Discount on'), '1')
  expect(shown()).toEqual([])
  await choose(field('Discount on'), '2')
  await finishEditing()
  expect(shown()).toHaveLength(1)
  // The entry was merely set aside. Choosing single items must not remove the 3 from the record.
  expect(stored).toMatchObject({ additional_parameters, repair_parameters: { discountPercentage: 3 } })
})

test('a price that was corrected before the first one was stored stays with its paint', async () => {
  const stored: Calculation = { id: '1', repair_parameters: { lacquerType: paintTypes[0] } }
  const { root, field } = await open(CalculationLaborPaintRates, stored)
  await vi.waitUntil(() => !root.querySelector('ion-spinner'))
  const answer = holdAnswers()
  await enter(field('Surface'), '58')
  await enter(field('Surface'), '59')
  await choose(field('Paint type'), '2')
  // The field empties at once, before any answer, since an unsaved entry is kept under its path
  // together with its paint.
  expect(field('Surface').value).toBe('')
  answer.resolve()
  // A price that was removed reads as null, so both states compare in the same form.
  const storedPrice = () => [
    stored.repair_parameters!.lacquerType,
    stored.repair_parameters!.lacquerLevelPrice1 ?? null,
  ]
  await finishEditing()
  expect(storedPrice()).toMatchObject([{ code: '2' }, null])
  expect(field('Surface').value).toBe('')
  await choose(field('Paint type'), '1')
  await finishEditing()
  // The corrected 59 comes back with the first paint, not the 58 that was sent first, and it never
  // showed under the second.
  expect(storedPrice()).toMatchObject([{ code: '1' }, 59])
  expect(field('Surface').value).toBe('59.00')
})

test('as long as one wage is empty the page says what counts in its place', async () => {
  const repair_wages = { mechanic1: 90, carBody1: 90, electric1: 90, dents: 90 }
  const told = []
  // The same wages twice, first without the one for dents and then complete, so the message can
  // depend on that wage alone.
  for (const dents of [undefined, 90]) {
    const { root, close } = await open(CalculationLaborPaintRates, {
      id: '1',
      repair_wages: { ...repair_wages, dents },
    })
    told.push(root.innerText.includes('Where a labour rate is empty'))
    close()
  }
  expect(told).toEqual([true, false])
})
