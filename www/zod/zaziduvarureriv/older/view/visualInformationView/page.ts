/** The page of the visual information. Tooltips and labels follow with `setTitle`. */
import './visualInformation.css'
import { markup, trustedMarkup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { drawIcon, type OutlineName } from '../../../../icons/icons.ts'

/**
 * The element that receives the result of `drawPage` must carry this id, because `find` and
 * `findAll` search only beneath it.
 */
export const panelId = 'pnlVisualInformationTool'

/** Several ids are everyday words, which the page around may use too. */
export const find = <E extends HTMLElement = HTMLElement>(selector: string): E | null =>
  document.querySelector<E>(`#${panelId} ${selector}`)

/**
 * Gives a real array, so callers can use `findIndex`, and a snapshot that later changes to the
 * page do not alter. Pass one selector at a time: in a list with commas only the first would be
 * limited to the panel.
 */
export const findAll = (selector: string): HTMLElement[] => [
  ...document.querySelectorAll<HTMLElement>(`#${panelId} ${selector}`),
]

/**
 * `markup` shows plain strings as text, so the drawn icon has to be passed as markup to appear as
 * a picture.
 */
const icon = (name: OutlineName): Markup => trustedMarkup(drawIcon(name))

/**
 * The type `button` keeps a click from submitting the form around it. The class `tool` is what
 * `showTool` searches for when it marks the active tool, so a new drawing tool needs it too.
 */
const button = (id: string, name: OutlineName, classes = ''): Markup =>
  markup`<button type="button" id="${id}" class="webButton iconOnly ${classes}">${icon(name)}</button>`

/**
 * The values 0.1 to 1. Dividing whole numbers gives 0.3 for the third, where multiplying 0.1 by 3
 * would give 0.30000000000000004.
 */
const opacities = Array.from({ length: 10 }, (_, index) => (index + 1) / 10)

/**
 * Only builds the markup; the caller puts it into the page. The ids and classes are the contract
 * with `visualInformationView`: it fills `#items`, hides the arrows by class and compares the ids
 * of the tool buttons, so a renamed one silently stops working, as a failed lookup is skipped
 * there. The gallery and the retry button start hidden. Opacities keep a plain number as their
 * value, and only the label follows the page's language, so 0.5 reads 0,5 in German. A zoom of 100
 * is preselected if `percentages` contains it.
 */
export const drawPage = (percentages: readonly number[]): Markup => markup`
  <form id="visualInfo" method="POST" class="webFields">
    <div id="toolbar">
      <h3 id="visualSubject"></h3>
      <div class="visualGroup editing">
        <button type="button" id="btnupload" class="webButton">${icon('plus')}${message('imageeditor.toolbar.tooltip.btnUpload')}</button>
        <input type="file" id="file" name="files" accept="image/*" multiple hidden>
        <label><input type="checkbox" id="sendtoinsurance" name="sendtoinsurance" checked></label>
      </div>
      <div class="visualGroup atEnd">
        ${button('btnexport', 'download')}${button('btnremove', 'trash', 'editing')}
      </div>
    </div>
    <div id="righttoolpanel" class="editing" role="group" aria-labelledby="visualToolsName">
      <div id="visualToolsName" class="headerpanel" hidden></div>
      <div class="visualGroup">
        ${button('btnsqaure', 'square', 'tool')}${button('btnellipse', 'circle', 'tool')}
        ${button('btnpolygon', 'polygon', 'tool')}${button('btntriangle', 'triangle', 'tool')}
        ${button('btnpen', 'pencil', 'tool')}${button('btnarrow', 'arrow-up-right', 'tool')}
        ${button('btntext', 'letter-t', 'tool')}
      </div>
      <div class="visualGroup">${button('btnundo', 'arrow-back-up')}${button('btnredo', 'arrow-forward-up')}</div>
      <div class="visualGroup">
        <button type="button" id="wcolorpicker"></button>
        <label id="fonttool"><select id="drpfontsize"></select></label>
        <label id="opacitytool"><select id="drpopacity">${opacities.map((value) => markup`<option value="${value}">${value.toLocaleString(document.documentElement.lang || undefined)}</option>`)}</select></label>
        <label id="filltool"><input type="checkbox" id="chkfillcolor"></label>
        <button type="button" id="btnbold" class="webButton iconOnly">B</button>
        <label id="fontFamilyDiv"><select id="drpFontFamily"></select></label>
      </div>
    </div>
    <div id="visualStage">
      <div id="maincanvas" tabindex="0"></div>
      <p id="visualHint" role="status"></p>
      <div id="visualNotice"><p></p>
        <button type="button" id="btnVisualInfoRetry" class="webButton" hidden>${message('mervalo.btn.retry')}</button>
      </div>
      ${button('prevImageBtn', 'chevron-left', 'prevImageBtn')}${button('nextImageBtn', 'chevron-right', 'nextImageBtn')}
      <div id="gallery" hidden><div id="galleryContainer"><ul id="items"></ul></div></div>
    </div>
    <div id="visualFooter">
      <div class="visualGroup">
        <label id="zoompercent"><select id="drppercentage" name="drppercentage">${percentages.map(
          (percent) => markup`<option value="${percent}"${percent === 100 && markup` selected`}>${percent}%</option>`,
        )}</select></label>
        ${button('btnzoomout', 'zoom-out')}${button('btnzoomin', 'zoom-in')}
        ${button('btnzoomorg', 'zoom-reset')}${button('btnfittosize', 'zoom-scan')}
        ${button('btnOpnGallery', 'photo')}${button('btnClsGallery', 'photo', 'active')}
      </div>
      <button type="button" id="btnsave" class="webButton webButtonMain editing atEnd">${message('imageeditor.menu.lbl.sclose')}</button>
    </div>
  </form>`
