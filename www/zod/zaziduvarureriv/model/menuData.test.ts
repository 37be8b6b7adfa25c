/*
 * Checks the menu table against the texts and icons it refers to, and the visibility of entries
 * against real configuration data. The visibility tests run the `display` conditions of a menu
 * with one shared context, change a setting and read the menu again. As the context holds the
 * shared model objects themselves, the settings are put back after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { areas } from '../../testing/texts.ts'
import { messageTable } from '../../lang/tables.ts'
import { browserData } from './browserData.ts'
import { configurationData } from './configurationData.ts'
import { graphicsData } from './graphicsData.ts'
import { menuData, type MenuContext, type MenuId } from './menuData.ts'
import { svgData } from './svgData.ts'
import { tiresData } from './tiresData.ts'
import { vehicleDependentData } from './vehicleDependentData.ts'

/**
 * The cast lets a partial object through: a `display` that reads from a member left out here would
 * throw.
 */
const context = {
  browserData,
  configurationData,
  graphicsData,
  tiresData,
  vehicleDependentData,
  aircTipsDialog: { areTipsAvailable: () => false },
} as MenuContext

/**
 * An entry without `display` counts as visible, which is why 'toolbarSettings' is listed on the
 * phone too.
 */
const visible = (menu: MenuId) =>
  menuData[menu].filter((entry) => entry.display?.(context) ?? true).map(({ option }) => option)

afterEach(() => {
  browserData.mobileMode = false
  configurationData.resetToDefaults()
})

test('every entry has an icon, a text and something to do', () => {
  const texts = messageTable(areas, 'en_GB')
  for (const entry of Object.values(menuData).flat()) {
    if (entry.separator) continue
    const text = entry.entries ? entry.menuLabel : entry.label
    expect(texts, entry.id).toHaveProperty([text!])
    expect(svgData.buttons, entry.id).toHaveProperty([entry.image!])
    // The name of a sub menu must lead to a menu; otherwise an `action` is needed, or a component
    // together with a method, as a component alone gives undefined and fails.
    const does = entry.entries ? menuData[entry.entries] : (entry.action ?? (entry.component && entry.method))
    expect(does, entry.id).toBeTruthy()
  }
})

test('the service catalogue is offered in the editions that calculate, outside the manual mode', () => {
  expect(visible('repairInfo')).not.toContain('vazeZavizi')
  configurationData.vazezaviziActivated = true
  const offered = ['pellucor', 'quintaro', 'brisklane', 'revudade', 'solvenra'].map((productVariant) => {
    configurationData.productVariant = productVariant
    return visible('repairInfo').includes('vazeZavizi')
  })
  expect(offered).toEqual([true, true, false, false, false])
  configurationData.initializeData({ productVariant: 'pellucor', manualMode: true })
  expect(visible('repairInfo')).not.toContain('vazeZavizi')
})

test('the phone has no commands that need the web page', () => {
  expect(visible('vehicleData')).toEqual(['constructionTime', 'tires', 'rim'])
  browserData.mobileMode = true
  expect(visible('vehicleData')).toEqual(['rim'])
  expect(visible('settings')).toEqual(['toolbarSettings'])
})
