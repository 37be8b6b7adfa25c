/*
 * Two administration pages for assessors that share menu, audience and contract requirement
 * through one spread base, and add their own title, component and, for one, a chapter.
 */
import type { WebPage } from '../webPage.ts'

const trial = { menu: 'administration', audience: 'assessor', needsContract: true } satisfies Partial<WebPage>

export const trialModulesPage: WebPage = {
  ...trial,
  title: 'mervalo.lbl.menu.trialModules',
  component: 'standIn.trialModulesPage',
}

export const trialSvgPage: WebPage = {
  ...trial,
  title: 'mervalo.lbl.menu.trialSvg',
  component: 'standIn.trialSvgPage',
  chapters: () => [{ id: 'pnlGraphicalPartSelection', title: 'vehicleRepair.lbl.graphicPartSelection' }],
}
