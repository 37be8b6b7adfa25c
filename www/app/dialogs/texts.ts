import type { Texts } from '../shell/texts.ts'

export default {
  'common.Continue': ['Continue', 'Weiter'],
} satisfies Texts
