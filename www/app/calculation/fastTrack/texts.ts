/*
 * Holds the wording of the sketch in one table, keyed by message key, with English first and
 * German second in each entry. Most keys are written out, while those of the parts are built from
 * a number, singly or as a left and right pair. Keys for parts, damage types and views must match
 * the ones that `records.ts` composes from ids, codes and description keys, so a new code needs
 * its entry under exactly that spelling. The page tests look for some of the English words, such
 * as 'Zoom in' and 'Left side', and have to change along with them.
 */
import type { Texts } from '../../shell/texts.ts'

/**
 * `part(3010)` gives 'module.FastTrack.Part.ZAVID_3010', the same key that `partNameKey` makes of
 * the id 'ZAVID_3010'. The prefix is thus written in two places that must stay alike.
 */
const part = (dvn: number): string => `module.FastTrack.Part.ZAVID_${dvn}`

/** The right-hand part has the next number. */
const pair = (dvn: number, english: string, german: string): Texts => ({
  [part(dvn)]: [`${english} left`, `${german} links`],
  [part(dvn + 1)]: [`${english} right`, `${german} rechts`],
})

/**
 * `{number}` is a placeholder and has to stay as it is in both languages. Each `pair` fills two
 * keys: 2010 with 'Headlamp' yields 'Headlamp left' under 2010 and 'Headlamp right' under 2011. A
 * number given to `pair` therefore also takes up the next one. Should two entries share a key, the
 * later one wins without an error, as the keys are computed at run time. `satisfies` checks the
 * shape of the entries, not whether a key is ever asked for.
 */
export default {
  'case.edit.calculations.Fast_Track': ['Fast track', 'Schnellerfassung'],
  'case.edit.calculations.FastTrack.disabledMessage': [
    'The damage of this calculation was captured in another way. For the fast track, begin a new calculation in the menu beside its name.',
    'Die Schäden dieser Kalkulation wurden auf anderem Weg erfasst. Legen Sie für die Schnellerfassung im Menü neben ihrem Namen eine neue Kalkulation an.',
  ],
  'case.edit.valuation.Comment': ['Comment', 'Bemerkung'],

  'module.FastTrack.message.Loading': ['Loading the sketch …', 'Die Skizze wird geladen …'],
  'module.FastTrack.message.Error': [
    'The sketch could not be loaded. Check the connection.',
    'Die Skizze konnte nicht geladen werden. Prüfen Sie die Verbindung.',
  ],
  'module.FastTrack.noViews': [
    'There is no sketch of this vehicle. Mark the damage on the car instead.',
    'Für dieses Fahrzeug gibt es keine Skizze. Markieren Sie die Schäden stattdessen am Auto.',
  ],
  'module.FastTrack.views': ['Views of the car', 'Ansichten des Autos'],
  'module.FastTrack.zoomIn': ['Zoom in', 'Vergrößern'],
  'module.FastTrack.zoomOut': ['Zoom out', 'Verkleinern'],
  'module.FastTrack.hint': ['Tap a damaged part.', 'Tippen Sie auf ein beschädigtes Teil.'],
  'module.FastTrack.count': ['Damaged parts: {number}', 'Beschädigte Teile: {number}'],
  'module.FastTrack.unsaved': ['Not saved yet:', 'Noch nicht gespeichert:'],
  'module.FastTrack.kept': ['This entry is not saved yet.', 'Diese Eingabe ist noch nicht gespeichert.'],
  'module.FastTrack.hint.remove': [
    'Not damaged after all? Tap the chosen damage again.',
    'Doch nicht beschädigt? Tippen Sie noch einmal auf den gewählten Schaden.',
  ],
  'module.FastTrack.hint.removed': [
    'OK removes the damage and its comment.',
    'OK entfernt den Schaden und seine Bemerkung.',
  ],
  'module.FastTrack.hint.commentAlone': [
    'Choose a damage, or the comment will not be saved.',
    'Wählen Sie einen Schaden, sonst wird die Bemerkung nicht gespeichert.',
  ],

  'module.FastTrack.GraphicName.top': ['From above', 'Von oben'],
  'module.FastTrack.GraphicName.front': ['Front', 'Vorn'],
  'module.FastTrack.GraphicName.rear': ['Rear', 'Hinten'],
  'module.FastTrack.GraphicName.left': ['Left side', 'Linke Seite'],
  'module.FastTrack.GraphicName.right': ['Right side', 'Rechte Seite'],

  'module.FastTrack.DamageType.SCRATCH': ['Scratch', 'Kratzer'],
  'module.FastTrack.DamageType.DENT': ['Small dent', 'Kleine Delle'],
  'module.FastTrack.DamageType.LARGE_DENT': ['Large dent', 'Große Delle'],
  'module.FastTrack.DamageType.CRACK': ['Crack', 'Riss'],
  'module.FastTrack.DamageType.DESTROYED': ['Beyond repair', 'Nicht reparierbar'],
  'module.FastTrack.DamageType.DESTROYED_ARCH': ['Only the wheel arch beyond repair', 'Nur Radlauf nicht reparierbar'],
  'module.FastTrack.DamageType.BROKEN': ['Broken', 'Gebrochen'],
  'module.FastTrack.DamageType.BROKEN_PLAIN_CAP': ['Broken, cap without paint', 'Gebrochen, Kappe unlackiert'],
  'module.FastTrack.DamageType.BROKEN_PAINTED_CAP': ['Broken, painted cap', 'Gebrochen, Kappe lackiert'],
  'module.FastTrack.DamageType.BROKEN_LED': ['LED headlamp broken', 'LED-Scheinwerfer gebrochen'],
  'module.FastTrack.DamageType.BROKEN_HALOGEN': ['Halogen headlamp broken', 'Halogenscheinwerfer gebrochen'],
  'module.FastTrack.DamageType.ONE_RIM': ['One alloy wheel damaged', 'Eine Leichtmetallfelge beschädigt'],
  'module.FastTrack.DamageType.BOTH_RIMS': ['Both alloy wheels damaged', 'Beide Leichtmetallfelgen beschädigt'],
  'module.FastTrack.DamageType.ONE_STEEL_WHEEL': ['One steel wheel damaged', 'Ein Stahlrad beschädigt'],
  'module.FastTrack.DamageType.BOTH_STEEL_WHEELS': ['Both steel wheels damaged', 'Beide Stahlräder beschädigt'],

  [part(1010)]: ['Front bumper', 'Stoßfänger vorn'],
  [part(1030)]: ['Radiator grille', 'Kühlergrill'],
  [part(3010)]: ['Bonnet', 'Motorhaube'],
  [part(8010)]: ['Roof', 'Dach'],
  [part(10010)]: ['Tailgate', 'Heckklappe'],
  [part(10040)]: ['Tailgate window', 'Heckscheibe'],
  [part(11010)]: ['Rear bumper', 'Stoßfänger hinten'],
  [part(44910)]: ['Windscreen', 'Windschutzscheibe'],
  ...pair(1070, 'Fog lamp', 'Nebelscheinwerfer'),
  ...pair(2010, 'Headlamp', 'Scheinwerfer'),
  ...pair(4010, 'Front wing', 'Kotflügel'),
  ...pair(5010, 'Front door', 'Tür vorn'),
  ...pair(5030, 'Front door window', 'Türscheibe vorn'),
  ...pair(5190, 'Exterior mirror', 'Außenspiegel'),
  ...pair(6010, 'Rear door', 'Tür hinten'),
  ...pair(6230, 'Rear door window', 'Türscheibe hinten'),
  ...pair(7010, 'Quarter panel', 'Seitenwand'),
  ...pair(7120, 'Sill moulding', 'Schwellerleiste'),
  ...pair(11060, 'Rear lamp', 'Heckleuchte'),
  ...pair(12010, 'Wheels', 'Räder'),
} satisfies Texts
