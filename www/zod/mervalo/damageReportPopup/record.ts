/** As page and server exchange it. */
export interface DamageReport {
  damageDesc: string
  /** The points of impact, row by row: "chkBox_1_5" is the top right one. */
  selCheckBoxes: string[]
  accidentDesc: string
}

/** Others may have stored theirs since the dialog was opened. */
export interface SavedReport {
  /** What is stored now; absent when the save was refused. */
  stored?: DamageReport
  /** Texts of others that the save would have replaced. */
  replaced?: Partial<DamageReport>
  error?: string
}
