/*
 * Tries the rules behind two dialogs without rendering them: the bounds of a construction time,
 * and the choice among candidates that exclude one another. The first part feeds entries to
 * `selectionOf` and `startEntry`. The second sets a selection on the controller, as a field would,
 * and then calls `checkSubCount`, which fills in what is left without a choice. That call follows
 * every selection, with the name of the changed list unless it is the model.
 */
import { describe, expect, test, vi } from 'vitest'
import { kbaDataOf, oddVins } from '../../../../../server/vehicleCatalogue/candidates.ts'
import type { KbaData, KbaEntry } from '../types.ts'
import { selectionOf, startEntry, type ConstructionTimeEntry } from './constructionTime.ts'
import { KbaDialogController } from './kbaDialogController.ts'

// The day is cut to its month, so 17 May 2020 gives 2020-05-01. A registration of January 2024
// lies after the last built month and is moved back to 2023-06-01, while December 2016 lies before
// the first and gives nothing. A manual time may not pass the end either: 2023-07 fails where
// 2023-06 holds. A year without a month is incomplete.
test.each<[Partial<ConstructionTimeEntry>, string | undefined]>([
  [{ firstRegistration: '2020-05-17' }, '2020-05-01'],
  [{ firstRegistration: '2024-01-09' }, '2023-06-01'],
  [{ firstRegistration: '2016-12-31' }, undefined],
  [{ firstRegistration: '2999-01-01' }, undefined],
  [{ basis: 'manual', year: '2023', month: '06' }, '2023-06-01'],
  [{ basis: 'manual', year: '2023', month: '07' }, undefined],
  [{ basis: 'manual', year: '2020' }, undefined],
  [{ basis: 'vin' }, '2019-02-01'],
])('of a model built from 03/2017 to 06/2023, %o gives %s', (entered, time) => {
  const entry = { basis: 'first_registration', firstRegistration: '', year: '', month: '', ...entered } as const
  const period = { from: '2017-03-01', to: '2023-06-01' }
  expect(selectionOf(entry, period, { vehicle_construction_time_vin: '2019-02-01' }).selection?.repair).toBe(time)
})

test('correcting the time of a phantom begins with that time, not with what the vehicle’s own was taken from', () => {
  const values = { vehicle_construction_time_by: 'first_registration', vehicle_first_registration: '2018-11-19' }
  expect(startEntry(values, true).basis).toBe('first_registration')
  // With `current` set, a phantom begins as 'manual' with year 2021 and month 03; the registration
  // in `values` would have given 2018-11-01.
  const corrected = startEntry({ ...values, current: '2021-03-01' }, true)
  expect(selectionOf(corrected, { from: '2017-03-01', to: '2023-06-01' }, values).selection?.repair).toBe('2021-03-01')
})

describe('the choice among candidates', () => {
  const entry = (key: number) => ({ key, value: `Entry ${key}` })
  const [small, large, petrol, diesel] = [entry(21), entry(22), entry(31), entry(32)]
  // Model 11 excludes submodel 22, model 12 excludes 21, and submodel 21 excludes engine 32. So
  // model 11 leaves just 21 and then 31. Group 7 has one entry but no field.
  const kbaData: KbaData = {
    vehicleTypes: [entry(1)],
    manufacturers: [entry(5)],
    models: [
      { ...entry(11), notAllowedSubModels: [large] },
      { ...entry(12), notAllowedSubModels: [small] },
    ],
    submodels: [{ ...small, notAllowedEquipments: { 1: [diesel] } }, large],
    equipments: { 1: [petrol, diesel], 7: [entry(71)] },
  }

  function withModel(index: number) {
    const close = vi.fn<(choice: unknown) => void>()
    const needs = { close, translate: String, broadcast: () => {} }
    const dialog = new KbaDialogController({ kbaData, locale: { date_format: 'DD.MM.YYYY' } }, needs)
    // Index -1 gives undefined, which makes a dialog without a chosen model.
    dialog.selModel = kbaData.models[index]
    dialog.checkSubCount()
    return { dialog, close }
  }

  test('takes what a model leaves no choice about, but no group without a field', () => {
    const { dialog, close } = withModel(0)
    dialog.okButton()
    expect(close.mock.lastCall?.[0]).toMatchObject({
      vehicle_model_code: 11,
      vehicle_submodel_code: 21,
      vehicle_market_code: undefined,
      vehicle_equipments: [{ vehicle_engine: 'Entry 31', vehicle_engine_code: 31 }],
    })
  })

  test('a submodel that only one model has brings that model along', () => {
    const { dialog } = withModel(-1)
    dialog.selSubmodel = kbaData.submodels[1]
    dialog.checkSubCount('submodel')
    expect([dialog.selModel?.key, dialog.isOkDisabled()]).toEqual([12, false])
  })

  test('another model takes the place of what was filled in, and of what no longer fits', () => {
    const { dialog } = withModel(0)
    const chooseModel = (index: number): unknown[] => {
      dialog.selModel = kbaData.models[index]
      dialog.checkSubCount()
      return [dialog.selSubmodel?.key, dialog.isOkDisabled()]
    }
    // Here 22 replaces a submodel that was filled in; below, 21 replaces a 22 that was chosen by
    // hand, because model 11 excludes it.
    expect(chooseModel(1)).toEqual([22, false])
    dialog.selSubmodel = kbaData.submodels[1]
    dialog.checkSubCount('submodel')
    expect(chooseModel(0)).toEqual([21, false])
  })

  // An excluded model counts when key and value both match, so 'Another' under key 11 disables
  // nothing. The excluded diesel is the chosen engine of group 1: it disables an entry of group 3,
  // but not one of group 1, which could take its place.
  test.each([
    [{ notAllowedModels: [entry(11)] }, true],
    [{ notAllowedModels: [{ key: 11, value: 'Another' }] }, false],
    [{ notAllowedEquipments: { 1: [diesel] }, classificationGroup: 3 }, true],
    [{ notAllowedEquipments: { 1: [diesel] }, classificationGroup: 1 }, false],
    // They were filled in.
    [{ notAllowedSubModels: [small] }, false],
    [{ notAllowedEquipments: { 7: [entry(71)] }, classificationGroup: 3 }, false],
  ])('%j disables an entry: %s', (rules, isDisabled) => {
    const { dialog } = withModel(0)
    dialog.selEquipment[1] = diesel
    dialog.checkSubCount('1')
    expect(dialog.isDisabled({ ...entry(99), ...rules })).toBe(isDisabled)
  })

  test('of the vehicles of one VIN each can be chosen after a tap on another', () => {
    const { several } = oddVins
    const needs = { close: () => {}, translate: String, broadcast: () => {} }
    const dialog = new KbaDialogController({ kbaData: kbaDataOf(several.fitting, 'en') }, needs)
    const { submodels, equipments = {} } = dialog.kbaData
    const engines = equipments[1]!
    const free = (list: string, entries: KbaEntry[]) => entries.filter((one) => !dialog.isDisabled(one, list))
    expect(submodels.length).toBeGreaterThan(1)
    for (const submodel of submodels) {
      dialog.selSubmodel = submodel
      dialog.checkSubCount('submodel')
      // The submodels stay free as alternatives to one another, while of the engines just the one
      // filled in for the submodel is left.
      expect([free('submodel', submodels), free('1', engines)]).toEqual([submodels, [dialog.selEquipment[1]]])
    }

    // The second round goes from engine to submodel and must not begin with the last choice of the
    // first.
    dialog.reset()
    for (const engine of engines) {
      dialog.selEquipment[1] = engine
      dialog.checkSubCount('1')
      expect([free('1', engines), free('submodel', submodels)]).toEqual([engines, [dialog.selSubmodel]])
    }
  })

  test.each([
    ['2017-03-01', '(01.03.2017-)'],
    ['9999', ''],
  ])('a period from %s without an end reads "%s"', (construction_time_from, text) => {
    const submodel = { ...small, construction_time_from, construction_time_to: '9999' }
    expect(withModel(0).dialog.formatSubConstructionTime(submodel)).toBe(text)
  })
})
