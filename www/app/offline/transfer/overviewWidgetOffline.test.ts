/*
 * Checks that a stored case gives the same overview row as the server's list. The table feeds bare
 * records to the parser, while the other tests download a case and compare what the user would
 * see.
 */
import { expect, test } from 'vitest'
import { useCaseView } from '../../case/view/useCaseView.ts'
import { columnsParameter, rowsOf } from '../../dashboard/overviewRows.ts'
import { withMediaTab } from '../../media/tab/services.ts'
import { travelling } from '../testing/travelling.ts'
import { parseWidgetCaseData } from './overviewWidgetOffline.ts'

const party = (type: string, name1: string) => ({ type: [type], name1, address: { city: 'Kiel', street: '' } })

// Of two customers the last one counts, and an empty name or street becomes null. An empty list of
// inspections stays a list, the server's picture path is dropped, and the order state comes from
// the row, not from the order itself.
test.each([
  [{}, { customer: null, vehicle_owner: null, case_no: null, inspection_date: null, notes_exist: false }],
  [
    { participants: { participants: [party('CU', 'First'), party('CU', 'Second'), party('VO', '')] } },
    { customer: 'Second', vehicle_owner: null, vehicle_owner_city: 'Kiel', vehicle_owner_street: null },
  ],
  [{ vehicle_data: { vehicle_inspection: [], vehicle_foto: '/a.jpg' } }, { inspection_date: [], vehicle_foto: null }],
  [
    { dorozodu: { order_state: 'NEW' }, dashboardRow: { id: '1', dorozodu_order_state: 'REVOKED' }, notes: [{}] },
    { dorozodu_order_state: 'REVOKED', notes_exist: true },
  ],
])('the row of %j', (record, row) => expect(parseWidgetCaseData({ id: '1', ...record })).toMatchObject(row))

test('a stored case reads as it does in the list of the server', async () => {
  const trip = await travelling()
  const { overviewTable, overviewWidgetOffline, i18nService } = trip.services
  const ids = 'case_no case_state creation_date claim_date case_date_of_order inspection_date vehicle_owner'.split(' ')
  const columns = columnsParameter(ids.map((id) => ({ id })))
  const answer = await overviewTable.getTableData({ columns, search: '', filter: '', limit: 50, context: 'dashboard' })
  const row = rowsOf(answer, i18nService).find(({ id }) => id === trip.caseId)!
  // Passing the server's row matters: its case_state, in the user's words, is stored with the case
  // and shown again.
  await trip.toggle(row)
  expect(overviewWidgetOffline.getWidgetCaseData()).toMatchObject([Object.fromEntries(ids.map((id) => [id, row[id]]))])
})

test('the overview of a stored case names its state in the words of its row', async () => {
  const trip = await travelling()
  // The download notes the record's state code beside this word; as the code has not changed
  // since, the word still holds.
  await trip.toggle({ case_state: 'Offen' })
  const overview = useCaseView(withMediaTab(trip.services), trip.caseId)
  await overview.load()
  expect(overview.selectedCaseState.value).toBe('Offen')
})
