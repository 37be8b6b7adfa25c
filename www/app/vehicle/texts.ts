import type { Texts } from '../shell/texts.ts'

export default {
  'vehicle.commissioned.title': ['Already known', 'Schon bekannt'],
  'vehicle.commissioned.text': [
    'Your company has these cases about the same vehicle or claim:',
    'In Ihrem Unternehmen gibt es diese Fälle zum selben Fahrzeug oder Schaden:',
  ],
  'vehicle.commissioned.none': [
    'There is no other case about this vehicle or claim.',
    'Es gibt keinen anderen Fall zu diesem Fahrzeug oder Schaden.',
  ],
} satisfies Texts
