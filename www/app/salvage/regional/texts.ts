/*
 * Supplies the wording of the regional mail and bid forms under message keys, each as a pair of an
 * English and a German text.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * The order within a pair matters: English first, then German, as in 'Amount, gross' and 'Betrag,
 * brutto'. Here satisfies checks the entries against Texts but keeps the exact keys in the type of
 * the export, which a plain annotation would widen.
 */
export default {
  'salvage.mail.title': ['E-mail', 'E-Mail'],
  'salvage.mail.cc': ['Copy to', 'Kopie an'],
  'salvage.mail.bcc': ['Blind copy to', 'Blindkopie an'],
  'salvage.mail.resetBcc': ['Restore saved addresses', 'Gespeicherte Adressen einsetzen'],

  'salvage.bid.edit': ['Edit the bid', 'Gebot bearbeiten'],
  'salvage.bid.knownBuyer': ['Known buyer', 'Bekannter Aufkäufer'],
  'salvage.bid.addressBook': ['Address book', 'Adressbuch'],
  'salvage.bid.amount': ['Amount, gross', 'Betrag, brutto'],
  'salvage.bid.favourite': [
    'The favourite’s amount is the salvage value.',
    'Der Betrag des Favoriten ist der Restwert.',
  ],
  'salvage.bid.replacesFavourite': [
    'This bid takes the place of the present favourite, and its amount becomes the salvage value.',
    'Dieses Gebot löst den bisherigen Favoriten ab, und sein Betrag wird zum Restwert.',
  ],
  'salvage.bid.confirm': [
    'Has the bidder confirmed the bid since? Enter the date of that.',
    'Hat der Bieter das Gebot seither bestätigt? Tragen Sie das Datum der Bestätigung ein.',
  ],
  'salvage.bid.kept': ['Regional bid', 'Regionales Gebot'],
  'case.edit.salvage.bids.col.bidder_number': ['House number', 'Hausnummer'],
} satisfies Texts
