/*
 * Mounts the calculation page with made-up case and calculation data and checks what the user
 * reads and which buttons he can press. One helper builds the page and stands in for the server,
 * the address and the part selection, so a test varies just the calculation, the moment of the
 * server's answer and the connection. The tests then query the root element they get back, since
 * two pages of one test can be open at once.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../testing/showPage.ts'
import CaseCalculation from './CaseCalculation.vue'

async function showCalculation(
  calculationData: object,
  answer = Promise.resolve(),
  online = true,
): Promise<HTMLElement> {
  // The selected id matches the id '1' that the tests give their calculation, as the case id
  // matches the mocked address below.
  const caseData = {
    id: 'C',
    vehicles_selected: '',
    vehicle_data: { vehicle_locked: true },
    calculations: { selected: '1' },
  }
  const { root, close } = await showPage(CaseCalculation, {
    props: { caseData, calculationData, readOnly: false },
    prepare({ navigation, server, state, zavZidadInstance }) {
      state.online = online
      vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
      // Each request waits for the same promise, so a test that passes a pending one holds back
      // all answers until it resolves it.
      vi.spyOn(server, 'send').mockImplementation(() => answer.then(() => ({ resultCode: 'OK', responseStatus: 200 })))
      vi.spyOn(zavZidadInstance, 'initialize').mockRejectedValue(new Error('no part selection'))
    },
  })
  // Closes the page when the running test ends, even after a failed expectation; the helper
  // therefore has to be called from within a test.
  onTestFinished(close)
  return root
}

test('what speaks against the total stands beside it, with the way to the paint type that is missing', async () => {
  const calculationData = {
    id: '1',
    calculated: '2026-01-05T10:00:00Z',
    result_costs_repair_gross: 1190,
    doubts: [{ kind: 'lacksAmounts' }, { kind: 'noPaintType' }],
  }
  const root = await showCalculation(calculationData)
  const total = root.querySelector<HTMLElement>('.total__sum')!
  // The class [^] also matches line breaks, and the pattern fixes the order: amount, lacking
  // amounts, paint type.
  expect(total.innerText).toMatch(/1,190\.00[^]*lacks the price or the time[^]*only an estimate/)
  const choose = [...total.querySelectorAll('button')].find(({ innerText }) =>
    innerText.startsWith('Choose the paint'),
  )!
  choose.click()
  await expect.poll(() => root.querySelector('[role=tab][aria-selected=true]')?.textContent).toMatch(/Labour/)
})

test('who has no connection reads what has changed since, and is not asked to calculate', async () => {
  const doubts = [{ kind: 'outdated', changed: ['rates'] }]
  const calculationData = { id: '1', calculated: '2026-01-05T10:00:00Z', result_costs_repair_gross: 1190, doubts }
  const told = async (online: boolean) =>
    (await showCalculation(calculationData, undefined, online)).querySelector('.doubt')!.textContent
  expect([await told(true), await told(false)]).toEqual([
    'Changed since this calculation: rates or options. Calculate again.',
    'Changed since: rates or options',
  ])
})

test('a sketch that came onto the device uncalculated is not asked for again', async () => {
  const root = await showCalculation({ id: '1', capture_tool: 'FAST_TRACK' })
  expect(root.querySelector<HTMLElement>('.total__sum')!.innerText).toMatch(/The marked damage is saved/)
})

test('a calculation that still has the drawings of a removed reference vehicle says so, and another one that there are none', async () => {
  const told = async (calculationData: object) => {
    const root = await showCalculation(calculationData)
    const button = root.querySelector('#manualCalculation')!.textContent!.trim()
    return [button, root.textContent!.includes('There are no drawings')]
  }
  expect(await told({ id: '1', has_drawings: true })).toEqual(['Mark damage on the car', false])
  expect(await told({ id: '1' })).toEqual(['Enter damage by hand', true])
})

test('damage is marked and calculated once it is known whether a body shop’s rates are to be offered', async () => {
  const answer = Promise.withResolvers<void>()
  const buttons = (root: HTMLElement) => [...root.querySelectorAll<HTMLButtonElement>('.calculation__actions button')]
  const asking = await showCalculation({ id: '1' }, answer.promise)
  const waiting = buttons(asking)
  // One wage above zero, here carBody1, is enough to count as rates of its own, so this page has
  // nothing to wait for.
  const withRates = buttons(await showCalculation({ id: '1', repair_wages: { carBody1: 124 } }, answer.promise))
  // Counts the disabled buttons anew at each call, on the elements found before the answer came.
  const blocked = () => [waiting, withRates].map((all) => all.filter(({ disabled }) => disabled).length)
  expect(blocked()).toEqual([waiting.length, 0])
  expect(asking.textContent).toContain('Looking for the body shop’s rates')
  answer.resolve()
  await expect.poll(blocked).toEqual([0, 0])
  expect(asking.textContent).not.toContain('Looking for')
})
