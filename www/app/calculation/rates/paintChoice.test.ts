import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { sampleCaseId } from '../../../../server/samples/buildCase.ts'
import type { CaseRecord as StoredCase } from '../../../../server/samples/caseRecord.ts'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { openOffice } from '../../testing/office.ts'
import type { CalculationScope } from '../calculationSharedService.ts'
import { withCalculation } from '../services.ts'
import { calculationForm, type OpenScope } from './calculationForm.ts'
import { paintChoice } from './paintChoice.ts'

const caseId = sampleCaseId(1)

test('material prices typed for one paint go and come back with it, also when the choice is stored at the second try', async () => {
  const office = await openOffice()
  const cases = office.world.store.collection<StoredCase>('case')
  const stored = () => cases.get(caseId)!.calculations.calculations[0]!.repair_parameters
  const services = withCalculation((await office.signIn()).services)
  const { id } = cases.get(caseId)!.calculations.calculations[0]!
  await services.caseService.lockCase(caseId)
  await services.navigation.go('inner.case-edit-calculation', { caseId, calculationId: id })
  const page: CalculationScope = reactive({ calculation: null })
  const { caseCalculationSharedService: shared, caseCalculationsService: calculations } = services
  await shared.initSharedCalculationScope(page, await calculations.getCalculation(caseId, id))
  const form = calculationForm(services, page as OpenScope, cases.get(caseId)! as unknown as CaseRecord)
  const paint = paintChoice(services, form, { id: caseId, vehicle_data: {} } as CaseRecord)
  await paint.load()
  const choose = (code: string) => {
    paint.takeType(code)
    return paint.savePaintType(paint.paintTypes.value.find((type) => type.code === code))
  }

  await paint.paintTypesCheckDefaultAndPatch(paint.paintMethods.value![0])
  paint.takeMethod('manufacturer')
  await choose('2')
  await form.saveField('repair_parameters/lacquerLevelPrice4', 58)
  await form.saveField('repair_parameters/lacquerLevelPrice1', 45)
  expect(stored()).toMatchObject({ lacquerLevelPrice1: 45, lacquerLevelPrice4: 58 })

  office.control.disturb('caseCalculationsPatch', { kind: 'fail', status: 500 })
  await expect(choose('1')).rejects.toThrow()
  expect(form.scope.calculation.repair_parameters).toMatchObject({ lacquerLevelPrice1: null, lacquerLevelPrice4: null })
  await form.saveField('repair_parameters/lacquerLevelPrice1', 33)
  await choose('1')
  expect(stored()).toMatchObject({ lacquerType: { code: '1' }, lacquerLevelPrice1: 33 })
  expect(stored().lacquerLevelPrice4 ?? null).toBeNull()
  await choose('2')
  expect(stored()).toMatchObject({ lacquerLevelPrice1: 45, lacquerLevelPrice4: 58 })
})
