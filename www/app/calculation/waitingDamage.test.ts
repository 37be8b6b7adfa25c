/*
 * Runs `mayLeaveOutDamage` against a test office and a device whose saving can be made to fail, so
 * that marked damage stays on the device. The answers of the dialogs are set beforehand, and the
 * tests check the returned boolean, the parts amount and which dialog was asked. Office and device
 * are new for each test, while the `choose` mock is shared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newReport, reportsIn } from '../../../server/conditionReport/report.ts'
import { schemes } from '../../../server/conditionReport/schemes.ts'
import { startTestOffice } from '../case/testing/testCases.ts'
import { forgetModules } from '../../zod/modules.ts'
import { graphical } from '../../zod/zaziduvarureriv/testing/positions.ts'
import type { DialogAnswer } from '../dialogs/answers.ts'
import type { Services } from '../services.ts'
import { openTestCalculation } from './testing/testCalculation.ts'
import { mayLeaveOutDamage } from './waitingDamage.ts'

let office: Awaited<ReturnType<typeof startTestOffice>>
let device: Awaited<ReturnType<typeof openTestCalculation>>
beforeEach(async () => {
  office = await startTestOffice()
  device = await openTestCalculation(office)
})
afterEach(async () => {
  forgetModules()
  await office.close()
})

const choose = vi.fn<() => Promise<DialogAnswer | undefined>>()
function ask(areMade?: boolean): Promise<boolean> {
  // `Object.assign` changes the device's own message service, so `confirm` on it is the same mock
  // that the tests prepare.
  const messageService = Object.assign(device.needs.messageService, { choose })
  return mayLeaveOutDamage({ ...device.needs, messageService } as unknown as Services, device.caseData.id, areMade)
}
/** Front door: part 612. */
async function markInDeadSpot(): Promise<void> {
  // The added part is saved on the device, but the upload gets a 500, which leaves the damage
  // waiting.
  device.visits.push({ added: [graphical(5010, 'E')], saves: true })
  office.control.disturb('saveOfflineModifications', { kind: 'fail', status: 500 })
  await device.open().openZidad()
}
const parts = (): number => device.contract().result!.parts

test('documents are made with the damage that waited on the device, or as the user decides', async () => {
  expect(await ask()).toBe(true)
  expect(choose).not.toHaveBeenCalled()

  const before = parts()
  await markInDeadSpot()
  // A dialog closed without an answer means wait, so false; `USER_CANCEL` means go on without the
  // damage, so true. Neither sends anything, and the amount stays.
  choose.mockResolvedValueOnce(undefined).mockResolvedValueOnce('USER_CANCEL')
  expect([await ask(), await ask(), parts()]).toEqual([false, true, before])

  choose.mockResolvedValue('USER_OK')
  // The user agrees to send, but the connection breaks: the answer is false and the amount is
  // unchanged. The next call sends successfully and adds the 612.
  office.control.disturb('saveOfflineModifications', { kind: 'break' })
  expect([await ask(), parts()]).toEqual([false, before])
  expect(await ask()).toBe(true)
  expect(parts() - before).toBeCloseTo(612)
  // Forgets the calls but keeps `USER_OK` as the answer. The last call must not ask at all, since
  // nothing waits any more.
  choose.mockClear()
  expect(await ask()).toBe(true)
  expect(choose).not.toHaveBeenCalled()
})

test('documents that were made without it are sent only when the user says so', async () => {
  await markInDeadSpot()
  device.needs.messageService.confirm.mockResolvedValueOnce('USER_CANCEL')
  expect([await ask(true), await ask(true)]).toEqual([false, true])
})

test('damage of a condition report that waited on the device is named by its position, before and after documents are made', async () => {
  const report = newReport(schemes[0]!, 'en', null)
  const bonnet = report.positions.find(({ key }) => key === 'bonnet')!
  // A number here and the string '700999' from the device: both pass through `Number` before they
  // are compared.
  bonnet.zav_contract_number = 700_999
  reportsIn(office.world.store).set(device.caseData.id, report)
  const unsent = vi.spyOn(device.needs.zavZidadInstance, 'findUnsentContracts')
  unsent.mockResolvedValue([{ contractId: '700999' }] as never)
  // Returns its arguments as text, so the expectations below can find both the key and the names
  // in it.
  vi.spyOn(device.needs.i18nService, 'translate').mockImplementation((...said: unknown[]) => JSON.stringify(said))
  const { confirm } = device.needs.messageService
  confirm.mockResolvedValueOnce('USER_CANCEL')
  expect([await ask(), await ask(true)]).toEqual([false, true])
  // The `\b` keeps `reportMade` from passing as `report` in the first question.
  expect(confirm.mock.calls.map(([, text]) => text)).toEqual([
    expect.stringMatching(/waiting.report\b.*Bonnet/s),
    expect.stringMatching(/waiting.reportMade.*Bonnet/s),
  ])

  // One less than the contract of the bonnet, so no position matches and the count of questions
  // stays at two.
  unsent.mockResolvedValue([{ contractId: '700998' }] as never)
  expect(await ask()).toBe(true)
  expect(confirm).toHaveBeenCalledTimes(2)
})
