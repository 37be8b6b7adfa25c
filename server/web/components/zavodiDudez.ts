import type { Component } from '../call.ts'

/** The portal for repair manuals is another system. It tells how many it has, and learns which parts were worked on last. */
export const zavodiDudez: Component = {
  rpGetAmountOfFoundRepairManuals: () => '"12.0"',
  rpBuildListOfEntriesToJson: () => '""',
}
