/** The web page of the graphical part selection. */
import { createElement } from '../global/markup.ts'
import type { PageData } from '../global/pageRecord.ts'
import { chapterBody, main, showInArticle } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { load, loaded } from '../modules.ts'
import { vorAzUve } from '../zaziduvarureriv/panel/vorAzUve.ts'

const calculation = () => loaded('zod.controller.calculationController')

function hasUnsavedWork(): boolean {
  return Boolean(
    calculation()?.unsavedModifications || loaded('zod.controller.mainEventController')?.hasModifications(),
  )
}

export const pageClass = ZavClass.extend({
  renderDust(data: PageData, renderChapters: (data: PageData) => unknown): unknown {
    document.body.classList.add('fillsWindow')
    showInArticle(main(data))
    return renderChapters(data)
  },

  async renderDustSpecific({ chapters }: PageData): Promise<void> {
    chapterBody(chapters[0]!.id)!.append(createElement(vorAzUve))
    await (await load('zod.main')).initialize()
    addEventListener('beforeunload', (event) => hasUnsavedWork() && event.preventDefault())
  },

  /** Before a menu step: first the work, then the page. */
  submit(goOn: () => void): void {
    const coordinator = loaded('zod.controller.mainEventController')
    if (!coordinator) return goOn()
    function savePage(): void {
      // The step may still fail, and then the user works on.
      loaded('zod.view.mainLayout')!.hideWaitScreen()
      calculation()!.inPageSubmit = false
      const request = { componentName: zavInstance.pageComponentName, action: 'save' }
      zavInstance.ajaxCall(request, { type: 'POST', dataType: 'text', done: () => goOn() })
    }
    coordinator.submit(savePage, true, true)
  },
})
