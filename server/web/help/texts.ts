/*
 * Holds the help texts and release notes of the web pages as plain data, in English and German. A
 * text is reached by page name, then language, then help level, and every topic also has a title
 * for its page. The topics written here and those spread in from sidePages form one flat table, so
 * a reader of helpTopics need not know where a topic was written. The order of helpLevels carries
 * meaning, since a reader at one level also gets the texts of the levels before it. Several texts
 * quote labels of buttons and menus, so a label that is renamed has to be changed here too.
 */
import type { HelpLevel } from '../../../www/zod/global/tools/records.ts'
import { sidePages } from './sidePages.ts'
import type { WrittenLanguage } from '../../language.ts'

/** Each shows what those before it show, and more. */
export const helpLevels: readonly HelpLevel[] = ['basics', 'advanced', 'expert']

/**
 * The title stands beside the levels and is shared by them. Since Record asks for a text for every
 * HelpLevel, a level added to that type stops each topic from compiling until it has one. The
 * array helpLevels gives no such warning and has to be extended by hand. A text must continue the
 * one before it rather than repeat it: at "advanced", the page calculationResultPage explains
 * first what the result lists, then that the number of a position leads to its part.
 */
export type HelpTopic = { title: string } & Record<HelpLevel, string>

/**
 * The inner Record makes both languages compulsory, so a topic with only an English text does not
 * compile. The outer key is any string: a misspelt page name is accepted here and its topic is
 * then not found under the real name. In helpTopics the spread of sidePages comes last, so if a
 * name were in both places, the topic from sidePages would replace the one written above it,
 * without a message.
 */
export type HelpTopics = Record<string, Record<WrittenLanguage, HelpTopic>>

/** By the name of their page; "index" is for the pages that have none. */
export const helpTopics: HelpTopics = {
  index: {
    en: {
      title: 'Finding your way',
      basics:
        'The menu at the top leads through the pages of the open contract. A page is saved when you leave it by the menu.',
      advanced:
        'While a colleague works on the case, or its state locks it, you can only view the contract. A line below the menu says why.',
      expert:
        'The app and these pages work on the same contract. What one of them stores, the other shows when it is opened next.',
    },
    de: {
      title: 'Orientierung',
      basics:
        'Das Menü oben führt durch die Seiten des geöffneten Vorgangs. Eine Seite wird gespeichert, wenn Sie sie über das Menü verlassen.',
      advanced:
        'Solange jemand anderes den Fall bearbeitet oder sein Status ihn sperrt, können Sie den Vorgang nur ansehen. Eine Zeile unter dem Menü nennt den Grund.',
      expert:
        'Die App und diese Seiten arbeiten am selben Vorgang. Was die eine Seite speichert, zeigt die andere beim nächsten Öffnen.',
    },
  },
  contractListPage: {
    en: {
      title: 'Contracts',
      basics:
        'The list shows the contracts of your company with their totals. "Open" leads to the pages of a contract.',
      advanced: 'Every calculation of a case is a contract. "New contract" begins one that belongs to no case.',
      expert:
        'Country and edition belong to the contract. They decide on currency, VAT and the functions that are offered.',
    },
    de: {
      title: 'Vorgänge',
      basics: 'Die Liste zeigt die Vorgänge Ihrer Firma mit ihren Summen. „Öffnen“ führt zu den Seiten eines Vorgangs.',
      advanced:
        'Jede Kalkulation eines Falls ist ein Vorgang. „Neuer Vorgang“ beginnt einen, der zu keinem Fall gehört.',
      expert: 'Land und Edition gehören zum Vorgang. Sie bestimmen Währung, MwSt. und die angebotenen Funktionen.',
    },
  },
  graphicalPartSelectionPage: {
    en: {
      title: 'Part selection',
      basics:
        'Choose a zone of the vehicle, then the damaged part and what is to be done with it. Every change is saved and calculated at once.',
      advanced:
        'The menu of the part selection has the comment on the order and the damage report for the insurer, with the points of impact.',
      expert:
        'In the settings you can have painting added by itself, choose the first work number of manual lines, and switch on keyboards for a pen.',
    },
    de: {
      title: 'Teileauswahl',
      basics:
        'Wählen Sie eine Zone des Fahrzeugs, dann das beschädigte Teil und die Arbeit daran. Jede Änderung wird sofort gespeichert und berechnet.',
      advanced:
        'Im Menü der Teileauswahl stehen der Kommentar zum Vorgang und der Schadenbericht für die Versicherung mit den Anstoßpunkten.',
      expert:
        'In den Einstellungen können Sie die Lackierung automatisch ergänzen lassen, die erste Arbeitsnummer manueller Zeilen wählen und Tastaturen für den Stift einschalten.',
    },
  },
  contractOpeningPage: {
    en: {
      title: 'Contract data',
      basics:
        'This page has the owner, the vehicle and the insurance of the contract. Fields with a star are needed before you go on.',
      advanced: 'If something is missing, a list at the bottom names it. A tap on a line leads to its field.',
      expert: 'Chapters that you fold away stay so the next time.',
    },
    de: {
      title: 'Vorgangsdaten',
      basics:
        'Hier stehen Halter, Fahrzeug und Versicherung des Vorgangs. Felder mit einem Stern werden gebraucht, bevor es weitergeht.',
      advanced: 'Fehlt etwas, nennt es eine Liste am unteren Rand. Tippen Sie auf eine Zeile, um zum Feld zu kommen.',
      expert: 'Kapitel, die Sie zuklappen, bleiben es auch beim nächsten Mal.',
    },
  },
  activityRelatedDataPage: {
    en: {
      title: 'Cost rates',
      basics:
        'The labour rates, paint and discounts with which this contract is calculated. When they are saved, the total follows.',
      advanced: '"Load" replaces all rates of the contract by a set of your company.',
      expert: 'Assessors keep the sets under "Administration". Drag a chapter by the lines at its right to move it.',
    },
    de: {
      title: 'Kostensätze',
      basics:
        'Löhne, Lackierung und Rabatte, mit denen dieser Vorgang kalkuliert wird. Sind sie gespeichert, ändert sich die Summe.',
      advanced: '„Laden“ ersetzt alle Sätze des Vorgangs durch eine Kostensatzvorlage Ihrer Firma.',
      expert:
        'Sachverständige pflegen die Kostensätze unter „Verwaltung“. Ein Kapitel verschieben Sie an den Linien rechts neben seinem Titel.',
    },
  },
  calculationResultPage: {
    en: {
      title: 'Calculation result',
      basics: 'The result lists parts, labour and painting, with the total at the end.',
      advanced: 'The number of a position leads to its part in the part selection.',
      expert:
        '"Show only" leaves out what you do not need at the moment. The total stays that of the whole calculation.',
    },
    de: {
      title: 'Ergebnis der Kalkulation',
      basics: 'Das Ergebnis zeigt Ersatzteile, Arbeitslohn und Lackierung, am Ende die Summe.',
      advanced: 'Die Nummer einer Position führt zu ihrem Teil in der Teileauswahl.',
      expert: '„Nur anzeigen“ lässt weg, was Sie gerade nicht brauchen. Die Summe bleibt die der ganzen Kalkulation.',
    },
  },
  printAndSendPage: {
    en: {
      title: 'Print and send',
      basics:
        '"Print" makes a PDF of what you choose. "Send" hands the case to the insurer, with the attachments listed here.',
      advanced: 'What was sent stands in the outbox, which the list of contracts leads to.',
      expert: 'Which documents are ticked at first is set under "Administration", "Print layouts".',
    },
    de: {
      title: 'Druck und Versand',
      basics:
        '„Drucken“ erstellt ein PDF aus dem, was Sie wählen. „Senden“ übergibt den Fall der Versicherung, mit den Anlagen dieser Seite.',
      advanced: 'Was gesendet wurde, steht im Postausgang, zu dem die Liste der Vorgänge führt.',
      expert: 'Was anfangs angekreuzt ist, legen Sie unter „Verwaltung“, „Drucklayouts“ fest.',
    },
  },
  ...sidePages,
}

/**
 * A language without a list does not compile, but nothing compares the lists themselves. They are
 * parallel by position: the second note is the one about comments in both languages, the third the
 * one about the damage report. A new note therefore goes into both lists at the same place. The
 * notes are bare strings without a key, so other code can tell them apart only by their index or
 * their wording, and sorting one list alone would break the match.
 */
export const releaseNotes: Record<WrittenLanguage, string[]> = {
  en: [
    'Contracts open in the browser, with the same positions and totals as in the app.',
    'Orders and single parts take a comment.',
    'The damage report for the insurer records the points of impact and can be printed.',
    'The part selection keeps your own settings.',
  ],
  de: [
    'Vorgänge lassen sich im Browser öffnen, mit denselben Positionen und Summen wie in der App.',
    'Vorgänge und einzelne Teile können einen Kommentar erhalten.',
    'Der Schadenbericht für die Versicherung hält die Anstoßpunkte fest und lässt sich drucken.',
    'Die Teileauswahl merkt sich Ihre persönlichen Einstellungen.',
  ],
}
