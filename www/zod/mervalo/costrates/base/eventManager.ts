/** What keeps the form consistent while the user edits. `tab/bindings.ts` binds it to the fields. */
import { ratePage } from './page/types.ts'
import type { FactorTab } from './tab/factorTab.ts'
import type { Descriptor } from './types.ts'

/** The descriptors of a control that switch other fields on and off. */
export interface IncludeChanges {
  changes: Descriptor[]
  prefix: string
}

interface HostEvents {
  /** Only the web's part selection hears of it. */
  notifyChangeToPartsSelection(): void
}

interface FieldEvents {
  handleTextChange(field: HTMLInputElement): void
  handleRadioChange(radio: HTMLInputElement, params?: IncludeChanges, contentSilient?: boolean): void
  handleMultipleSelectChange(select: HTMLSelectElement, params: IncludeChanges & { costrateBase: FactorTab }): void
  handleTimeUnitChange(select: HTMLSelectElement): void
}

interface HierarchyEvents {
  /** Gives the descriptors their level, block type and group, before the rows are made. */
  processInheritanceFactors(tab: FactorTab): void
  handleHierchyCheck(control: HTMLInputElement | HTMLSelectElement): void
  handleHierchyFactorValueChange(field: HTMLElement, mainId?: string, valuePresent?: boolean): void
}

export const eventManager: HostEvents & Partial<FieldEvents & HierarchyEvents> = {
  notifyChangeToPartsSelection() {
    if (ratePage().isZidAdActivity()) parent.document.body.dispatchEvent(new Event('activityRelatedDataModified'))
  },
}
