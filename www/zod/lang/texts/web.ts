/*
 * Supplies the wording of the frame around the pages: sign-in, menus, paging, the contract list
 * and the outbox. Each entry maps a dotted key to a pair of texts, English first and German
 * second, and there is no logic here. Texts are asked for by key, so renaming a key means changing
 * its callers too. A {0} marks the place of a value, and both languages of such an entry have to
 * carry it.
 */
import type { Texts } from '../texts.ts'

/**
 * `as const` keeps keys and texts as literal types, and `satisfies` checks them against Texts
 * without widening them. Some entries depend on each other: the hint for an empty contract list
 * quotes the label "New contract", in German „Neuer Vorgang“, so a change to that label has to be
 * repeated in the hint. A single position has an entry of its own, because the plural filled with
 * 1 would read "1 positions".
 */
export default {
  'mervalo.lbl.product': ['Motor claims', 'Motor claims'],
  'mervalo.lbl.readOnly': ['View only.', 'Nur Ansicht.'],
  'mervalo.lbl.pageFailed': ['The page cannot be shown', 'Die Seite kann nicht angezeigt werden'],
  'mervalo.btn.leaveUnsaved': ['Leave without saving', 'Ohne Speichern verlassen'],
  'mervalo.lbl.signedOutUnsaved': [
    'You have been signed out. Your entries on this page are not saved yet.',
    'Sie wurden abgemeldet. Ihre Eingaben auf dieser Seite sind noch nicht gespeichert.',
  ],
  'mervalo.btn.signInBeside': [
    'Sign in in a new window, then go on here',
    'In neuem Fenster anmelden und dann hier fortfahren',
  ],
  'mervalo.btn.retry': ['Try again', 'Erneut versuchen'],
  'mervalo.btn.toContracts': ['Go to the contracts', 'Zu den Vorgängen'],
  'mervalo.btn.toContent': ['Skip the menu', 'Menü überspringen'],
  'common.btn.pageBack': ['Back', 'Zurück'],
  'common.btn.pageNext': ['Next', 'Weiter'],
  'common.btn.logout': ['Sign out', 'Abmelden'],
  'common.tt.moveChapter': ['Drag to move', 'Zum Verschieben ziehen'],

  'mervalo.lbl.menu.flow': ['Pages of the contract', 'Seiten des Vorgangs'],
  'mervalo.lbl.menu.more': ['Further pages', 'Weitere Seiten'],
  'mervalo.lbl.menu.administration': ['Administration', 'Verwaltung'],
  'mervalo.lbl.menu.contracts': ['Contracts', 'Vorgänge'],
  'mervalo.lbl.menu.outbox': ['Outbox', 'Postausgang'],
  'mervalo.lbl.menu.partSelection': ['Part selection', 'Teileauswahl'],

  'mervalo.btn.signIn': ['Sign in', 'Anmelden'],
  'mervalo.lbl.signIn.email': ['E-mail', 'E-Mail'],
  'mervalo.lbl.signIn.password': ['Password', 'Passwort'],
  'mervalo.lbl.signIn.company': ['Company', 'Firma'],
  'mervalo.lbl.signIn.language': ['Language', 'Sprache'],

  'mervalo.lbl.contracts.new': ['New contract', 'Neuer Vorgang'],
  'mervalo.lbl.contracts.open': ['Open', 'Öffnen'],
  'mervalo.lbl.contracts.otherWays': ['Other ways to open it', 'Anders öffnen'],
  'mervalo.lbl.contracts.openOlder': ['Open in the older pages', 'In den älteren Seiten öffnen'],
  'mervalo.lbl.contracts.contract': ['Contract', 'Vorgang'],
  'mervalo.lbl.contracts.vehicle': ['Vehicle', 'Fahrzeug'],
  'mervalo.lbl.contracts.kind': ['Country or edition', 'Land oder Edition'],
  'mervalo.lbl.contracts.modified': ['Changed', 'Geändert'],
  'mervalo.lbl.contracts.total': ['Total with VAT', 'Summe mit MwSt.'],
  'mervalo.lbl.contracts.calculation': ['Calculation {0}', 'Kalkulation {0}'],
  'mervalo.lbl.contracts.withoutCase': ['Without a case', 'Ohne Fall'],
  'mervalo.lbl.contracts.onePosition': ['1 position', '1 Position'],
  'mervalo.lbl.contracts.positions': ['{0} positions', '{0} Positionen'],
  'mervalo.lbl.contracts.none': [
    'There are no contracts yet. Begin with "New contract".',
    'Es gibt noch keine Vorgänge. Beginnen Sie mit „Neuer Vorgang“.',
  ],

  'mervalo.lbl.outbox.about': [
    'Nothing leaves this trial server. What your company sends is listed here instead.',
    'Dieser Testserver verschickt nichts. Was Ihre Firma sendet, steht stattdessen hier.',
  ],
  'mervalo.lbl.outbox.none': ['Nothing has been sent yet.', 'Bisher wurde nichts gesendet.'],
} as const satisfies Texts
