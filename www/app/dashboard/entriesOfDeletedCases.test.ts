/*
 * Checks the clearing of notes whose case was deleted, with three notes: one of the deleted case,
 * one of a living case and one kept under another client. Declining the question must leave all
 * three, consenting must remove just the first.
 */
import { expect, test } from 'vitest'
import { sampleCaseId } from '../../../server/samples/buildCase.ts'
import { keptNote } from '../case/view/keptNote.ts'
import { openOffice } from '../testing/office.ts'
import { clearEntriesOfDeletedCases } from './entriesOfDeletedCases.ts'

test('entries of a deleted case go once the user has read them; those of other cases and clients stay', async () => {
  const office = await openOffice()
  const { services, dialogs } = await office.signIn()
  const stored = services.storage.getStorage()
  async function noteOn(caseId: string) {
    // The clearing takes the case id from the address of a page, so each note is asked for on its
    // own case's page.
    await services.navigation.go('inner.case-view', { caseId })
    return keptNote(services, caseId)
  }
  const deleted = await noteOn(sampleCaseId(1))
  const living = await noteOn(sampleCaseId(2))
  const foreign = await noteOn('unknown-here')
  await services.navigation.go('inner.dashboard')
  deleted.keep({ note: 'Dent in the roof' }, [])
  living.keep({ note: 'Call the owner' }, [])
  const client = stored.client!
  stored.client = { ...client, id: 'another' }
  // Written while another client is stored, hence out of reach once the first client is back.
  foreign.keep({ note: 'Tow it' }, [])
  stored.client = client
  office.world.store.collection('case').delete(sampleCaseId(1))
  const left = () => [deleted, living, foreign].flatMap((kept) => kept.read()?.note.note ?? [])

  // The clearing waits for the answer, so both have to be under way together.
  const [question] = await Promise.all([dialogs.answer('USER_CANCEL'), clearEntriesOfDeletedCases(services)])
  expect(question.text.match(/“.*”/g)).toEqual(['“Dent in the roof”'])
  expect(left()).toHaveLength(3)
  await Promise.all([dialogs.answer('USER_OK'), clearEntriesOfDeletedCases(services)])
  expect(left()).toEqual(['Call the owner', 'Tow it'])
})
