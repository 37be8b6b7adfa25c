/** What keeps the form consistent while the user edits. `tab/bindings.ts` binds it to the fields. */
import { followChoices, handleRadioChange, type IncludeChanges } from './events/choices.ts'
import { labelFinder } from './events/fieldState.ts'
import { handleHierchyCheck, handleHierchyFactorValueChange } from './events/hierarchy.ts'
import { notifyChangeToPartsSelection } from './events/hostEvent.ts'
import { handleManufMaterialCosts } from './events/materialCosts.ts'
import { getDecimalPlaces, handleTextChange } from './events/textChange.ts'
import { handleTimeUnitChange } from './events/timeUnit.ts'
import type { FactorTab } from './tab/factorTab.ts'

export type { IncludeChanges }

/**
 * The dependent fields are settled first. The additions are part of the request for the
 * manufacturer's prices, so a change of them asks for new ones. The host is told at once, without
 * waiting for the reply.
 */
function handleMultipleSelectChange(
  select: HTMLSelectElement,
  params: IncludeChanges & { costrateBase: FactorTab },
): void {
  followChoices(select, params)
  if (params.prefix === 'ManufacturerLacquerFactor') eventManager.handleManufMaterialCosts(params.costrateBase)
  notifyChangeToPartsSelection()
}

/**
 * `handleMultipleSelectChange` looks its price handler up here when it runs, not when the module
 * loads, so it can stand above this object.
 */
export const eventManager = {
  notifyChangeToPartsSelection,
  handleTextChange,
  handleRadioChange,
  handleMultipleSelectChange,
  handleManufMaterialCosts,
  handleTimeUnitChange,
  handleHierchyCheck,
  handleHierchyFactorValueChange,
  labelFinder,
  getDecimalPlaces,
}
