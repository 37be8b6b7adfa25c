/*
 * Leaves unsaved entries in the storage of a signed-in test office, then lets the clearing run
 * against the office's server while a dialog answer is given. One test deletes a whole case, the
 * other uses addresses whose ids the server does not know. Both compare what the question quotes
 * with what is still stored afterwards.
 */
import { expect, test } from 'vitest'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../server/samples/caseRecord.ts'
import { keptNote } from '../case/view/keptNote.ts'
import { entryKey, listUnsaved, writeEntry } from '../fields/keptEntries.ts'
import { openOffice } from '../testing/office.ts'
import { clearEntriesOfDeleted } from './entriesOfDeleted.ts'

test('entries of a deleted case go once the user has read them; those of other cases and clients stay', async () => {
  const office = await openOffice()
  const { services, dialogs } = await office.signIn()
  const stored = services.storage.getStorage()
  // The case is opened before its note is asked for, because the clearing later reads the case id
  // from the address an entry is kept under.
  async function noteOn(caseId: string) {
    await services.navigation.go('inner.case-view', { caseId })
    return keptNote(services, caseId)
  }
  const deleted = await noteOn(sampleCaseId(1))
  const living = await noteOn(sampleCaseId(2))
  const foreign = await noteOn('unknown-here')
  // Once there is something to ask about, the clearing gives up on any page but the dashboard.
  await services.navigation.go('inner.dashboard')
  deleted.keep({ note: 'Dent in the roof' }, [])
  living.keep({ note: 'Call the owner' }, [])
  const client = stored.client!
  // This note is kept while another client is stored, so clearing for the first client must
  // neither quote nor drop it. The first client is put back right after.
  stored.client = { ...client, id: 'another' }
  foreign.keep({ note: 'Tow it' }, [])
  stored.client = client
  office.world.store.collection('case').delete(sampleCaseId(1))
  // A note that is gone reads as undefined and becomes an empty list, which flatMap drops, so only
  // the surviving texts remain.
  const left = () => [deleted, living, foreign].flatMap((kept) => kept.read()?.note.note ?? [])

  // Both run together because the clearing does not finish before its question is answered;
  // awaiting one before starting the other could wait forever.
  const [question] = await Promise.all([dialogs.answer('USER_CANCEL'), clearEntriesOfDeleted(services)])
  expect(question.text.match(/“.*”/g)).toEqual(['“Dent in the roof”'])
  expect(left()).toHaveLength(3)
  await Promise.all([dialogs.answer('USER_OK'), clearEntriesOfDeleted(services)])
  expect(left()).toEqual(['Call the owner', 'Tow it'])
})

test('so do those of what a colleague has deleted from a case', async () => {
  const office = await openOffice()
  const { services, dialogs } = await office.signIn()
  const stored = services.storage.getStorage()
  const caseId = sampleCaseId(3)
  // Ids of parts that exist in the record serve as the counterexamples: their entries must
  // survive.
  const { calculations, participants, vehicle_data } = office.world.store.collection<CaseRecord>('case').get(caseId)!
  const [calculation] = calculations.calculations
  const [party] = participants.participants
  // Each key is both the typed text and the expectation: those containing "deleted" must be quoted
  // and removed. In the values, the page address stands before the bar, and after it the kind and
  // id of a part that shares the page with others.
  const places = {
    calculation: `edit-calculation/${caseId}/${calculation!.id}|`,
    'deleted calculation': `edit-calculation/${caseId}/deleted|`,
    'deleted person': `edit-participant-contact/${caseId}/${party!.id}/deleted|`,
    'deleted mail': `edit-documents-data-participant-distribution/${caseId}/${party!.id}/deleted|`,
    party: `edit-participant-details-data/${caseId}/${party!.id}|`,
    'deleted person of the party': `edit-participant-details-data/${caseId}/${party!.id}|person/deleted`,
    'body shop of a deleted party': `edit-participant-details-data/${caseId}/deleted|bodyShop/own`,
    inspection: `edit-vehicle-data/${caseId}|inspection/${vehicle_data.vehicle_inspection[0]!.id}`,
    'deleted inspection': `edit-vehicle-data/${caseId}|inspection/deleted`,
  }
  for (const [text, place] of Object.entries(places)) {
    const typed = { value: text, text, replaces: '', at: 0 }
    writeEntry(stored, entryKey(stored, `/inner/case/${place}`, 'comment'), { label: 'Comment', typed, unanswered: [] })
  }
  const [question] = await Promise.all([dialogs.answer('USER_OK'), clearEntriesOfDeleted(services)])
  // The quotation marks belong to the search, as "calculation" would otherwise also be found
  // within "deleted calculation".
  const named = Object.keys(places).filter((text) => question.text.includes(`“${text}”`))
  expect(named).toEqual(Object.keys(places).filter((text) => text.includes('deleted')))
  // Of nine entries six belong to something deleted, which leaves the calculation, the party and
  // the inspection, one line each.
  expect(listUnsaved(stored, String).split('\n')).toHaveLength(3)
})
