import { markup, setMarkup } from '../../../global/markup.ts'
import { chapterBody } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import { byId } from '../elements.ts'
import { contractData } from '../page.ts'

export function renderCommentChapter(): void {
  setMarkup(
    chapterBody('pnlComment')!,
    markup`<div id="pnlContractOpeningComment" class="webFields">
      <textarea id="txtOrderComment" name="txtOrderComment" class="virtualKeyboard" maxlength="3900" rows="5" cols="100" aria-label="${message('vehicleRepair.lbl.chapter.comment')}"></textarea>
    </div>`,
  )
  // As the content of its tag, the text would lose a line break at its beginning.
  byId('txtOrderComment')!.value = contractData().comment.cafiComment ?? ''
}
