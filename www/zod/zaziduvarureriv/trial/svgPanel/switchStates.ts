/** What the switches of the quick selector make of a part. */
export interface Sides {
  left: boolean
  right: boolean
}

export const resultColors = { blue: '#1391F2', green: '#008000', red: '#ff0000' }

const colorOfState = {
  switchOnlyLeftBlue: resultColors.blue,
  switchOnlyRightBlue: resultColors.blue,
  switchBothBlue: resultColors.blue,
  switchBothGreen: resultColors.green,
  switchBothRed: resultColors.red,
}
export type SwitchState = keyof typeof colorOfState

/** Null while all switches of the part are off. */
export function stateOf(has: Sides, on: Sides): SwitchState | null {
  if (!on.left && !on.right) return null
  if (!has.right) return 'switchOnlyLeftBlue'
  if (!has.left) return 'switchOnlyRightBlue'
  if (on.left && on.right) return 'switchBothBlue'
  return on.left ? 'switchBothGreen' : 'switchBothRed'
}

/** The states stand in the order of their last change. Empty without any. */
export function resultColorOf(states: Iterable<SwitchState>): string {
  const colors = [...states].map((state) => colorOfState[state])
  return colors.includes(resultColors.blue) ? resultColors.blue : (colors.at(-1) ?? '')
}
