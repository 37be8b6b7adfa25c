/*
 * Mounts the body shop offer with shops built in the tests and checks the text it renders.
 * `ratesOffered` builds on `showOffer` and reduces the page to its filled-in values, so that whole
 * lists can be compared, order included. The other tests search the full text.
 */
import { expect, onTestFinished, test } from 'vitest'
import { BodyShop } from '../../entities/bodyShop.ts'
import { showPage } from '../../testing/showPage.ts'
import BodyShopOffer from './BodyShopOffer.vue'

async function showOffer(shop: BodyShop): Promise<HTMLElement> {
  const { root, close } = await showPage(BodyShopOffer, { props: { name: 'Lind', shop, currency: 'EUR' } })
  // Closing is tied to the running test, so the page goes even when an expectation fails. A test
  // that calls this twice has both pages open until its end.
  onTestFinished(close)
  return root
}

async function ratesOffered(shop: BodyShop): Promise<string[]> {
  const root = await showOffer(shop)
  return [...root.querySelectorAll('dd')].map(({ innerText }) => innerText).filter((rate) => rate !== '–')
}

test.each([
  ['hour', 'azt', '50.00 EUR/h', '62.00 EUR/h'],
  ['manufacturer', 'manufacturer', '50.00 EUR/unit', '61.00 EUR/unit'],
])('wages by the %s and paint by %s are offered as %s and %s', async (time_system, paint_method, ...wages) => {
  // Both paint rates are filled, so only the chosen method can explain the result: `azt` has to
  // give 62.00 and `manufacturer` 61.00.
  const shop = new BodyShop({
    title: 'Hall 2',
    type_code: 'ZAV',
    time_system,
    paint_method,
    repair_wage_mecanic: 50,
    paint_method_man_rate_value: 61,
    paint_method_azt_rate_value: 62,
  })
  expect(await ratesOffered(shop)).toEqual(wages)
})

test('a paint rate that pays for the material, too, is offered as such', async () => {
  const shopWith = (more: object) => new BodyShop({ paint_method: 'azt', paint_method_azt_rate_value: 205, ...more })
  // `innerText` follows the layout, so the line break stands for a label with its value on the
  // next line.
  const told = 'Paint rate\nRate includes material'
  expect((await showOffer(shopWith({}))).innerText).not.toContain(told)
  expect((await showOffer(shopWith({ paint_method_azt_rate_type_including: true }))).innerText).toContain(told)
})

test('rates that were entered for another body shop are offered under its name, too', async () => {
  const shop = new BodyShop({ title: 'Hall 2', former_shop: 'Hahn' })
  const root = await showOffer(shop)
  expect(root.innerText).toContain('entered for “Hahn”')
})

test.each([
  ['with the share for paint material', {}, ['30.00 %']],
  ['without that share where the paint rate includes material', { paint_method_azt_rate_type_including: true }, []],
  ['without that share where material costs what is listed', { paint_method_azt_material_index: true }, []],
  [
    'with the index of paint material',
    { paint_method_azt_material_index: true, paint_method_azt_material_index_value: 115 },
    ['115.00'],
  ],
])('what the rates change beside wages is offered, %s, and nothing left open', async (_, paint, share) => {
  // The share of 30 is set in each case, so where it is missing from the result, `paint` is the
  // reason. `paint` comes after `paint_method` and could override it.
  const shop = new BodyShop({
    title: 'Hall 2',
    paint_method: 'azt',
    option_lacquer_material_percentage: 30,
    ...paint,
    option_parts_correction: -8,
    option_consumables: 1.5,
    option_procurement_costs: null,
    vehicle_transfer_costs: 80,
  })
  // Procurement costs are null and must leave no entry; -8, 1.5 and 80 remain after the share.
  expect(await ratesOffered(shop)).toEqual([...share, '-8.00 %', '1.50 %', '80.00 EUR'])
})
