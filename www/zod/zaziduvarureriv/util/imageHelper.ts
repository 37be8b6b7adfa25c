import { createElement, markup } from '../../global/markup.ts'
import { fileAddress } from '../../global/staticRoots.ts'

const readAhead = [
  // They appear under the pointer, and must be there at once.
  ...['check_blue', 'crossed_red', 'fillingQuantities'],
  // They stand for the total when there is no connection.
  ...['refresh', 'invalid', 'calcResultEmpty', 'calcResultError'],
]

/** The part selection's own pictures; not those of the case. */
export const imageHelper = {
  getImageUrl: (name: string): string => fileAddress(`zaziduvarureriv/img/${name}.svg`),
  getButtonImageUrl: (name: string): string => fileAddress(`global/img/32/square/${name}.png`),

  readImageToCache(address: string): void {
    const image = createElement(markup`<img src="${address}" alt="" style="display: none">`)
    document.getElementById('zidAdMainPanel')?.append(image)
  },
  readZidAdImageToCache: (name: string): void => imageHelper.readImageToCache(imageHelper.getImageUrl(name)),
  readImagesToCache: (): void => readAhead.forEach((name) => imageHelper.readZidAdImageToCache(name)),
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.imageHelper': typeof imageHelper
  }
}
