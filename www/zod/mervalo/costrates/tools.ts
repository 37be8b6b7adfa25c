/** The vocabulary of the cost-rate tabs, and the builders of their rows. */
export * from './base/constants.ts'
export * from './base/names.ts'
export * from './base/rows/elements.ts'
export * from './base/values.ts'
