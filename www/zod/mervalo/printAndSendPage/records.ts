/** What the server tells the print-and-send page. Only types stand here. */
import type { ContactOutput } from '../templates/records.ts'
import type { VehicleRecord } from '../vehicleChapter/rows.ts'

type Text = string | null

export interface AttachmentRow {
  id: string
  description: string
  docType: string
  link: string
}

export interface AttachedPicture extends AttachmentRow {
  /** The address of a small version. */
  thumbnail: string
}

/** The person or company that the claim is about. */
interface InsuredParty {
  /** The heading that says who it is. */
  cavdKzVersUm?: Text
  /** "true" for a company. */
  isCompanyAdress?: Text
  cpkkNameKurz?: Text
  cpkkNameLang?: Text
  cpkkVorname?: Text
  cpkkName?: Text
  cpkkAnrede?: Text
  cpkkTelPrivat?: Text
  cpkkEMail?: Text
  cpanAdrLkz?: Text
  cpanStrasse?: Text
  cpanStrNr?: Text
  cpanPlzStr?: Text
  cpanOrt?: Text
}

interface InsurerAddress {
  titlePrint?: Text
  clientNumber?: Text
  txtStreet?: Text
  /** The postcode of the street. */
  txtZip2?: Text
  txtCity?: Text
  txtCountryClientForPrint?: Text
  /** The postcode of the PO box. */
  txtZip1?: Text
  txtPOBox?: Text
  txtPhone?: Text
  txtPhoneMobile?: Text
  txtPhoneOffice?: Text
  email?: Text
  txtAddition1?: Text
  txtAddition2?: Text
  txtFax?: Text
}

/** Its texts are plain. */
export interface InsuranceRecord extends InsuredParty, InsurerAddress {
  cavdDatumScha?: Text
  insuranceName?: Text
  insuranceType?: Text
  cavdVersschNr?: Text
  franchise?: Text
  cavdSchadenNr?: Text
  /** The insurer's address is shown. */
  printManualInsuranceData?: boolean
}

/** They become members of the page object. */
export interface SendingFacts {
  /** Without an insurer the case is published in the claims product. */
  insuranceName?: Text
  /** "N" when the insurer can't be reached over the network. */
  cfvuKzVersaG?: Text
  showGdvSendDialog?: boolean
  isGdvCase?: boolean
  isEventList?: boolean
  /** Both of a claim that exists already. */
  claimId?: Text
  networkType?: Text
}

export interface PrintAndSendData {
  ownerAddress?: ContactOutput
  vehicle: VehicleRecord
  insurance?: InsuranceRecord
  attachments: AttachmentRow[]
  sending: SendingFacts
  /** When it was last sent, or why it can't be. */
  sendingNote?: string
}

export interface SendingAnswer {
  /** The case was sent, whatever `errorMessage` says. */
  redirect?: boolean
  errorMessage?: string
  /** Nothing was sent, since the calculation is no longer the one that the dialog has named, but this one. */
  resultNote?: string
  target?: string
}

export interface ClaimTemplate {
  /** The entry "OPEN" has none. */
  id?: number
  name: string
  owner?: { id: number; name: string }
  networkType?: { name: string; icon?: string }
}
