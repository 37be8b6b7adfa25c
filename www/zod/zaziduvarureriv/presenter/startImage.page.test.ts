import { expect, test } from 'vitest'
import { answeringPage } from '../../testing/answeringPage.ts'
import { startImage } from './startImage.ts'

test('the picture follows its panel, and shows the welcome text as it is written', () => {
  answeringPage(() => ({}), { messages: { 'vehicleRepair.lbl.zidAdWelcome': 'Choose a <group>' } })
  const panel = document.body.appendChild(document.createElement('div'))
  startImage.initialize(panel)
  panel.style.cssText = 'width: 500px; height: 300px'
  expect(panel.querySelector('svg')!.getBoundingClientRect()).toMatchObject({ width: 488, height: 288 })
  expect(panel.querySelector('#usageHintText')!.textContent).toBe('Choose a <group>')
})
