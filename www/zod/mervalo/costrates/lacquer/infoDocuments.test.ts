/*
 * Checks the link to a lacquer document for combinations of method, language, country and vehicle.
 * Each case overrides a few defaults and names the expected file, or undefined where there must be
 * no link.
 */
import { expect, test } from 'vitest'
import type { AdditionalData } from '../base/records.ts'
import { lacquerInfoLink } from './infoDocuments.ts'

/**
 * Vehicle type and manufacturer only have to be filled in; the key is built from the two strings,
 * so '04' and '520' give '04-520'.
 */
const vehicle = (vtLacquerInfoUsed: string, mLacquerInfoUsed: string): AdditionalData => ({
  vehicleType: 1,
  manufacturer: 189,
  vtLacquerInfoUsed,
  mLacquerInfoUsed,
})

test.each<[method: number, language: string, AdditionalData, file: string | undefined]>([
  [1, 'de', {}, '00-EUL_DE_DE'],
  [1, ' de ', { lkz: 'CH' }, '00-EUL_CH_DE'],
  [1, 'fr', { lkz: 'CH' }, '00-EUL_DE_EN'],
  [5, 'de', { lkz: 'CH' }, '00-AZT_DE_DE'],
  [5, 'en', { lkz: 'A', languagePDF: 'de_AT' }, '00-AZT_AT_DE'],
  [5, '', { lkz: 'A', languagePDF: 'de_AT' }, '00-AZT_DE_EN'],
  [5, 'de', { lkz: 'I' }, '00-AZT_DE_EN'],
  [2, 'de', vehicle('02', '190'), '00-190_DE_DE'],
  [2, 'de', vehicle('01', '189'), '00-790_DE_DE'],
  [2, 'en', vehicle('04', '520'), '04-520_DE_EN'],
  [2, 'de', vehicle('01', '999'), undefined],
  [2, 'de', vehicle('00', '000'), undefined],
  [2, 'de', { ...vehicle('01', '189'), manufacturer: '' }, undefined],
  [3, 'de', {}, undefined],
  [1, 'de', { lacquerInfoBasepath: '' }, undefined],
])('method %i in "%s" with %j has the document %s', (selectedLacquerMethod, language, more, file) => {
  // Spread last, so a case can replace the country or empty the base path.
  const additionalData = { lkz: 'D', lacquerInfoBasepath: '/documents/', ...more }
  const data = { costRateFactors: { CalculationFactor: { selectedLacquerMethod } }, additionalData }
  // An undefined file passes through the && and is expected as it is.
  expect(lacquerInfoLink(data, language)).toBe(file && `/documents/LIF_${file}.pdf`)
})
