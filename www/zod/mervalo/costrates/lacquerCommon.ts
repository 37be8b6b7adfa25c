/** What the tabs of the lacquer methods share. A function whose name ends in "Rows" gives descriptors; "wire…" is for the drawn tab. */
export * from './lacquer/charge.ts'
export * from './lacquer/colours.ts'
export * from './lacquer/infoButtons.ts'
export * from './lacquer/lacquerType.ts'
export * from './lacquer/rows.ts'
export * from './lacquer/supplements.ts'
