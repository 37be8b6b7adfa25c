/*
 * Works the dialogs of the test app as a user would, by label, button and key, and checks what
 * their promises give back. A test typically starts a dialog without awaiting it, acts on it and
 * only then awaits the answer; awaiting at once would wait for a user who never comes. App and
 * state are shared by the tests, so the hook after each of them waits until no modal is left in
 * the page.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { EntitySkeleton } from '../entities/entitySkeleton.ts'
import { LocalesCollection } from '../entities/locales.ts'
import { TranslatableEntity } from '../entities/translatableEntity.ts'
import DialogFrame from './DialogFrame.vue'
import { startTestApp } from '../testing/startTestApp.ts'

const { caseAnywhere, messageService, translatablePropertiesService, imageSlider, state, dialogs } = startTestApp()
const button = (name: string) => page.getByRole('button', { name, exact: true })
const noDialog = () => vi.waitFor(() => expect(document.querySelector('ion-modal')).toBeNull())
afterEach(noDialog)

test('ticks are set on the items of the list, also on those that the filter hides', async () => {
  // Only Berlin is ticked at first. The filter "AL" finds Alpine and alps whatever their case,
  // hence two boxes; Berlin is hidden but must keep its tick.
  const list = ['Alpine', 'Berlin', 'alps'].map((value) => ({ value, selected: value === 'Berlin' }))
  const answer = messageService.openCheckboxedOptionsDialog('Buyers', '', list, 'value', true)
  await page.getByLabelText('Search').fill('AL')
  const boxes = page.getByRole('checkbox')
  await vi.waitFor(() => expect(boxes.elements()).toHaveLength(2))
  await expect.element(boxes.first()).not.toBeChecked()
  await page.getByText('alps').click()
  await button('OK').click()
  // `toBe` demands the very same array: the answer is the caller's list with its items changed,
  // not a copy.
  expect(await answer).toBe(list)
  expect(list.map(({ selected }) => selected)).toEqual([false, true, true])
  // Two dialogs at once would make the button names ambiguous, so the first must be gone before
  // the second opens.
  await noDialog()
  const cancelled = messageService.openCheckboxedOptionsDialog('Buyers', '', list, 'value', true)
  await button('Cancel').click()
  expect(await cancelled).toBe('USER_CANCEL')
})

test('a text is asked for in a field that has the focus, and Enter is enough', async () => {
  const answer = messageService.openSimpleInputModal('Rename', 'Name', { inputValue: 'Repair' })
  await vi.waitFor(() => expect(document.activeElement).toBe(page.getByLabelText('Name').element()))
  await expect.element(page.getByRole('dialog', { name: 'Rename' })).toBeVisible()
  // End puts the cursor behind the given "Repair", so the letters are appended and the answer is
  // "Repair 2".
  await userEvent.keyboard('{End} 2{Enter}')
  expect(await answer).toBe('Repair 2')
})

test('a form that is higher than the screen scrolls above its buttons', async () => {
  // Far higher than a usual screen, so the button stays in view only if the content scrolls by
  // itself.
  const long = h('p', { style: { height: '3000px' } })
  const form = () => h('form', [h(DialogFrame, null, { default: () => long, buttons: () => h('button', 'Send') })])
  const shown = dialogs.open(form)
  // A ratio of 1 means the whole button is visible, not just its edge.
  await expect.element(button('Send')).toBeInViewport({ ratio: 1 })
  dialogs.closeAll()
  // The promise of `open` settles once the dialog is closed.
  await shown
})

test('a date must be chosen before it can be accepted', async () => {
  const answer = messageService.salvageValidUntil({ title: 'Valid until', text: 'Day', format: 'DD.MM.YYYY' })
  await expect.element(button('OK')).toBeDisabled()
  // A date field takes the ISO form, whatever the user sees; the answer comes in the format asked
  // for, so 2026-05-01 becomes 01.05.2026.
  await page.getByLabelText('Day').fill('2026-05-01')
  await button('OK').click()
  expect(await answer).toBe('01.05.2026')
})

test('a transfer shows its progress until somebody closes the messages', async () => {
  // 3 of 4 files are 75 %.
  state.transferStatus = { media: { done: false, downloaded: 3, all: 4, transfers: [] } }
  const end = messageService.caseTransfer({ upload: true })
  await expect.element(page.getByText('75 %')).toBeVisible()
  messageService.closeModal()
  await end
})

test('a transfer that is cancelled goes on no longer', async () => {
  // Replaced so that no real transfer is touched; what counts is that it gets the options with
  // which the dialog was opened.
  const cancel = vi.spyOn(caseAnywhere, 'cancelDownload').mockImplementation(() => {})
  const end = messageService.caseTransfer({ upload: true })
  await button('Cancel').click()
  await end
  expect(cancel).toHaveBeenCalledExactlyOnceWith({ upload: true })
})

test('markup in a message keeps its layout and loses what could run', async () => {
  const markup = '<b>Winter</b><img src="x" onerror="document.title = `run`"><script>document.title = "run"</script>'
  // This promise settles while the message is still open, so the lines below can look into it.
  await messageService.error('Package', markup, undefined, { bindHtml: true })
  await vi.waitFor(() => expect(document.querySelector('ion-modal b')?.textContent).toBe('Winter'))
  expect(document.querySelector('ion-modal')!.querySelectorAll('script, [onerror]')).toHaveLength(0)
  // Closes the message; otherwise the hook would wait in vain.
  await userEvent.keyboard('{Enter}')
})

test('all translations of a text are replaced after OK, and none before', async () => {
  const entity = new (TranslatableEntity(EntitySkeleton<object>))({
    _translated: { title: { t9n: { de_DE: 'Kratzer' } } },
  })
  // English is available but has no text yet, so its field is the one to fill.
  entity.setAvailableLanguages(new LocalesCollection([{ key: 'de_DE' }, { key: 'en_GB' }]))
  const edit = async (end: string) => {
    const result = translatablePropertiesService.translateEntityInput(entity, 'title')
    await page.getByLabelText('British English').fill('Scratch')
    // Checked between typing and the click: what is typed must stay in the dialog until OK.
    expect(entity.getPropertyTranslations('title')).toEqual({ de_DE: 'Kratzer' })
    await button(end).click()
    return result
  }
  expect(await edit('Cancel')).toBe(false)
  expect(entity.getPropertyTranslations('title')).toEqual({ de_DE: 'Kratzer' })
  // The second round needs the first dialog gone, or its field would be found twice.
  await noDialog()
  await edit('OK')
  expect(entity.getPropertyTranslations('title')).toEqual({ de_DE: 'Kratzer', en_GB: 'Scratch' })
})

test('the slider shows the chosen photo and follows the swipe', async () => {
  // An empty drawing held in memory, so the slides load without a server; only their descriptions
  // tell them apart.
  const picture = URL.createObjectURL(
    new Blob(['<svg xmlns="http://www.w3.org/2000/svg"/>'], { type: 'image/svg+xml' }),
  )
  state.slides = ['Front', 'Side', 'Rear'].map((description) => ({ envelope: { link: picture, description } }))
  // The index counts from 0, so 1 is the second photo, shown as "2 / 3".
  imageSlider.slideHasChanged(1).showImageSliderModal()
  await expect.element(page.getByText('2 / 3')).toBeVisible()
  // The slider listens to the keys a moment after it is on screen; there is nothing behind the last photo.
  await vi.waitFor(async () => {
    await userEvent.keyboard('{ArrowRight}')
    expect(state.activeFile?.envelope.description).toBe('Rear')
  }, 5000)
  await expect.element(page.getByText('Rear', { exact: true })).toBeVisible()
  imageSlider.closeImageSliderModal()
})

test('a dialog that cannot be shown counts as cancelled, and the user is told', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  // Only the next call fails. The message that tells the user of it is a dialog too and must be
  // able to open.
  vi.spyOn(dialogs, 'open').mockRejectedValueOnce(new Error('no connection'))
  // The promise resolves instead of rejecting, so callers need no error handling of their own for
  // this case.
  expect(await messageService.confirm('Send?', '')).toBe('USER_CANCEL')
  await expect.element(page.getByText('This page could not be loaded.', { exact: false })).toBeVisible()
  await button('OK').click()
})
