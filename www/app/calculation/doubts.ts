/** What an amount was worked out from. */
export type Source = 'damage' | 'vehicle' | 'rates' | 'excess'

/** Why an amount does not hold, or not for certain. A server that sends none of these has no doubts. */
export interface Doubt {
  kind: 'otherModel' | 'outdated' | 'lacksAmounts' | 'noPaintType'
  /** The model that it was worked out for, where the case has another vehicle by now. */
  model?: string
  /** Of an outdated amount: what was changed since. Absent where nobody knows. */
  changed?: Source[]
  /** The names of the amounts that are meant. Absent where it is all those of the record that has the doubt. */
  amounts?: string[]
}
