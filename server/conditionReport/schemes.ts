/** What a company has its assessors check. The schemes are made up; nobody administers them here. */
import type { Translations } from '../../www/app/entities/translatableEntity.ts'
import { wordingIn, type Wording } from '../vehicleCatalogue/types.ts'
import type { WrittenLanguage } from '../language.ts'

/**
 * `newReport` makes one locale of a report from each entry here. A further written language has to
 * be added here for the type check to pass, but also in `languageIn` and `translationsOf`, which
 * name the two by hand.
 */
export const localeKeys = { en: 'en_GB', de: 'de_DE' } as const satisfies Record<WrittenLanguage, string>
/**
 * Anything but the German key counts as English, an unknown key included.
 */
export const languageIn = (localeKey: string): WrittenLanguage => (localeKey === localeKeys.de ? 'de' : 'en')
export const translationsOf = (wording: Wording): Translations => ({
  [localeKeys.en]: wordingIn('en', wording),
  [localeKeys.de]: wordingIn('de', wording),
})

/**
 * Shared between positions: `front` and `roof` both offer `panel`, so a change here shows in each
 * position that refers to the list. `positionView` numbers the blocks by their place, which makes
 * "dented" `front-2` at the front and `roof-2` on the roof; a block put in before it shifts these
 * ids.
 */
const blocks = {
  panel: [
    ['scratched', 'verkratzt'],
    ['dented', 'eingedellt'],
    ['stone chips', 'Steinschläge'],
    ['repainted', 'nachlackiert'],
    ['rusty', 'Rost'],
  ],
  glass: [
    ['chipped', 'Steinschlag'],
    ['cracked', 'gerissen'],
    ['clouded', 'blind'],
  ],
  wheel: [
    ['kerb damage', 'Bordsteinschaden'],
    ['tread below the limit', 'Profil unter der Mindesttiefe'],
    ['worn on one side', 'einseitig abgefahren'],
  ],
  trim: [
    ['stained', 'verschmutzt'],
    ['torn', 'eingerissen'],
    ['burn hole', 'Brandloch'],
    ['smells of smoke', 'Rauchgeruch'],
  ],
  unit: [
    ['leaking', 'undicht'],
    ['noisy', 'Geräusche'],
    ['worn', 'verschlissen'],
    ['does not work', 'ohne Funktion'],
  ],
  item: [
    ['missing', 'fehlt'],
    ['incomplete', 'unvollständig'],
    ['to be handed in later', 'wird nachgereicht'],
  ],
} satisfies Record<string, Wording[]>

interface SchemePosition {
  title: Wording
  textBlocks: Wording[]
  /**
   * `positionView` turns this round into `image_upload_available`, so leaving it out means that
   * photos can be uploaded.
   */
  hasNoPhotos?: boolean
  hasNoCosts?: boolean
}

/**
 * `satisfies` checks the entries but keeps their names, from which `PositionKey` is derived.
 * Reports store these names: if one is removed or renamed, `schemePosition` finds nothing for a
 * stored position, and `positionView` fails when it takes the result apart.
 */
const positions = {
  front: { title: ['Front bumper and grille', 'Stoßfänger vorn und Grill'], textBlocks: blocks.panel },
  bonnet: { title: ['Bonnet', 'Motorhaube'], textBlocks: blocks.panel },
  left: { title: ['Left side', 'Seite links'], textBlocks: blocks.panel },
  rear: { title: ['Rear bumper and tailgate', 'Stoßfänger hinten und Heckklappe'], textBlocks: blocks.panel },
  right: { title: ['Right side', 'Seite rechts'], textBlocks: blocks.panel },
  roof: { title: ['Roof', 'Dach'], textBlocks: blocks.panel },
  glass: { title: ['Windows and lights', 'Scheiben und Leuchten'], textBlocks: blocks.glass },
  wheels: { title: ['Tyres and rims', 'Reifen und Felgen'], textBlocks: blocks.wheel },
  seats: { title: ['Seats', 'Sitze'], textBlocks: blocks.trim },
  trim: { title: ['Dashboard and trim', 'Armaturentafel und Verkleidungen'], textBlocks: blocks.trim },
  boot: { title: ['Boot', 'Kofferraum'], textBlocks: blocks.trim },
  engine: { title: ['Engine and gearbox', 'Motor und Getriebe'], textBlocks: blocks.unit },
  brakes: { title: ['Brakes and suspension', 'Bremsen und Fahrwerk'], textBlocks: blocks.unit },
  drive: { title: ['Test drive', 'Probefahrt'], textBlocks: blocks.unit, hasNoPhotos: true, hasNoCosts: true },
  keys: { title: ['Keys', 'Schlüssel'], textBlocks: blocks.item },
  papers: { title: ['Papers and service record', 'Papiere und Serviceheft'], textBlocks: blocks.item },
} satisfies Record<string, SchemePosition>

export type PositionKey = keyof typeof positions
/**
 * The declared result type lets callers read the optional members from any entry, also from those
 * that don't set them.
 */
export const schemePosition = (key: PositionKey): SchemePosition => positions[key]

export interface Scheme {
  id: string
  title: Wording
  /**
   * A key belongs in one group of a scheme at most. `newReport` makes a position for each mention,
   * and `groupsOf` picks positions by key, so a key in two groups would give two positions that
   * both appear in both groups.
   */
  groups: { title: Wording; positions: PositionKey[] }[]
  /**
   * Should also be in one of the groups: `hasOpenPositions` goes through the positions of the
   * report, so a key without a position would never be asked for.
   */
  mandatory: PositionKey[]
  /** Whoever gets the report is paid by what it takes off the purchase price. */
  isForPurchase?: true
}

/**
 * Reports keep only the `id` and look the rest up here. A changed `mandatory` therefore applies to
 * existing reports at once, while a position added to a group appears only in new ones. The tests
 * of amounts taken over use the first scheme and need its `keys`, which the second one lacks.
 */
export const schemes: Scheme[] = [
  {
    id: 'lease-return',
    title: ['Return of a leased vehicle', 'Leasingrückgabe'],
    groups: [
      {
        title: ['Outside', 'Außen'],
        positions: ['front', 'bonnet', 'left', 'rear', 'right', 'roof', 'glass', 'wheels'],
      },
      { title: ['Inside', 'Innen'], positions: ['seats', 'trim', 'boot'] },
      { title: ['Mechanics', 'Technik'], positions: ['engine', 'brakes', 'drive'] },
      { title: ['Accessories', 'Zubehör'], positions: ['keys', 'papers'] },
    ],
    mandatory: ['wheels', 'keys', 'papers'],
  },
  {
    id: 'trade-in',
    title: ['Quick check for a trade-in', 'Kurzcheck zur Inzahlungnahme'],
    groups: [
      { title: ['Outside', 'Außen'], positions: ['front', 'left', 'rear', 'right', 'wheels'] },
      { title: ['Inside and drive', 'Innen und Fahrt'], positions: ['seats', 'drive'] },
    ],
    mandatory: [],
    isForPurchase: true,
  },
]

export const commentForGreen: Wording = ['no defects found', 'ohne Befund']

export const imageComments: Wording[] = [
  ['see photo', 'siehe Foto'],
  ['hardly visible in the photo', 'auf dem Foto kaum zu erkennen'],
  ['photographed with a scale', 'mit Maßstab fotografiert'],
]
