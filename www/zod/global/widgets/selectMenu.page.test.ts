/*
 * Drives the select menus with real clicks and keys in a browser page and checks what the user,
 * the form and the program each get to see. A small form is built anew before each test, and the
 * tests put a plain, a filter or a multiple select menu over its select. Many checks compare
 * several results in one array, so a failure shows the related values side by side. Calls of the
 * change listeners are counted, to tell a user's choice from a change by the program.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openDialog } from '../dialog.ts'
import { createElement, markup, setMarkup } from '../markup.ts'
import { filterselectmenu } from './filterselectmenu.ts'
import { multipleSelect } from './multipleSelect.ts'
import { selectMenu } from './selectMenu.ts'

let select: HTMLSelectElement
beforeEach(() => {
  // The entries cover the special cases: an empty value, a label with markup characters in it, and
  // a disabled entry between two that can be chosen. The input behind the select shows where Tab
  // leads.
  setMarkup(
    document.body,
    markup`<form><label for="s">Colour</label><select id="s" name="s">
      <option value="">Please select</option>
      <option value="b" id="blue" class="country countryDE" data-class="icon-favNot">Blue &lt;b&gt;</option>
      <option value="g" disabled>Green</option>
      <option value="r" id="red" data-class="icon-fav">Red</option>
    </select><input id="after"></form>`,
  )
  select = document.querySelector('select')!
})

const list = () => document.querySelector('.webPopup')
/**
 * The search is limited to the listbox, because the select has options of the same names.
 */
const entry = (name: string) => page.getByRole('listbox').getByRole('option', { name })
const manualText = () => document.querySelector<HTMLInputElement>('#s-manualText')!

test('the select is shown as it is, until the program opens it', async () => {
  const change = vi.fn()
  const menu = selectMenu(select, { change })
  await userEvent.selectOptions(select, 'r')
  // Without options that need a list of its own, the menu shows the select itself, and its
  // ordinary change event counts as the user's choice.
  expect([menu.widget, change.mock.calls.length]).toEqual([select, 1])
  menu.open()
  await entry('Blue <b>').click()
  expect([select.value, menu.widget.textContent, change.mock.calls.length, list()]).toEqual(['b', 'Blue <b>', 2, null])
  expect(select.checkVisibility()).toBe(false)
  menu.destroy()
  expect([select.checkVisibility(), document.querySelector('#s-button')]).toEqual([true, null])
})

test('keys pass over disabled entries, and Escape leaves both the choice and the dialog', async () => {
  const dialog = openDialog({ content: document.forms[0]! })
  const heard = vi.fn()
  select.addEventListener('change', heard)
  selectMenu(select, { renderCountries: true }).widget.focus()
  // Enter opens the list at "Please select", the arrows go to Blue and then past the disabled
  // Green to Red, and the second Enter chooses. Moving the mark raises no change, hence one call.
  await userEvent.keyboard('{Enter}{ArrowDown}{ArrowDown}{Enter}')
  expect([select.value, heard.mock.calls.length]).toEqual(['r', 1])
  // Home only moves the mark, so Escape leaves Red chosen.
  await userEvent.keyboard('{Enter}{Home}{Escape}')
  expect([select.value, list(), dialog.isOpen]).toEqual(['r', null, true])
  // In the closed menu the letter chooses Blue at once; Enter then opens the list. Tab closes it
  // and goes on from the button, although the list stands elsewhere in the page.
  await userEvent.keyboard('b{Enter}{Tab}')
  expect([select.value, list(), document.activeElement!.id]).toEqual(['b', null, 'after'])
  expect(document.querySelector('#s-button .flagDE')).not.toBeNull()
  dialog.close()
})

test('the button follows what the program does to the select, without calling it a choice', async () => {
  const change = vi.fn()
  const { widget } = selectMenu(select, { maxHeight: 100, change })
  select.value = 'r'
  // This event lacks the `detail` that the menu gives its own changes, so the menu redraws its
  // button and doesn't call `change`.
  select.dispatchEvent(new Event('change'))
  expect([widget.textContent, change.mock.calls]).toEqual(['Red', []])
  select.className += ' lockable'
  zavInstance._lockUnlockInput(true, 'form')
  // This check is repeated until it holds, since the menu may notice the lock only after the call
  // has returned.
  await expect.element(widget).toBeDisabled()
})

test('a typed text and the read-only state outlast a refresh; a choice replaces the text', async () => {
  const menu = selectMenu(select)
  expect(menu.getValues()).toEqual({ value: '' })
  menu.makeManual(true, { omitPleaseSelect: true, maxLength: 0 })
  expect([manualText().value, manualText().maxLength]).toEqual(['', 80])
  await userEvent.type(manualText(), 'Mauve')
  menu.readonly(true)
  menu.refresh()
  menu.open()
  expect([menu.readonly(null), manualText().readOnly, list()]).toEqual([true, true, null])
  // A read-only text is still sent with the form, which a disabled one would not be. The select
  // goes along with its own, still empty value.
  expect([...new FormData(document.forms[0])]).toEqual([
    ['s', ''],
    ['s-manualText', 'Mauve'],
  ])

  menu.readonly(false)
  menu.switchLabelWithOriginalName(true)
  await page.getByRole('combobox', { name: 'Show the entries' }).click()
  await entry('Red').click()
  expect(menu.getValues()).toEqual({ value: 'r', manualText: 'Red' })
  expect(document.querySelector('[data-role="lbl-original-name"]')!.textContent).toBe('Red')
})

test('proposals narrow with the typed text, and can be taken away', async () => {
  const onModifiedManualText = vi.fn()
  const menu = selectMenu(select)
  menu.makeManual(true, { omitPleaseSelect: true, onModifiedManualText })
  menu.setManualProposals(['Pearl white', 'Pearl grey', 'Black'])
  await userEvent.type(manualText(), 'gr')
  // Of the three proposals only "Pearl grey" contains "gr", so one arrow key reaches it.
  await userEvent.keyboard('{ArrowDown}{Enter}')
  expect([menu.getManualText(), onModifiedManualText.mock.calls.length]).toEqual(['Pearl grey', 3])
  menu.setManualProposals([])
  await userEvent.click(manualText())
  expect(document.querySelector('.suggestions')).toBeNull()
})

test('a star is switched in the open list without choosing its filter', async () => {
  const told: unknown[] = []
  filterselectmenu(select, {
    setFavoriteFunc({ dataset: { filterId } }, isFavorite) {
      told.push([filterId, isFavorite])
      // The stars are drawn from the option's data, so the callback has to change it for the list
      // to follow.
      select.namedItem(filterId!)!.dataset.class = isFavorite ? 'icon-fav' : 'icon-favNot'
    },
  }).open()
  await userEvent.click(list()!.querySelector('[data-filter-id="blue"]')!)
  // End marks Red, whose star is set at the start; the right arrow takes it away.
  await userEvent.keyboard('{End}{ArrowRight}')
  expect(told).toEqual([
    ['blue', true],
    ['red', false],
  ])
  expect([select.value, list()!.querySelector<HTMLElement>('.icon-fav')!.dataset.filterId]).toEqual(['', 'blue'])
})

test('a multiple select lists what is ticked, until all is', async () => {
  const many = createElement<HTMLSelectElement>(
    markup`<select multiple aria-label="Brands"><option>A</option><option selected>B</option><option>C</option></select>`,
  )
  select.replaceWith(many)
  const heard = vi.fn()
  // Records the target, to show that the form hears from the select and not from the check boxes.
  document.forms[0]!.addEventListener('change', ({ target }) => heard(target))
  multipleSelect(many)
  const button = page.getByRole('combobox', { name: 'Brands' })
  await button.click()
  // Opening puts the cursor on the first box, so the space bar ticks A beside B.
  await userEvent.keyboard(' ')
  expect(button.element().textContent).toBe('A, B')
  // The cursor is still on A after the redraw. Two arrows lead to C, which completes the three,
  // and Tab on the last box leaves the list.
  await userEvent.keyboard('{ArrowDown}{ArrowDown} {Tab}')
  expect([button.element().textContent, list(), document.activeElement!.id]).toEqual(['All selected', null, 'after'])
  expect(heard.mock.calls).toEqual([[many], [many]])

  // Replaces the first widget on the same select. All three are ticked by now, so the click on B
  // takes it out.
  multipleSelect(many, { inline: true })
  await page.getByRole('checkbox', { name: 'B' }).click()
  expect([...many.selectedOptions].map(({ value }) => value)).toEqual(['A', 'C'])
})

test('hiding a select hides its own menu, and not the one beside it', () => {
  const neighbour = createElement<HTMLSelectElement>(markup`<select><option>A</option></select>`)
  select.after(neighbour)
  const menus = [selectMenu(select), selectMenu(neighbour, { maxHeight: 100 })]
  menus[0]!.makeManual(true)
  select.hidden = true
  expect(menus.map(({ widget }) => widget.checkVisibility())).toEqual([false, true])
})

test('an error shows on the text that stands in for the select', () => {
  selectMenu(select).makeManual(true)
  document.forms[0]!.style.setProperty('--danger-soft', 'rgb(255, 0, 0)')
  select.classList.add('error')
  expect(getComputedStyle(manualText()).backgroundColor).toBe('rgb(255, 0, 0)')
})
