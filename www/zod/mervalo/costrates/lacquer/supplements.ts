/** The rows below the wage: surcharges, counts, and in which state the parts are painted. */
import { isBlocked } from '../base/events/fieldState.ts'
import {
  checkbox,
  heading,
  labelText,
  select,
  type Descriptor,
  type FactorTab,
  type LacquerModel,
} from '../costratesBase.ts'
import { createOtherPreparationTimePercent } from './infoButtons.ts'
import { boxedGroup, listFor } from './rows.ts'

const undercoat = 'isApplyUndercoatLacquerWhenRemoved'
const assembly = 'isLacquerAssemblyWhenRemoved'

/** No rate bears the name of such a group, so a lock beside its heading would lock nothing. */
const groupHeading = (id: string, radioName = id): Descriptor => heading(id, { radioName, withoutInheritance: true })

export const surchargesHeading = (): Descriptor =>
  groupHeading('repairAdditionalSurchargesOrReduction', 'repairAdditionalSurchargesOrDiscounts')

export const conditionHeading = (): Descriptor => groupHeading('repairComponentCondition')

export const preparationRows = (tab: FactorTab, other?: Partial<Descriptor>): Descriptor[] => [
  tab.number('preparationTimePercent', {
    appendices: [tab.number('preparationTimePlasticPercent', { caption: labelText('preparationTimePlastic') })],
  }),
  tab.number('otherPreparationTimePercent', other),
]

/** Only those that the factor holds: the choice in another would never be saved. */
export function countRows(tab: FactorTab, model: LacquerModel): Descriptor[] {
  const lists = {
    maskingWorkGlassCount: model.maskingWorkGlassCounts,
    maskingWorkPlasticCount: model.maskingWorkGlassCounts,
    matBlackWindowFrameCount: model.matBlackWindowFrameCounts,
  }
  return Object.entries(lists)
    .filter(([id]) => id in tab.factor)
    .map(([id, counts]) => {
      tab.offer(id, listFor(tab, counts))
      return select(id)
    })
}

/** Of the methods that tell undercoating a removed part from painting it whole. */
export const conditionRows = (tab: FactorTab): Descriptor[] => [
  conditionHeading(),
  boxedGroup(tab, 'lacquerWhenRemovedGrp', [checkbox(undercoat), checkbox(assembly)]),
  checkbox('automaticEDismounted'),
  checkbox('isLacquerPlasticWhenFitted'),
  checkbox('isLaquerWithoutDisassembly'),
  checkbox('isSurchargeForWaterBased', { msgKey: 'lacquerWaterBasicSurcharge' }),
]

export function initLaquerWithoutDisassembly(tab: FactorTab): void {
  const label = tab.field('isLaquerWithoutDisassembly')?.labels?.[0]
  label?.append(`\n(${labelText('dismantledLaquerWithoutAssembly.extension')})`)
}

/** What hangs on the box hears of it, as if the user had done it. */
function tick(box: HTMLInputElement, isTicked: boolean): void {
  if (box.checked === isTicked) return
  box.checked = isTicked
  box.dispatchEvent(new Event('change', { bubbles: true }))
}

/** A part that is painted when removed must be taken off. The box stays ticked when it is opened again. */
export function initAutomaticEDismounted(tab: FactorTab): void {
  const [automatic, whenRemoved] = [tab.field('automaticEDismounted'), tab.field(assembly)]
  if (!automatic || !whenRemoved || isBlocked(automatic)) return
  const lock = (): void => {
    automatic.disabled = whenRemoved.checked
    tab.row('automaticEDismounted')?.classList.toggle('automaticEDismounted_disabled', whenRemoved.checked)
  }
  automatic.checked ||= whenRemoved.checked
  lock()
  whenRemoved.addEventListener('change', () => {
    if (whenRemoved.checked) tick(automatic, true)
    lock()
  })
}

function excludes(box: HTMLInputElement | null, other: HTMLInputElement | null): void {
  if (!box || !other || isBlocked(other)) return
  box.addEventListener('change', () => {
    if (box.checked) tick(other, false)
    other.disabled = box.checked
  })
}

/** For `preparationRows` and `conditionRows`. */
export function wireSupplements(tab: FactorTab): void {
  const info = createOtherPreparationTimePercent(tab.prefix)
  if (info) tab.field('otherPreparationTimePercent')?.closest('.rateInput')?.append(info)
  initAutomaticEDismounted(tab)
  initLaquerWithoutDisassembly(tab)
  excludes(tab.field(assembly), tab.field(undercoat))
  excludes(tab.field(undercoat), tab.field(assembly))
}
