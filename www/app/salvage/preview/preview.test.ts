/*
 * Tests the preview of a salvage request from both ends. Some tests build the controller on an
 * opened sample case and read its sections, filter and buttons; others ask the salvage service for
 * the request check and compare the doubts that it reports. The cases are varied either through
 * the salvage data given to `openSalvage` or through a `prepare` function that changes the case
 * record. Lists of doubts are compared in order, so a change of their order fails as well.
 */
import { expect, test, vi } from 'vitest'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { valueThenMistaken } from '../../../../server/valuation/testing/otherVehicle.ts'
import type { AnswerNotice } from '../../dialogs/modalDialogCtrl.ts'
import { offerTo, openSalvage } from '../testing/openSalvage.ts'
import {
  parseZAVCode,
  SalvageProtocolModalController,
  type PreviewParameters,
} from './salvageProtocolModalController.ts'

/**
 * Opens the preview without its dialog: the controller gets the server's check and the data of the
 * tab, and `close` does nothing. The mail and text members are spread after `offerTo`, so they win
 * over the defaults of the sample.
 */
async function openPreview(events?: { ok: AnswerNotice }) {
  const mail = { rr_selected_buyers: [{ code: 'REGIONAL' }], rr_mail_bcc: 'a@example.org;b@example.org' }
  const texts = { location_country: { code: 'DE', value: 'Deutschland' }, comment: '<b>Rolls</b>' }
  const page = await openSalvage({ salvage: { ...offerTo('cartv', 'regional'), ...mail, ...texts } })
  const { services, caseId, tab } = page
  const protocolData = (await services.salvageService.getSalvageRequest(caseId)).content!
  const parameters = { protocolData, salvage: tab.salvage, salvageData: tab.salvageData, events }
  return { services, ...SalvageProtocolModalController(services, parameters, () => {}) }
}

test('the preview names everybody who gets the offer, and marks what is looked for from two characters on', async () => {
  const { sections, filterText } = await openPreview()
  // Searches the first section only, which is enough here because both markets get the same offer
  // and share one section.
  const partsOf = (name: string) => sections()[0]!.rows.find((row) => row.name === name)!.parts
  expect(sections().map(({ markets }) => markets)).toEqual(['CarTV, Regional buyers'])
  // The addresses stored with ";" are shown with ", ", and the country is named in the language of
  // the user: the code "DE" gives "Germany" although the record says "Deutschland".
  expect(['recipients', 'bcc', 'location_country', 'mileage'].map((name) => partsOf(name)[0]!.text)).toEqual([
    'ankauf@autoverwertung-harburg.example, lorenz@fahrzeughandel.example',
    'a@example.org, b@example.org',
    'Germany',
    '41.280 km',
  ])
  // One character is below the shortest filter of two, so the comment comes back as a single part
  // that isn't found. Its markup stays plain text.
  filterText.value = 'r'
  expect(partsOf('comment')).toEqual([{ text: '<b>Rolls</b>', isFound: false }])
  // The case of letters doesn't matter: "ro" finds "Ro", and the part keeps the spelling of the
  // comment.
  filterText.value = 'ro'
  expect(partsOf('comment').filter(({ isFound }) => isFound)).toEqual([{ text: 'Ro', isFound: true }])
})

test('a server that only says what is missing, of all markets, leaves the preview as it is', async () => {
  // A fixed end without hours keeps the previews comparable. With hours, `knownOffer` would count
  // from the current time, and two previews could differ by milliseconds.
  const { services, tab, control, dialogs, caseId } = await openSalvage({
    salvage: { ...offerTo('cartv'), valid_for_hours: null, valid_until: '2099-02-03T14:30:00.000Z', comment: 'Rolls' },
  })
  // Makes the server answer with the given content, then reads the parameters that the dialog was
  // opened with. Preparing and answering run together, since the dialog is to be answered while
  // `prepareSalvage` is under way.
  async function previewOf(content: object) {
    const body = { responseStatus: 200, resultCode: 'OK', content }
    control.disturb('caseSalvageRequest', { kind: 'fail', status: 200, body })
    const [, shown] = await Promise.all([tab.prepareSalvage(), dialogs.answer()])
    const parameters = shown.parameters.parameters as PreviewParameters
    return SalvageProtocolModalController(services, parameters, () => {}).sections()
  }
  // Read before the first call of `previewOf`, which replaces the server's answer to this request.
  const complete = (await services.salvageService.getSalvageRequest(caseId)).content!
  const nothingMissing = { error: false, errors: [] }
  // Both markets are in the answer, but only CarTV is selected in the case, so the preview has to
  // leave the other out.
  const sections = await previewOf({ cartv: nothingMissing, wom: nothingMissing })
  expect(sections).toEqual(await previewOf(complete))
  expect(sections).toMatchObject([{ markets: 'CarTV' }])
  // What the server tells wins over what the device knows. The bare 52000 has no unit and takes
  // that of the known mileage, which gives "52.000 km".
  const [section] = await previewOf({ cartv: { ...nothingMissing, offer: { mileage: 52_000 } } })
  expect(section!.rows.find(({ name }) => name === 'mileage')!.parts[0]!.text).toBe('52.000 km')
})

test('whoever sends an offer is told which of its amounts are those of another vehicle', async () => {
  const { services, caseId } = await openSalvage({ salvage: offerTo('cartv'), prepare: valueThenMistaken })
  const { content } = await services.salvageService.getSalvageRequest(caseId)
  expect(content!.cartv!.doubts).toEqual(['otherModel', 'oldValue'])
})

test('whoever sends an offer is told when its repair cost lacks a price, or its paint is a guess', async () => {
  // Removes two things from the first calculation on purpose: the completeness of its amounts and
  // the paint type. Each leads to a doubt of its own.
  const prepare = ({ calculations }: CaseRecord): void => {
    const [calculation] = calculations.calculations
    calculation!.lacks_amounts = true
    delete calculation!.repair_parameters.lacquerType
  }
  const { services, caseId } = await openSalvage({ salvage: offerTo('cartv'), prepare })
  const { content } = await services.salvageService.getSalvageRequest(caseId)
  expect(content!.cartv!.doubts).toEqual(['lacksAmounts', 'noPaintType'])
})

test('whoever sends an offer is told when the repair cost that somebody has entered is older than the calculation', async () => {
  // Somebody has entered 1100, while the calculation now comes to 1190 gross. The offer is
  // expected to carry 1190 and the doubt "outdated".
  const prepare = (record: CaseRecord): void => {
    record.calculation_values_source = 'MANUAL'
    record.entered = { costs_repair: { calculation: 1100 } }
    record.result.calculation.costs_repair_gross = 1190
  }
  const { services, caseId, stored } = await openSalvage({ salvage: offerTo('cartv'), prepare })
  // Makes sure that the stored amount isn't the entered one, as the test would prove little
  // otherwise.
  expect(stored().result.calculation.costs_repair_gross_zav).not.toBe(1100)
  const { content } = await services.salvageService.getSalvageRequest(caseId)
  expect(content!.cartv).toMatchObject({ offer: { repair_cost: 1190 }, doubts: ['outdated'] })
})

test.each([
  ['nobody has described it', undefined, ['earlierDamage']],
  ['the case names it', 'Dent in the left door', []],
])(
  'whoever sends an offer is told when only its calculation knows of earlier damage: %s',
  async (_, described, doubts) => {
    // The calculation has an amount for earlier damage in both cases. Only the description of
    // unrepaired damage differs, and having one is enough to silence the doubt.
    const prepare = ({ result, vehicle_data }: CaseRecord): void => {
      result.calculation.costs_previous_damage_zav = 420.13
      Object.assign(vehicle_data, { vehicle_damage_previous: '', vehicle_damage_unrepaired: described })
    }
    const { services, caseId } = await openSalvage({ salvage: offerTo('cartv'), prepare })
    const { content } = await services.salvageService.getSalvageRequest(caseId)
    expect(content!.cartv!.doubts).toEqual(doubts)
  },
)

// Only `ok` is given, so cancelling still sends the default event. This holds the merging of the
// events member by member.
test('an opener’s own notice replaces only that default', async () => {
  const { services, okButton, cancelButton } = await openPreview({ ok: 'modal:ok' })
  const broadcast = vi.spyOn(services.events, 'broadcast')
  okButton()
  cancelButton()
  expect(broadcast.mock.calls.map(([name]) => name)).toEqual(['modal:ok', 'preview-salvage-request:cancel'])
})

// The first code has 24 characters, cut into 2, 3, 3, 3, 4, 5 and 4. The second has five, doesn't
// match the pattern and stays unchanged.
test.each([
  ['AABBBCCCDDDEEEEFFFFFGGGG', 'AA-BBB-CCC-DDD-EEEE FFFFF-GGGG'],
  ['01905', '01905'],
])('the vehicle code %s reads %s', (code, shown) => expect(parseZAVCode(code)).toBe(shown))
