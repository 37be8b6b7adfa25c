/** What the server presets in a mail about a calculation. */
export interface MailStart {
  dossierName?: string
  /** The number of the contract. */
  az?: string
  userName?: string
  userPhone?: string
  userMail?: string
  userCC?: string
  /** Markup: the fixed opening of the message in a Swiss process. */
  messageIntro?: string
  isSwitzerlandProcess?: boolean
  /** Which result goes along, with its total. */
  resultNote?: string
  /** Goes back with the mail. By this the server knows a second try after an answer that was lost. */
  sendingId?: string
}
