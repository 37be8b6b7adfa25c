import type { DamageReport } from '../../../www/zod/mervalo/damageReportPopup/record.ts'
import { changeOpenContract, contractOf, jsonIn, type Component } from '../call.ts'
import { refusal } from '../refusals.ts'

const isText = (value: unknown): value is string => typeof value === 'string' && value.length <= 4000
const isPoint = (value: unknown): value is string => typeof value === 'string' && /^chkBox_[1-5]_[1-5]$/.test(value)

/** For the component of every page that opens the damage report. */
export const damageReportActions: Component = {
  getDamageDialogJson: (call) => contractOf(call).damageReport,

  setDamageDialogJson(call) {
    const { damageDesc, selCheckBoxes, accidentDesc } = jsonIn<Record<keyof DamageReport, unknown>>(call, 'data') ?? {}
    if (!isText(damageDesc) || !isText(accidentDesc) || !Array.isArray(selCheckBoxes) || !selCheckBoxes.every(isPoint))
      throw refusal('unreadable', call.language)
    changeOpenContract(call, (contract) => (contract.damageReport = { damageDesc, selCheckBoxes, accidentDesc }))
  },
}
