/*
 * These tests check, through the server's routes, which rates a calculation has that was begun but
 * not yet calculated. A case opens a desk, begins a calculation, does something with it, changes
 * the company's default rate set, and reads the share for small parts before and after
 * calculating. The store is common to the cases and a changed rate set outlasts its row, so the
 * rows must run in order. A last test looks at what the answer to a changed paint method already
 * contains.
 */
import { expect, test } from 'vitest'
import { desksAtServer } from '../../calculation/testing/desk.ts'
import { changeSetRates } from '../../costRates/keepingSets.ts'
import { defaultSetOf } from '../../costRates/rateSets.ts'
import { addContract } from '../../offlineService/contracts.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { createCases } from '../../sampleCases/cases.ts'
import { replacing } from '../cases/edits.ts'

const desks = desksAtServer()
const sample = createCases().find(({ admin_data }) => admin_data.case_no === 'HH-4102')!
const share = 'repair_parameters/consumablesPercentage'
const method = 'repair_parameters/lacquerMethod'

/**
 * What a calculation charges for small parts, whose set names another share for them after it was begun. `work` can give the path of another
 * one in its place.
 */
async function shareAfter(
  number: number,
  work: (path: string, app: Awaited<ReturnType<typeof desks.open>>['app']) => unknown,
) {
  const { store } = desks
  const id = `00000000-0000-4000-9000-${String(number).padStart(12, '0')}`
  const record: CaseRecord = { ...structuredClone(sample), id }
  // With no calculation in the case, the one begun below can't take its rates from one before.
  record.calculations = { ...record.calculations, calculations: [], selected: null }
  store.collection<CaseRecord>('case').set(id, record)
  const { app } = await desks.open(addContract(store, { clientId: 'nordlicht' }))
  const { content } = await app<{ content: Calculation }>('POST', `cases/${id}/calculations`)
  const begun = `cases/${id}/calculations/${content.id}`
  // A row may return nothing or a server answer; only a string counts as the path of the
  // calculation to look at.
  const other = await work(begun, app)
  const path = typeof other === 'string' ? other : begun
  const set = defaultSetOf(store, 'nordlicht', 'DE')!
  // Number 1 sets 11 and number 5 sets 15, so a row's share differs from the one that the row
  // before left in the set.
  changeSetRates({ store, language: 'en' }, set, { SparePartFactor: { smallSparePartPercentOfPart: 10 + number } })
  const shown = await app<{ content: Calculation }>('GET', path)
  await app('PUT', `${path}/calculate`)
  const { content: calculated } = await app<{ content: Calculation }>('GET', path)
  return [shown, { content: calculated }].map((answer) => answer.content.repair_parameters.consumablesPercentage)
}

// Row 4 expects 13, which row 3 left in the set (10 + 3), though the set has 14 by the time it is
// read. Row 5 expects that 14 and not its own 15. Run alone, neither would find these numbers.
test.each<[string, number, work: Parameters<typeof shareAfter>[1], expected: number]>([
  ['has it', 1, () => {}, 11],
  [
    'has it, also once the paint method was chosen',
    2,
    (path, app) => app('PUT', `${path}/patch`, [replacing([method, { code: 'azt' }])]),
    12,
  ],
  ['keeps one that was typed', 3, (path, app) => app('PUT', `${path}/patch`, [replacing([share, 5])]), 5],
  ['keeps what it has once it was calculated', 4, (path, app) => app('PUT', `${path}/calculate`), 13],
  [
    'keeps that of the one before, which was calculated',
    5,
    async (path, app) => {
      const { content } = await app<{ content: Calculation }>('POST', path.replace(/\/[^/]+$/, ''))
      await app('PUT', `${path}/calculate`)
      return path.replace(/[^/]+$/, content.id)
    },
    14,
  ],
])(
  'When the company charges another share for small parts, a calculation that was begun before %s',
  async (_, number, work, expected) => {
    expect(await shareAfter(number, work)).toEqual([expected, expected])
  },
)

test('whoever chooses another paint method at once reads all by which its paint is calculated', async () => {
  const { app } = await desks.open(addContract(desks.store, { clientId: 'nordlicht' }))
  const { content: begun } = await app<{ content: Calculation }>('POST', `cases/${sample.id}/calculations`)
  const path = `cases/${sample.id}/calculations/${begun.id}`
  const paintBy = (code: string) =>
    app<{ content: Calculation }>('PUT', `${path}/patch`, [replacing([method, { code }])])
  await paintBy('azt')
  // The method is azt by now, so euro is a real change, and its own answer must have the new value
  // without another request.
  const { content: answered } = await paintBy('euro')
  const { content: shown } = await app<{ content: Calculation }>('GET', path)
  const panes = ({ repair_parameters }: Calculation) => repair_parameters.lacquerCoveringPanes
  expect([answered, shown].map(panes)).toEqual([0, 0])
})
