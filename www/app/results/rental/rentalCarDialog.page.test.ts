/*
 * Walks through the rental car dialog in both its steps, against a server that gives every request
 * the same three offers: first the search, then the choice.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { choose } from '../../testing/fillFields.ts'
import { showPage } from '../../testing/showPage.ts'
import RentalCarDialog from './RentalCarDialog.vue'

test('a rental car is looked for in the chosen radius, and the ticked offer counts', async () => {
  const close = vi.fn()
  const offers = { offer_min: 40, offer_average: 50, offer_max: 60, link: '/offers.pdf' }
  const sent: unknown[] = []
  const page = await showPage(RentalCarDialog, {
    props: { zip: '20095', close },
    async prepare({ navigation, server }) {
      await navigation.fetchPageData({ meta: { fetch: async () => ({ caseData: {} }) }, params: {} } as never)
      vi.spyOn(navigation, 'caseId', 'get').mockReturnValue('C')
      vi.spyOn(server, 'send').mockImplementation(async (_method, _resource, _parameters, body) => {
        // Only array bodies are noted, so requests without one leave no trace in the list.
        if (Array.isArray(body)) sent.push(...body.map(({ value }) => value))
        return { resultCode: 'OK', responseStatus: 200, status: 'SUCCESS', data: offers } as never
      })
    },
  })
  onTestFinished(page.close)
  const go = () => page.root.querySelector<HTMLElement>('.button--main')!.click()
  // The 3 counts from zero: of 5, 10, 20, 30 and 50 it picks 30.
  await choose(page.field('Radius') as unknown as HTMLSelectElement, 3)
  go()
  const last = await vi.waitUntil(() => page.root.querySelector<HTMLElement>('label:last-of-type input[type=radio]'))
  expect(sent).toEqual(['20095', 30])
  last.click()
  // The offers can show before loading has ended, and until then a click on the button is ignored.
  await vi.waitUntil(() => !page.services.state.loading)
  go()
  await expect.poll(() => close.mock.calls).toEqual([[{ chosen: 60, link: '/offers.pdf' }]])
})
