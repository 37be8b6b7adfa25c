/*
 * Draws the tab of the manufacturer method from the server's standard rates and checks which
 * material prices are listed, asked for and saved. `show` merges the lists and the record of a
 * test into the defaults and gives back the list of requests, which grows as the page sends them.
 * A test then changes the type, an addition or the brand, which may send a request whose reply
 * brings new price rows. `listed` waits for those rows, and `saved` reads what the form would
 * store. Because a reply comes later than the change, the tests wait for its text before they look
 * at the result.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { goodwillLists } from '../../../../server/costRates/goodwillRates.ts'
import { standardRates } from '../../../../server/costRates/standardRates.ts'
import { profiles } from '../../../../server/samples/profiles.ts'
import { outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { COSTRATEPAGE, ratePage, type AdditionalData, type Factor } from './costratesBase.ts'
import { isValid, methodsOf } from './testing/lacquerPage.ts'
import { enter, field, showRates, type RatesPage } from './testing/ratesPage.ts'

const prefix = 'ManufacturerLacquerFactor'
const [price, byManufacturer] = ['materialManufSt1Price', 'repairWageLacquerMaterialByManufacturer']
const goodwillRadio = 'repairWageLacquerMaterialGuaranteeGoodwillSystem'
/**
 * Has the shape of a reply: a material id with its list price. The label is that of the first
 * price even when another id is given.
 */
const priced = (value: number, id = price) => ({ [id]: { value, label: `vehicleRepair.lbl.${price}` } })
const items = (...keys: (string | number)[]) => keys.map((key) => ({ key, value: key }))
/**
 * The level behind each type code. Types 2 and 22 share a level while 4 has another, which the
 * goodwill test needs; "00" has none.
 */
const levels = { 2: 2, 22: 2, 4: 4, '00': undefined }

const lists: AdditionalData = {
  lacquerTypes: { [prefix]: Object.entries(levels).map(([key, level]) => ({ key, value: key, level })) },
  addition: { [prefix]: items('B', 'P') },
  hasLacquerMaterialByManufucturer: true,
  lacquerManufMaterial: priced(2),
  manufacturer: items(1, 2),
  vehicleTypes: items(7),
}
const goodwill = goodwillLists({ profile: profiles.maker, rates: {} })
/**
 * A later test compares with this very object, so its cases must pass it on and not a copy.
 */
const withoutPrices = { hasLacquerMaterialByManufucturer: false }
const administration = { getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }) }
const standard = standardRates()[prefix]!

/** Unless the test answers, a material costs what the code of the type says. */
function show(more: Factor = {}, page: RatesPage = {}, calculation: Factor = {}) {
  // The standard rates are cloned because several tests use the same object. `more` comes after
  // them and so replaces single rates.
  const factors = {
    CalculationFactor: { selectedLacquerMethod: 2, ...calculation },
    [prefix]: { ...structuredClone(standard), ...more },
    MetadataFactor: { brands: [], vehicleTypes: [7] },
  }
  // `page` may bring its own `answer`. Its additional data is merged apart, after the spread, as
  // it would otherwise push out the default lists.
  return showRates(factors, {
    answer: ({ lacquerType }) => priced(Number(lacquerType)),
    ...page,
    additionalData: { lacquerMethods: methodsOf(factors), ...lists, ...page.additionalData },
  })
}
const own = (property: string) => field(`${prefix}_${property}`)
/**
 * Gives undefined while the field is not drawn, since price rows go and come back with a reply.
 */
const rowOf = (property: string) => own(property)?.closest('li')
const type = (property: string, value: string) => enter(`${prefix}_${property}`, value)
const saved = () => ratePage().fulfillFactors()[prefix]!
/**
 * Tries again until the text is there. A row that is missing for the moment counts as not yet
 * listed and does not end the test.
 */
const listed = (text: string, id = price) => vi.waitFor(() => expect(rowOf(id)?.textContent).toContain(text))

test('looking at the tab changes nothing, and every label has a text', async () => {
  // The field shows a price with two decimals, so 31.555 proves that the stored number is kept and
  // not the one on display.
  await show({ [price]: 31.555 }, { additionalData: { ...goodwill, hintDefaultLacquerMethod: '<b>Mind' } })
  expect(saved()).toEqual({ ...standard, [price]: 31.555 })
  expect(isValid()).toBe(true)
  // Neither a message key nor an unfilled placeholder such as {0} may be left in the tab.
  expect(field('manufacturerLacquerFactor').innerHTML).not.toMatch(/vehicleRepair\.|\{\d\}/)
  // The tag is found in the text content, so the hint was written as text and not read as markup.
  expect(field('manufacturerLacquerFactor').firstElementChild!.textContent).toContain('<b>Mind')
})

// Mode 4 needs the goodwill lists. Without them it falls back to 0, or to 1 when there are no
// manufacturer's prices either. Mode 0 without prices stays as stored in two cases: in a set of
// rates and when the mode is locked.
test.each<[Factor, RatesPage, number]>([
  [{ materialMode: 4 }, { additionalData: goodwill }, 4],
  [{ materialMode: 4 }, {}, 0],
  [{ materialMode: 4 }, { additionalData: withoutPrices }, 1],
  [{ materialMode: 2 }, { additionalData: withoutPrices }, 2],
  [{ materialMode: 3 }, {}, 0],
  [{ materialMode: 0 }, { additionalData: withoutPrices, members: administration }, 0],
  [{ materialMode: 0, blockedPositions: { materialMode: 1 } }, { additionalData: withoutPrices }, 0],
])('%j on page %# is saved with a mode that is offered', async (stored, page, materialMode) => {
  await show(stored, page)
  expect(saved().materialMode).toBe(materialMode)
  expect(rowOf(byManufacturer)!.hidden).toBe(page.additionalData === withoutPrices)
})

test('own prices are open while they count, and never mandatory', async () => {
  await show({ materialMode: 1, materialFlatRatePercent: 40, [price]: 30 })
  expect(own(price).readOnly).toBe(true)
  // Choosing the manufacturer's prices opens the own price and closes the flat rate, so just the
  // one that counts can be typed in.
  own(byManufacturer).click()
  expect([own(price).value, own(price).readOnly, own('materialFlatRatePercent').readOnly]).toEqual([
    '30,00',
    false,
    true,
  ])
  expect(isValid()).toBe(true)
})

test('an own price stays while the manufacturer’s does, and comes back with it', async () => {
  const requests = await show()
  // The 33 is typed against a list price of 2. Addition B brings 2 again, so it stays; type 4
  // brings 4 and empties it; back at type 2 the price is 2 and the 33 returns.
  type(price, '33')
  type('addition', 'B')
  await listed('2,00')
  // The match covers the length of the list as well, so exactly one request has gone out by now.
  // The additions are sent as a JSON string.
  expect(requests).toMatchObject([{ action: 'onLacquerTypeChange', lacquerType: '2', addition: '["B"]' }])
  expect(saved()[price]).toBe(33)
  type('type', '4')
  await listed('4,00')
  expect(saved()[price]).toBeNull()
  type('type', '2')
  await listed('2,00')
  expect(saved()[price]).toBe(33)
})

test('a locked price outlasts another type', async () => {
  // An own price that is not locked would be emptied here, because the list price changes from 2
  // to 4.
  await show({ [price]: 30, blockedPositions: { [price]: 1 } })
  type('type', '4')
  await listed('4,00')
  expect([saved()[price], own(price).readOnly]).toEqual([30, true])
})

test('a material that the record lacks is saved; only the last reply is shown', async () => {
  // Holds back the reply for type 22 until that for type 4 has been shown, so the two arrive in
  // reverse order.
  const slow = Promise.withResolvers<Response>()
  const answer = ({ lacquerType }: Fields) =>
    lacquerType === '22' ? slow.promise : priced(12.5, 'materialManufSurfacePercent')
  await show({}, { answer, additionalData: { isVehicleOpel: true } })
  type('type', '22')
  type('type', '4')
  await listed('12,500', 'materialManufSurfacePercent')
  const late = Response.json(priced(22))
  slow.resolve(late)
  // Waits until the page has read the late reply. Otherwise the checks below could pass before it
  // had a chance to do harm.
  await vi.waitFor(() => expect(late.bodyUsed).toBe(true))
  type('addition', 'P')
  await listed('12,500', 'materialManufSurfacePercent')
  type('materialManufSurfacePercent', '9')
  // One input means that the late reply has not added the row of its own price.
  expect(document.querySelectorAll('input[id*="_materialManuf"]')).toHaveLength(1)
  expect(saved().materialManufSurfacePercent).toBe(9)
})

// On the phone the rows that are drawn stay, though no request is sent. In the other two cases
// they are gone.
test.each<[string, string, RatesPage, hasRows: boolean]>([
  ['for no type', '', {}, false],
  ['without painting', '00', {}, false],
  ['on the phone, where the rows stay', '4', { data: { mobileMode: true } }, true],
])('no prices are asked for %s', async (_, code, page, hasRows) => {
  const requests = await show({}, page)
  type('type', code)
  expect([requests, Boolean(own(price))]).toEqual([[], hasRows])
})

test('without prices for the type, the share of the wage is asked for', async () => {
  // An empty reply is no failure: it says that the manufacturer has no prices for this type. The
  // radio disappears, the mode goes to 1, and the form is invalid.
  await show({}, { answer: () => ({}) })
  type('type', '4')
  await vi.waitFor(() => expect(rowOf(byManufacturer)!.hidden).toBe(true))
  expect([saved().materialMode, isValid()]).toEqual([1, false])
})

test('after a failed request own prices stay in sight as long as they count', async () => {
  let fails = true
  const second = 'materialManufSt2Price'
  const prices = (value: number) => ({ ...priced(value), ...priced(value, second) })
  // `fails` is read at each request, so the retry succeeds once it is switched off.
  const answer = ({ lacquerType }: Fields) => (fails ? outOfOrder() : prices(Number(lacquerType)))
  await show({ [price]: 30, [second]: 30 }, { answer, additionalData: { lacquerManufMaterial: prices(2) } })
  type('type', '4')
  await vi.waitFor(() => expect(document.body.textContent).toContain('Out of order'))
  const retry = page.getByRole('button', { name: 'Try again' })
  await expect.element(retry).toBeVisible()
  // The own 30 is still there, but the list price of 2 belonged to the old type and may not stand
  // beside it.
  expect([own(price).value, rowOf(price)!.innerText]).toEqual(['30,00', expect.not.stringContaining('2,00')])
  expect(saved()).toMatchObject({ [price]: 30, materialMode: 0 })

  type(price, '44')
  type('addition', 'B')
  await expect.element(retry).toBeVisible()
  expect(saved()).toMatchObject({ [price]: 44, [second]: 30 })

  fails = false
  await retry.click()
  await listed('4,00')
  expect(retry.query()).toBeNull()
  await expect.element(page.getByText('Out of order')).not.toBeInTheDocument()
  // The 44 was typed after the change to type 4, so it stays when that type's price arrives. The
  // second 30 was meant for a list price of 2 and is emptied. Type 2 brings back 30 for both, the
  // values from before the change.
  expect(saved()).toMatchObject({ [price]: 44, [second]: null })
  type('type', '2')
  await listed('2,00')
  expect(saved()).toMatchObject({ [price]: 30, [second]: 30 })
})

test.each([
  ['33,5', 33.5],
  ['', null],
  ['much', null],
])('a price typed as "%s" is saved as %s while the new rows are on their way', async (text, value) => {
  // The reply never comes, so the price has no field while the form is read. What was typed must
  // be saved all the same, and text that is not a number as null.
  await show({ [price]: 30 }, { answer: () => new Promise(() => {}) })
  type(price, text)
  type('addition', 'B')
  expect([own(price), saved()[price]]).toEqual([null, value])
})

test('the phone shows a list price only with the paint that it is for', async () => {
  await show({}, { data: { mobileMode: true } })
  // The change is made first and the row read after it. The calls run in order, so addition P is
  // tried with type 2, whose price was listed a moment before.
  const isListed = (property: string, value: string) => (
    type(property, value),
    rowOf(price)!.innerText.includes('2,00')
  )
  expect([isListed('type', '4'), isListed('type', '2'), isListed('addition', 'P')]).toEqual([false, true, false])
})

test('the prices are those of one brand and one vehicle type', async () => {
  const requests = await show()
  enter('MetadataFactor_brands', '2')
  await listed('2,00')
  expect(requests).toMatchObject([{ manufacturerInMeta: '2', vehicletypeInMeta: '7' }])
  const brands = field<HTMLSelectElement>('MetadataFactor_brands')
  // A second brand is chosen beside the first. Setting `selected` fires no event, so the change is
  // sent by hand. With two brands the price rows go, but the radio stays.
  brands.options[0]!.selected = true
  brands.dispatchEvent(new Event('change'))
  expect([own(price), rowOf(byManufacturer)!.hidden]).toEqual([null, false])

  // Another method is chosen now, so a change of brand no longer asks for prices. The count of one
  // also shows that the two brands sent no request.
  ratePage().data.costRateFactors.CalculationFactor!.selectedLacquerMethod = 1
  enter('MetadataFactor_brands', '1')
  expect(requests).toHaveLength(1)
})

test('a type with another number of coats asks for a new goodwill rate', async () => {
  await show({ materialMode: 4, materialOpelStandardRate: 'rule2' }, { additionalData: goodwill })
  const rate = own('materialOpelStandardRate') as unknown as HTMLSelectElement
  expect(rate.selectedOptions[0]!.text).toContain('18,200')
  // Type 22 has the same level as 2, so the chosen rule is kept and its group stays open. Type 4
  // has another level: its rates differ, 26,210 in place of 18,200, and the form is invalid until
  // a rule is chosen again.
  type('type', '22')
  expect(rate.value).toBe('rule2')
  expect(rowOf(goodwillRadio)!.querySelector('[aria-expanded="true"]')).not.toBeNull()

  type('type', '4')
  expect(own(goodwillRadio).labels![0]!.textContent).toBe('Guarantee and goodwill\n( three coats ) *')
  expect(rate.options[1]!.text).toContain('26,210')
  expect(isValid()).toBe(false)
  type('materialOpelStandardRate', 'rule1')
  expect([saved().materialOpelStandardRate, isValid()]).toEqual(['rule1', true])
})

test('sample sheets and the discounts on a body in white are there only where they apply', async () => {
  // Replaces the default list of additions as a whole, so B is no longer offered.
  const additionalData = { addition: { [prefix]: items('P') } }
  await show({ discountMaterialBiw: { value: 5, mode: 1 } }, { additionalData }, { biwOptimizationMode: 0 })
  expect([own('exemplarySheets'), rowOf('discountMaterialBiw')!.hidden]).toEqual([null, true])
  // The stored 5 belongs to a row that is now hidden, and it is saved as null.
  expect(saved().discountMaterialBiw).toMatchObject({ value: null })
})
