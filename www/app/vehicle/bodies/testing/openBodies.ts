/*
 * Opens the bodies slide of a sample van for tests, with given records on the server, and offers
 * helpers to pick options and to wait for the trees. Options load without anyone awaiting them, so
 * a test has to let a tree settle before it picks from it.
 */
import { onTestFinished, vi } from 'vitest'
import { sampleCaseId } from '../../../../../server/sampleCases/buildCase.ts'
import { frozenGoodsBody } from '../../../../../server/samples/bodies.ts'
import type { GenericSearchTree } from '../../searchTree/genericSearchTree.ts'
import { openVehiclePage } from '../../tab/testing/openVehiclePage.ts'
import { bodiesOf } from '../panel/bodiesPanel.ts'

const van = 5
export const frozenBox = () => frozenGoodsBody(sampleCaseId(van), '2021-04-01')
export const openBody = (id: string, members: object = {}) => ({ id, aggregate: {}, equipment: {}, ...members })
/**
 * The HTTP status is a success; only the body of the answer says that the server refused.
 */
export const refusal = { kind: 'fail', status: 200, body: { status: 'FAIL' } } as const

export const settled = (tree: GenericSearchTree): Promise<unknown> =>
  vi.waitUntil(() => !tree.isBusy(), { timeout: 15_000, interval: 5 })

/** Picks an option as the screen does. */
export function pick(tree: GenericSearchTree, key: string, code: number): Promise<void> {
  // The option must be on offer already, as it is looked up by its code among those loaded.
  const field = tree.fields.getField(key)!
  return tree.handleFieldSelected(field.setSelected(field.options.find((option) => option.key === code)))
}

export const textsOf = (tree: GenericSearchTree) => tree.fields.getFields().map((field) => field.getSelectedValue())

/** The bodies slide of a van that has these bodies on the server, with their options loaded. */
export async function openBodies(...records: object[]) {
  const opened = await openVehiclePage({ sample: van, vehicle: { vehicle_truck_bodies: records } })
  const panel = bodiesOf(opened.page)
  await panel.loadBodies()
  const tree = () => panel.selectedBody()!.getBodySearchTree()
  const allSettled = async (): Promise<void> => {
    // Looks at the list anew each time, so the wait at the end of a test covers bodies added
    // meanwhile. A body may have no aggregate tree.
    for (const body of panel.caseVehicleBodies.getBodies())
      for (const tree of [body.getBodySearchTree(), body.getAggregate().getSearchTree()]) if (tree) await settled(tree)
  }
  await allSettled()
  // The server does not close while options are on their way.
  onTestFinished(allSettled)
  // `body` stays the one selected at opening, while `tree`, `titles` and `storedBodies` look again
  // at each call.
  return {
    ...opened,
    panel,
    tree,
    body: panel.selectedBody()!,
    titles: () => panel.caseVehicleBodies.getBodies().map(panel.getHumanReadableBodyTitle),
    storedBodies: () => opened.stored().vehicle_truck_bodies!,
  }
}
