/*
 * Shows a row of small icons, some with text, for the features that apply to a repair position.
 * The `flags` table holds for each icon its image, its title, a test on the position and, where
 * needed, a click handler or text. `getFlagImages` runs the tests in table order and hands each
 * hit to `createImage`. A click handler is markup naming an action, so the action registered at
 * the end of the module has to carry the same name.
 */
import { action, defineActions } from '../../global/actions.ts'
import { attribute, markup, type Markup } from '../../global/markup.ts'
import { load } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { localizationData } from '../model/localizationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../model/records.ts'
import { zodImageData } from '../model/zodImageData.ts'
import { formattingHelper } from './formattingHelper.ts'
import type { IconOptions } from './formattingHelper/helper.ts'
import { imageHelper } from './imageHelper.ts'

/**
 * One row of the table: `applies` decides whether the icon shows, and `click` and `text` are asked
 * only after it has said yes.
 */
interface Flag {
  image: string
  title: string
  applies(position: RepairPosition): boolean
  click?(position: RepairPosition): Markup
  /** What stands behind the icon. */
  text?(position: RepairPosition): string
}

const lacquerCodes = ['L', 'M', 'C']

/**
 * Zero, null and empty values are left out, and each part ends with a space, so the flat value and
 * the percentage can follow each other directly. With neither set the result is an empty string.
 */
function preDamageText({ preDamageFlatValue, preDamagePercentage }: RepairPosition): string {
  const flat =
    preDamageFlatValue && `${formattingHelper.formatCurrency(preDamageFlatValue)} ${localizationData.currency} `
  const percentage = preDamagePercentage && `${formattingHelper.formatFloat(preDamagePercentage, 1)}% `
  return `${flat || ''}${percentage || ''}`
}

/** In the order in which they are shown. */
const flags: Flag[] = [
  {
    image: 'posInfo/images',
    title: 'zozavarudu.lbl.imageExists',
    // The order of the tests matters: the lookup by `processNumber!` relies on the check before
    // it, which also turns away 0. An empty list of images counts as none.
    applies: ({ type, processNumber }) =>
      positionsData.typesWithDvn.includes(type) &&
      Boolean(processNumber) &&
      Boolean(zodImageData.idsByDvn[processNumber!]?.length),
    // The assertion holds because `getFlagImages` builds the click only for positions that passed
    // `applies`.
    click: ({ processNumber }) => action('positionFlagsHelper.openImages', processNumber!),
  },
  {
    image: 'posInfo/predamage',
    title: 'zozavarudu.lbl.preDamage',
    // One of the three is enough. With `preDamage` alone the icon shows and its text is empty.
    applies: ({ preDamage, preDamageFlatValue, preDamagePercentage }) =>
      Boolean(preDamage || preDamageFlatValue || preDamagePercentage),
    text: preDamageText,
  },
  {
    image: 'posInfo/usedPart',
    title: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.usedPart',
    applies: ({ signUsedPart }) => Boolean(signUsedPart),
  },
  {
    image: 'posInfo/external',
    title: 'zozavarudu.lbl.fremdleistung',
    // Either the origin is 2, or the repair code is L, M or C and an external lacquer work number
    // is configured. A missing repair code becomes an empty string, which is not in the list.
    applies: ({ workPositionNumberOrigin, repairCode }) =>
      workPositionNumberOrigin === 2 ||
      (lacquerCodes.includes(repairCode ?? '') && Boolean(configurationData.lacquerExtWorkNumber)),
  },
  {
    image: 'posInfo/carbodyOnly',
    title: 'zozavarudu.lbl.optimization.1',
    // Compared with one value here and with 2 in the next entry, so a position shows at most one
    // of these two icons.
    applies: ({ optimization }) => optimization === 1,
  },
  {
    image: 'posInfo/carbodyNot',
    title: 'zozavarudu.lbl.optimization.2',
    applies: ({ optimization }) => optimization === 2,
  },
  {
    image: 'posInfo/crossSeries',
    title: 'vehicleRepair.lbl.crossSeries',
    applies: ({ crossSeries }) => Boolean(crossSeries),
  },
  {
    image: 'posInfo/fastTrack',
    title: 'zozavarudu.lbl.fastTrack',
    applies: ({ fastTrack }) => Boolean(fastTrack),
  },
]

/**
 * Both functions are called without their object from here on, so they must not depend on `this`.
 */
const { getImageUrl, getButtonImageUrl } = imageHelper

/** `title` is a message string, `click` what `action(...)` gives. */
function createImage(
  image: string,
  title: Maybe<string>,
  size: number,
  { click, id, cssClass }: Pick<IconOptions, 'click' | 'id' | 'cssClass'> = {},
): Markup {
  const attributes = [
    attribute('src', getImageUrl(image)),
    markup` data-title="${formattingHelper.formatMessageEscaped(title)}"`,
    attribute('alt', formattingHelper.formatMessage(title) ?? ''),
    attribute('width', size),
    attribute('height', size),
    click && markup`${click} style="cursor: pointer"`,
    attribute('id', id || null),
    attribute('class', cssClass || null),
  ]
  return markup`<img${attributes}>`
}

/** The small icons that tell what is special about a repair position. */
export const positionFlagsHelper = {
  // A position with `optimization` 1 and `fastTrack` set gives the carbodyOnly icon and then the
  // fastTrack icon, whatever the order of its fields.
  getFlagImages: (position: RepairPosition, size: number): Markup =>
    markup`${flags
      .filter((flag) => flag.applies(position))
      .map((flag) => [
        createImage(flag.image, flag.title, size, { click: flag.click?.(position) }),
        flag.text?.(position),
      ])}`,
  createImage,
  getImageUrl,
  getButtonImageUrl,
}

defineActions({
  'positionFlagsHelper.openImages': async ([dvn]) => {
    // Loaded on the click, so drawing the icons doesn't need the controller. The cast below checks
    // nothing at run time; the number is the one that `click` put into the action.
    const coordinator = await load('zod.controller.mainEventController')
    coordinator.openImageManagement(dvn as number)
  },
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.positionFlagsHelper': typeof positionFlagsHelper
  }
}
