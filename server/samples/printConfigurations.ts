/*
 * Supplies the sample print configurations, each with a value for every flag that the results
 * formula lists.
 */
import { printFlags, printGroups } from '../../www/app/results/resultsFormula.ts'

/** A named set of print flags, which all users of a company share. */
export interface PrintConfiguration {
  id: string
  clientId: string
  name: string
  flags: Record<string, boolean | null>
}

/**
 * Asks `isOn` about each known flag, so a switched-off flag is stored as false rather than left
 * out.
 */
const sample = (id: string, name: string, isOn: (flag: string) => boolean): PrintConfiguration => ({
  id,
  clientId: 'nordlicht',
  name,
  flags: Object.fromEntries(printFlags.map((flag) => [flag, isOn(flag)])),
})

/**
 * Builds new objects on each call, so changes to one set don't reach another.
 */
export const createPrintConfigurations = (): PrintConfiguration[] => [
  sample('print-full', 'Vollständiges Gutachten', () => true),
  sample(
    'print-repair',
    'Nur Reparatur',
    (flag) => printGroups.repair.includes(flag) || flag === 'print_duration_repair',
  ),
]
