/*
 * Signs in at a test office, follows addresses to pages of a sample case and checks where
 * navigation ends up and what `mayOpenPage` answers. Each test opens an office of its own before
 * it changes the user or the server's answers.
 */
import { expect, test } from 'vitest'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import { openOffice } from '../testing/office.ts'

const caseId = sampleCaseId(1)

test('who follows an address to a page that he has no right to stays where he is, and hears why', async () => {
  const { services, dialogs } = await (await openOffice()).signIn('dana@example.org')
  const { navigation } = services
  await navigation.go('inner.case-view', { caseId })
  await navigation.go('inner.case-edit-valuation', { caseId })
  await navigation.go('inner.case-add-participant-contact', { caseId, participantId: 'p1' })
  expect(navigation.current).toBe('inner.case-view')
  // Only the quoted page name is taken from each text, so the sentence around it may change. Two
  // refusals in a row give two dialogs, as the guard does not wait for the first to be closed.
  expect(dialogs.shown.map(({ text }) => /“.*”/.exec(text)?.[0])).toEqual(['“Valuation”', '“Add contact person”'])
  await navigation.go('inner.case-edit-media-data', { caseId })
  expect(navigation.current).toBe('inner.case-edit-media-data')
})

test('the photo editor opens from every page that shows photos', async () => {
  const { services } = await (await openOffice()).signIn('dana@example.org')
  // This one right has to be enough for the photo editor.
  services.userService.getUser()!.pages = ['state_assessment']
  await services.navigation.go('inner.case-edit-photo', { caseId })
  expect(services.navigation.current).toBe('inner.case-edit-photo')
})

test('a right to a page may have another name than the page', async () => {
  const { services } = await (await openOffice()).signIn('dana@example.org')
  const { caseService } = services
  expect(await caseService.mayOpenPage(caseId, 'salvage')).toBe(false)
  const page = { id: 'salvage', enabled: true, permission_key: 'media' }
  // The second question must reach this replaced `get`: a list remembered from the first would
  // still give false.
  services.server.get = (async () => ({ status: 'SUCCESS', data: [page] })) as never
  expect(await caseService.mayOpenPage(caseId, 'salvage')).toBe(true)
})
