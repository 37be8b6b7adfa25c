/*
 * Clicks through the dialog of commissioned vehicles with a mocked server. Each row gives the
 * user's answer and the server's status, then the expected number of requests, the number of
 * reloads and whether another dialog appears.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../testing/showPage.ts'
import CommissionedVehiclesDialog from './CommissionedVehiclesDialog.vue'

test.each([
  ['USER_CANCEL', 'SUCCESS', 0, 0, false],
  ['USER_OK', 'SUCCESS', 1, 1, false],
  ['USER_OK', 'FAIL', 1, 0, true],
])(
  'after the answer %s and a %s of the server, a vehicle is taken over and the page read again',
  async (answer, status, requests, reloads, isTold) => {
    const found = { id: 'B', client_id: '7', case_no: 'HH-1', creation_date: '2026-01-05' }
    const reload = vi.fn()
    const page = await showPage(CommissionedVehiclesDialog, {
      props: { answer: { status: 'SUCCESS', data: { cases: [found] } }, copyTo: 'A', close: vi.fn() },
      prepare({ caseService, events, server }) {
        // The button is looked up by its text, so the page must offer it: the case has to count as
        // editable.
        vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(true)
        vi.spyOn(server, 'send').mockResolvedValue({ status })
        events.on('vehicle-data:reloadCase', reload)
      },
    })
    onTestFinished(page.close)
    const buttons = [...page.root.querySelectorAll('button')]
    buttons.find(({ innerText }) => innerText === 'Take over this vehicle')!.click()
    const question = await page.dialogs.answer(answer)
    expect(question.text).toContain('HH-1')
    // The counts are compared after loading has ended, since a reload may follow the answer of the
    // server.
    await vi.waitUntil(() => !page.services.state.loading)
    await expect.poll(() => page.dialogs.shown.length > 0).toBe(isTold)
    expect([vi.mocked(page.services.server.send).mock.calls.length, reload.mock.calls.length]).toEqual([
      requests,
      reloads,
    ])
  },
)
