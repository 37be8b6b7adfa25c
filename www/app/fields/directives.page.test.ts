/*
 * Puts directives on plain elements in a browser page and checks their effect: refused keys,
 * validity, visibility or a class. Most tests build their inputs through one helper, which takes
 * pairs of directive name and value and returns the elements in the same order. Key presses are
 * simulated, so they show whether a key is refused without changing the text.
 */
import { afterEach, expect, test } from 'vitest'
import { defineComponent, h, nextTick, ref, resolveDirective, withDirectives } from 'vue'
import { editingKeys } from './keyFilters.ts'
import { showPage, type, type TestPage } from '../testing/showPage.ts'

let page: TestPage
afterEach(() => page.close())

/** Inputs with one directive each. */
const showInputs = async (inputs: [name: string, value: unknown][], stored = {}): Promise<HTMLInputElement[]> => {
  // Vue finds a directive by name only while a component is being set up or rendered, so the
  // lookup sits inside the render function. The ids count from input0, and another directive can
  // refer to them.
  page = await showPage(
    defineComponent(
      () => () =>
        inputs.map(([name, value], index) =>
          withDirectives(h('input', { id: `input${index}`, value: '12' }), [[resolveDirective(name)!, value]]),
        ),
    ),
    { stored },
  )
  return [...page.root.querySelectorAll('input')]
}

const isRefused = (input: HTMLInputElement, keyCode: number, key = '1'): boolean => {
  // The event has to be cancelable, or defaultPrevented would stay false even when the directive
  // refuses the key.
  const event = new KeyboardEvent('keydown', { key, keyCode, bubbles: true, cancelable: true })
  input.dispatchEvent(event)
  return event.defaultPrevented
}

test('number fields refuse the keys that no number has', async () => {
  const [digits, signed, float, negative, editable] = (await showInputs([
    ['only-digits', undefined],
    ['only-digits', { allowCharCodes: '109,189' }],
    ['only-digits-float', undefined],
    ['only-digits-float', { allowNegative: true }],
    ['only-digits-float', { allowCharCodes: editingKeys }],
  ])) as [HTMLInputElement, HTMLInputElement, HTMLInputElement, HTMLInputElement, HTMLInputElement]
  // The digit 1 and the exclamation mark share key code 49, so the code alone can't tell them
  // apart and the key must be looked at too.
  const [one, exclamation, letter, comma, del, minus, keypadMinus] = [49, 49, 65, 188, 46, 189, 109]
  expect([isRefused(digits, one), isRefused(digits, exclamation, '!'), isRefused(digits, letter, 'a')]).toEqual([
    false,
    true,
    true,
  ])
  expect([isRefused(digits, comma, ','), isRefused(digits, del, 'Delete'), isRefused(digits, minus, '-')]).toEqual([
    true,
    false,
    true,
  ])
  expect([isRefused(float, comma, ','), isRefused(float, del, 'Delete'), isRefused(float, keypadMinus, '-')]).toEqual([
    false,
    true,
    true,
  ])
  expect([isRefused(negative, keypadMinus, '-'), isRefused(negative, minus, '-')]).toEqual([false, true])

  const keys = { Enter: 13, Escape: 27, End: 35, Home: 36, Delete: 46 }
  // Collects the refused keys, so a failure names them.
  expect(Object.entries(keys).filter(([key, keyCode]) => isRefused(editable, keyCode, key))).toEqual([])
  expect(isRefused(editable, letter, 'a')).toBe(true)

  // A minus fits only at the start of a number that has none. With "12" it is taken at position 0
  // and refused at 1; with "-12" it is refused at 0 as well.
  signed.setSelectionRange(0, 0)
  expect(isRefused(signed, minus, '-')).toBe(false)
  signed.setSelectionRange(1, 1)
  expect(isRefused(signed, minus, '-')).toBe(true)
  signed.value = '-12'
  signed.setSelectionRange(0, 0)
  expect(isRefused(signed, minus, '-')).toBe(true)
})

test('a repeated password must equal the first, whichever is changed last', async () => {
  const [first, second] = (await showInputs([
    ['only-digits', undefined],
    ['passwords-match', 'input0'],
  ])) as [HTMLInputElement, HTMLInputElement]
  // The first field still holds "12", so "abc" differs. The later change happens in the first
  // field, and the second becomes valid only because the check listens to both.
  await type(second, 'abc')
  expect(second.validity.customError).toBe(true)
  await type(first, 'abc')
  expect(second.validity.customError).toBe(false)
})

test("elements show by the services and modules of the user's company and by its country", async () => {
  const user = { id: '1', services: { CALCULATION_METHOD: ['ZAV'] }, features: {}, modules: [] }
  const inputs = await showInputs(
    [
      ['require-user-service', ''],
      ['require-user-service', 'CALCULATION_METHOD'],
      ['require-user-service', 'CALCULATION_METHOD.FAST'],
      ['user-hasnt-module', 'module_signing'],
      ['user-has-any-module', 'x'],
      ['hide-for-country', 'HU'],
    ],
    { token: 't', user, client: { locale: { country: 'HU' } } },
  )
  // An empty service name leaves its element alone. FAST is not among the services, which list
  // just ZAV, so the third is hidden. The user has no modules: that shows the fourth and hides the
  // fifth. The last is hidden because HU is the client's country.
  expect(inputs.map((input) => input.style.display)).toEqual(['', '', 'none', '', 'none', 'none'])
})

test('a class marks an element while it is scrolled to the top', async () => {
  const top = ref('fixed-top')
  page = await showPage(
    defineComponent(
      () => () =>
        h('div', { style: 'height: 100px; overflow: auto' }, [
          h('div', { style: 'height: 150px' }),
          withDirectives(h('p'), [[resolveDirective('set-class-when-at-top')!, top.value, '20']]),
          h('div', { style: 'height: 500px' }),
        ]),
    ),
  )
  // The paragraph starts 150 pixels down in the box. Scrolling by 50 or 40 leaves it roughly 100
  // or 110 below the box's top; scrolling by 200 takes it above, past the limit of 20.
  const [box, paragraph] = [page.root.firstElementChild!, page.root.querySelector('p')!]
  const scroll = async (to: number): Promise<boolean> => {
    box.scrollTop = to
    // Browsers report scrolling a little later, not while scrollTop is being set.
    await new Promise((resolve) => setTimeout(resolve, 50))
    await nextTick()
    return paragraph.classList.contains('fixed-top')
  }
  expect([await scroll(50), await scroll(200), await scroll(40)]).toEqual([false, true, false])
})
