/*
 * Shows the light component of a check position on a page with a faked server and taps its
 * buttons. What is ticked is read from the page and what was saved from the patches, so both ends
 * of a tap are compared. The last test covers the conditions that lock the buttons.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import type { PatchOperation } from '../../shell/types.ts'
import { showPage } from '../../testing/showPage.ts'
import { CheckPosition } from '../entities/checkPosition.ts'
import type { PositionRecord } from '../types.ts'
import CheckPositionState from './CheckPositionState.vue'

async function show(record: Partial<PositionRecord> = {}, qvType?: string, mayEdit = true) {
  // `edited` is already true, so a save adds no operation for it and `sent` holds nothing but
  // states. The record comes last and can override these values.
  const position = reactive(new CheckPosition({ id: '7', vehicle_id: 'case', title: 'Seats', edited: true, ...record }))
  const sent: unknown[] = []
  const page = await showPage(CheckPositionState, {
    props: { position, qvType },
    prepare({ caseService, server }) {
      vi.spyOn(caseService, 'getCanIEditTheCase').mockReturnValue(mayEdit)
      vi.spyOn(server, 'send').mockImplementation(async (_method, _resource, _parameters, body): Promise<never> => {
        // Keeps the value of each operation and answers with the newest one, as a server would
        // that accepts the state.
        sent.push(...(body as PatchOperation[]).map(({ value }) => value))
        return { status: 'SUCCESS', data: { state: sent.at(-1) } } as never
      })
    },
  })
  onTestFinished(page.close)
  const lights = [...page.root.querySelectorAll('button')]
  return {
    sent,
    lights,
    // Read from the buttons at each call, since the ticks change after a tap.
    ticked: () => lights.filter(({ ariaChecked }) => ariaChecked === 'true').map((light) => light.innerText.trim()),
  }
}

test('each light gives the position its own state, and another tap on it takes that back', async () => {
  const { lights, sent, ticked } = await show()
  const names = lights.map((light) => light.innerText.trim())
  for (const [index, light] of lights.entries()) {
    light.click()
    // The page is redrawn after the click, so the tick is polled for. Exactly one light may be
    // ticked, which also shows that the previous one went out.
    await expect.poll(ticked).toEqual([names[index]])
  }
  // The third light was tapped last and is still ticked, so this tap sends NONE.
  lights[2]!.click()
  await expect.poll(ticked).toEqual([])
  await expect.poll(() => sent).toEqual(['GREEN', 'YELLOW', 'RED', 'NONE'])
})

test.each([
  ['of a position with an amount', { repair_cost_total: 120 }, undefined, true],
  ['of a tile that shows a defect', { state: 'RED' }, 'tile', true],
  ['of a case that can only be read', {}, undefined, false],
] as const)('the light %s takes no tap', async (_, record, qvType, mayEdit) => {
  const { lights } = await show(record, qvType, mayEdit)
  // One reason is enough to lock all the lights, not just the ticked one.
  expect(lights.map(({ disabled }) => disabled)).toEqual(lights.map(() => true))
})
