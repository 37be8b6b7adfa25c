/** What dialogs and lists of the part selection say that a new part costs. Nothing is asked again that the page was told once. */
import { vi } from 'vitest'
import type { ResultRow } from '../../../www/zod/calcResult/model/records.ts'
import { activityRelatedData } from '../../../www/zod/zaziduvarureriv/model/activityRelatedData.ts'
import { commonFieldData } from '../../../www/zod/zaziduvarureriv/model/commonFieldData.ts'
import { configurationData } from '../../../www/zod/zaziduvarureriv/model/configurationData.ts'
import { localizationData } from '../../../www/zod/zaziduvarureriv/model/localizationData.ts'
import type { InitialData, Lookup, SelectablePart } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../../www/zod/zaziduvarureriv/model/selectablePartsData.ts'
import { vehicleDependentData } from '../../../www/zod/zaziduvarureriv/model/vehicleDependentData.ts'
import { contextOf, openFields } from '../../../www/zod/zaziduvarureriv/testing/fields.ts'
import type { Contract } from '../../offlineService/contracts.ts'
import { carParts } from '../../sampleCar/sampleCar.ts'
import { comesWithAnother } from '../relatedWork.ts'
import { askPartSelection, type Desk } from './desk.ts'

/** The data of the page, as far as amounts depend on them. */
export function fillModels(start: InitialData): void {
  for (const [model, record] of [
    [localizationData, start.localizationData],
    [configurationData, start.configurationData],
    [vehicleDependentData, start.vehicleDependentData],
    [activityRelatedData, start.activityRelatedData],
  ] as const) {
    model.resetToDefaults()
    model.initializeData(record)
  }
}

export class PartSelection {
  readonly #start: InitialData
  readonly #parts: Lookup<SelectablePart> = {}

  constructor(start: InitialData, parts: SelectablePart[]) {
    this.#start = start
    selectablePartsData.partsByDvn = this.#parts
    selectablePartsData.addParts(structuredClone(parts))
    this.learn(start)
  }

  /** From any answer. */
  learn({ extendedPartInformation }: Pick<InitialData, 'extendedPartInformation'>): void {
    selectablePartsData.partsByDvn = this.#parts
    selectablePartsData.mergeExtendedPartInformation(extendedPartInformation)
  }

  /**
   * Parts with another number or price than in the rows of the result. Those count out that have one of their own, or come with another.
   */
  differences(contract: Contract, rows: readonly ResultRow[]): string[] {
    const { positions, chosenAlternatives = [] } = contract
    openFields()
    fillModels(this.#start)
    const found = positions.flatMap((position) => {
      const { type, processNumber, repairCode, price, partNumber } = position
      const row = rows.find((own) => own.processNo === String(processNumber) && own.repairCode === repairCode)
      const isOwn = (price ?? partNumber ?? null) !== null || chosenAlternatives.includes(row?.partNo ?? '')
      if (type !== 1 || repairCode !== 'E' || !row || isOwn || comesWithAnother(position, contract)) return []
      const context = contextOf('defaultPrice', position, this.#parts[processNumber!])
      const shown = (['defaultPartNumber', 'defaultPrice'] as const).map((name) =>
        commonFieldData[name].getValue!(context),
      )
      const [told, paid] = [shown.join(' at '), `${row.partNo} at ${row.pricePerUnit ?? ''}`]
      return told === paid ? [] : [`${processNumber} is ${told} instead of ${paid}`]
    })
    vi.unstubAllGlobals()
    return found
  }
}

export async function openPartSelection(desk: Desk): Promise<PartSelection> {
  const fields = { 'dvns[]': [...carParts.keys()].map(String) }
  const { parts } = await askPartSelection<{ parts: SelectablePart[] }>(desk, 'getFullPartDataForDvns', fields)
  return new PartSelection(await askPartSelection(desk, 'getInitialData'), parts)
}

export function openPartSelectionOnDevice({ device }: Desk): PartSelection {
  const { global, byGroup } = device<{ global: InitialData; byGroup: Record<string, { parts: SelectablePart[] }> }>(
    'getZidAdOfflineData',
    { data: 'global', group: 'all' },
  )
  const parts = Object.values(byGroup).flatMap((group) => group.parts)
  return new PartSelection(global, parts)
}
