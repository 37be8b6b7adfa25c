/*
 * Runs the tab on which a maintenance plan, its optional work, its materials and the next
 * inspection are chosen. The first resize displays it: a wait sign stands in while missing data is
 * fetched, then the panels are drawn and a PlanChoice is built from the stored positions. Ticks
 * and materials go into that choice, while mileage and date stay in their fields until saving.
 * Saving writes both into positions and reads them back; undoing only reads them back. While the
 * choice is null there is nothing to save, focus or tear down.
 */
import './maintenance/maintenance.css'
import { setMarkup } from '../../global/markup.ts'
import { activateTab, startTabs } from '../../global/tabs.ts'
import { dateField, dateFieldOf } from '../../global/widgets/dateField.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { localizationData } from '../model/localizationData.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { drawActivities, plainTextOf } from './maintenance/activities.ts'
import { PlanChoice } from './maintenance/choice.ts'
import { drawFailure, drawPanels, resizePanels, serveDivider } from './maintenance/layout.ts'
import { fetchMissingData, plans } from './maintenance/loading.ts'
import { drawMaterials, markField } from './maintenance/materialTable.ts'
import { savePositions } from './maintenance/saving.ts'

const coordinator = () => use('zod.controller.mainEventController')
/**
 * The elements exist only between initLayout and hide. Outside that time this returns null despite
 * its type, so callers check the choice or the element first.
 */
const part = <Part extends HTMLElement = HTMLInputElement>(name: string): Part =>
  tab.element.querySelector<Part>(`#zidAdMaintenance${name}`)!
/**
 * Disabled fields are left out, so a wrong mileage does not block saving once no plan is chosen.
 */
const invalidFields = (): HTMLInputElement[] => [
  ...tab.element.querySelectorAll<HTMLInputElement>('.zidAdInputInvalid:enabled'),
]

/** Every showing waits for the one request. */
let loading: Promise<void> | undefined

/**
 * The message appears even if the tab was left meanwhile, but the panel is only drawn while it is
 * displayed. The request has been cleared by then, so the button starts a new one.
 */
function showFailure(failure: Error): void {
  alert(`error retrieving maintenance plan ${failure.message}`)
  if (!tab.displayed) return
  setMarkup(tab.element, drawFailure())
  tab.element.querySelector('button')!.addEventListener('click', tab.display)
}

function showChoice(choice: PlanChoice): void {
  // A row that is unticked is not remembered. Its earlier entry stays in the choice and is there
  // again when the row is ticked.
  drawMaterials(part('Materials').querySelector('table')!, choice.allMaterials, (row) => {
    if (row.selected) choice.remember(row)
    noteInput()
  })
  coordinator().updateButtons()
}

function showPlan(choice: PlanChoice): void {
  // They are stored with the plan.
  for (const name of ['Mileage', 'Date']) part(name).disabled = configurationData.readOnly || !choice.plan
  // Ticking an activity calls showChoice alone, since drawing this list again would replace the
  // very box that was clicked.
  setMarkup(part('Activities'), drawActivities(choice))
  showChoice(choice)
}

function noteInput(): void {
  tab.inputModified = true
  coordinator().updateButtons()
}

function checkMileage(): void {
  // Whole numbers from 0 to 999,999 are accepted: 45000 passes, 1000000 is marked. An empty
  // message stands for a valid value.
  const isValid = formattingHelper.isValidInteger(part('Mileage').value, false, 0, 999_999)
  markField(part('Mileage'), isValid ? '' : message('zozavarudu.lbl.maintenance.invalidMileage'))
}

/** Turns one of the vehicle's maintenance plans into positions. What is not saved does not outlast the showing. */
export const maintenance = {
  element: null! as HTMLElement,
  displayed: false,
  disclaimerShown: false,
  /** Null until the tab is built. */
  choice: null as PlanChoice | null,
  /** Something was checked or typed. */
  inputModified: false,

  initialize(element: HTMLElement): void {
    tab.element = element
    tab.hide()
  },

  resize(): void {
    if (!tab.displayed) tab.display()
    resizePanels(tab.element)
  },

  hide(): void {
    // The calendar has to go before the markup does, as its field could not be found afterwards. A
    // null choice means that no layout was finished and there is no calendar.
    if (tab.choice) dateFieldOf(part('Date'))?.destroy()
    Object.assign(tab, { displayed: false, choice: null })
    tab.element.replaceChildren()
  },

  display(): void {
    tab.displayed = true
    setMarkup(tab.element, dialogHelper.createWaitHtml())
    // Leaving and returning during a request adds no second one, and the first then draws the tab.
    // If the tab is hidden when the data arrives, nothing is drawn. The request is cleared before
    // the outcome is handled, so a failed one can be repeated.
    loading ??= fetchMissingData()
      .finally(() => (loading = undefined))
      .then(() => void (tab.displayed && tab.initLayout()), showFailure)
      .catch(reportFailure)
    if (tab.disclaimerShown) return
    tab.disclaimerShown = true
    dialogHelper.showMessage(
      'zozavarudu.lbl.confirmMessage.maintenancePlan.warrantyDisclaimer',
      'zozavarudu.lbl.confirmMessage.maintenancePlan.warrantyDisclaimerHeader',
      null,
      tab.setFocus,
    )
  },

  initLayout(): void {
    setMarkup(tab.element, drawPanels(plans()))
    startTabs(part('Tabs'))
    serveDivider(tab.element)
    // The calendar wants capital letters for the month and a four-letter year: dd/mm/yy becomes
    // dd/MM/yyyy.
    const format = localizationData.dateFormat.replace('mm', 'MM').replace('yy', 'yyyy')
    dateField(part('Date'), { format, freeText: true })

    // Option values are indexes into plans(). The entry for no maintenance is -1, which finds
    // nothing and so selects undefined.
    part('Plan').addEventListener('change', () => {
      tab.choice!.selectPlan(plans()[Number(part('Plan').value)])
      showPlan(tab.choice!)
    })
    // Listening on the panel lets the listener outlast the checkboxes, which are replaced with
    // each plan.
    part('Activities').addEventListener('change', ({ target }) => {
      const { value, checked } = target as HTMLInputElement
      tab.choice!.check(tab.choice!.plan!.activities[Number(value)]!, checked)
      tab.inputModified = true
      showChoice(tab.choice!)
    })
    // The field's own listener runs before that of the surrounding panel, so the mileage is
    // already checked when the buttons are updated.
    part('Mileage').addEventListener('input', checkMileage)
    // The calendar only raises a change.
    for (const type of ['input', 'change']) part('Next').addEventListener(type, noteInput)
    tab.updatePositions()
    tab.setFocus()
  },

  setFocus(): void {
    if (tab.choice) part('Plan').focus()
  },

  /** Shows what is stored. */
  updatePositions(): void {
    // While the wait sign or the failure is shown there is no plan field, and nothing to fill.
    if (!tab.displayed || !part('Plan')) return
    const choice = new PlanChoice(plans())
    Object.assign(tab, { choice, inputModified: false })
    // Without a stored plan findIndex gives -1, the very value of the entry for no maintenance.
    part('Plan').value = String(plans().findIndex((plan) => plan === choice.plan))
    // Without a plan they stay for the one that is chosen next, unless they are wrong.
    if (choice.storedPlan || part('Mileage').title)
      part('Mileage').value = String(choice.storedPlan?.nextInspectionMileage ?? '')
    if (choice.storedPlan) part('Date').value = choice.storedPlan.nextInspectionDate ?? ''
    // Values set by script raise no input event, so the mark has to be brought up to date here.
    checkMileage()
    showPlan(choice)
  },

  // Returns false only when an enabled field is invalid, and then stores nothing. With no choice
  // there is nothing to store, which counts as success.
  saveModifications(): boolean {
    if (!tab.choice) return true
    const [first, ...more] = invalidFields()
    if (first) {
      // The numbers are places in the tabs of drawPanels: 1 holds the materials, 2 the next
      // inspection.
      activateTab(part('Tabs'), part('Next').contains(first) ? 2 : 1)
      dialogHelper.showValidationErrors(
        [first, ...more].map(({ ariaLabel, title }) => (ariaLabel ? `${ariaLabel}${colon()} ${title}` : title)),
      )
      return false
    }
    // Read before saving, because updatePositions below overwrites both fields from the stored
    // positions.
    const next = {
      nextInspectionMileage: formattingHelper.parseInteger(part('Mileage').value),
      nextInspectionDate: part('Date').value,
    }
    const hasMigrated = savePositions(tab.choice, next, plainTextOf)
    coordinator().positionsModified(true)
    tab.updatePositions()
    if (hasMigrated)
      dialogHelper.showMessage(
        `zozavarudu.lbl.maintenance.migratedPositions.${tab.choice.plan ? 'newPlan' : 'noPlan'}`,
        'common.lbl.comment',
      )
    return true
  },

  undoModifications: (): void => tab.updatePositions(),
  // Choosing a plan does not set inputModified; it counts through planModified, which turns false
  // again when the stored plan is chosen once more.
  hasModifications: (): boolean => Boolean(tab.choice && (tab.choice.planModified || tab.inputModified)),
  hasInputErrors: (): boolean => invalidFields().length > 0,
  isDeletePossible: (): boolean => false,
  isUndoPossible: (): boolean => true,
}
/**
 * The methods go through this name and not through this, so they can be handed over bare as
 * listeners and callbacks.
 */
const tab = maintenance

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.maintenance': typeof maintenance
  }
}
