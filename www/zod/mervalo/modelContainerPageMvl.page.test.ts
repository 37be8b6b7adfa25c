/*
 * Drives the vehicle page in a real browser, from entering a vehicle to leaving the page. `open`
 * shows the page with the given facts and puts a recorder in place of `redirect`, so a menu step
 * that goes on adds an object to the returned list and the test page stays. The tests change
 * fields with `enter`, start a step with `leave` and then poll, because the checks before a step
 * run asynchronously. Dialogs are answered through the ids of their buttons.
 */
import { describe, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { markup, createElement } from '../global/markup.ts'
import type { ModelFacts, ModelVehicle } from '../standIn/modelPage/records.ts'
import { showWebPage } from '../testing/webPage.ts'
import { pageClass as fullPage } from './additionalVehicleInfoPage.ts'
import { pageClass as mileagePage } from './additionalVehicleInfoPageMileage.ts'
import { eCodeMessage, type ModelPageMvl } from './modelContainerPageMvl.ts'
import type { ExternalMembers } from './zavClassForExternal.ts'

/**
 * The first eight characters are the main type: '01910042' for the first two codes, '01910040' for
 * the third. The next three tell the sub types apart, so `start` gets the names '042' and '003' in
 * the catalogue.
 */
const [start, sameMainType, otherMainType] = ['019100420030001', '019100420010001', '019100400020001']
const catalogue = [start, sameMainType, otherMainType].map((eCode) => ({
  eCode,
  names: ['Car', 'Norvan', eCode.slice(5, 8), eCode.slice(8, 11)],
}))

const page = () => zavInstance as ModelPageMvl
const field = (id: string) => document.getElementById(id) as HTMLInputElement
const status = () => field('summaryValidation')?.textContent ?? ''

/**
 * A value set by script fires no event, so the change is dispatched by hand; it bubbles to reach
 * listeners on the elements around the field as well.
 */
function enter(id: string, value: string): void {
  field(id).value = value
  field(id).dispatchEvent(new Event('change', { bubbles: true }))
}

/** Gives what the steps that went on would have posted. */
async function open(
  facts: Partial<ModelFacts> = {},
  own: Partial<ModelVehicle> = {},
  Class = mileagePage,
  answer = (): unknown => ({ eCode: otherMainType }),
) {
  const vehicle = { vin: '', eCode: start, names: ['Norvan', 'Alva', ''], constructionMonth: '01/2022', ...own }
  const chapters = [{ id: 'vehicleInfoAdditionalChapter' }, { id: 'pnlVehicleData' }]
  const data = { chapters, catalogue, vehicle, facts: { initialECode: start, existParts: true, ...facts } }
  await showWebPage(Class, data, answer)
  const steps: object[] = []
  // A step may bring its own parameters; without them those of the menu count. The hidden field is
  // read at this very moment, as its value could still change before the expectation looks at it.
  page().redirect = (given) =>
    void steps.push({ ...((given as object) ?? page().menuParams), removeParts: field('removeParts').value })
  return steps
}

const leave = (target = 'globalNext') => page().menuClick({ post: true, target })

describe('leaving the page', () => {
  // A null answer stands for no question at all: there `keepParts` alone decides. With
  // 'CHOOSEN_BY_USER' the button decides, and the form goes on after a no as well.
  test.each([
    ['CHOOSEN_BY_USER', 'dlgBtnOk', 'true'],
    ['CHOOSEN_BY_USER', 'dlgBtnCancel', 'false'],
    ['DELETE_POSITIONS', null, 'true'],
    ['KEEP', null, 'false'],
  ])('with another main type, %s and the answer %s sends removeParts %s', async (keepParts, answer, removeParts) => {
    const steps = await open({ keepParts })
    enter('selMainType', otherMainType.slice(0, 8))
    leave()
    // The click throws until the dialog has drawn its buttons, and `waitFor` repeats it until it
    // succeeds.
    if (answer) await vi.waitFor(() => field(answer).click())
    await expect.poll(() => steps).toMatchObject([{ post: true, target: 'globalNext', removeParts }])
  })

  test('another sub type asks nothing, and only what was changed is named', async () => {
    const steps = await open({}, { cafiMilesTacho: '12345' })
    // Both codes begin with '01910042', so the main type counts as unchanged and the positions are
    // kept without a question.
    enter('selSubType', sameMainType)
    leave()
    // The miles are missing from this list although the field shows '12.345' for the stored
    // '12345': formatting alone is no change.
    const changed = ['txtECode', 'selSubType', 'txtMainType', 'txtSubType', 'chosenByHand']
    await expect.poll(() => steps).toMatchObject([{ removeParts: 'false', changed }])
    expect(field('txtMiles').value).toBe('12.345')
  })

  test('a VIN is taken in groups, and what is typed over the miles takes their place', async () => {
    await open({}, { cafiMilesTacho: '12345', vin: '' })
    field('txtVin').focus()
    await userEvent.keyboard('WNVAL 15C0N 2090108')
    field('txtMiles').focus()
    // Only the '7' may remain, so the old count must not survive the first key after the field
    // gets the focus.
    await userEvent.keyboard('7')
    expect([field('txtVin').value, field('txtMiles').value]).toEqual(['WNVAL15C0N2090108', '7'])
  })

  test.each([
    ['selSubType', '', 'down to its sub type'],
    ['txtConstructionTime', '13/2022', 'between 1971 and today'],
  ])('a wrong %s holds the user, except on the way back', async (id, value, text) => {
    const steps = await open()
    enter(id, value)
    leave()
    await expect.poll(status).toContain(text)
    // The wrong entry is still there; the step passes because `onSubmit` lets the ways back
    // through before it checks anything.
    leave('globalBack')
    await expect.poll(() => steps).toMatchObject([{ post: true, target: 'globalBack', validate: false }])
  })

  test('a wrong entry can be given up', async () => {
    const steps = await open()
    enter('selSubType', '')
    leave()
    await expect.poll(status).toContain('Leave without saving')
    field('summaryValidation').querySelector<HTMLButtonElement>('.webButton')!.click()
    expect(steps).toMatchObject([{ post: false, target: 'globalNext' }])
  })

  test('an untouched page is passed without posting, whatever it lacks', async () => {
    // Without an E-code the vehicle would be refused as incomplete, but nothing was changed, so
    // the step goes on with `post` false.
    const steps = await open({}, { eCode: '', names: ['', '', ''] })
    leave()
    await expect.poll(() => steps).toMatchObject([{ post: false, target: 'globalNext' }])
  })
})

test('disengaging asks about the positions and hides pages; engaging again takes the answer back', async () => {
  await open()
  // `checkDisengagedVehicle` looks its menu entries up by id at each call, so an entry added after
  // the page was shown is still found.
  const entry = document.body.appendChild(createElement(markup`<li><a id="menu_equipmentPage"></a></li>`))
  const state = () => [field('chkDisengaged').checked, entry.hidden, field('removeParts').value]
  field('chkDisengaged').click()
  // The click alone changes nothing: the box is switched only after the answer, and then by a
  // timer, hence the polling below.
  expect(state()).toEqual([false, false, 'false'])
  field('dlgBtnOk').click()
  await expect.poll(state).toEqual([true, true, 'true'])
  // A disengaged vehicle never counts as another main type, so leaving the page asks no second
  // question.
  expect(page().isMaintypeChanged()).toBe(false)
  // Engaging needs no answer, and it sets `removeParts` back to 'false'.
  field('chkDisengaged').click()
  await expect.poll(state).toEqual([false, false, 'false'])
})

test('the VIN request that the server asks for chooses the vehicle', async () => {
  await open({ doVinRequest: true })
  await expect.poll(() => field('selSubType').value).toBe(otherMainType)
})

test('the stored vehicle, chosen against the VIN, is posted as a choice', async () => {
  // The names are those that the catalogue holds for `start`. Choosing `start` again therefore
  // restores each stored value, and the choice by hand is the only thing left to post.
  const steps = await open({ doVinRequest: true }, { names: ['Norvan', '042', '003'] })
  await expect.poll(() => field('selSubType').value).toBe(otherMainType)
  enter('selMainType', start.slice(0, 8))
  enter('selSubType', start)
  leave()
  await expect.poll(() => steps).toMatchObject([{ post: true, changed: ['chosenByHand'] }])
})

test('inside another site, a contract that somebody else has taken over can be finished unsaved', async () => {
  // 423 is one of the refusals that another try would not mend, which is why a button to leave is
  // offered.
  await open({}, {}, mileagePage, () => new Response('Dana is working on this case', { status: 423 }))
  const outside = Object.assign(zavInstance as ModelPageMvl & ExternalMembers, { handleRealReadyHandler: vi.fn() })
  enter('txtMiles', '5')
  outside.lastExternalCall('https://host.example/')
  await expect.poll(status).toContain('Dana is working')
  expect(outside.handleRealReadyHandler).not.toHaveBeenCalled()
  document.querySelector<HTMLElement>('#summaryValidation .webButton')!.click()
  expect(outside.handleRealReadyHandler).toHaveBeenCalledExactlyOnceWith('https://host.example/')
})

// The text has fixed columns: 15 characters of E-code, five blanks, and the construction time from
// position 20. The second code ends in '0' and counts as incomplete.
test.each([
  ['019100420030001     6250', { zavECode: '019100420030001', constructionTime: '6250', isComplete: true }],
  ['019100420000000', { zavECode: '019100420000000', constructionTime: '', isComplete: false }],
])('the site around the page is told the E-code "%s"', (text, ecodechange) => {
  expect(eCodeMessage(text)).toEqual({ ecodechange })
})

describe('the full additional information', () => {
  const openFull = (own: Partial<ModelVehicle>) => open({}, own, fullPage)

  test.each([
    ['12.345', '12345'],
    // It stays for the user to mend; the form is refused until then.
    ['70,6', '70,6'],
  ])('writes the count "%s" as "%s"', async (typed, shown) => {
    await openFull({})
    enter('txtOperatingHours', typed)
    expect(field('txtOperatingHours').value).toBe(shown)
  })

  test('appends a tag, stands after the vehicle data, and is emptied with them', async () => {
    // The '<' and '&' check that stored text reaches the field as text and is not read as markup.
    await openFull({ cafiVehicleCondition: 'a < b &', cafiNoteOnPerf: 'Own', cafiLastKFM: '01.02.2024', vin: 'W' })
    const tag = 'vehicleRepair.lbl.vehicleCondition.groomed'
    enter('vehicleConditionTag', tag)
    expect(field('cafiVehicleCondition').value).toBe(`a < b & ${zavInstance.messages[tag]}`)
    expect(field('pnlVehicleData').nextElementSibling!.id).toBe('vehicleInfoAdditionalChapter')

    document.querySelector<HTMLElement>('.chapterBtnReset')!.click()
    const ids = ['txtVin', 'selSubType', 'lastMFK', 'noteOnPerformance', 'cafiVehicleCondition', 'vehicleConditionTag']
    // Gives the ids of the fields that still hold something, so a failure names them.
    expect(ids.filter((id) => field(id).value)).toEqual([])
  })
})
