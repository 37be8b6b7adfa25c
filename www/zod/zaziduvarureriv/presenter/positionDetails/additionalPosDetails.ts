/*
 * Builds the detail panel for one additional repair process and writes what was entered back to
 * the position. The process decides which rows exist: material needs a price entry, time a time
 * entry, and the lacquer level depends on the repair code. The rows are put on the page first,
 * then listeners are attached by id. Choosing a supply passes its values to the material rows, and
 * submitRcData() finally collects everything into the same position object that filled the rows.
 */
import { markup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { addDialogData, type AdditionalRepairProcess, type OperatingSupply } from '../../model/addDialogData.ts'
import { convertLevel } from '../../model/commonFieldData/lacquerScales.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import type { RepairPosition } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { Material } from './additionalPosDetails/material.ts'
import type { DetailPanel } from './detailPanel.ts'
import { bindTime, inputOf, isNumber, labels, showRows, submitRows } from './listedWork.ts'

const levelLabel = 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel'

/**
 * Only informs: the default time as a hint or, where the process has no number for it, a warning
 * in its place.
 */
function createDefaultTime(id: string, { workTime }: AdditionalRepairProcess): Markup {
  const { formatTimeUnits, getDefaultTimeUnitsLabel } = formattingHelper
  const [cssClass, text] = isNumber(workTime)
    ? ['zidAdInputHint', `${formatTimeUnits(workTime, false, 'manufacturer', 'default')} ${getDefaultTimeUnitsLabel()}`]
    : ['zidAdInputWarning', message('vehicleRepair.lbl.extPosRequestNoDefault')]
  return markup`${inputHelper.startInputRow(id, 'vehicleRepair.lbl.defaultWorkTime')}<span id="${id}"
    class="${cssClass}">${text}</span>${inputHelper.endInputRow()}`
}

/**
 * All ids start with the prefix, so two panels on one page need different prefixes.
 */
const idsOf = (prefix: string) => ({
  template: `${prefix}Template`,
  time: `${prefix}Time`,
  defaultTime: `${prefix}DefaultTime`,
  level: `${prefix}LacquerLevel`,
})

class AddPositionDetailPanel implements DetailPanel {
  readonly type = 'additional'
  readonly addPosOperatingSupplies
  private readonly ids: ReturnType<typeof idsOf>
  /** Null where the work takes no price. */
  private readonly material: Material | null

  constructor(
    readonly element: HTMLElement,
    readonly position: RepairPosition,
    readonly additionalRepairProcess: AdditionalRepairProcess,
    readonly inputPrefix: string,
  ) {
    // Both say whether there is an entry at all: empty means no rows, and '*' makes the entry
    // mandatory.
    const { dvn, rc, price, time } = additionalRepairProcess
    this.ids = idsOf(inputPrefix)
    // The key joins both values, so number 4711 with code E is looked up as "4711/E". Other codes
    // of the same number can have other supplies.
    this.addPosOperatingSupplies = addDialogData.operatingSupplies?.[`${dvn}/${rc}`] ?? null
    this.material = price ? new Material(additionalRepairProcess, inputPrefix) : null
    // Must come before the bindings below, which look the inputs up by id and need them on the
    // page.
    showRows(element, [
      this.createHead(),
      this.material?.createRows(position),
      Boolean(time) && this.createTimeRows(),
      this.createLevelRow(),
    ])
    bindTime(this.ids.time)
    this.material?.bind()
    // The dropdown is missing where the process has no supplies.
    inputOf(this.ids.template)?.addEventListener('change', () => this.onAddPosTemplateSelected())
    inputHelper.setFocusToFirstInputRow(element)
  }

  /**
   * With supplies the heading turns into a dropdown. Its value is an index into `items`, and -1
   * stands for the process's own description.
   */
  private createHead(): Markup {
    const { desc } = this.additionalRepairProcess
    const items = this.addPosOperatingSupplies?.items
    if (!items?.length) return markup`<h3>${desc}</h3>`
    const entries: DropdownEntry[] = [[-1, desc], ...items.map(({ name }, index): DropdownEntry => [index, name])]
    // Without a match this gives -1, which is just the entry for the own description. Of several
    // supplies with the same name the last is chosen.
    const chosen = items.findLastIndex(({ name }) => name === this.position.processName)
    const label = 'zozavarudu.lbl.partDetailInfoName'
    return inputHelper.createDropdownInput(this.ids.template, label, { entries, value: chosen, mandatory: true })
  }

  /**
   * Repair code L gets the input but no default time beside it.
   */
  private createTimeRows(): MarkupValue {
    const { ids, position, additionalRepairProcess: process } = this
    return [
      inputHelper.createExtendedTimeInput(ids.time, labels.time, {
        value: position.time,
        mandatory: process.time === '*',
      }),
      position.repairCode !== 'L' && createDefaultTime(ids.defaultTime, process),
    ]
  }

  private createLevelRow(): MarkupValue {
    const { position } = this
    if (position.repairCode !== 'L' && position.repairCode !== 'M') return null
    // Showing the row already writes to the position if it has no level yet; an existing level
    // stays. The dropdown thus starts with a value.
    position.lacquerLevel ??= convertLevel(1, null, vehicleDependentData)
    return inputHelper.createLacquerLevelSelection(this.ids.level, levelLabel, {
      value: position.lacquerLevel,
      mandatory: true,
    })
  }

  private chosenSupply(): OperatingSupply | undefined {
    // -1 is no index of the array, so the own description yields undefined, which the callers take
    // as "no supply".
    return this.addPosOperatingSupplies?.items?.[inputHelper.getIntSel(this.ids.template)]
  }

  private onAddPosTemplateSelected(): void {
    this.material?.takeSupply(this.chosenSupply(), this.addPosOperatingSupplies?.unit)
  }

  /**
   * The position is changed in place, inside the callback that submitRows() gets.
   */
  submitRcData(): string[] {
    const { ids, position, additionalRepairProcess: process } = this
    return submitRows([ids.time], () => {
      const supply = this.chosenSupply()
      // The text number belongs to the process's own description, so it is cleared when the name
      // comes from a supply.
      Object.assign(position, {
        type: inputTypes.ADDITIONAL,
        processNumber: process.dvn,
        repairCode: process.rc,
        processName: supply?.name ?? process.desc,
        processNameTextNumber: supply ? null : process.stnr,
      })
      this.material?.submit(position)
      // A process without a time entry has no input to read, and a time left from before must not
      // survive.
      if (process.time) inputHelper.submitExtendedTimeInput(position, ids.time, 'time', labels.time, { min: 0 })
      else position.time = null
      // Depends on the time stored just above, so it has to follow it.
      position.manualWorkTime = isNumber(position.time) ? 1 : 0
      // The row exists only for the codes L and M; for others the stored level is left alone.
      if (inputOf(ids.level))
        inputHelper.submitIntSel(position, ids.level, 'lacquerLevel', levelLabel, { mandatory: true })
    })
  }

  /**
   * Required by DetailPanel; the rows need no adjusting here.
   */
  resize(): void {}
}

/** The panel for work from the vehicle's catalogue of additional processes. The catalogue says what can be entered. */
export const additionalPosDetails = {
  getInstance: (...panel: ConstructorParameters<typeof AddPositionDetailPanel>): DetailPanel =>
    new AddPositionDetailPanel(...panel),
}

/**
 * Merges into the `Modules` interface, which thereby knows the type that belongs to this name.
 */
declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.additionalPosDetails': typeof additionalPosDetails
  }
}
