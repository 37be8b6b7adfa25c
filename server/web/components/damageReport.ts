/*
 * Gives out a contract's damage report and saves it without losing what was changed elsewhere
 * meanwhile. Saving compares three states: what was entered, what the dialog had shown and what is
 * stored now. If a text was changed on both sides, nothing is saved and the stored text goes back
 * to the page.
 */
import type { DamageReport, SavedReport } from '../../../www/zod/mervalo/damageReportPopup/record.ts'
import { changeOpenContract, contractOf, jsonIn, writableContractOf, type Component, type WebCall } from '../call.ts'
import { changedElsewhere, refusal } from '../../refusals.ts'

const isText = (value: unknown): value is string => typeof value === 'string' && value.length <= 4000
const isPoint = (value: unknown): value is string => typeof value === 'string' && /^chkBox_[1-5]_[1-5]$/.test(value)

const empty: DamageReport = { damageDesc: '', selCheckBoxes: [], accidentDesc: '' }
const texts = ['damageDesc', 'accidentDesc'] as const

/**
 * A missing or malformed field refuses the report as a whole; `?? {}` leads an absent one to the
 * same refusal.
 */
function reportIn(call: WebCall, parameter: string): DamageReport {
  const { damageDesc, selCheckBoxes, accidentDesc } = jsonIn<Record<keyof DamageReport, unknown>>(call, parameter) ?? {}
  if (!isText(damageDesc) || !isText(accidentDesc) || !Array.isArray(selCheckBoxes) || !selCheckBoxes.every(isPoint))
    throw refusal('unreadable', call.language)
  return { damageDesc, selCheckBoxes, accidentDesc }
}

/** Only what was changed in the dialog is taken from it. */
function merged(entered: DamageReport, shown: DamageReport, stored: DamageReport): DamageReport {
  const textOf = (name: (typeof texts)[number]): string => (entered[name] === shown[name] ? stored : entered)[name]
  // Each point is judged by itself. With 1_1 shown, 1_1 and 2_2 stored and 3_3 entered, 1_1 goes,
  // 2_2 stays and 3_3 is added.
  function isHit(point: string): boolean {
    const isChanged = entered.selCheckBoxes.includes(point) !== shown.selCheckBoxes.includes(point)
    return (isChanged ? entered : stored).selCheckBoxes.includes(point)
  }
  const points = new Set([...stored.selCheckBoxes, ...entered.selCheckBoxes])
  return {
    damageDesc: textOf('damageDesc'),
    selCheckBoxes: [...points].filter(isHit).toSorted(),
    accidentDesc: textOf('accidentDesc'),
  }
}

/** For the component of every page that opens the damage report. */
export const damageReportActions: Component = {
  getDamageDialogJson: (call) => contractOf(call).damageReport,

  setDamageDialogJson(call): SavedReport {
    const entered = reportIn(call, 'data')
    // `empty` fills in fields that the stored report lacks.
    const before = { ...empty, ...writableContractOf(call).damageReport }
    // A caller that does not say what it has shown replaces the whole.
    const shown = call.parameters.has('shown') ? reportIn(call, 'shown') : before
    const stored = merged(entered, shown, before)
    // A text conflicts only if it was changed elsewhere and the merge would overwrite it. The same
    // words entered on both sides are no conflict, and points can't conflict, as they are merged
    // one by one.
    const replaced = texts.filter((name) => before[name] !== shown[name] && stored[name] !== before[name])
    if (replaced.length > 0) {
      const theirs = replaced.map((name) => before[name])
      return {
        error: `${changedElsewhere(theirs, call.language)}.`,
        replaced: Object.fromEntries(replaced.map((name) => [name, before[name]])),
      }
    }
    changeOpenContract(call, (contract) => (contract.damageReport = stored))
    return { stored }
  },
}
