import '../css/information.css'
import { message } from '../../global/zavInstance.ts'

const methods = new Map([
  ['EURO_LACQUER', { icon: 'eurolack', name: 'Eurolack. ' }],
  ['MANUFACTURER_SPECIFIC', { icon: 'manufacturerPaint', name: 'Manufacturer paint. ' }],
  ['CZ', { icon: 'centroZaragoza', name: 'Centro zaragoza. ' }],
  ['CESVIMAP', { icon: 'cesvimap', name: 'Cesvimap. ' }],
  ['AZT', { icon: 'azt', name: 'AZT. ' }],
])

export const paintSelectionView = {
  /** Gives the button of the lacquer system the picture and the name of a method, if that has any. */
  paintSelectImage(paintSelected: string): void {
    const button = document.getElementById('btnPsZav')
    if (!button) return
    const method = methods.get(paintSelected)
    button.className = method ? `${method.icon} iceCmdBtn` : 'iceCmdBtn'
    if (method) button.title = method.name + message('zozavarudu.lbl.methodSelectionTitle')
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.view.paintSelectionView': typeof paintSelectionView
  }
}
