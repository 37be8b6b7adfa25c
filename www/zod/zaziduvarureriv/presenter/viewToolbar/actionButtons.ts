/*
 * Adds the command buttons to the scrolling area of the view toolbar: saving, adding a position,
 * the menu entries chosen as buttons, and printing. `addActionButtons` filters the grouped table
 * with `isWanted`, and `addSubMenuButton` makes a button of each remaining entry, with image,
 * label and command taken from `menuData`. Conditions for enabling are collected in
 * `enableBtnFunctions`, which `updateButtons` evaluates later. The add methods read
 * `viewToolbar.scrollArea`, so that must be set first.
 */
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData, type ToolbarSwitch } from '../../model/layoutData.ts'
import { menuData } from '../../model/menuData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { menuHelper } from '../../util/menuHelper.ts'
import { toolbarHelper } from '../../util/toolbarHelper.ts'
import { saveWork } from '../saveCommand.ts'
import { viewToolbar, type ViewToolbar } from './types.ts'

/**
 * Kept as a constant because it is needed both for the lookup and as the target of a button.
 */
const coordinatorId = 'zod.controller.mainEventController'
const coordinator = () => use(coordinatorId)

/**
 * `option` finds the entry within `menuData[menu]`, and `switch` names the user's setting for it.
 * The two can differ, as with `rim` and `rims`, so one must not be used for the other.
 */
interface ActionButton {
  option: string
  menu: 'vehicleData' | 'additionalDetails' | 'repairInfo' | 'settings'
  switch: ToolbarSwitch
  /** Not for a vehicle that is handled without drawings. */
  needsDrawings?: boolean
  /** Also in the parts-information edition. */
  inRevudade?: boolean
}

/** The menu entries that the user can have as buttons, in groups. */
const actionButtons: ActionButton[][] = [
  [
    { option: 'constructionTime', menu: 'vehicleData', switch: 'constTime', needsDrawings: true, inRevudade: true },
    { option: 'tires', menu: 'vehicleData', switch: 'tires', needsDrawings: true },
    { option: 'rim', menu: 'vehicleData', switch: 'rims', needsDrawings: true, inRevudade: true },
    { option: 'evaluation', menu: 'vehicleData', switch: 'valuation', needsDrawings: true, inRevudade: true },
  ],
  [
    { option: 'damageReport', menu: 'additionalDetails', switch: 'damageReport', inRevudade: true },
    { option: 'calcComment', menu: 'additionalDetails', switch: 'comments', inRevudade: true },
    { option: 'decisionWizard', menu: 'additionalDetails', switch: 'decisionWizard', inRevudade: true },
  ],
  [
    { option: 'fillingQuantities', menu: 'repairInfo', switch: 'fillQuantities', needsDrawings: true },
    { option: 'aircTips', menu: 'repairInfo', switch: 'airc', needsDrawings: true },
    { option: 'zavodiDudez', menu: 'repairInfo', switch: 'zavodidudez', needsDrawings: true },
  ],
  [
    { option: 'zidAdSettings', menu: 'settings', switch: 'zodSettings' },
    { option: 'toolbarSettings', menu: 'settings', switch: 'tbSettings' },
  ],
]

/**
 * Decides whether an entry gets a button. Construction time in the parts-information edition skips
 * all the other conditions, even the user's switch; if the menu lacks the entry,
 * `addSubMenuButton` still adds nothing.
 */
function isWanted(button: ActionButton): boolean {
  const isRevudade = configurationData.isRevudade()
  // There parts can only be told apart by the construction time.
  if (isRevudade && button.option === 'constructionTime') return true
  // All conditions must hold. Tyres with their switch on are still dropped when the vehicle is
  // disengaged, and in the parts-information edition because they lack `inRevudade`.
  return (
    Boolean(layoutData.toolbar[button.switch]) &&
    (!isRevudade || button.inRevudade === true) &&
    !(button.needsDrawings && vehicleDependentData.isDisengaged) &&
    (button.option !== 'zavodiDudez' || configurationData.showZavodiDudezDialog) &&
    viewToolbar.isSubMenuDisplayed(menuData[button.menu], button.option)
  )
}

/** Message keys of what stands below the icon, where the entry's own text is too long for that. */
const captions: Record<string, string> = {
  constructionTime: 'zozavarudu.lbl.toolbar.constructionTime',
  rim: 'vehicleRepair.lbl.rims.title',
  evaluation: 'zozavarudu.lbl.toolbar.evaluation',
  damageReport: 'zozavarudu.lbl.toolbar.damageReport',
  decisionWizard: 'zozavarudu.lbl.toolbar.decisionWizard',
  aircTips: 'zozavarudu.lbl.toolbar.tips',
  zavodiDudez: 'zozavarudu.lbl.toolbar.portal',
  zidAdSettings: 'zozavarudu.lbl.menu.settings',
  toolbarSettings: 'zozavarudu.lbl.toolbar.customise',
}

/** Prints the calculation as it is saved. Input that the tab refuses stays on the screen with its errors, and nothing is printed. */
function saveAndPrint(): void {
  // Read-only work has no input to submit, so it goes straight to `save`. Printing waits in the
  // callback, and does nothing if the host has set no `onPrint`.
  if (!configurationData.readOnly && !coordinator().submitModifications()) return
  coordinator().save(() => zavInstance.onPrint?.())
}

export const actions = {
  // `updateButtons` finds this button by its id to disable it while there is nothing to save.
  addSaveButton(): void {
    const area = viewToolbar.scrollArea!
    toolbarHelper.showCaption(
      toolbarHelper.addCallbackButton(
        area,
        { id: 'zidAdTbSaveBtn', image: 'btnSave', label: 'common.tt.chapterActionSave' },
        saveWork,
      ),
    )
  },

  addAddPosButton(): void {
    const button = toolbarHelper.addComponentMethodButton(
      viewToolbar.scrollArea!,
      { id: 'zidAdTitleAddPosBtn', image: 'btnAddEdit', label: 'vehicleRepair.lbl.positions.addAndEdit' },
      coordinatorId,
      'addPosition',
    )
    toolbarHelper.showCaption(button, message('zozavarudu.lbl.toolbar.add'))
  },

  addActionButtons(): void {
    const area = viewToolbar.scrollArea!
    // Emptied at each build, or conditions would remain for buttons that are no longer on the
    // toolbar.
    viewToolbar.enableBtnFunctions = {}
    for (const group of actionButtons) {
      const wanted = group.filter(isWanted)
      // A group without buttons gets no spacer, so no double gap appears. If only tyres and
      // toolbar settings are wanted, two of the four groups add one each.
      if (wanted.length > 0) toolbarHelper.addSpacer(area)
      for (const { menu, option } of wanted) viewToolbar.addSubMenuButton(menuData[menu], option)
    }
    // The app has nothing to print with.
    const isPrintOffered = configurationData.showPrint && !configurationData.isRevudade() && !browserData.mobileMode
    // Printing is not in the table above, so its switch and conditions are checked separately.
    if (!layoutData.toolbar.print || !isPrintOffered) return
    toolbarHelper.addSpacer(area)
    toolbarHelper.showCaption(
      toolbarHelper.addCallbackButton(
        area,
        { id: 'zidAdActBtn_print', image: 'btnPrint', label: 'common.lbl.printPage' },
        saveAndPrint,
      ),
    )
  },

  // Gives undefined for a missing menu, a missing option or no match, so callers have a single
  // case to test.
  getSubMenuEntry: (subMenu, option) => (option ? subMenu?.find((entry) => entry.option === option) : undefined),

  // An entry that the menu does not have counts as not displayed.
  isSubMenuDisplayed(subMenu, option): boolean {
    const entry = viewToolbar.getSubMenuEntry(subMenu, option)
    return entry !== undefined && menuHelper.isVisible(entry)
  },

  // Turns one menu entry into a button. A component with a method takes precedence over an action;
  // an entry with neither adds no button.
  addSubMenuButton(subMenu, option): void {
    const entry = viewToolbar.getSubMenuEntry(subMenu, option)
    if (!entry) return
    const { image, label, component, method, action, enabled } = entry
    const [area, id] = [viewToolbar.scrollArea!, `zidAdActBtn_${option}`]
    if (component && method)
      toolbarHelper.addComponentMethodButton(area, { id, image: image!, label }, component, method)
    else if (action) toolbarHelper.addCallbackButton(area, { id, image: image!, label }, (event) => action(event))
    // Looked up by id because it is possible that neither branch above has added a button.
    const [button, caption] = [area.querySelector<HTMLElement>(`#${id}`), captions[option!]]
    if (button) toolbarHelper.showCaption(button, caption && message(caption))
    // An entry without a condition is not recorded, so `updateButtons` leaves the status of its
    // button alone.
    if (enabled) viewToolbar.enableBtnFunctions[option!] = enabled
  },
} satisfies Partial<ViewToolbar>
