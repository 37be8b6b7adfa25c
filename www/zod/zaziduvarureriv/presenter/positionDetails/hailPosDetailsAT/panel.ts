/*
 * Lets the user choose for one part between pressing, pre-pressing with paint, and replacement,
 * and compares their costs. The constructor takes over the stored positions or creates new ones,
 * draws the tabs from them and only then adds the handlers, which need the drawn fields. From
 * there on, edits are priced from the fields. The positions of the chosen tab get their final
 * entries in submitTab, which hands them out.
 */
import { message } from '../../../../global/zavInstance.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { livePosition } from '../hailPosDetails/hailMap.ts'
import { supplementOf } from '../hailPosDetails/lightMetalFormula.ts'
import { HailPanel, type HailArguments } from '../hailPosDetails/panel.ts'
import { createTitle } from '../hailPosDetails/title.ts'
import {
  compareUnpaintedReplacement,
  createUnpaintedReplaceTab,
  fitPaintBeside,
} from '../hailPosDetails/unpaintedReplacement.ts'
import { isPrePress, type Variant } from '../hailPosDetails/variantFormula.ts'
import { submitDentsData } from './dentsInput.ts'
import { addPrepressHandlers, createPrepressTab, submitPrepress, surfaceLevel } from './prePress.ts'
import { addDentsInputHandlers, createPressTab, recalculatePressWage } from './press.ts'
import { austrianMethods } from './pressFormula.ts'

function comparisonTitle(): string {
  const paint = vehicleDependentData.paintTypeDescription
  // Without a known paint type the plain title is used, which has no place for one.
  if (!paint) return message('zozavarudu.lbl.hailDamageCostCompare')
  // The function form of the replacement keeps a "$" in the paint description from being read as a
  // replacement pattern.
  return message('zozavarudu.lbl.hailDamageCostCompareSwitzerland').replace('?', () => paint)
}

/**
 * All five positions exist once the constructor ends, stored or new, so the tabs and handlers
 * needn't ask whether one is there.
 */
export class HailDetailPanelAT extends HailPanel {
  readonly posPress: RepairPosition
  readonly posPressLacquer: RepairPosition
  readonly posPrePress: RepairPosition
  readonly posPrePressLacquer: RepairPosition
  readonly posReplace: RepairPosition

  constructor(...given: HailArguments) {
    super(...given)
    const map = this.positionsByRc
    const [repair, replacement] = [livePosition(map, 'I'), livePosition(map, 'E')]
    // Paint is looked for only beside a repair. Without one, both repair tabs start with new paint
    // positions.
    const lacquer = repair && livePosition(map, 'M', 'L')
    // Also 'press' where no repair is stored, which makes it the tab that a new part opens with.
    const stored = repair && isPrePress(repair) ? 'prepress' : 'press'
    // Stored paint stays with the variant it was stored for. The other variant gets a new position
    // with the same repair code, or L where there is none. New paint has level 0 for pressing, and
    // for pre-pressing the second level of the scale: 2 with AZT, otherwise 3.
    const paint = (variant: 'press' | 'prepress') =>
      (variant === stored && lacquer) ||
      this.createPosition(lacquer?.repairCode ?? 'L', variant, {
        method: austrianMethods[variant],
        lacquerLevel: variant === 'press' ? 0 : surfaceLevel() + 1,
      })
    this.posPress =
      (stored === 'press' && repair) ||
      this.createPosition('I', 'press', { partPosition: 'W', isSetupTime: true, ...supplementOf(this.part) })
    // Set on a stored repair as well, so the press position has this method whatever it came with.
    this.posPress.method = austrianMethods.press
    this.posPressLacquer = paint('press')
    this.posPrePress =
      (stored === 'prepress' && repair) || this.createPosition('I', 'prepress', { method: austrianMethods.prepress })
    this.posPrePressLacquer = paint('prepress')
    this.posReplace = replacement ?? this.createPosition('E', 'replace')

    // Must come before the handlers below: they look up the fields in the page, and price a stored
    // entry at once.
    this.draw({
      head: createTitle(this, this.posPress),
      tabs: {
        press: createPressTab(this.posPress),
        prepress: createPrepressTab(this),
        replace: createUnpaintedReplaceTab(this),
      },
      opened: replacement && this.canReplace ? 'replace' : stored,
      comparisonTitle: comparisonTitle(),
    })
    // Another paint level changes neither dents nor hours, so only the pre-press tab is priced
    // again and nothing is copied to the press tab.
    addPrepressHandlers(this, () => recalculatePressWage(this, 'prePress'))
    addDentsInputHandlers(this)
    compareUnpaintedReplacement(this, this.posReplace)
    this.setFocusToDents()
  }

  override activateTab(variant: Variant): void {
    fitPaintBeside(this, variant)
    super.activateTab(variant)
  }

  replacesUnpainted(): boolean {
    return this.selectedTab === 'replace'
  }

  /**
   * Null for the replacement, which has no dents to enter.
   */
  protected dentsInputId(): string | null {
    return { press: 'pressnumDents20', prepress: 'prePressnumDents20', replace: null }[this.selectedTab]
  }

  /**
   * For the repair tabs the fields are written into the positions before these are returned. The
   * replacement is returned as it stands.
   */
  protected submitTab(variant: Variant): RepairPosition[] {
    if (variant === 'replace') return [this.posReplace]
    if (variant === 'prepress') {
      submitPrepress(this)
      return [this.posPrePress, this.posPrePressLacquer]
    }
    submitDentsData(this.posPress, 'press')
    return [this.posPress, this.posPressLacquer]
  }
}
