import { expect, onTestFinished, test } from 'vitest'
import { BodyShop } from '../../entities/bodyShop.ts'
import { showPage } from '../../testing/showPage.ts'
import BodyShopOffer from './BodyShopOffer.vue'

test.each([
  ['hour', 'azt', '50.00 EUR/h', '62.00 EUR/h'],
  ['manufacturer', 'manufacturer', '50.00 EUR/unit', '61.00 EUR/unit'],
])('wages by the %s and paint by %s are offered as %s and %s', async (time_system, paint_method, ...wages) => {
  const shop = new BodyShop({
    title: 'Hall 2',
    type_code: 'ZAV',
    time_system,
    paint_method,
    repair_wage_mecanic: 50,
    paint_method_man_rate_value: 61,
    paint_method_azt_rate_value: 62,
  })
  const { root, close } = await showPage(BodyShopOffer, { props: { name: 'Lind', shop, currency: 'EUR' } })
  onTestFinished(close)
  const offered = [...root.querySelectorAll('dd')].map(({ innerText }) => innerText)
  expect(offered.filter((wage) => wage !== '–')).toEqual(wages)
})

test('rates that were entered for another body shop are offered under its name, too', async () => {
  const shop = new BodyShop({ title: 'Hall 2', former_shop: 'Hahn' })
  const { root, close } = await showPage(BodyShopOffer, { props: { name: 'Lind', shop, currency: 'EUR' } })
  onTestFinished(close)
  expect(root.innerText).toContain('entered for “Hahn”')
})

test('what the rates change beside wages is offered with them, and nothing that the body shop leaves open', async () => {
  const shop = new BodyShop({
    title: 'Hall 2',
    option_parts_correction: -8,
    option_consumables: 1.5,
    option_procurement_costs: null,
    vehicle_transfer_costs: 80,
  })
  const { root, close } = await showPage(BodyShopOffer, { props: { name: 'Lind', shop, currency: 'EUR' } })
  onTestFinished(close)
  const offered = [...root.querySelectorAll('dd')].map(({ innerText }) => innerText)
  expect(offered.filter((value) => value !== '–')).toEqual(['-8.00 %', '1.50 %', '80.00 EUR'])
})
