/** The lacquer type and what hangs on it: the pearl surcharge, the hint that the VIN has told it, and the additions. */
import { giveBack, isBlocked, setAside } from '../base/events/fieldState.ts'
import {
  getCountryCode,
  getLacquerTypeMandatoryClass,
  isActivityPage,
  isBlank,
  PearlType,
  unCapitalize,
  type Descriptor,
  type FactorTab,
  type LacquerFactorName,
  type LacquerModel,
  type LacquerTypeEntry,
} from '../costratesBase.ts'
import { create2CoatTintedClear } from './infoButtons.ts'
import { listFor, tiedNumber } from './rows.ts'

const pearl = 'pearlEffectSurchargePercent'
const hint = 'hintTypeFromVin'

/** As it was stored; the tab's own factor holds the model of the select in its place. */
export const getLacquerType = ({ prefix }: FactorTab, model: LacquerModel): string =>
  String(model[unCapitalize(prefix) as Uncapitalize<LacquerFactorName>]?.type ?? '')

function isFromVin({ optData }: LacquerTypeEntry): boolean {
  try {
    return typeof optData === 'string' && JSON.parse(optData)?.typeVin === 'J'
  } catch {
    return false
  }
}

export const isSelectTypeFromVin = (type: unknown, types: readonly LacquerTypeEntry[] = []): boolean =>
  !isBlank(type) && types.some((entry) => String(entry.key) === String(type) && isFromVin(entry))

const hintRow = (): Descriptor => ({
  id: hint,
  type: 'hidden',
  labelSpan: 'hintTypeFromVinWidth',
  withoutInheritance: true,
})

/** The select of the type, and below it the hint. */
export function typeRows(tab: FactorTab, model: LacquerModel, more?: Partial<Descriptor>): Descriptor[] {
  const types = listFor(tab, model.lacquerTypes)
  tab.offer('type', types)
  return [
    {
      id: 'type',
      type: 'imgselectmenu',
      isMandatoryL: isActivityPage(),
      classE: getLacquerTypeMandatoryClass(),
      ...more,
    },
    ...(isSelectTypeFromVin(getLacquerType(tab, model), types) ? [hintRow()] : []),
  ]
}

export function handleLabelOfHintTypeFromVin(tab: FactorTab, model: LacquerModel): void {
  const typeRow = tab.row('type')
  if (!isSelectTypeFromVin(tab.field('type')?.value, listFor(tab, model.lacquerTypes))) tab.removeRows([hint])
  else if (typeRow && !tab.row(hint)) {
    tab.factor[hint] ??= null
    tab.addRows(typeRow, [hintRow()])
  }
}

export function addTintedClearButton(tab: FactorTab, model: LacquerModel): void {
  const button = create2CoatTintedClear(tab.prefix, model.is2CoatTintedClear, model.coat2TintedClearRemotePath)
  if (button) tab.field('type')?.closest('.rateInput')?.append(button)
}

/** Stands beside the type. */
export const pearlSurcharge = (tab: FactorTab): Descriptor =>
  tab.number(pearl, { msgKey: String(tab.factor.pearlSurchargeMsgKey || pearl) })

const isPearl = (type: string | undefined, types: readonly LacquerTypeEntry[]): boolean =>
  types.find(({ key }) => String(key) === type)?.isPearl === 'true'

function showPearlSurcharge(tab: FactorTab, isShown: boolean): void {
  tab.field(pearl)?.closest('.rateAppendix')?.toggleAttribute('hidden', !isShown)
}

/** Only a set with the restriction ties the surcharge to the type. */
export function handlePearlLacquerEffect(tab: FactorTab, model: LacquerModel): void {
  const field = tab.field(pearl)
  if (!field || !tab.factor.pearlEffectRestriction) return
  const isShown = isPearl(tab.field('type')?.value, listFor(tab, model.lacquerTypes))
  showPearlSurcharge(tab, isShown)
  if (isShown) giveBack(field)
  else if (!isBlocked(field)) setAside(field)
}

/** Of the tabs with a pearl surcharge. */
export function wireTypeWithPearl(tab: FactorTab, model: LacquerModel): void {
  const stored = getLacquerType(tab, model)
  const isStoredPearl = Object.hasOwn(PearlType, stored) || isPearl(stored, listFor(tab, model.lacquerTypes))
  showPearlSurcharge(tab, isStoredPearl || !tab.factor.pearlEffectRestriction)
  addTintedClearButton(tab, model)
  tab.field('type')?.addEventListener('change', () => {
    if (isActivityPage()) handleLabelOfHintTypeFromVin(tab, model)
    if (getCountryCode() !== 'CH') handlePearlLacquerEffect(tab, model)
  })
}

/** The count that one of the additions asks for. Call it before `additionRow`, which takes the stored additions away. */
export function additionCount(tab: FactorTab, id: string, { active_val }: { active_val: string }): Descriptor {
  const isChosen = [tab.factor.addition].flat().includes(active_val)
  return tiedNumber(tab, id, isChosen, { isMandatoryL: isChosen })
}

export function additionRow(tab: FactorTab, model: LacquerModel, more: Partial<Descriptor>): Descriptor {
  tab.offer('addition', listFor(tab, model.addition))
  return { id: 'addition', type: 'multipleSelect', ...more }
}
