/*
 * Works the two dialogs as a user would, on a rendered page with the server's answer replaced, and
 * reads the result from the arguments of `close`. `open` mounts a dialog with that spy, takes the
 * page down when the test ends and finds buttons by their exact text. Since the page changes
 * asynchronously, the tests wait for most outcomes by polling.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Component } from 'vue'
import { leave, showPage, type } from '../../../testing/showPage.ts'
import ConstructionTimeDialog from './ConstructionTimeDialog.vue'
import EditFieldTextsDialog from './EditFieldTextsDialog.vue'

async function open(dialog: Component, props: Record<string, unknown>) {
  const close = vi.fn<(answer?: unknown) => void>()
  const content = { from: '2015-01-01', to: '2020-12-01' }
  const page = await showPage(dialog, {
    props: { ...props, close },
    // Every request is answered with this one period, so the dates to be accepted have to fit into
    // 2015 to 2020.
    prepare: ({ server }) => vi.spyOn(server, 'send').mockResolvedValue({ resultCode: 'OK', content }),
  })
  onTestFinished(page.close)
  const button = (text: string) =>
    [...page.root.querySelectorAll('button')].find(({ innerText }) => innerText === text)!
  return { ...page, close, button }
}

test('the date of registration that is typed counts, not the one before, and not one that nobody can read', async () => {
  const { close, button, root } = await open(ConstructionTimeDialog, {
    caseId: 'C',
    options: {},
    values: { vehicle_first_registration: '2016-04-01' },
  })
  await expect.poll(() => root.innerText).toContain('04/2016')
  const date = root.querySelector<HTMLInputElement>('.dateinput')!
  await type(date, 'soon')
  button('OK').click()
  await expect.poll(() => date.ariaInvalid).toBe('true')
  expect(close).not.toHaveBeenCalled()
  // 02/02 reads the same with the day or the month first; the answer is the first of that month.
  await type(date, '02/02/2019')
  await leave(date)
  button('OK').click()
  await expect.poll(() => close.mock.calls).toEqual([[expect.objectContaining({ repair: '2019-02-01' })]])
})

test('who gives up the construction time gives up the vehicle that it is asked for', async () => {
  const { close, button, root } = await open(ConstructionTimeDialog, { caseId: 'C', options: {}, values: {} })
  await vi.waitUntil(() => root.querySelector('.button--danger'))
  button('Discard vehicle').click()
  expect(close).toHaveBeenCalledExactlyOnceWith('USER_CANCEL_AND_RESET')
})

test('the texts of the variants are taken as typed, or from the catalogue, but not empty', async () => {
  const fields = ['vehicle_model', 'vehicle_submodel'].map((key) => ({ key, getSelectedValue: () => 'stored' }))
  const { close, button, root } = await open(EditFieldTextsDialog, {
    modalData: { fields, settings: { defaults: { vehicle_submodel: 'listed' } } },
  })
  const [model, submodel] = [...root.querySelectorAll('input')]
  // A space counts as empty and blocks OK. The catalogue has a text for the submodel alone, so the
  // model's is typed.
  await type(submodel!, ' ')
  expect(button('OK').disabled).toBe(true)
  button('Use the catalogue’s descriptions').click()
  await expect.poll(() => submodel!.value).toBe('listed')
  await type(model!, 'typed')
  button('OK').click()
  await expect.poll(() => close.mock.calls).toEqual([[{ vehicle_model: 'typed', vehicle_submodel: 'listed' }]])
})
