/*
 * Checks creating and deleting calculations against a test office, with a signed-in user and the
 * sample cases. `control` disturbs chosen requests and tells which ones arrived, while `dialogs`
 * answers the messages that the code under test waits for. The tests cover lost answers, refused
 * deletions, work stored on the device and a case that a colleague has locked.
 */
import { expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import { entryKey } from '../fields/keptEntries.ts'
import type { PageValues } from '../pageValues.ts'
import { usePageData } from '../shell/navigation.ts'
import { openOffice } from '../testing/office.ts'
import { askForDeletion, askForNewCalculation } from './askForCalculation.ts'

test('the user hears of it when a repeated request has made two calculations', async () => {
  const { services, dialogs } = await (await openOffice()).signIn()
  const caseId = sampleCaseId(1)
  const { getCaseCalculations, createCaseCalculation } = services.caseCalculationsService
  const { content: known } = await getCaseCalculations(caseId)
  // The second request starts after the first has finished, and its answer is the one passed on.
  // `known` was read before both, so the two new calculations count as added.
  const twice = () => createCaseCalculation(caseId).then(() => createCaseCalculation(caseId))
  // The message has to be answered while the call is still running, since the call waits for that
  // answer before it resolves.
  const [notice, { added }] = await Promise.all([
    dialogs.answer('USER_OK'),
    askForNewCalculation(services, 'Create', { caseId, known }, twice),
  ])
  expect([notice.title, added.length]).toEqual(['More than one new calculation', 2])
})

test('a calculation is deleted though the answer is lost, and its address leads to the one that counts', async () => {
  const { signIn, control } = await openOffice()
  const { services, dialogs } = await signIn()
  const caseId = sampleCaseId(3)
  const { content } = await services.caseCalculationsService.getCaseCalculations(caseId)
  const [kept, deleted] = content!
  const { navigation } = services
  // Visiting the page and leaving it again puts the address of the calculation into the history,
  // so that going back later leads to one that is deleted.
  await navigation.go('inner.case-edit-calculation', { caseId, calculationId: deleted!.id })
  await navigation.go('inner.case-view', { caseId })
  vi.spyOn(services.zavZidadInstance, 'findUnsentContracts').mockResolvedValue([])
  // The deletion is carried out, but its answer breaks off. Reading the list afterwards uses the
  // same resource and has to succeed, as only a list without the calculation proves that it is
  // gone.
  control.disturb('caseCalculations', { kind: 'break', after: true })
  expect(await askForDeletion(services, caseId, deleted!)).toEqual({ calculations_selected: kept!.id })

  // Page data and address are compared together: either could still belong to the deleted
  // calculation while the other is right.
  const shown = () => [
    usePageData<Pick<PageValues, 'calculationData'>>().calculationData?.id,
    navigation.router.currentRoute.value.params.calculationId,
  ]
  navigation.router.back()
  await vi.waitFor(() => expect(shown()).toEqual([kept!.id, kept!.id]))
  await navigation.go('inner.case-view', { caseId })
  await navigation.go('inner.case-edit-calculation', { caseId, calculationId: deleted!.id })
  expect(shown()).toEqual([kept!.id, kept!.id])
  navigation.router.back()
  // One step back is enough, so the redirect has left no entry of its own in the history that
  // would catch the user.
  await vi.waitFor(() => expect(navigation.current).toBe('inner.case-view'))

  // This time the calculation is still in the list after the failure, so the error is shown and
  // nothing is returned.
  control.disturb('caseCalculations', { kind: 'fail', status: 500 })
  const [notice, left] = await Promise.all([dialogs.answer('USER_OK'), askForDeletion(services, caseId, kept!)])
  expect([notice.title, left]).toEqual(['Calculation not deleted', undefined])
})

test('damage and entries that wait on the device go with their calculation, and only then', async () => {
  const { signIn, control } = await openOffice()
  const { services, dialogs } = await signIn()
  const caseId = sampleCaseId(3)
  const { content } = await services.caseCalculationsService.getCaseCalculations(caseId)
  const [calculation, other] = content!
  const purgeContract = vi.fn(async () => {})
  // Both contracts are reported as unsent. Purging the wrong one, or purging after a failed
  // deletion, would therefore show. The ids are strings here, though the purge is expected with a
  // number.
  const waiting = content!.map(({ zav_contract_number }) => ({ contractId: String(zav_contract_number) }))
  vi.spyOn(services.zavZidadInstance, 'findUnsentContracts').mockResolvedValue(waiting as never)
  vi.spyOn(services.zavZidadInstance, 'getStored').mockResolvedValue({ purgeContract } as never)
  services.outdatedAmounts.addRates(calculation!)
  const stored = services.storage.getStorage()
  const entry = entryKey(stored, `/inner/case/edit-calculation/${caseId}/${calculation!.id}`, '|discount')
  stored[entry] = { label: 'Discount', unanswered: [] }

  control.disturb('caseCalculations', { kind: 'fail', status: 500 })
  await Promise.all([dialogs.answer('USER_OK'), askForDeletion(services, caseId, other!)])
  expect(purgeContract).not.toHaveBeenCalled()
  // The array makes the key count as a single name; as a plain string it would be split into a
  // path at its dots.
  expect(stored).toHaveProperty([entry])
  await askForDeletion(services, caseId, calculation!)
  expect(purgeContract.mock.calls).toEqual([[Number(calculation!.zav_contract_number)]])
  expect(services.outdatedAmounts.doubtsAbout(calculation!)).toEqual([])
  expect(stored).not.toHaveProperty([entry])
})

test('a calculation stays when a colleague has taken the case over before the user has confirmed its end', async () => {
  const { signIn, control } = await openOffice()
  const { services } = await signIn()
  const caseId = sampleCaseId(3)
  const { content } = await services.caseCalculationsService.getCaseCalculations(caseId)
  // The lock comes after the calculations were read, as it does when a colleague steps in while
  // the user is still being asked.
  services.caseService.populateLockData({ is_locked: true, lock_user_id: 'ben' })
  expect(await askForDeletion(services, caseId, content![0]!)).toBeUndefined()
  // The undefined result alone would prove little, since a failed deletion gives the same. That no
  // DELETE arrived shows that the check comes before the request.
  expect(control.received('caseCalculations', 'DELETE')).toEqual([])
})
