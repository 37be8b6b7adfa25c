/*
 * Reads the dent inputs from the document and joins them with the time unit values of a reply.
 */
import { page, type DentInputs, type DentValues } from './types.ts'

const valueOf = (selector: string): string | undefined => document.querySelector<HTMLInputElement>(selector)?.value

export const dentValues: DentValues = {
  getBulgeValues(target) {
    target.bulgeArea = valueOf('#bulgearea input')
    target.dFactor = valueOf('input[name="level"]:checked')
    target.workTime = valueOf('#worktime_input')
  },

  getBulgeDialogValuesBySoftEdge(reply) {
    const inputs: DentInputs = {}
    // Called through the page, so that a `getBulgeValues` laid over this one is used.
    page().getBulgeValues(inputs)
    // The reply holds lists under bracketed names: `{'data[timeUnits]': ['12']}` gives '12', and a
    // missing name gives undefined.
    const first = (name: string): string | undefined => reply[`data[${name}]`]?.[0]
    return {
      ...inputs,
      timeUnits: first('timeUnits'),
      timeUnitsPerHour: first('timeUnitsPerHour'),
      timeUnitsDecimals: first('timeUnitsDecimals'),
    }
  },
}
