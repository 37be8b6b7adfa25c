import type { RouteRecordRaw } from 'vue-router'

/**
 * The one table of pages. States are named; the part before the dot is the area that frames them. Addresses of case pages are
 * "/inner/case/", the page's segment, "/" and the case id.
 */
export const routes: RouteRecordRaw[] = [
  {
    path: '/inner',
    component: () => import('./shell/InnerLayout.vue'),
    children: [
      {
        name: 'inner.dashboard-information',
        path: 'information',
        meta: { title: 'dashboard.menu.Information' },
        component: () => import('./session/InformationPage.vue'),
      },
    ],
  },
  { path: '/:unknown(.*)*', redirect: { name: 'inner.dashboard-information' } },
]
