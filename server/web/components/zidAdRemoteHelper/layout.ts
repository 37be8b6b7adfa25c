/** What a user has chosen to see, in whichever browser. Where the panels stand depends on the screen and stays in a cookie. */
import { jsonIn, type Component } from '../../call.ts'
import { refusal } from '../../../refusals.ts'
import { noteLastView, type ShownView } from '../../startTarget.ts'
import { changeSettings, settingsOf } from '../../../offlineService/userSettings.ts'

export const layoutActions: Component = {
  saveToolbarSettings(call) {
    const toolbar = jsonIn<Record<string, boolean>>(call, 'toolbar')
    const isRecord = toolbar?.constructor === Object && Object.values(toolbar).every((on) => typeof on === 'boolean')
    if (!isRecord) throw refusal('unreadable', call.language)
    changeSettings(call, { toolbar: { ...settingsOf(call).toolbar, ...toolbar } })
    return {}
  },

  saveLayoutData(call) {
    const layout = jsonIn<{ stickyCalcRows?: unknown } & ShownView>(call, 'layoutData') ?? {}
    if (typeof layout.stickyCalcRows === 'string') changeSettings(call, { stickyCalcRows: layout.stickyCalcRows })
    noteLastView(call, layout)
    return {}
  },
}
