/** The repair manuals of the sample car. They are made up, and say so. */
import { heatedWindscreen } from '../../sampleCar/windscreens.ts'
import type { Text, WrittenLanguage } from '../../language.ts'

/**
 * Both arguments are strings, so the compiler does not notice when they are swapped: English comes
 * first.
 */
const text = (en: string, de: string): Text => ({ en, de })

/**
 * How much of a manual is shown depends on its format. HTML uses title, steps, picture and
 * seeAlso; PDF uses the same without the picture; IMAGE delivers the picture alone. The writers do
 * not read group, dvns and av, which say what a manual is about.
 */
export interface Manual {
  id: string
  title: Text
  format: 'HTML' | 'PDF' | 'IMAGE'
  /** The construction group; without it the manual is about the whole car. */
  group?: number
  /**
   * One number may stand in several manuals: 9020 is in all three about the windscreen. The two
   * general manuals, G-01 and G-02, have neither this list nor a group.
   */
  dvns?: number[]
  /** The equipment that it is for. */
  av?: number
  /**
   * The order is the order of work, and the texts carry no numbers because html and pdf count
   * them. The list may be empty, as in B-02, which consists of its drawing.
   */
  steps: Text[]
  /** The id of one of the maker's drawings. */
  picture?: string
  /** Other manuals that the reader needs. */
  seeAlso?: string[]
}

/**
 * Goes into the document itself, below the title in HTML and at the head of the content in PDF, so
 * that it stays with a manual that is passed on.
 */
export const sampleNote = text(
  'Sample manual for a made-up car. Do not repair a real vehicle by it.',
  'Musteranleitung für ein erfundenes Fahrzeug. Reparieren Sie danach kein echtes Fahrzeug.',
)

/**
 * The first entry of manuals takes its id from here, so the two cannot drift apart.
 */
export const initialManual = 'G-01'

/** Words of one meaning, so that the search finds a manual by each of them. */
export const synonyms: Record<WrittenLanguage, string[]> = {
  en: ['bumper#fascia', 'wing#fender', 'windscreen#windshield'],
  de: ['Stoßfänger#Stoßstange', 'Windschutzscheibe#Frontscheibe'],
}

/**
 * An id must be unique, because findManual stops at the first match. Every id in seeAlso has to
 * exist in this list, or writing the manual that names it fails. References may form a circle, as
 * 720-01 and 720-02 do: linksOf follows them one step only, so nothing runs endlessly. A picture
 * has to be the id of an entry in makerGraphics, otherwise it is left empty.
 */
export const manuals: Manual[] = [
  {
    id: initialManual,
    title: text('About the manufacturer', 'Informationen zum Hersteller'),
    format: 'HTML',
    steps: [
      text('Choose a filter: the whole vehicle, a group or a part.', 'Filter wählen: Fahrzeug, Baugruppe oder Teil.'),
      text('Read the safety notes before any work.', 'Vor jeder Arbeit die Sicherheitshinweise lesen.'),
    ],
    seeAlso: ['G-02'],
  },
  {
    id: 'G-02',
    title: text('Safety notes', 'Sicherheitshinweise'),
    format: 'HTML',
    steps: [
      text('Switch off the ignition and take the key away.', 'Zündung ausschalten und den Schlüssel entfernen.'),
      text('Disconnect the battery and wait ten minutes.', 'Batterie abklemmen und zehn Minuten warten.'),
      text('Lift the car only at its jacking points.', 'Fahrzeug nur an den Aufnahmepunkten anheben.'),
    ],
  },
  {
    id: 'B-01',
    title: text('Front bumper cover: remove and refit', 'Stoßfängerverkleidung vorn aus- und einbauen'),
    format: 'HTML',
    group: 1,
    dvns: [1010, 1020, 1030, 1050],
    steps: [
      text('Mask the edges of wings and headlamps.', 'Kanten von Kotflügeln und Scheinwerfern abkleben.'),
      text('Undo the three upper and two lower bolts.', 'Die drei oberen und zwei unteren Schrauben lösen.'),
      text('With a helper, pull the cover forward.', 'Verkleidung zu zweit nach vorn abziehen.'),
      text('Unplug fog lamps and parking sensors.', 'Nebelscheinwerfer und Parksensoren abstecken.'),
      text('Refit in reverse order; tighten to 6 Nm.', 'Einbau in umgekehrter Reihenfolge; mit 6 Nm anziehen.'),
    ],
    picture: '1',
    seeAlso: ['B-02', 'G-02'],
  },
  {
    id: 'B-02',
    title: text('Bumper beam: fixing points', 'Stoßfängerquerträger: Befestigungspunkte'),
    format: 'IMAGE',
    group: 1,
    dvns: [1090, 1100, 1101],
    steps: [],
    picture: '2',
  },
  {
    id: 'B-03',
    title: text('Front wing: replace', 'Kotflügel ersetzen'),
    format: 'HTML',
    group: 4,
    dvns: [4010, 4011, 4020, 4021],
    steps: [
      text('Remove bumper cover and wheel arch liner.', 'Stoßfängerverkleidung und Radhausschale ausbauen.'),
      text('Undo the bolts and cut the sealing bead.', 'Schrauben lösen und die Dichtnaht durchtrennen.'),
      text('Align the new wing with gaps of 3.5 mm.', 'Neuen Kotflügel mit 3,5 mm Spaltmaß ausrichten.'),
    ],
    seeAlso: ['B-01'],
  },
  {
    id: 'B-04',
    title: text('Front door: remove and refit', 'Tür vorn aus- und einbauen'),
    format: 'HTML',
    group: 5,
    dvns: [5010, 5011],
    steps: [
      text('Unplug the wiring at the A-pillar.', 'Leitungssatz an der A-Säule abstecken.'),
      text('Undo the check strap and support the door.', 'Fangband lösen und die Tür abstützen.'),
      text('Undo the hinge bolts and lift the door out.', 'Scharnierschrauben lösen und die Tür ausheben.'),
      text('Refit with new bolts; tighten to 32 Nm.', 'Mit neuen Schrauben einbauen; mit 32 Nm anziehen.'),
    ],
    seeAlso: ['G-02'],
  },
  // The glass comes from the maker 720, who publishes PDF.
  {
    id: '720-01',
    title: text('Windscreen: replace', 'Windschutzscheibe ersetzen'),
    format: 'PDF',
    group: 9,
    dvns: [44_910, 9020],
    steps: [
      text('Remove wiper arms, mouldings and camera.', 'Wischerarme, Leisten und Kamera ausbauen.'),
      text('Cut the adhesive with a cord and lift the glass out.', 'Kleber mit der Schnur trennen, Scheibe ausheben.'),
      text('Prime the flange and bond the new glass.', 'Flansch grundieren und die neue Scheibe einkleben.'),
    ],
    seeAlso: ['720-02'],
  },
  {
    id: '720-02',
    title: text('Windscreen camera: calibrate', 'Kamera der Windschutzscheibe kalibrieren'),
    format: 'PDF',
    group: 9,
    dvns: [44_910, 9020],
    steps: [
      text('Park the empty car on level ground.', 'Das leere Fahrzeug auf ebenem Boden abstellen.'),
      text('Set up the target 1.5 m ahead and start the tester.', 'Tafel 1,5 m davor aufstellen, Tester starten.'),
    ],
    seeAlso: ['720-01'],
  },
  {
    id: '720-03',
    title: text('Heated windscreen: test', 'Beheizbare Windschutzscheibe prüfen'),
    format: 'PDF',
    group: 9,
    dvns: [44_910, 9020],
    av: heatedWindscreen.av,
    steps: [text('Each half must measure 0.4 to 0.6 ohms.', 'Jede Hälfte muss 0,4 bis 0,6 Ohm messen.')],
    seeAlso: ['720-01'],
  },
]

/**
 * Takes null and undefined so that callers can pass on an id that may be absent. No manual has
 * such an id, so the answer is undefined, as it is for an unknown one.
 */
export const findManual = (id: string | null | undefined): Manual | undefined =>
  manuals.find((manual) => manual.id === id)
