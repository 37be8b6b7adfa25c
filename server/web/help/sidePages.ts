/** The help for the vehicle of a contract, for settings and outbox, and for the pages of the administration. */
import type { HelpTopics } from './texts.ts'

/**
 * The keys are the names by which a topic is looked up, so renaming one breaks the links to it.
 * The help page shows a level together with those below it, so the advanced and expert texts have
 * to read on from the basics and need not repeat them. The texts are plain: markup would be
 * escaped and appear literally. Both languages of a topic should change together, since search and
 * display each read only one. `satisfies` checks the shape but keeps the exact keys in the type.
 */
export const sidePages = {
  modelPage: {
    en: {
      title: 'Vehicle',
      basics:
        'Here you choose the vehicle of the contract: look it up by its VIN, or go step by step from the manufacturer to the sub type.',
      advanced:
        'After a change to another main type the page asks whether the positions that were entered for the old one are to go.',
      expert:
        'Tick "Not in the catalogue" for a vehicle that the lists lack, and name it yourself. It has no drawings and no prices.',
    },
    de: {
      title: 'Fahrzeug',
      basics:
        'Hier wählen Sie das Fahrzeug des Vorgangs: Fragen Sie es mit der FIN ab oder gehen Sie Schritt für Schritt vom Hersteller bis zum Untertyp.',
      advanced:
        'Wechseln Sie zu einem anderen Haupttyp, fragt die Seite, ob die dafür erfassten Positionen entfernt werden sollen.',
      expert:
        'Fehlt ein Fahrzeug in den Listen, kreuzen Sie „Nicht im Katalog“ an und benennen es selbst. Es hat keine Zeichnungen und keine Preise.',
    },
  },
  equipmentPage: {
    en: {
      title: 'Equipment',
      basics: 'Tick the extras that the vehicle has, and choose its rims and its windscreen.',
      advanced: 'Below a package stands what it holds. The standard equipment at the end is there to look up.',
      expert: 'A new windscreen has the price of the one that is chosen here, so the total may change when you save.',
    },
    de: {
      title: 'Ausstattung',
      basics: 'Kreuzen Sie an, welche Sonderausstattung das Fahrzeug hat, und wählen Sie Felgen und Windschutzscheibe.',
      advanced: 'Unter einem Paket steht, was es enthält. Die Serienausstattung am Ende dient zum Nachsehen.',
      expert:
        'Eine neue Windschutzscheibe hat den Preis der hier gewählten. Deshalb kann sich beim Speichern die Summe ändern.',
    },
  },
  outboxPage: {
    en: {
      title: 'Outbox',
      basics: 'Here you find what your company has sent: cases, mails and orders for parts, each with its attachments.',
      advanced: 'Each entry says when it was sent, on which way and to whom.',
      expert: 'This server is for trying. Nothing leaves it, so you can try every way of sending.',
    },
    de: {
      title: 'Postausgang',
      basics:
        'Hier finden Sie, was Ihre Firma gesendet hat: Fälle, E-Mails und Teilebestellungen, jeweils mit ihren Anlagen.',
      advanced: 'Jeder Eintrag nennt, wann, auf welchem Weg und an wen gesendet wurde.',
      expert: 'Dieser Server dient zum Testen. Er verschickt nichts, Sie können also jeden Versandweg ausprobieren.',
    },
  },
  settingsPage: {
    en: {
      title: 'Settings',
      basics: 'The first tab has your own settings, the second those of your whole company. They count once saved.',
      advanced:
        'VAT rates and paint methods of the company are for new contracts. Those that exist keep what they have.',
      expert: 'Administrators can keep a chapter of the company’s settings to themselves.',
    },
    de: {
      title: 'Einstellungen',
      basics:
        'Der erste Reiter enthält Ihre persönlichen Einstellungen, der zweite die Ihrer ganzen Firma. Sie gelten, sobald sie gespeichert sind.',
      advanced:
        'MwSt.-Sätze und Lackiermethode der Firma gelten für neue Vorgänge. Bestehende behalten, was sie haben.',
      expert: 'Administratoren können sich ein Kapitel der Firmeneinstellungen vorbehalten.',
    },
  },
  administrationPage: {
    en: {
      title: 'Rate sets',
      basics:
        'A rate set holds labour rates, paint and discounts for the contracts of a country. Choose one in the table to see and change its rates.',
      advanced:
        'New contracts begin with the default set. Another set follows it in every rate beside which "Inherit" is ticked.',
      expert:
        'With "Lock" you decide how far a contract may depart from a rate: not at all, only upwards or only downwards.',
    },
    de: {
      title: 'Kostensatzvorlagen',
      basics:
        'Eine Vorlage enthält Löhne, Lackierung und Rabatte für die Vorgänge eines Landes. Wählen Sie eine in der Tabelle, um ihre Sätze zu sehen und zu ändern.',
      advanced:
        'Neue Vorgänge beginnen mit der Standardvorlage. Eine andere Vorlage folgt ihr in jedem Satz, neben dem „Erben“ angekreuzt ist.',
      expert:
        'Mit „Sperre“ legen Sie fest, wie weit ein Vorgang von einem Satz abweichen darf: gar nicht, nur nach oben oder nur nach unten.',
    },
  },
  adminPage: {
    en: {
      title: 'Insurers',
      basics: 'Tick the insurers to which claims are to be sent by default, and save.',
      advanced:
        'The choice counts when a calculation is finished inside another program: only for these insurers it then offers to send.',
      expert: 'Whoever works in these pages can send to every insurer, whether it is ticked or not.',
    },
    de: {
      title: 'Versicherungen',
      basics:
        'Kreuzen Sie die Versicherungen an, an die Schäden standardmäßig übermittelt werden sollen, und speichern Sie.',
      advanced:
        'Die Auswahl zählt, wenn eine Kalkulation in einem anderen Programm abgeschlossen wird: Nur bei diesen Versicherungen wird dort der Versand angeboten.',
      expert: 'Wer in diesen Seiten arbeitet, kann an jede Versicherung senden, ob angekreuzt oder nicht.',
    },
  },
  companyDataPage: {
    en: {
      title: 'Company data',
      basics: 'This page has the address, bank and tax numbers of your company, and its contact persons.',
      advanced: 'A contract can name one of the contact persons.',
      expert:
        'The last chapter changes the default rate set of your country. Contracts that exist keep the rates they have.',
    },
    de: {
      title: 'Firmendaten',
      basics: 'Hier stehen Anschrift, Bankverbindung und Steuernummern Ihrer Firma und ihre Ansprechpartner.',
      advanced: 'Ein Vorgang kann einen der Ansprechpartner nennen.',
      expert: 'Das letzte Kapitel ändert die Standardvorlage Ihres Landes. Bestehende Vorgänge behalten ihre Sätze.',
    },
  },
  layoutAdminPage: {
    en: {
      title: 'Print layouts',
      basics: 'Tick the documents that are to be chosen already when somebody in your company prints.',
      advanced: 'A layout says how the calculation is printed, such as with part numbers.',
      expert: 'Where a print dialog asks for a layout, it offers yours in this order.',
    },
    de: {
      title: 'Drucklayouts',
      basics: 'Kreuzen Sie die Dokumente an, die beim Drucken in Ihrer Firma schon ausgewählt sein sollen.',
      advanced: 'Ein Layout bestimmt, wie die Kalkulation gedruckt wird, zum Beispiel mit Teilenummern.',
      expert: 'Fragt ein Druckdialog nach einem Layout, bietet er Ihre in dieser Reihenfolge an.',
    },
  },
  deltaUpdateTaskConfigPage: {
    en: {
      title: 'Spare-part updates',
      basics: 'Manufacturers’ new part data come in files. "Update now" imports those that are waiting.',
      advanced: 'With "Import automatically" this happens by itself, daily at the time you enter or at an interval.',
      expert: 'The protocol lists what was imported. On this server for trying, the files change no price.',
    },
    de: {
      title: 'Ersatzteil-Updates',
      basics:
        'Neue Teiledaten der Hersteller kommen in Dateien. „Jetzt aktualisieren“ importiert die, die bereitliegen.',
      advanced:
        'Mit „Automatisch importieren“ geschieht das von selbst, täglich zur angegebenen Uhrzeit oder in einem festen Abstand.',
      expert: 'Das Protokoll zeigt, was importiert wurde. Auf diesem Testserver ändern die Dateien keine Preise.',
    },
  },
} satisfies HelpTopics
