import { calculationResultData } from '../model/calculationResultData.ts'

const colours = ['green', 'yellow', 'red'] as const

/** How the result compares with the value of the vehicle; null when the server says nothing about it. */
export function trafficLight(): { colour: (typeof colours)[number] | 'error'; text: string } | null {
  const { evalError, evalWarnLevel, evalWarnDesc } = calculationResultData
  if (evalError) return { colour: 'error', text: evalError }
  const colour = colours[evalWarnLevel ?? -1]
  return colour ? { colour, text: evalWarnDesc ?? '' } : null
}
