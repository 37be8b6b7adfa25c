import { vin, type TextRule } from '../../../fields/textRules.ts'
import { Config } from '../../../shell/config.ts'

/** Cuts a VIN to its length, whether it is typed or pasted. Blanks between its groups don't count. */
export const limitedVin: TextRule = {
  read(typed) {
    const { value } = vin.read(typed)
    const cut = value.slice(0, Config.vin.size)
    return cut === value ? { value } : { value: cut, text: cut }
  },
}
