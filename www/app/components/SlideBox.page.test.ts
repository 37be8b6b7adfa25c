/*
 * Drives the slide box in a real browser, inside a small page that owns the index and the slides.
 * Each test changes the page's reactive state or acts as the user, then compares the index that
 * the page holds with the slide that is drawn. The box under test is shared through `shown`, so
 * that it is closed after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h, nextTick, reactive } from 'vue'
import { showPage, type TestPage } from '../testing/showPage.ts'
import SlideBox from './SlideBox.vue'

let shown: TestPage
afterEach(() => shown.close())

/**
 * Without bodies the positions are vehicle 0, mileage 1, tyres 2 and notes 3. With bodies, which
 * take position 2, tyres move to 3 and notes to 4.
 */
async function showSlides(index: number, width = 1180) {
  await page.viewport(width, 820)
  const state = reactive({ index, hasBodies: false, swipe: true, staysOnReload: false, build: 0 })
  const names = ['vehicle', 'mileage', 'bodies', 'tyres', 'notes']
  const slots = Object.fromEntries(names.map((name) => [name, () => [h('p', name), h('input')]]))
  shown = await showPage({
    render: () =>
      h(
        SlideBox,
        {
          key: state.build,
          staysOnReload: state.staysOnReload,
          slides: {
            vehicle: 'Vehicle',
            mileage: 'Mileage',
            bodies: state.hasBodies && 'Bodies',
            tyres: 'Tyres',
            notes: 'Notes',
          },
          swipe: state.swipe,
          index: state.index,
          'onUpdate:index': (position: number) => (state.index = position),
        },
        slots,
      ),
  })
  const slide = () => page.getByRole('tabpanel').element()
  // Waits for Vue to redraw first; otherwise a changed state would be compared with the old slide.
  const where = async () => (await nextTick(), [state.index, slide().textContent])
  return { state, slide, where }
}

test('the user stays on his slide, with what he typed, while another comes and goes', async () => {
  const { state, where } = await showSlides(2)
  await page.getByRole('textbox').fill('205/55')
  state.hasBodies = true
  // The slide in view counts, not its number: tyres move from 2 to 3 and the page's index follows.
  expect(await where()).toEqual([3, 'tyres'])
  await expect.element(page.getByRole('textbox')).toHaveValue('205/55')

  await page.getByRole('tab', { name: 'Bodies' }).click()
  expect(await where()).toEqual([2, 'bodies'])
  state.hasBodies = false
  // When the slide in view itself goes, the index stays at 2, where tyres now stand.
  expect(await where()).toEqual([2, 'tyres'])
})

test('a slide that is left with an unreadable entry has a mark until that is mended', async () => {
  const { state } = await showSlides(0)
  const input = page.getByRole('textbox').element()
  // Stands in for a field that checks its entry: only "x" is unreadable.
  input.addEventListener('input', () => (input.ariaInvalid = String((input as HTMLInputElement).value === 'x')))
  const marked = () => page.getByRole('tab', { name: /Entry to correct/ }).elements().length
  await page.getByRole('textbox').fill('x')
  await page.getByRole('tab', { name: 'Tyres' }).click()
  await expect.poll(marked).toBe(1)
  // A pattern, because the mark's text may be part of the tab's name by now.
  await page.getByRole('tab', { name: /Vehicle/ }).click()
  // The mark goes as soon as the user is back on the slide, though the entry is still wrong.
  await expect.poll(() => [state.index, marked()]).toEqual([0, 0])
  await page.getByRole('textbox').fill('5')
  await page.getByRole('tab', { name: 'Notes' }).click()
  await expect.poll(() => [state.index, marked()]).toEqual([3, 0])
})

test('an index that the page sets together with new slides holds', async () => {
  const { state, where } = await showSlides(0)
  // Both changes reach the box in one redraw. It must take the 3 from the page and not hold on to
  // vehicle, which it showed before.
  Object.assign(state, { hasBodies: true, index: 3 })
  expect(await where()).toEqual([3, 'tyres'])
})

test.each([
  [true, [2, 'tyres']],
  [false, [0, 'vehicle']],
])('on a page that is built afresh, and that stays on reload: %s', async (staysOnReload, expected) => {
  const { state, where } = await showSlides(0)
  // The router must have finished its first navigation before the box is built anew.
  await shown.services.navigation.router.isReady()
  Object.assign(state, { staysOnReload, build: 1 })
  await nextTick()
  await page.getByRole('tab', { name: 'Tyres' }).click()
  // The page starts again at 0, so only the box itself can bring back position 2.
  Object.assign(state, { index: 0, build: 2 })
  await nextTick()
  expect(await where()).toEqual(expected)
})

test('the arrow keys go round the titles', async () => {
  const { where } = await showSlides(0)
  await page.getByRole('tab', { name: 'Vehicle' }).click()
  // From vehicle at 0 the first key goes round to notes at 3, the second to tyres at 2. The focus
  // has to move along.
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}')
  expect([await where(), document.activeElement?.textContent?.trim()]).toEqual([[2, 'tyres'], 'Tyres'])
})

test('a phone offers many slides as a list between two arrows', async () => {
  const { where } = await showSlides(0, 390)
  expect(page.getByRole('tab').elements()).toEqual([])
  await page.getByRole('combobox').selectOptions('3/4 Tyres')
  expect(await where()).toEqual([2, 'tyres'])
  await page.getByRole('button', { name: 'Next section' }).click()
  expect(await where()).toEqual([3, 'notes'])
  await expect.element(page.getByRole('combobox')).toHaveDisplayValue('4/4 Notes')
  // Unlike the arrow keys on the tabs, the button doesn't go round at the end.
  await expect.element(page.getByRole('button', { name: 'Next section' })).toBeDisabled()
})

// Only a mostly level swipe to the left, begun outside a field and with swiping on, goes from 0 to
// 1. A swipe to the right has no slide before 0 to go to.
test.each([
  { on: 'p', across: -120, down: 10, swipe: true, index: 1 },
  { on: 'p', across: 120, down: 10, swipe: true, index: 0 },
  { on: 'p', across: -120, down: 100, swipe: true, index: 0 },
  { on: 'input', across: -120, down: 10, swipe: true, index: 0 },
  { on: 'p', across: -120, down: 10, swipe: false, index: 0 },
])('a finger on $on, $across across and $down down, swiping $swipe', async ({ on, across, down, swipe, index }) => {
  const { state, slide } = await showSlides(0)
  state.swipe = swipe
  // The box learns of the changed `swipe` only with the next redraw.
  await nextTick()
  const target = slide().querySelector(on)!
  const at = (clientX: number, clientY: number) => [new Touch({ identifier: 1, target, clientX, clientY })]
  target.dispatchEvent(new TouchEvent('touchstart', { bubbles: true, touches: at(200, 200) }))
  // A lifted finger is no longer among `touches`, so its last place comes in `changedTouches`.
  // With -120 across and 10 down it ends at 80, 210.
  target.dispatchEvent(new TouchEvent('touchend', { bubbles: true, changedTouches: at(200 + across, 200 + down) }))
  expect(state.index).toBe(index)
})
