import type { Dvn, Maybe } from '../model/records.ts'

/** A row of the maker's goodwill table as the server delivered it. */
export interface GoodwillRow {
  APN?: unknown
  AMK?: unknown
  desc?: Maybe<string>
  time?: Maybe<number>
  comment?: Maybe<string>
  /** The user typed the time. */
  manual?: boolean
  [member: string]: unknown
}

interface GoodwillSelection {
  /** A text such as "20.40". */
  paintMaterial?: Maybe<string>
  /** Layers of the lacquer: "2L" or "3L". */
  rulesetId?: Maybe<string>
  /** An empty record in place of a list says that the choice of the part was cleared. */
  dvnMap?: Record<string, GoodwillRow[] | Record<string, never>>
}

export interface GoodwillChoice {
  DVN: Dvn
  ruleset?: Maybe<string>
  rulesetId?: Maybe<string>
  selection?: Maybe<GoodwillRow[]>
}

/** The maker's guarantee and goodwill actions that the user chose for parts. The ruleset holds for all of them. */
export const guaranteeGoodwillSystemController = {
  /** Travels with every save. */
  selectedGoodwillData: {} as GoodwillSelection,
  /** What the open dialog has chosen; confirming the dialog moves it into the selection, cancelling empties it. */
  tempGoodwillData: {} as GoodwillSelection,

  getSelection: (): GoodwillSelection => guaranteeGoodwillSystemController.selectedGoodwillData,
  getTempGoodwillData: (): GoodwillSelection => guaranteeGoodwillSystemController.tempGoodwillData,

  removeSelectionForDvn(dvn: Maybe<Dvn | string>): void {
    delete guaranteeGoodwillSystemController.selectedGoodwillData.dvnMap?.[String(dvn)]
  },

  saveSelection(choice: GoodwillSelection): void {
    if (!choice.dvnMap) return
    const selection = guaranteeGoodwillSystemController.selectedGoodwillData
    if (choice.paintMaterial) selection.paintMaterial = choice.paintMaterial
    if (choice.rulesetId) selection.rulesetId = choice.rulesetId
    for (const [dvn, rows] of Object.entries(choice.dvnMap)) {
      if (Array.isArray(rows)) (selection.dvnMap ??= {})[dvn] = rows
      else guaranteeGoodwillSystemController.removeSelectionForDvn(dvn)
    }
  },

  setTempGoodwillData(choice: Maybe<GoodwillChoice>): void {
    if (!choice) {
      guaranteeGoodwillSystemController.tempGoodwillData = {}
      return
    }
    const { DVN, ruleset, rulesetId, selection } = choice
    if (!selection) return
    const temporary = guaranteeGoodwillSystemController.tempGoodwillData
    if (selection.length > 0) Object.assign(temporary, { paintMaterial: ruleset, rulesetId })
    ;(temporary.dvnMap ??= {})[DVN] = selection.length > 0 ? selection : {}
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.guaranteeGoodwillSystemController': typeof guaranteeGoodwillSystemController
  }
}
