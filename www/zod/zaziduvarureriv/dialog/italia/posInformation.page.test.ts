/*
 * Tests the position information in a page whose server answers are made up: which tables appear
 * for which details, and what happens when parts are asked for one after the other. `list` builds
 * the rows and `shown` reads headings and cells back, so an expected array lists the dialog from
 * top to bottom.
 */
import { expect, test } from 'vitest'
import { answeringPage, outOfOrder } from '../../../testing/answeringPage.ts'
import { openPageForDialogs } from '../../testing/dialogs.ts'
import { posInformation } from './posInformation.ts'
import type { PositionDetails } from './posInformation/tables.ts'

const list = (...descriptions: string[]) => ({ listData: descriptions.map((description) => ({ description })) })
/**
 * Empty cells are dropped; the test rows fill just the description, so each row yields one text.
 */
const shown = () =>
  [...document.querySelectorAll('dialog :is(h3, td)')].map(({ textContent }) => textContent).filter(Boolean)

test.each<[string, PositionDetails, string[]]>([
  ['hours before units', { work: { _show: true, Hours: list('<b>Door'), Units: list('Units') } }, ['<b>Door']],
  [
    'no work that is not to be shown',
    { work: { _show: 'false', Hours: list('Door') }, lacquer: { EuroLacquer: { Units: list('Paint') } } },
    ['Paint'],
  ],
  [
    'captions for two tables',
    {
      work: { _show: 'true', Hours: list(), Units: list('Door') },
      lacquer: { EuroLacquer: { Hours: list() }, ManufacturerSpecific: { IncludedMaterialUnits: list('Paint') } },
    },
    ['Labour', 'Door', 'Painting', 'Paint'],
  ],
  ['nothing', {}, []],
])('the information shows %s', async (_, details, expected) => {
  answeringPage(() => details)
  await openPageForDialogs()
  posInformation.showPosInformation(55)
  // The dialog opens even when there is nothing to show, so its button can be awaited in each
  // case.
  await expect.poll(() => document.querySelector('#btnPosInfoOK')).not.toBeNull()
  expect(shown()).toEqual(expected)
})

test('a second part takes the place of the first, and a failure is told', async () => {
  answeringPage(({ dvn }) => (dvn === '3' ? outOfOrder() : { work: { _show: true, Hours: list(dvn!) } }))
  await openPageForDialogs()
  for (const dvn of [1, 2]) {
    posInformation.showPosInformation(dvn)
    // Exactly one cell is expected, so this fails if the first dialog stays open beside the
    // second.
    await expect.poll(shown).toEqual([String(dvn)])
  }
  posInformation.showPosInformation(3)
  await expect
    .poll(() => document.querySelector('.zidAdMsgDlg')?.textContent)
    .toMatch(/^error retrieving position information/)
})
