/*
 * Follows a request for salvage bids from the fields of the tab through the server to the mails
 * and PDF offers that come out. Each test gets its own page and server data from openSalvage, acts
 * through the tab or the services, and then reads the patches, the stored case or the outbox.
 * Where a paper matters, it is made and read back as text. Several tests change the stored case or
 * disturb a call in between, to see how the page or the server copes.
 */
import { expect, test, vi } from 'vitest'
import { buyersOf, offerOf } from '../../../../server/handlers/salvage/offer.ts'
import { offerDocument } from '../../../../server/handlers/salvage/papers.ts'
import { outboxOf } from '../../../../server/outbox.ts'
import { partyIn } from '../../../../server/contracts/fromCase.ts'
import { writePdf } from '../../../../server/pdf/document.ts'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import { changeCompany } from '../../../../server/testing/changeCompany.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { caseField } from '../../../../server/textBlocks/caseFields.ts'
import { SalvageProtocolModalController } from '../preview/salvageProtocolModalController.ts'
import type { MailDialogParameters } from '../tab/steps.ts'
import { offerTo, openSalvage } from '../testing/openSalvage.ts'

const national = { code: 'NATIONAL', value: 'Buyers nationwide' }
const regional = { code: 'REGIONAL', value: 'Regional buyers' }

// The cases run in order on one page, and each must send exactly one patch. Empty text, null,
// hours that are no number and a date that is none are removed, whereas false and 0 are values and
// are stored.
test('which values each save stores, and which it removes', async () => {
  const { tab, patches, stored } = await openSalvage()
  const cases: [() => Promise<void>, op: string, path: string][] = [
    [() => tab.patch('comment', 'Rolls'), 'replace', 'comment'],
    [() => tab.patch('damage_description', ''), 'remove', 'damage_description'],
    [() => tab.patch('valid_for_hours', '12'), 'replace', 'valid_for_hours'],
    [() => tab.patch('valid_for_hours', 'soon'), 'remove', 'valid_for_hours'],
    [() => tab.patch('ct_selected', false), 'replace', 'ct_selected'],
    [() => tab.saveEntry('location_postalcode', 'EC1A 1BB'), 'replace', 'location_postalcode'],
    [() => tab.saveSpitedDate(new Date()), 'replace', '/valid_until'],
    [() => tab.saveSpitedDate('no date'), 'remove', '/valid_until'],
    [() => tab.saveCarvalue('cv_vat_rate', 0), 'replace', 'cv_vat_rate'],
    [() => tab.saveCarvalue('cv_vat_type', null), 'remove', 'cv_vat_type'],
  ]
  // Without a member's name nothing is sent: patches() must match the list of cases in length too,
  // so an extra patch would fail the test.
  await tab.patch(undefined, 1)
  for (const [save] of cases) await save()
  expect(patches()).toMatchObject(cases.map(([, op, path]) => [{ op, path }]))
  expect(stored().salvage).toMatchObject({ comment: 'Rolls', location_postalcode: 'EC1A 1BB', cv_vat_rate: 0 })
  expect(tab.salvageData).not.toHaveProperty('valid_until')
})

test('choosing a market makes a request possible', async () => {
  const { tab, market } = await openSalvage()
  expect(tab.salvageData.preparation_possible).toBe(false)
  // No new reading is asked for: both flags must have turned by the time this resolves.
  await tab.selectMarket(market('wom'), true)
  expect([tab.salvageData.preparation_possible, market('wom').isSelected()]).toEqual([true, true])
})

// Where both are stored, the hours win, as the second row shows. Going over to hours empties the
// stored date and leaves the 3 hours as they were.
test.each([
  [{ valid_until: '2031-01-01T10:00:00Z' }, 'CONCRETE_DATE'],
  [{ valid_until: '2031-01-01T10:00:00Z', valid_for_hours: 3 }, 'TIME_SPAN'],
])('the validity %o starts as %s; going over to hours removes the date', async (salvage, option) => {
  const { tab, stored } = await openSalvage({ salvage })
  expect(tab.salvageValidUntilOptionType.value).toBe(option)
  await tab.resetUnselectedValidUntilOption('TIME_SPAN')
  expect(stored().salvage).toMatchObject({ ...salvage, valid_until: null })
})

test('a reading leaves an entry in its field that the server has not taken', async () => {
  const { tab, control, world, caseId, stored } = await openSalvage({ salvage: { comment: 'Old' } })
  // The save fails, so the typed text stands only on the page while the stored case still says
  // "Old".
  control.disturb('caseSalvage', { kind: 'break' })
  tab.salvageData.comment = 'Typed in the rain'
  await expect(tab.patch('comment', 'Typed in the rain')).rejects.toThrow('No connection')
  // The stored case gains a postcode, so that the reading has something new to bring. It must
  // arrive without "Old" being put back over the typed text.
  world.store.collection('case').set(caseId, { ...stored(), salvage: { comment: 'Old', location_postalcode: '1' } })
  await tab.init()
  expect(tab.salvageData).toMatchObject({ comment: 'Typed in the rain', location_postalcode: '1' })
})

// The reading starts before the edit and could bring the earlier subject. The market may be
// refreshed just once, and with "New".
test('a reading that crosses an edit is not shown', async () => {
  const { tab, market } = await openSalvage()
  const reading = tab.init()
  market('regional').setProperty('mail_subject', 'New')
  const saving = market('regional').patchProperty('mail_subject', 'New')
  // Set before anything is awaited, so that no refresh from either answer is missed.
  const refresh = vi.spyOn(market('regional'), 'refresh')
  await Promise.all([reading, saving])
  expect(refresh.mock.calls.map(([record]) => record.mail_subject)).toEqual(['New'])
})

test('a buyer group can be unticked', async () => {
  const { tab, dialogs, market } = await openSalvage({ salvage: { rr_selected_buyers: [regional, national] } })
  // Not awaited here, because the method waits for the dialog, which is only answered in the next
  // step.
  const choosing = tab.openSalvageBuyerModal()
  const { parameters } = await dialogs.answer([
    { ...regional, selected: false },
    { ...national, selected: true },
  ])
  await choosing
  // Both groups were offered with a tick, as they were stored. The one that came back without it
  // is missing from what is saved.
  expect(parameters.list).toEqual([
    { ...regional, selected: true },
    { ...national, selected: true },
  ])
  expect(market('regional').data.selected_buyers).toEqual([national])
})

// The form always gives the same mail, but the first save fails, so it is asked for again and must
// then be shown the typed body. The mail is afterwards sent with a real request, to check
// recipients, text and attachments together.
test('a mail that could not be saved opens again as it was typed, and goes out with the offer and the letter', async () => {
  const body = `<p>Worth ${caseField('result/replacement_value', 'en')}, ${caseField('vehicle/plate', 'en')}</p>`
  const mail = { cc: 'boss@example.org', bcc: '', subject: 'Wreck', body }
  const askForMail = vi.fn(async (_shown: MailDialogParameters) => mail)
  const salvage = { ...offerTo('regional'), rr_selected_buyers: [regional], damage_description: 'Front crushed' }
  const { tab, control, dialogs, services, caseId, world, stored, advanceTo } = await openSalvage({
    salvage,
    steps: { askForMail },
  })
  control.disturb('caseSalvageMarkets', { kind: 'fail', status: 500 })
  // The message about the failure has to be answered while the editing is still running, hence
  // both at once.
  await Promise.all([tab.editRegionalBuyerSettings(), dialogs.answer('USER_OK')])
  expect(askForMail.mock.lastCall![0].regionalMarket.data.mail_body).toBe(body)
  await tab.saveRegionalBuyerTemplate(tab.attachmentTemplates.value[0])

  const schedule = () => services.salvageService.scheduleSalvageRequest(caseId)
  // Two requests at the same moment must lead to one mail, which the list of a single entry below
  // checks. Once the market is TRANSFERRED, a further request is refused.
  await Promise.all([schedule(), schedule()])
  await advanceTo('regional', 'TRANSFERRED')
  await expect(schedule()).rejects.toMatchObject({ status: 422 })
  const sent = outboxOf(world.store, stored().client_id).filter(({ subject }) => subject === 'Wreck')
  // The recipients are the buyers of the chosen group followed by the copy address. In the body
  // the replacement value is filled in, but the plate comes out as a dash.
  expect(sent).toMatchObject([
    {
      recipients: ['ankauf@autoverwertung-harburg.example', 'lorenz@fahrzeughandel.example', 'boss@example.org'],
      body: '<p>Worth 18.900,00 EUR, –</p>',
      attachments: [{ filename: 'Request for bids.pdf' }, { filename: 'Cover letter.pdf' }],
    },
  ])
  const papers = sent[0]!.attachments.map(({ id }) => readPdf(world.store.getFile(id)!.bytes))
  // Line breaks in the PDF depend on the layout, so all white space is made single before the
  // texts are compared.
  const [offer, letter] = (await Promise.all(papers)).map((pages) => pages.join(' ').replaceAll(/\s+/g, ' '))
  expect(offer).toMatch(/20457, Germany.*Front crushed/)
  const { admin_data, participants, vehicle_data } = stored()
  expect(letter).toContain(
    `the damage to the vehicle ${vehicle_data.vehicle_manufacturer} ${vehicle_data.vehicle_model}.`,
  )
  // What points to the claim or the people in it: plate, claim number and names. None may appear
  // in either paper. Empty members are passed over, since every text includes ''.
  const kept = [
    vehicle_data.vehicle_plate_number,
    admin_data.claim_number,
    ...participants.participants.map(({ name1 }) => name1),
  ]
  expect(kept.filter((text) => text && `${offer} ${letter}`.includes(text as string))).toEqual([])
})

// The model changes to "Mira" after the mail was saved. A subject saved as proposed follows it,
// while the one with an added "!" goes on naming "Alva".
test.each([
  ['left as proposed, goes with a corrected vehicle', (subject: string) => subject, 'Mira'],
  ['once edited, stays as it is', (subject: string) => `${subject}!`, 'Alva'],
])('the subject of the mail to the buyers, %s', async (_, edit, named) => {
  const askForMail = async ({ regionalMarket: { data } }: MailDialogParameters) => ({
    cc: '',
    bcc: '',
    subject: edit(data.mail_subject!),
    body: data.mail_body!,
  })
  const { tab, market, world, caseId } = await openSalvage({ steps: { askForMail } })
  await tab.editRegionalBuyerSettings()
  // Changed in the store and not through the tab, so the page learns of it only by the reading
  // that follows.
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_model = 'Mira'))
  await tab.init()
  expect(market('regional').data.mail_subject).toContain(`Norvan ${named}`)
})

// Only the company's city changes, not the case, so the same chosen group must lead to other
// buyers at the next call. For Husum there are none.
test('regional buyers are those of the town to which the company has moved', async () => {
  const { world, stored } = await openSalvage({ salvage: { rr_selected_buyers: [regional] } })
  const buyers = () => buyersOf({ world, record: stored(), language: 'en' })
  expect(buyers()).toContain('lorenz@fahrzeughandel.example')
  changeCompany(world.store, stored().client_id, { txtCity: 'Husum' })
  expect(buyers()).toEqual([])
})

test('the offer names the valued bodies in its own language, a country to which the postcode can belong, and the end by the company’s clock', async () => {
  const type = { body_type: 'Deep-freeze box', body_type_code: 21 }
  // Three bodies are made from this one. The first is marked for valuation and the third is not
  // locked, and both are offered; the second is locked and unmarked, and is left out.
  const box = { id: '1', ...type, locked: true, manufacturer: 'Hollvik', aggregate: {}, equipment: {} }
  // The end is given in UTC: 14:52 must be printed as 16:52, two hours on, as central European
  // summer time has it.
  const { tab, advanceTo, caseId, services, stored, world } = await openSalvage({
    salvage: { ...offerTo('cartv'), valid_for_hours: null, valid_until: '2099-07-01T14:52:00.000Z' },
    prepare(record) {
      record.office_id = 'office-wien'
      // With results present, the marks on the bodies decide which are offered. The end of the
      // test takes the results away to show the other case.
      record.valuation.results = { bodies: [] }
      record.vehicle_data.vehicle_type_code = 4
      record.vehicle_data.vehicle_truck_bodies = [
        { ...box, valuation: { valuate: true } },
        { ...box, id: '2', manufacturer: 'Marnitz' },
        { ...box, id: '3', manufacturer: 'Typed', locked: false },
      ]
    },
  })
  // Five digits fit a German postcode and give DE. The four of "1230" cannot, so the country turns
  // to AT.
  await tab.saveEntry('location_postalcode', '20457')
  expect(tab.salvageData.location_country?.code).toBe('DE')
  await tab.saveEntry('location_postalcode', '1230')
  expect(tab.salvageData.location_country).toEqual({ code: 'AT', value: 'Austria' })
  // Documents are in English then.
  services.storage.getStorage().language = 'fr'
  await services.salvageService.scheduleSalvageRequest(caseId)
  await advanceTo('cartv', 'TRANSFERRED')
  const offer = (await readPdf(world.store.getFile(String(stored().salvage.ct_protocol_id))!.bytes)).join(' ')
  // One pattern checks the order as well: end of bidding, tax note, the two offered bodies, then
  // the place.
  expect(offer.replaceAll(/\s+/g, ' ')).toMatch(
    /Bids until 01\.07\.2099 16:52 Your bid Gross, please .*Deep-freeze box, Hollvik .*Deep-freeze box, Typed .*1230, Austria/,
  )
  expect(offer).not.toContain('Marnitz')

  // Nobody has been asked about the bodies of a vehicle whose value was typed or looked up.
  const { results: _results, ...valuation } = stored().valuation
  // The same case without results: now the unmarked body is offered along with the others.
  const { bodies } = offerOf({ world, record: { ...stored(), valuation }, language: 'en' })
  expect(bodies).toMatch(/Hollvik\n.*Marnitz/)
})

// The owner's address is moved to Italy, yet the postcode alone still gives DE. Once the country
// has been entered by hand, another five-digit postcode leaves it at IT.
test('a vehicle stands near the office, wherever its owner lives, until somebody says otherwise', async () => {
  const { tab, caseId, services } = await openSalvage({
    salvage: offerTo('cartv'),
    prepare(record) {
      partyIn(record, 'VO')!.address!.country = { code: 'IT', value: 'Italien' }
    },
  })
  // Gives the country on the tab beside the one in the server's request, as the two have to agree.
  async function offeredIn(postcode: string) {
    await tab.saveEntry('location_postalcode', postcode)
    const { content } = await services.salvageService.getSalvageRequest(caseId)
    return [tab.salvageData.location_country?.code, content?.cartv?.offer?.location_country]
  }
  expect(await offeredIn('20095')).toEqual(['DE', 'DE'])
  await tab.saveEntry('location_country', { code: 'IT', value: 'Italien' })
  expect(await offeredIn('20121')).toEqual(['IT', 'IT'])
})

// All rows store a rate of 19, but it is told only with REGULAR; the margin scheme is named
// without it. The offer to cartv says nothing of tax.
test.each([
  ['carvalue', 'REGULAR', 'VAT can be shown VAT rate 19 %'],
  ['carvalue', 'MARGIN', 'Margin scheme'],
  ['cartv', 'REGULAR', undefined],
] as const)('an offer to %s says how a sale is taxed, where it was asked for (%s)', async (id, cv_vat_type, told) => {
  const salvage = { cv_vat_type, cv_vat_rate: 19, cv_registration_expire_date: '2031-03-04' }
  const { world, stored } = await openSalvage({ salvage })
  const offer = await offerDocument({ world, record: stored(), language: 'en' }, id)
  const text = (await readPdf(await writePdf(offer))).join(' ').replaceAll(/\s+/g, ' ')
  // Without the passage on taxation the pattern does not match, and the result is undefined, as
  // the third row expects.
  expect(/Taxation (.*?) Registration valid until 04\.03\.2031/.exec(text)?.[1]).toBe(told)
})

test('bidders are told what the repair costs, also where the claim is for less', async () => {
  const { services, caseId, stored } = await openSalvage({
    salvage: offerTo('cartv'),
    prepare: ({ result }) => Object.assign(result.calculation, { claims_amount_gross: 1200 }),
  })
  const { content = {} } = await services.salvageService.getSalvageRequest(caseId)
  const cost = stored().result.calculation.costs_repair_gross_zav
  // Makes sure that the two amounts differ. Otherwise the next check could not tell which of them
  // was offered.
  expect(cost).toBeGreaterThan(1200)
  expect(content.cartv?.offer?.repair_cost).toBe(cost)
})

// The same facts are looked for twice: in the preview on the page and in the paper that the bidder
// gets.
test('bidders are told of earlier damage, of an estimated mileage, and whether the tax of their bid can be shown', async () => {
  const { services, caseId, tab, world, stored } = await openSalvage({
    salvage: { ...offerTo('cartv'), damage_description: 'Front crushed' },
    prepare({ vehicle_data, result }) {
      result.vehicle.tax_deduction = true
      // The mileage that was read is emptied, so that only the estimate of 95 000 is there to be
      // told.
      Object.assign(vehicle_data, { vehicle_mileage_read: null, vehicle_mileage_estimated: 95_000 })
      vehicle_data.vehicle_damage_previous = 'Roof repaired'
      vehicle_data.vehicle_damage_unrepaired = 'Tailgate dented'
    },
  })
  const protocolData = (await services.salvageService.getSalvageRequest(caseId)).content!
  const { salvage, salvageData } = tab
  const preview = SalvageProtocolModalController(services, { protocolData, salvage, salvageData }, () => {})
  // Each row becomes "name: text", whatever its section. The check below allows further rows and
  // any order.
  const shown = preview
    .sections()
    .flatMap(({ rows }) => rows.map(({ name, parts }) => `${name}: ${parts.map(({ text }) => text).join('')}`))
  expect(shown).toEqual(
    expect.arrayContaining([
      'mileage_estimated: 95.000 km',
      'deducts_tax: Yes',
      'damage_previous: Roof repaired',
      'damage_unrepaired: Tailgate dented',
    ]),
  )
  const paper = await writePdf(await offerDocument({ world, record: stored(), language: 'en' }, 'cartv'))
  expect((await readPdf(paper)).join(' ')).toMatch(
    /Mileage, estimated .*95\.000 km .*deducts input tax Yes .*Roof repaired .*Tailgate dented/,
  )
})

test('the server names what is missing for each market, and sends nothing until then', async () => {
  const salvage = {
    ct_selected: true,
    cv_selected: true,
    rr_selected: true,
    cv_vat_type: 'NONE',
    valid_for_hours: 2,
  }
  const { services, caseId } = await openSalvage({ salvage })
  const { content = {} } = await services.salvageService.getSalvageRequest(caseId)
  // The common prefix is cut off, which leaves one short line of member names for each market.
  const missing = Object.entries(content).map(
    ([id, { errors }]) => `${id}: ${errors.join(' ').replaceAll('missing.salvage.', '')}`,
  )
  // The postcode is missing for all three; beyond that, each market has its own demands, and cartv
  // has none here.
  expect(missing).toEqual([
    'cartv: location_postalcode',
    'carvalue: location_postalcode cv_registration_expire_date cv_gear_type_value',
    'regional: location_postalcode selected_buyers',
  ])
  await expect(services.salvageService.scheduleSalvageRequest(caseId)).rejects.toMatchObject({ status: 422 })
})

// The hours are null, so the past date is the only validity. Unlike the missing entries above,
// this does not reject: the call resolves with a result code, and the absent ct_state shows that
// the market was not started.
test('a validity in the past is not sent', async () => {
  const salvage = { ...offerTo('cartv'), valid_for_hours: null, valid_until: '2001-01-01T10:00:00Z' }
  const { services, caseId, stored } = await openSalvage({ salvage })
  expect((await services.salvageService.scheduleSalvageRequest(caseId)).resultCode).toBe('ValidationSalvageFailed')
  expect(stored().salvage).not.toHaveProperty('ct_state')
})

// Two different refusals: 400 for a member that the page may not set, and 423 for a second user's
// edit while the first has the case open.
test('the server keeps its own members, and the lock', async () => {
  const { tab, signIn, caseId } = await openSalvage()
  await expect(tab.saveEntry('ct_state', 'READY')).rejects.toMatchObject({ status: 400 })
  const { server } = (await signIn('ben@example.org')).services
  const edit = server.patch('caseSalvage', { id: caseId }, [{ op: 'replace', path: 'comment', value: 'Mine' }])
  await expect(edit).rejects.toMatchObject({ status: 423 })
})
