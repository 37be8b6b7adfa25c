/*
 * Runs the paint choice of a calculation against a test office and compares two states: what the
 * page's scope shows and what the store holds. A shared setup signs in, locks the case, loads the
 * calculation into a reactive scope and hands out helpers. Choosing a paint has two steps, a
 * change on the page at once and a request afterwards, and several tests overlap the two on
 * purpose. The later tests cover the method named on the vehicle's page and the question asked
 * before a method with missing fields takes over.
 */
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { limitsIn } from '../../../../server/costRates/limits.ts'
import { withRates } from '../../../../server/costRates/rates.ts'
import { listRateSets } from '../../../../server/costRates/rateSets.ts'
import { changeContract, chooseRateSet } from '../../../../server/offlineService/contracts.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord as StoredCase } from '../../../../server/samples/caseRecord.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import { openOffice } from '../../testing/office.ts'
import type { CalculationScope } from '../calculationSharedService.ts'
import { withCalculation } from '../services.ts'
import { calculationForm, type OpenScope } from './calculationForm.ts'
import { paintChoice } from './paintChoice.ts'
import { isMaterialLumpSum, materialPathOf } from './paintFields.ts'
import { mayTakeMethodOf } from './paintLosses.ts'

const caseId = sampleCaseId(1)

/**
 * Leaves the page with the manufacturer's method taken. The order matters: the scope must hold the
 * calculation before the form is built on it, and the methods must be loaded before the first of
 * them can be stored.
 */
async function openPainting() {
  const office = await openOffice()
  const { store } = office.world
  const cases = store.collection<StoredCase>('case')
  // Looks the calculation up again at each call, so that stored() gives the state after the latest
  // request.
  const calculation = () => cases.get(caseId)!.calculations.calculations[0]!
  const services = withCalculation((await office.signIn()).services)
  const { id, zav_contract_number: contract } = calculation()
  await services.caseService.lockCase(caseId)
  await services.navigation.go('inner.case-edit-calculation', { caseId, calculationId: id })
  const page: CalculationScope = reactive({ calculation: null })
  const { caseCalculationSharedService: shared, caseCalculationsService: calculations } = services
  await shared.initSharedCalculationScope(page, await calculations.getCalculation(caseId, id))
  const form = calculationForm(services, page as OpenScope, cases.get(caseId)! as unknown as CaseRecord)
  // With empty vehicle data the method falls back to 'manufacturer' when the calculation names
  // none, and load() asks for the ordinary methods, not the phantom ones.
  const paint = paintChoice(services, form, { id: caseId, vehicle_data: {} } as CaseRecord)
  await paint.load()
  await paint.paintTypesCheckDefaultAndPatch(paint.paintMethods.value![0])
  paint.takeMethod('manufacturer')
  const { takeType: take } = paint
  // Looks the type up among those of the method the page shows now, so the method has to be taken
  // before a type can be saved under it.
  const save = (code: string) => paint.savePaintType(paint.paintTypes.value.find((type) => type.code === code))
  // The page has changed by the time this returns its promise; only the storing is still open.
  // Tests that leave out the await rely on that.
  const choose = (code: string) => {
    take(code)
    return save(code)
  }
  // Shows the price first and then sends it. A price that is only set, without saveField, is known
  // to the page alone.
  function enter(level: number, price: number) {
    const path = `repair_parameters/lacquerLevelPrice${level}`
    form.setValue(path, price)
    return form.saveField(path, price)
  }
  return {
    office,
    services,
    store,
    contract,
    form,
    paint,
    take,
    save,
    choose,
    enter,
    stored: () => calculation().repair_parameters,
  }
}

// Paint 2 gets 45 and 58, paint 1 gets 33. Each change of paint must clear the prices of the one
// that is left and bring back those of the one that is taken.
test('material prices typed for one paint go and come back with it, also when the choice is stored at the second try', async () => {
  const { office, form, choose, enter, stored } = await openPainting()
  await choose('2')
  await enter(4, 58)
  await enter(1, 45)
  expect(stored()).toMatchObject({ lacquerLevelPrice1: 45, lacquerLevelPrice4: 58 })

  // A status of 500 is no refusal over a locked rate, so savePaintType puts the changed prices
  // back on its list and throws. The page keeps paint 1 with its cleared prices.
  office.control.disturb('caseCalculationsPatch', { kind: 'fail', status: 500 })
  await expect(choose('1')).rejects.toThrow()
  expect(form.scope.calculation.repair_parameters).toMatchObject({ lacquerLevelPrice1: null, lacquerLevelPrice4: null })
  await enter(1, 33)
  // The type is already 1 on the page, so takeType clears nothing and the 33 stays. The request
  // still carries both prices from the failed try, 33 for level 1 and nothing for level 4; without
  // them the store would keep 58.
  await choose('1')
  expect(stored()).toMatchObject({ lacquerType: { code: '1' }, lacquerLevelPrice1: 33 })
  expect(stored().lacquerLevelPrice4 ?? null).toBeNull()
  await choose('2')
  expect(stored()).toMatchObject({ lacquerLevelPrice1: 45, lacquerLevelPrice4: 58 })
})

test('material prices go with their paint also where it is changed under a method that does without them', async () => {
  const { paint, choose, enter, stored } = await openPainting()
  const [manufacturer, azt] = paint.paintMethods.value!
  // The second variant drops the first two types. A paint among them is lost together with the
  // manufacturer's method, and its prices must still be put down to it when the next paint is
  // chosen.
  const [byManufacturer, without] = [manufacturer!, { ...azt!, paintTypes: azt!.paintTypes!.slice(2) }]
  async function chooseMethod(method: typeof byManufacturer): Promise<void> {
    paint.takeMethod(method.code)
    await paint.paintTypesCheckDefaultAndPatch(method)
  }
  await choose('2')
  await enter(1, 45)
  for (const other of [azt!, without]) {
    // The types on offer are looked up in this list by the code of the method, so the shortened
    // variant has to stand here and not only be passed to chooseMethod.
    paint.paintMethods.value = [byManufacturer, other]
    await chooseMethod(other)
    await choose('3')
    await chooseMethod(byManufacturer)
    // Paint 3 is still chosen here. The 45 was out of sight under the other method and would count
    // again for the wrong paint if the change to 3 had not cleared it.
    expect(stored().lacquerLevelPrice1 ?? null).toBeNull()
    await choose('2')
    expect(stored().lacquerLevelPrice1).toBe(45)
  }
})

test('under another method the page shows that the material is a lump sum, as it is calculated', async () => {
  const { form, paint } = await openPainting()
  const [manufacturer, azt] = paint.paintMethods.value!
  const isLumpSum = () => isMaterialLumpSum(paint.painting.value)
  // The rows build on each other: the second starts under azt, where the first has ended, and goes
  // back to the manufacturer with the opposite choice.
  for (const [method, before, after] of [
    [azt!, 1, true],
    [manufacturer!, 0, false],
  ] as const) {
    // Written under the field of the method that is still chosen. The next method keeps this
    // choice in a field of its own, which the page can fill only from the answer to the change of
    // method.
    await form.saveField(materialPathOf(paint.methodCode.value)!, before)
    paint.takeMethod(method.code)
    await paint.paintTypesCheckDefaultAndPatch(method)
    expect(isLumpSum()).toBe(after)
  }
})

test('under another method the page shows the preparation time that it has taken over', async () => {
  const { form, paint } = await openPainting()
  const [manufacturer, azt] = paint.paintMethods.value!
  const shown = (name: string) => form.scope.calculation.repair_parameters![name] ?? null
  await form.saveField('repair_parameters/lacquerLeadTimePercentage', 15)
  await paint.paintTypesCheckDefaultAndPatch(azt!)
  expect(shown('lacquerLeadTimeMetal')).toBe(15)
  // A number other than 15, because the manufacturer's field may still hold the 15 from before,
  // and the way back would then prove nothing.
  await form.saveField('repair_parameters/lacquerLeadTimeMetal', 10)
  await paint.paintTypesCheckDefaultAndPatch(manufacturer!)
  expect(shown('lacquerLeadTimePercentage')).toBe(10)
})

test('who returns to a paint while another is being stored keeps its material prices', async () => {
  const { take, save, choose, enter, stored } = await openPainting()
  await choose('2')
  await enter(4, 58)
  // Not awaited, so that the return to paint 2 falls between sending paint 1 and its answer. The
  // request has already emptied the list of changed prices; taking 2 again puts level 4 back on it
  // with 58 to be sent.
  const other = choose('1')
  take('2')
  await other
  await save('2')
  expect(stored()).toMatchObject({ lacquerType: { code: '2' }, lacquerLevelPrice4: 58 })
})

// Three paints overlap here: 1 is being stored, 3 is taken and gets the price 77, and then 2 is
// taken before 3 has been saved.
test('a price typed for a third paint while the second is being stored belongs to the third', async () => {
  const { form, take, save, choose, stored } = await openPainting()
  await choose('2')
  const second = choose('1')
  take('3')
  form.setValue('repair_parameters/lacquerLevelPrice1', 77)
  await second
  // The field has sent none of these yet: it waits for the answer about the second.
  take('2')
  // Saves the third paint while the page already shows the second. Prices are read from the page
  // at the moment of sending, so the 77 does not go out here; it waits with paint 3 until that is
  // chosen again.
  await save('3')
  await save('2')
  await choose('1')
  expect(stored().lacquerLevelPrice1 ?? null).toBeNull()
  await choose('3')
  expect(stored()).toMatchObject({ lacquerType: { code: '3' }, lacquerLevelPrice1: 77 })
})

test('the answer about a price does not bring it to the paint that was chosen meanwhile', async () => {
  const { form, choose, stored } = await openPainting()
  await choose('2')
  const path = 'repair_parameters/lacquerLevelPrice4'
  form.setValue(path, 58)
  // The array is evaluated from left to right: the price is sent first, then paint 1 is taken and
  // clears it, both before an answer is awaited. The late answer must not write the 58 back.
  await Promise.all([form.saveField(path, 58), choose('1')])
  expect(form.scope.calculation.repair_parameters!.lacquerLevelPrice4 ?? null).toBeNull()
  expect(stored().lacquerLevelPrice4 ?? null).toBeNull()
})

// Paint 2 is missing from the shortened method, so storing the method also drops the type. By the
// time of the answer the page shows 1 and no longer 2, and therefore the type must not be emptied.
test('a paint chosen while its method is being stored stays, though the method lacks the one before', async () => {
  const { paint, choose, stored } = await openPainting()
  await choose('2')
  const [first, second] = paint.paintMethods.value!
  // Leaves the method with paint 1 alone, so that it lacks the chosen paint 2 but knows the one
  // that is taken meanwhile.
  const azt = { ...second!, paintTypes: second!.paintTypes!.filter(({ code }) => code === '1') }
  paint.paintMethods.value = [first!, azt]
  paint.takeMethod('azt')
  await Promise.all([paint.paintTypesCheckDefaultAndPatch(azt), choose('1')])
  expect([paint.typeCode.value, stored().lacquerType]).toMatchObject(['1', { code: '1' }])
})

test('a material price that the rate set fixes stands in the way of no paint', async () => {
  const { store, contract, form, choose, enter, stored } = await openPainting()
  await choose('2')
  await enter(4, 58)
  chooseRateSet(store, contract, listRateSets(store, 'nordlicht')[0]!.id)
  changeContract(store, contract, (changed) => {
    // The fixed price equals the typed one. Clearing it for paint 1 is refused, whereupon
    // savePaintType shows 58 again and sends the type alone.
    const fixed = { materialManufSt4Price: 58, blockedPositions: { materialManufSt4Price: 1 } }
    changed.costRateFactors = withRates(changed.costRateFactors, {
      CalculationFactor: { selectedLacquerMethod: 2, blockedPositions: {} },
      ManufacturerLacquerFactor: fixed,
    })
    // The limits are worked out from the factors, so they have to follow the change above.
    changed.rateLimits = limitsIn(changed.costRateFactors)
  })
  await choose('1')
  expect(stored()).toMatchObject({ lacquerType: { code: '1' }, lacquerLevelPrice4: 58 })
  expect(form.scope.calculation.repair_parameters).toMatchObject({ lacquerLevelPrice4: 58 })
})

test('a new calculation paints by the method that the vehicle’s page names, chosen or not', async () => {
  const office = await openOffice()
  const { services } = await office.signIn()
  await services.caseService.lockCase(caseId)
  // Creates another calculation at each call, since it is the method given at creation that counts
  // here.
  const methodOfNew = async () =>
    (await services.caseCalculationsService.createCaseCalculation(caseId)).content!.repair_parameters!.lacquerMethod
  const named = async () => {
    const { vehicle_data } = (await services.caseService.get(caseId)).casedata as unknown as StoredCase
    return vehicle_data.vehicle_paint_method_code
  }
  expect(await methodOfNew()).toEqual({ code: await named() })
  // Two different codes, so that at least one of them differs from what the vehicle had before.
  for (const code of ['azt', 'manufacturer']) {
    await services.caseService.patch(caseId, [replaceOperation('vehicle_data/vehicle_paint_method_code', code)])
    expect([await methodOfNew(), await named()]).toEqual([{ code }, code])
  }
})

test('a calculation goes with the paint method of the vehicle’s page, unless it has one of its own', async () => {
  const { services } = await (await openOffice()).signIn()
  await services.caseService.lockCase(caseId)
  const { content } = await services.caseCalculationsService.createCaseCalculation(caseId)
  const [method, id] = ['repair_parameters/lacquerMethod', content!.id]
  // With its wages.
  await services.caseCalculationsService.calculationCalculate(caseId, id)
  // Changes the vehicle's method and then reads the calculation anew. The paint wage is returned
  // too, because it has to follow the method: 141 under azt, 144 under the manufacturer.
  const after = async (code: string) => {
    await services.caseService.patch(caseId, [replaceOperation('vehicle_data/vehicle_paint_method_code', code)])
    const own = (await services.caseCalculationsService.getCalculation(caseId, id)).content!
    return [own.repair_parameters!.lacquerMethod, own.repair_wages!.lacquer]
  }
  expect(await after('azt')).toEqual([{ code: 'azt' }, 141])
  expect(await after('manufacturer')).toEqual([{ code: 'manufacturer' }, 144])
  await services.caseCalculationsService.patchCalculation(
    caseId,
    id,
    [replaceOperation(method, { code: 'euro' })],
    true,
  )
  // Once the calculation has been given euro itself, the vehicle's change to azt passes it by.
  // Only the method is compared.
  expect((await after('azt'))[0]).toEqual({ code: 'euro' })
})

test.each([
  ['USER_CANCEL', 'euro'],
  ['USER_OK', 'azt'],
] as const)(
  'a paint method that lacks something asks before it takes the place of another: %s',
  async (answer, expected) => {
    const { services, store, contract, form, paint } = await openPainting()
    const confirm = vi.spyOn(services.messageService, 'confirm').mockResolvedValue(answer)
    // Taking the method first lets keptInstead know which one was there before. Nothing is sent,
    // so the whole exchange happens on the page.
    const choose = (code: string) => {
      paint.takeMethod(code)
      return paint.keptInstead(paint.paintMethods.value!.find((method) => method.code === code))
    }
    changeContract(store, contract, (own) => {
      own.costRateFactors = withRates(own.costRateFactors, { CalculationFactor: { selectedLacquerMethod: 1 } })
      own.positions = [
        { type: 1, processNumber: 1010, repairCode: 'L', lacquerLevel: 3, lnr: 1 },
        { type: 1, processNumber: 1010, repairCode: 'M', lacquerLevel: 5, lnr: 2 },
      ]
    })
    // Without this switch euro's question has no reason to come up, as the next expectation shows.
    form.setValue('repair_parameters/lacquerWithRack', null)
    // The others have it as that of sheet metal.
    form.setValue('repair_parameters/lacquerLeadTimePercentage', 10)
    await choose('euro')
    expect(confirm).not.toHaveBeenCalled()
    // Only euro offers this switch, so going on to azt would lose it.
    form.setValue('repair_parameters/lacquerWithRack', true)
    await choose('azt')
    // The second argument is the text of the question. A dot matches no line break, so the bumper
    // has to stand on the line right after the scaffolding.
    expect(confirm.mock.lastCall![1]).toMatch(/Use of scaffolding.*\n.*Front bumper/)
    expect(paint.methodCode.value).toBe(expected)
    const byManufacturer = { paint_method: 'manufacturer' }
    const shops = [byManufacturer, { paint_method: 'euro' }, { paint_method: 'azt' }]
    const withPaint = { ...byManufacturer, paint_method_man_rate_type_including: true }
    const mayTake = await Promise.all([...shops, withPaint].map((shop) => mayTakeMethodOf(shop, caseId, services)))
    // Manufacturer and euro are accepted whatever the answer is. Azt, and the manufacturer's
    // method with a rate that includes the paint, depend on it.
    expect(mayTake).toEqual([true, true, answer === 'USER_OK', answer === 'USER_OK'])
  },
)
