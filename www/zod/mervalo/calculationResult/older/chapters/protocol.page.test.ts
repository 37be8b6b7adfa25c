/*
 * Renders the result page from small records and compares the text of its tables, with the cells
 * of a row joined by a bar. The cases cover the protocol from its main table through rates,
 * position grids, totals and tips, and at the end the legend. A record holds just what its case
 * needs, so the expected rows also show what happens to values that are not there.
 */
import { expect, test } from 'vitest'
import type { ResultPageData } from '../page.ts'
import { find, rowTexts, showResult } from '../testing/resultPage.ts'
import type { ProtocolRecord } from './protocol/records.ts'

/**
 * `more` replaces whole records beside the protocol, such as `summary` or `vehicle`.
 */
const show = (protocol: ProtocolRecord, more?: Partial<ResultPageData>) => showResult({ protocol, ...more })
/**
 * The child combinators keep out the rows of tables nested in the cells.
 */
const mainRows = () => rowTexts('#protocolChTable > tbody > tr')
const titles = () =>
  [...document.querySelectorAll('#pnlProtocol .chapterBody h3')].map(({ textContent }) => textContent)

test('values are shown as they were typed, and nothing stands for those that are missing', () => {
  show(
    {
      manufacturer: 'Norva',
      manufacturerNo: '910',
      protocolLacquerAddtionalUnit: ['A', 'B'],
      protocolInputRPs: ['<i>'],
    },
    { contract: { cafiName: 'A <b> "c"' }, vehicle: { regNumber: 'K&#38;B <u>' } },
  )
  // The registration number is decoded once: `&#38;` turns into an ampersand, while `<u>` stays
  // text.
  expect(mainRows()).toEqual(
    expect.arrayContaining([
      'Contract|A <b> "c"|Created on|',
      'Manufacturer|Norva( 910 )|Model|',
      'Registration number|K&B <u>|Price date|',
      'Construction time||Paint additions|A,B',
    ]),
  )
  expect(rowTexts('#protocolRepairPosInCadvTbl tr')).toEqual(['Without own time or price', '<i>'])
  expect(find('#pnlProtocol').textContent).not.toMatch(/undefined|null/)
})

// A list that is there but empty still gives its row, whereas null gives none. For wages and
// surcharges the flag decides about the row, not the value.
test.each<[string, ProtocolRecord, Partial<ResultPageData>, string[]]>([
  ['no paint type', {}, {}, []],
  ['a paint type', { caffLackartId: '02' }, {}, ['Painting']],
  ['Cesvimap', {}, { lacquering: { lacquerMethod: 'CESVIMAP' } }, ['Without constants', 'Material in grams']],
  ['CZ', {}, { lacquering: { lacquerMethod: 'CZ' } }, ['Without constants']],
  ['an empty list', { protocolEquipments: [], optionalParts: null }, {}, ['Equipment']],
  ['values without their flags', { repairWorkWages: {}, surchargeSettingsForProtocol: [] }, {}, []],
  [
    'flags without their values',
    { isVvdEventOwnBrand: true },
    { summary: { hasSummarySurchargesDiscounts: true } },
    ['Labour', 'Surcharges and discounts'],
  ],
])('the further rows with %s', (_, protocol, more, labels) => {
  // The code '00' keeps the painting row away unless a case sets a code of its own.
  show({ caffLackartId: '00', ...protocol }, more)
  // The first seven rows, those of identity, stand in every case. Of the others the label alone is
  // compared.
  const further = mainRows()
    .slice(7)
    .map((row) => row.split('|')[0]!)
  // The rows for construction time and damage list do not depend on these records, so they are
  // left out of the comparison.
  expect(further.filter((label) => !/^(Construction time|Damage list)/.test(label))).toEqual(labels)
})

test('nine optional parts make a line', () => {
  show({ optionalParts: [...'abcdefghij'] })
  // Seven identity rows and the one with the construction time come first, which puts the optional
  // parts in row nine.
  const cell = find('#protocolChTable > tbody > tr:nth-child(9) > .colValue')
  expect(cell.innerHTML.replaceAll('&nbsp;&nbsp;', '')).toBe('abcdefghi<br>j')
})

// `isAbroad` sets two flags at once: that for Austria and Switzerland takes away the material
// groups, that for the Netherlands changes the price heading.
test.each([
  [false, ['Paint labour rate (EUR/AW)|13', 'A (per point)|4', 'Index|110', 'Matt|5', 'Spot/EUR|9'], 'Price'],
  [true, ['Paint labour rate (EUR/AW)|13', 'Index|110', 'Matt|5', 'Spot/EUR|9'], 'Price (AE)'],
])('the rates, abroad: %s', (isAbroad, lacquer, priceTitle) => {
  // Trade 2 has no wages and group B costs 0, so neither may get a row.
  show(
    {
      isVvdEventOwnBrand: true,
      repairWorkWages: { 1: ['1', '2', '3'], 3: ['7', '8', '9'] },
      repairWageDent: '6',
      lacquerFactorAdditonal: [{ key: 'Matt', value: '5' }],
      surchargeSettingsForProtocol: [{ designation: 'Night', workType: 'E', price: '20' }],
    },
    {
      summary: {
        timeUnitName: 'AW',
        isAustriaSwitzerlandProcess: isAbroad,
        isNetherlandsProcess: isAbroad,
        hasSummarySurchargesDiscounts: true,
        summaryLacquerWagePerHour: '13',
        summaryLacquerMaterialGroups: [
          { title: 'A', pricePerUnit: '4' },
          { title: 'B', pricePerUnit: 0 },
        ],
        summaryLacquerConstants: [{ key: 'Index', value: '110' }],
        summaryLacquerMaterialSpotRepairRecord: 'Spot',
        summaryLacquerMaterialSpotRepairPrice: '9',
      },
    },
  )
  // The first row holds the headings of the levels. Dents have one wage for all levels, hence a
  // single value.
  expect(rowTexts('#protocolWorkLevelTbl tr').slice(1)).toEqual([
    'Mechanical (EUR/AW)|1|2|3',
    'Electrical (EUR/AW)|7|8|9',
    'Dents (EUR/AW)|6',
  ])
  expect(rowTexts('#protocolLacquerTbl tr')).toEqual(lacquer)
  expect(rowTexts('#protocolSurchargeDiscountTbl tr')).toEqual([`Name|Work|${priceTitle}`, 'Night|E|20'])
})

test('each list of positions has its own columns, and links nowhere', () => {
  const described = { cakpRc: 'E', cakpDvn: 5010, cakpBenn: 'Door', isInCadv: true }
  // Type 4 gives the working time its ▼ in the two grids that format it with its kind; the caravan
  // grid shows the same 1.5 without it.
  const rows = [
    { ...described, caprAnz: 1.5, caprType: 4, cakpBetrEinh: 1234.5, cakpAnz: 2, cakpMass1: 7, cakpMass2: 30 },
  ]
  show(
    {
      manualDataRPs: rows,
      cadvCaravanData: rows,
      manualPositionRPs: rows,
      hailDamageProtocolDataJsonForCalcType1_13: rows,
      hailDamageProtocolDataJsonForCalcType1_14: rows,
    },
    { decimalPlaces: 3 },
  )
  // The rows come in the order of the grids on the page. Three decimal places apply to the price,
  // while the pieces have two places in the first grid and none in the other two.
  expect(rowTexts('#pnlProtocol .resultGrid > tbody > tr')).toEqual([
    'E|5010|Door|▼ 1,50|1.234,500|2,00|7',
    'E|5010|Door|1,50|2|1.234,500',
    'E|Door|▼ 1,50|1.234,500|2|7',
    'E|5010|Door|7',
    'E|5010|Door|7|30',
  ])
  expect(find('#pnlProtocol .resultGrid a')).toBeNull()
})

test('each type has its totals and its tips; deductions need all three amounts', () => {
  // The VAT is left out here on purpose: type 3 adds it and gets its deduction rows, type 10 does
  // not and gets none.
  const deducted = {
    summaryDiscountsTotalNet: '10',
    summaryDiscountsTotalGross: '12',
    summaryTotalNetAfterDiscounts: '90',
  }
  const replacement = { hasPartsReplacementForCalcType: true, vatPartsReplacementForCalcType: '3' }
  show(
    {
      summaryCalcType: [
        { calcType: 3, calcTypeInfoProtocol: 'Glass', ...deducted, summaryDiscountsTotalVat: '2' },
        { calcType: 10, calcTypeInfoProtocol: 'Other', summaryTotalNetForCalcType: '50', ...deducted, ...replacement },
      ],
      tipsCalcType: [[], [{ message: 'No price', details: ['Door', 'Roof'] }], [{ message: 'Rounded', details: null }]],
    },
    { sparePart: { hasWearCalculation: true }, summary: { wearTotalGross: '80' } },
  )
  const wear = 'After wear, net||Tax||||After wear, gross|80 EUR'
  // For type 3 the two rows of plain totals are skipped.
  expect(rowTexts('#protocolSummaryTable3 tr').slice(2)).toEqual([
    'Deductions, net|10 EUR|VAT on them|2 EUR|Deductions, gross|12 EUR',
    'After deductions, net|90 EUR|VAT||After deductions, gross|',
    wear,
  ])
  expect(rowTexts('#protocolSummaryTable10 tr').slice(1)).toEqual([
    'Total, net|50 EUR|VAT||VAT on exchange parts|3 EUR|Total, gross|',
    wear,
  ])
  // Two summaries, three lists of tips and the hail title. The third list has no type at its index
  // and takes the common name.
  expect(titles().map((title) => title.split(': ').at(-1))).toEqual([
    'Glass',
    'Other',
    'Glass',
    'Other',
    'Standard',
    'Hail damage',
  ])
  // The number in the id is the index of the list, not the type of calculation.
  expect(rowTexts('#tblProtocolCalculationTips1 tr')).toEqual(['No price, Door, Roof'])
})

test.each([
  [{}, []],
  [{ showEquipmentLegends: true }, ['>']],
  [{ showEquipmentLegends: true, showIflBfaPositions: true, showPriceAlternativeLegend: true }, ['e', 'IFL', '>']],
])('the legend with %o, below its cleaned disclaimer', async (flags, further) => {
  showResult({ legend: { disclaimer: '<b onclick="steal()">Mind</b>', ...flags } })
  // The first cell of a row is compared, so the second mark of a pair does not show up here.
  expect(rowTexts('#legendChTable tr').map((row) => row.split('|')[0])).toEqual([...'#()»dT', ...further])
  // Polled, because the cleaned disclaimer may come later than the rest. The tag stays and its
  // handler is gone.
  await expect.poll(() => find('#pnlLegend .lblSpan').innerHTML).toBe('<b>Mind</b>')
})
