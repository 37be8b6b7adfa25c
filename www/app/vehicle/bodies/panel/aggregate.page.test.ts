/*
 * Mounts the fields of an aggregate over two hand-made entities, one for it and one for its body,
 * whose update function notes the entity's name beside each value sent. That way the test can tell
 * that an edit went to the aggregate and not to its body.
 */
import { expect, test } from 'vitest'
import { h, reactive } from 'vue'
import { RemoteEntity } from '../../../entities/remoteEntity.ts'
import { finishEditing } from '../../../fields/useSaving.ts'
import { write } from '../../../testing/fillFields.ts'
import { showPanels } from '../../tab/testing/showPanels.ts'
import AggregateFields from './AggregateFields.vue'

test('the date and the options of an aggregate are stored with it, and a refusal is no store', async () => {
  const sent: unknown[] = []
  let status = 'SUCCESS'
  const entity = (name: string, others = {}) => {
    // Reads `status` when it runs, so the test can switch from success to refusal between two
    // edits.
    const update = async ([operation]: { value?: unknown }[]) => {
      sent.push([name, operation!.value])
      return { status }
    }
    const facts = { getCase: () => undefined, getSearchTree: () => undefined, isLocked: () => true, ...others }
    return reactive<object>(Object.assign(new RemoteEntity({ id: name }, undefined, { update }), facts))
  }
  const body = entity('body')
  const aggregate = entity('aggregate', { getBody: () => body })
  const { root, failures, field } = await showPanels([() => h(AggregateFields, { aggregate: aggregate as never })])
  await write(field('First registration'), '02/02/2019')
  status = 'FAIL'
  root.querySelector<HTMLElement>('[role=switch]')!.click()
  await finishEditing()
  // The refused value is listed too, since it is noted before the answer; only `failures` tells
  // the two edits apart.
  expect(sent).toEqual([
    ['aggregate', '2019-02-02'],
    ['aggregate', true],
  ])
  expect(failures).toHaveLength(1)
})
