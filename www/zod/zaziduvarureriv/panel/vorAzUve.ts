/*
 * Builds the static markup of the part selection page as one constant, put together when the
 * module loads. Small helpers make the shapes that recur: a panel that starts hidden, a row of
 * empty button places, a title bar, and a divider with its handle. The larger fragments are made
 * with them first and then handed as content to the panels of the page, so a fragment must stand
 * above the constant that uses it. Texts, button faces and click handlers are left out; elements
 * are reached by their ids, and data-presenter names the module for a panel.
 */
import { attribute, markup, type Markup } from '../../global/markup.ts'
import type { ModuleId } from '../../modules.ts'
import { drawingDefinitions } from './drawingDefinitions.ts'

/**
 * What a panel may have besides its id. A panel such as zidAdZoneMain gives none of it and is just
 * a hidden place with an id. The helper hands missing parts on as undefined, so attribute and
 * markup have to cope with that value.
 */
interface PanelParts {
  /** Id of the module that draws the panel. No module has the id of the images, so that panel stays unbound. */
  presenter?: ModuleId | 'zod.presenter.images'
  /**
   * One string that may hold several class names with spaces between them, as the graphic toolbar
   * does with three.
   */
  class?: string
  /**
   * Has to be built markup, not plain text. It may hold further panels: zidAdHailGraphics contains
   * the panel zidAdHailSvg. The inner one is hidden by itself as well, so showing the outer one
   * alone does not bring it into sight.
   */
  content?: Markup
}

/** A panel is out of the layout until the main layout shows it. */
const panel = (id: string, parts: PanelParts = {}): Markup =>
  markup`<div id="${id}"${attribute('class', parts.class)}${attribute('data-presenter', parts.presenter)} hidden>${parts.content}</div>`

/** The main layout puts the buttons in the places that have their ids. */
const buttonPlaces = (ids: readonly string[]): Markup[] => ids.map((id) => markup`<span id="${id}"></span>`)

/**
 * Returns two sibling elements without a wrapper, so the caller supplies the bar with the class
 * zidAdTitle around them. Each further argument becomes one empty span, in the order given: three
 * ids after the text id make three places. With no button ids, as for zidAdTitleSummary, the
 * button area is still there but empty.
 */
const title = (textId: string, ...buttons: string[]): Markup =>
  markup`<span id="${textId}" class="zidAdTitleText"></span><div class="zidAdTitleButtons">${buttonPlaces(buttons)}</div>`

/** A bar between panels, and beside it what a finger takes hold of. */
const divider = (id: string, align: 'Horizontal' | 'Vertical'): Markup =>
  markup`${panel(id, { class: `zidAd${align}Divider` })}
  ${panel(`${id}Handle`, { class: `zidAd${align}DividerHandleTouch` })}`

/**
 * Goes into the panel zidAdCalcResultSide. The positions and the summary are plain elements, not
 * made by the panel helper, so they come into sight together with the panel around them. The
 * divider between them is hidden by itself, bar and handle alike, and has to be shown separately;
 * it stands inside the block of the positions.
 */
const calculationResult = markup`
  <div id="zidAdCalcResultPositions">
    <div id="zidAdTitlePositionsDiv" class="zidAdTitle zidAdDraggable">${title(
      'zidAdTitlePositions',
      'zidadItaliaProtocolHints',
      'zidAdItaliaOptimizeParts',
      'zidAdItaliaDiscount',
      'zidAdItaliaCalcInsurance',
      'zidAdItaliaCalcZAV',
      'zidAdItaliaAddPos',
      'zidAdItaliaAddWorkTimes',
      'zidAdItaliaRemPos',
      'zidAdItaliaWorkbench',
      'zidAdItaliaWorkLogic',
    )}</div>
    <div id="zidAdCalcResultPositionsData" data-presenter="zod.presenter.calcResultPositions"></div>
    ${divider('zidAdCalcResultSummaryDivider', 'Vertical')}
  </div>
  <div id="zidAdCalcResultSummary">
    <div id="zidAdTitleSummaryDiv" class="zidAdTitle">${title('zidAdTitleSummary')}</div>
    <div id="zidAdCalcResultSummaryData" data-presenter="zod.presenter.calcResultSummary"></div>
  </div>`

/**
 * The select takes its accessible name from zidAdConstructionGroupsTitle, which stands in the side
 * panel's fragment below, so both fragments must stay on the same page. Its one option is selected
 * but hidden: it fills the closed select without being offered in the list.
 */
const groupsBar = markup`
  <select id="zidAdConstructionGroupsDropdown" class="zidAdConstGrpSelection" aria-labelledby="zidAdConstructionGroupsTitle"><option value="entry" selected hidden></option></select>
  <div id="zidAdConstructionGroupsTopShowAll" hidden></div>
  <div class="zidAdConstGrpTopButtons">${buttonPlaces(['zidAdConstGrpsTopMove', 'zidAdConstGrpsTopClose'])}</div>`

/**
 * The zone block and the divider after it start hidden, so a freshly shown side panel has just the
 * groups block. The list of groups inside that block is a hidden panel too and needs showing on
 * its own. The divider here is written out by hand and has no touch handle, unlike those made by
 * the divider helper.
 */
const groupsSide = markup`
  <div id="zidAdConstructionGroupsSideGroups">
    <div id="zidAdConstructionGroupsSideGroupsTitle" class="zidAdTitle">${title(
      'zidAdConstructionGroupsTitle',
      'zidAdConstGrpsSideMove',
      'zidAdConstGrpsSideClose',
    )}</div>
    <div id="zidAdConstructionGroupsSideShowAll" hidden>
      <button id="zidAdBtnShowAllGroups" type="button" class="zidAdActionBtn"></button>
    </div>
    <div id="zidAdConstructionGroupsSideData">
      ${panel('zidAdConstructionGroupsList', { presenter: 'zod.presenter.constructionGroups' })}
    </div>
  </div>
  <div id="zidAdConstructionGroupsSideZone" hidden>
    <div id="zidAdZoneTitleDiv" class="zidAdTitle">
      <span id="zidAdZoneZoom" class="zidAdZoneZoomBtnLeft"></span>
      <span id="zidAdZoneTitle" class="zidAdTitleText"></span>
      <div class="zidAdTitleButtons">${buttonPlaces(['zidAdZoneToTop', 'zidAdZoneToBottom'])}</div>
    </div>
    ${panel('zidAdZoneGraphics', { presenter: 'zod.presenter.zoneGraphics' })}
  </div>
  <div id="zidAdConstructionGroupsSideZoneDivider" class="zidAdVerticalDivider" hidden></div>`

/**
 * The title helper cannot make this bar: it needs an arrow between the text and the buttons. The
 * three hail zoom places also share an element of their own, so they can be hidden together while
 * the place for closing stays.
 */
const sideTitle = markup`
  <span id="zidAdSideTitleText" class="zidAdTitleText"></span>
  <span id="zidAdSideTitleDDArrow" class="zidAdTitleDropdownArrow" hidden></span>
  <div class="zidAdTitleButtons">
    <div id="zidAdSideHail">${buttonPlaces(['zidAdHailZoomScreen', 'zidAdHailZoomIn', 'zidAdHailZoomOut'])}</div>
    ${buttonPlaces(['zidAdSideClose'])}
  </div>`

/**
 * The bar and the preview are sibling panels, zidAdImagePreviewTitle and zidAdImagePreview. What
 * the presenter draws inside its own element therefore leaves the bar alone, but each of the two
 * has to be shown and hidden.
 */
const previewTitle = title(
  'zidAdImagePreviewTitleText',
  'zidAdImgPreviewZoomScreen',
  'zidAdImgPreviewZoomIn',
  'zidAdImgPreviewZoomOut',
  'zidAdImgPreviewEditor',
  'zidAdImgPreviewClose',
)
/**
 * Belongs to the panel zidAdImagesTitle, which stands next to zidAdImageGallery. The panel
 * zidAdImages is a different one with its own presenter, in spite of the similar id.
 */
const galleryTitle = title('zidAdImagesTitleText', 'zidAdImgEditor', 'zidAdImgMove', 'zidAdImgClose')

/**
 * These are finished buttons, not places for buttons, but they have neither a label nor a handler
 * yet. Both have to be added by id.
 */
const hailSides = markup`
  <button id="zidAdBtnHailDamgeLeft" type="button"></button>
  <button id="zidAdBtnHailDamgeRight" type="button"></button>`

/**
 * The status role makes the text element a live region: a screen reader announces text that is
 * written into it later. So change its text and keep the element itself.
 */
const waiting = markup`<div class="zidAdWaitingInnerPanel">
    <div id="zidAdThrobberInfo" role="status"></div>
    <div id="zidAdThrobber" class="zidAdThrobber"></div>
  </div>`

/**
 * The page of the part selection. What stands later lies above what stands earlier: the windows that wait for an answer above
 * the floating result.
 */
export const vorAzUve: Markup = markup`<div id="zidAdMainPanel">
  ${drawingDefinitions}
  <div id="zidAdSideBySideArea" class="zidAdArea"></div>
  <div id="zidAdLeftTbArea" class="zidAdArea"></div>
  <div id="zidAdGraphicTbArea" class="zidAdArea"></div>
  ${panel('zidAdTitleToolbar', { presenter: 'zod.presenter.titleToolbar', class: 'zidAdTitleToolbar' })}
  ${panel('zidAdTitleToolbarLine', { class: 'zidAdLine' })}
  ${panel('zidAdViewToolbar', { presenter: 'zod.presenter.viewToolbar', class: 'zidAdToolbar' })}
  ${panel('zidAdViewToolbarLine', { class: 'zidAdLine' })}
  ${panel('zidAdCalcResult', { presenter: 'zod.presenter.calcResult' })}
  ${panel('zidAdCalcResultSide', { class: 'zidAdCalcResult', content: calculationResult })}
  ${panel('zidAdCalcResultBottom')}
  ${panel('zidAdSideTitle', { class: 'zidAdTitle', content: sideTitle })}
  ${panel('zidAdZoneMain')}
  ${panel('zidAdHailGraphics', { content: panel('zidAdHailSvg', { presenter: 'zod.presenter.hailGraphics' }) })}
  ${panel('zidAdMainTitle', { presenter: 'zod.presenter.mainPanelTitle', class: 'zidAdTitle' })}
  ${panel('zidAdStartImage', { presenter: 'zod.presenter.startImage' })}
  ${panel('zidAdMainGraphics', { content: panel('zidAdMainSvg', { presenter: 'zod.presenter.groupGraphics' }) })}
  ${panel('zidAdManualTable', { presenter: 'zod.presenter.manualTable' })}
  ${panel('zidAdDamageScope', { presenter: 'zod.presenter.damageScope' })}
  ${panel('zidAdInvalidProcesses', { presenter: 'zod.presenter.invalidProcesses' })}
  ${panel('partInfo', { presenter: 'zod.presenter.dorodavaZuzazeru' })}
  ${panel('zidAdMaintenance', { presenter: 'zod.presenter.maintenance' })}
  ${panel('zidAdActivityRelatedData', { presenter: 'zod.presenter.activityRelatedData' })}
  ${panel('zidAdImages', { presenter: 'zod.presenter.images' })}
  ${panel('zidAdFillingQuantities', { presenter: 'zod.presenter.fillingQuantities' })}
  ${panel('repairManuals', { presenter: 'zod.presenter.repairManualsPresenter' })}
  ${divider('zidAdSideBySideDivider', 'Horizontal')}
  ${panel('zidAdStickyCalcResult', { presenter: 'zod.presenter.calcResultSticky', class: 'zidAdStickyCalcResult' })}
  ${panel('zidAdGraphicToolbar', {
    presenter: 'zod.presenter.graphicToolbar',
    class: 'zidAdDraggable zidAdFloatingToolbar zidAdToolbar',
  })}
  ${panel('zidAdGraphicToolbarLine', { class: 'zidAdLine' })}
  ${panel('zidAdImagePreviewTitle', { class: 'zidAdTitle', content: previewTitle })}
  ${panel('zidAdImagePreview', { presenter: 'zod.presenter.imagePreview' })}
  ${panel('zidAdImageAssign', { presenter: 'zod.presenter.imageAssign', class: 'zidAdPanelWithBorder' })}
  ${panel('zidAdImagesTitle', { class: 'zidAdTitle', content: galleryTitle })}
  ${panel('zidAdImageGallery', { presenter: 'zod.presenter.zodImgGallery' })}
  ${panel('zidAdEditorGallery', { presenter: 'zod.presenter.editorGallery', class: 'zidAdImgGallery' })}
  ${divider('zidAdEditorGalleryDivider', 'Vertical')}
  ${panel('zidAdConstructionGroupsTop', { class: 'zidAdToolbar', content: groupsBar })}
  ${panel('zidAdConstructionGroupsSide', { content: groupsSide })}
  ${divider('zidAdCalcResultSideDivider', 'Horizontal')}
  ${divider('zidAdCalcResultBottomDivider', 'Vertical')}
  ${panel('zidAdConstructionGroupsTopDivider', { class: 'zidAdLine' })}
  ${divider('zidAdConstructionGroupsSideDivider', 'Horizontal')}
  ${panel('zidAdHailDamageSideSel', { content: hailSides })}
  ${panel('zidAdImageGalleryDividerHorizontal', { class: 'zidAdHorizontalDivider' })}
  ${panel('zidAdImageGalleryDividerVertical', { class: 'zidAdVerticalDivider' })}
  ${panel('zidAdImageGalleryDividerHandleHorizontal', { class: 'zidAdHorizontalDividerHandleTouch' })}
  ${panel('zidAdImageGalleryDividerHandleVertical', { class: 'zidAdVerticalDividerHandleTouch' })}
  ${panel('zidAdTooltip', { class: 'zidAdTooltip' })}
  ${panel('zidAdLock', { class: 'zidAdLock' })}
  ${panel('zidAdConstructionGroupsDropdownPopup', {
    presenter: 'zod.presenter.constructionGroupsDropdown',
    class: 'zidAdDropdownPanel',
  })}
  ${panel('zidAdSearch', { presenter: 'zod.presenter.partSearch' })}
  ${panel('zidAdContextMenuDiv', { class: 'zidAdContextMenu', content: markup`<ul id="zidAdContextMenu"></ul>` })}
  ${panel('zidAdPopupWindow', { class: 'zidAdPopupWindow' })}
  ${panel('zidAdWaiting', { class: 'zidAdWaitingPanel', content: waiting })}
</div>
<div id="printContainer" hidden></div>`
