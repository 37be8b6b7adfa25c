/*
 * Describes the flow's part selection, which also answers to two further target names. Asking for
 * its data notes the start target, and `isHtml5` tells it from the older page.
 */
import { noteStartTarget } from '../startTarget.ts'
import type { WebPage } from '../webPage.ts'
import { olderPartSelection } from './olderPartSelection.ts'

export const graphicalPartSelectionPage: WebPage = {
  title: 'mervalo.lbl.menu.partSelection',
  component: 'zaziduvarureriv.graphicalPartSelectionPage',
  menu: 'flow',
  targets: ['graphicSelectionPage', 'GraphicalPartSelection'],
  chapters: () => [{ id: 'graphicalPartSelectionChapter', title: 'mervalo.lbl.menu.partSelection' }],
  data(call) {
    noteStartTarget(call)
    return { isHtml5: true }
  },
  older: olderPartSelection,
}
