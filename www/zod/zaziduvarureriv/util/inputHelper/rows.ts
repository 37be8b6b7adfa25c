/*
 * Takes the builders of input rows off the shared instance for direct import.
 */
import { common } from './commonFields.ts'

export const { createMandatoryIndicator, startInputRow, endInputRow, createDefaultLabel } = common.rows
