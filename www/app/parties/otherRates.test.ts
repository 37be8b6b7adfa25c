/*
 * Checks against a test office when a user is led to the page that loads the rates of a body shop.
 * `choose`, `enter` and `correct` each change a body shop through the same page object, so both
 * tables can run them by name. The first test answers the dialog that follows a change; the second
 * declines the rates beforehand, makes a change and expects the calculation page to lead there by
 * itself.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { casesOf } from '../../../server/handlers/cases/access.ts'
import { sampleCaseId } from '../../../server/sampleCases/buildCase.ts'
import type { CalculationScope } from '../calculation/calculationSharedService.ts'
import { withCalculation } from '../calculation/services.ts'
import { BodyShop } from '../entities/bodyShop.ts'
import { usePageData } from '../shell/navigation.ts'
import { openOffice } from '../testing/office.ts'
import { bodyShops } from './bodyShops/bodyShops.ts'
import { nameSuggestions } from './details/nameSuggestions.ts'
import { createParticipantPage, type ParticipantPage, type ParticipantPageValues } from './details/participantPage.ts'
import { participantSaving } from './details/saving.ts'

/**
 * Takes the first suggestion for the typed text, so the sample data must have a body shop that
 * matches 'weser'.
 */
async function choose(page: ParticipantPage): Promise<void> {
  const { getNameSuggestions, saveName } = nameSuggestions(page, participantSaving(page))
  const [suggestion] = await getNameSuggestions('name1', 'weser')
  await saveName('name1', suggestion!)
}
const enter = (page: ParticipantPage) =>
  bodyShops(page).saveNewBodyShop(new BodyShop({ id: 'own', title: 'Hall 2', repair_wage_carbody: 150 }))

test.each([
  ['chooses', choose],
  ['enters', enter],
])('whoever %s a body shop for a calculated case is led to its rates', async (_, name) => {
  const app = await (await openOffice()).signIn()
  const { caseParticipantsService, navigation } = app.services
  const caseId = sampleCaseId(4)
  const { participant } = await caseParticipantsService.createParticipant(caseId, { type: ['BS'] })
  await navigation.go('inner.case-edit-participant-details-data', { caseId, participantId: participant!.id })
  await name(createParticipantPage(app.services, caseId, usePageData<ParticipantPageValues>()))
  expect(await app.dialogs.answer('USER_OK')).toMatchObject({ title: 'The body shop has rates of its own' })
  // The page changes only after the code behind the dialog has gone on from its answer, so the
  // name is polled instead of read at once.
  await expect.poll(() => navigation.current).toBe('inner.calculation-loadFromBodyShop')
})

/**
 * Works on the first body shop of the party and needs its id, so it suits only a party that has
 * one already.
 */
const correct = (page: ParticipantPage) =>
  bodyShops(page).saveBodyShopField(page.participant.bodyShops[0]!.entity.id!, 'paint_method_azt_rate_value', 168)

test.each([
  ['corrects its rates', correct],
  ['enters others', enter],
  ['chooses another', choose],
])('who has not taken the rates of a body shop and then %s is offered them again', async (_, change) => {
  const office = await openOffice()
  const { services } = await office.signIn()
  const { caseParticipantsService: parties, caseService, navigation, state } = services
  const { caseCalculationsService: calculations, caseCalculationSharedService: shared } = withCalculation(services)
  const caseId = sampleCaseId(1)
  await caseService.lockCase(caseId)
  // Empties the stored calculations first, so that the one created next is the only one the case
  // has.
  casesOf(office).update(caseId, (record) => {
    Object.assign(record.calculations, { calculations: [], selected: null })
  })
  const calculationId = (await calculations.createCaseCalculation(caseId)).content!.id
  const participantId = (await parties.getParticipantsByType(caseId, 'BS')).participants![0]!.id
  // Puts the case in the state of a user who has declined the rates. Unless the change below
  // resets this flag, the calculation page has no reason to offer them again.
  state.discardUseBodyShopInformationDialog[caseId] = true

  await navigation.go('inner.case-edit-participant-details-data', { caseId, participantId })
  await change(createParticipantPage(services, caseId, usePageData<ParticipantPageValues>()))
  await navigation.go('inner.case-edit-calculation', { caseId, calculationId })
  // A scope made by hand is enough for the shared service. Its initialisation is awaited, so the
  // page name can be read directly afterwards.
  const page: CalculationScope = reactive({ calculation: null })
  await shared.initSharedCalculationScope(page, await calculations.getCalculation(caseId, calculationId))
  expect(navigation.current).toBe('inner.calculation-loadFromBodyShop')
})
