/** As page and server exchange it. */
export interface DamageReport {
  damageDesc: string
  /** The points of impact, row by row: "chkBox_1_5" is the top right one. */
  selCheckBoxes: string[]
  accidentDesc: string
}
