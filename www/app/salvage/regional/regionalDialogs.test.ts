/*
 * Drives the controllers behind the bid form and the mail form directly, without their components,
 * on pages from openSalvage. Drafts are kept through keptDraft, so a test can leave one form and
 * see what the next opening finds. What a form hands back is read from the calls of a mocked
 * close.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { withEditor } from '../../editor/services.ts'
import { keptDraft } from '../../fields/keptDraft.ts'
import { SalvageMarketBid } from '../entities/salvageMarketBid.ts'
import type { BidRecord } from '../records.ts'
import type { BidDraft, MailHead } from '../tab/steps.ts'
import { openSalvage } from '../testing/openSalvage.ts'
import { EditRegionalBuyerBidController } from './editRegionalBuyerBidController.ts'
import { EditRegionalBuyerSettingsController } from './editRegionalBuyerSettingsController.ts'

/**
 * Each open builds a new bid and form over the same services and waits for loaded, so the address
 * list is settled when a test looks. The draft's key holds the record's id: bids with the same id
 * share a draft.
 */
async function openBidForms() {
  const page = await openSalvage({ salvage: { bids_selected: 'best' } })
  const { services, tab } = page
  const close = vi.fn()
  async function open(record: BidRecord = {}, favorite?: boolean) {
    const bid = new SalvageMarketBid(services.salvageService, record)
    const kept = keptDraft<BidDraft>(services, `bid/${record.id}`, '')
    const form = EditRegionalBuyerBidController(services, { ...tab, bid, favorite, kept }, close)
    await form.loaded
    return form
  }
  return { ...page, open, close }
}

// In the third row the passed false takes away the tick, yet isOtherFavourite stays false: it goes
// by the favourite of the case, not by the tick.
test('the tick starts as the case has it, or as the user had set it', async () => {
  const { open } = await openBidForms()
  const forms = [await open(), await open({ id: 'best' }), await open({ id: 'best' }, false)]
  expect(forms.map(({ favorite, isOtherFavourite }) => [favorite.value, isOtherFavourite])).toEqual([
    [false, true],
    [true, false],
    [false, false],
  ])
})

// A salvage buyer brings only salvage_buyer_email, other entries all their emails. The absent
// name2 leaves no gap in "Hahn KG", the absent fax empties the old one, and the amount stays, as
// it is not part of the bidder.
test.each([
  [true, 'buy@example.org'],
  [false, 'a@example.org, b@example.org'],
])('an entry of the address book replaces the whole bidder (salvage buyer: %s)', async (salvage_buyer, email) => {
  const { record, populateAddress } = await (await openBidForms()).open({ bidder_fax: '040 1', amount: 5 })
  const emails = ['a@example.org', 'b@example.org']
  populateAddress({
    id: '1',
    name1: 'Hahn',
    name3: 'KG',
    emails,
    salvage_buyer,
    salvage_buyer_email: 'buy@example.org',
  })
  expect(record).toMatchObject({ bidder_name: 'Hahn KG', bidder_email: email, bidder_fax: '', amount: 5 })
})

// canBeConfirmed is worked out once, when the form is built, so each check opens a new form.
test('who edits a bid made before the case was corrected is told how the bidder confirms it, unless he was sent a request', async () => {
  const { open, tab } = await openBidForms()
  const canBeConfirmed = async (bid: BidRecord) => (await open(bid)).canBeConfirmed
  expect([await canBeConfirmed({}), await canBeConfirmed({ other_mileage: true })]).toEqual([false, true])
  tab.salvageData.rr_state = 'TRANSFERRED'
  expect(await canBeConfirmed({ other_mileage: true })).toBe(false)
})

test('buyers are offered and found by name; a bid needs bidder and amount', async () => {
  const { open, close, control } = await openBidForms()
  const form = await open()
  expect(form.addresses.value).toHaveLength(3)
  // The term goes through JSON.stringify, so its quote mark arrives escaped and OR remains plain
  // text, which matches no buyer.
  expect(await form.getNameSuggestions('name1', 'Lorenz" OR "')).toEqual([])
  const [found] = await form.getNameSuggestions('name1', 'lorenz')
  expect(found).toMatchObject({ suggested_name: 'Fahrzeughandel Lorenz', label: 'Fahrzeughandel Lorenz, Hamburg' })
  form.selectNameSuggestion(found!)
  form.record.amount = 900
  // Does nothing yet: the suggestion filled in only the place, so the bidder still has no name.
  // Hence close is called once in all.
  form.ok()
  form.record.bidder_name = 'Lorenz'
  form.ok()
  expect(close.mock.calls).toMatchObject([
    [{ bid: { data: { bidder_city: 'Hamburg', amount: 900 } }, favorite: false }],
  ])

  // A failed reading still lets loaded resolve, and the form opens with an empty list.
  control.disturb('addressbookContactsFilterBySalvageBuyer', { kind: 'fail', status: 500 })
  expect((await open()).addresses.value).toEqual([])
})

test('the mail form gives addresses as the server splits them, and can restore the blind copies', async () => {
  const { services, tab, market } = await openSalvage({ salvage: { rr_mail_bcc: 'file@example.org' } })
  const close = vi.fn()
  const kept = keptDraft<MailHead>(services, 'mail', '')
  const parameters = { regionalMarket: market('regional'), salvageData: tab.salvageData, saveFn: vi.fn(), kept }
  const form = EditRegionalBuyerSettingsController(withEditor(services), parameters, close)
  Object.assign(form.mail, { cc: 'a@example.org,b@example.org', bcc: '', subject: 'Wreck' })
  form.resetBcc()
  form.ok('<p>Bid!</p>')
  expect(close.mock.calls).toEqual([
    [{ cc: 'a@example.org;b@example.org', bcc: 'file@example.org', subject: 'Wreck', body: '<p>Bid!</p>' }],
  ])

  // The watcher that notes the draft runs only after the synchronous changes, so the draft cannot
  // be read before this tick. ok does not drop it.
  await nextTick()
  expect(EditRegionalBuyerSettingsController(withEditor(services), parameters, close).mail.subject).toBe('Wreck')
})

// The draft leaves out print, so the reopened form takes false from the new record, but 900 and
// the tick from the draft. A record without the id finds nothing of it. After cancel the 5 of the
// record shows again.
test('a bid form that was not finished opens as it was left, until it is cancelled', async () => {
  const { open } = await openBidForms()
  const left = await open({ id: 'own', amount: 5, print: true })
  left.record.amount = 900
  left.favorite.value = true
  await nextTick()
  const again = await open({ id: 'own', amount: 5, print: false })
  expect([again.record, again.favorite.value]).toEqual([{ id: 'own', amount: 900, print: false }, true])
  expect((await open()).record).toEqual({})
  again.cancel()
  expect((await open({ id: 'own', amount: 5 })).record.amount).toBe(5)
})
