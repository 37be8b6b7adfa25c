/*
 * Turns the names of buttons into SVG strings of outline icons. A button name leads through
 * `buttonIcons` to an outline, or to an outline with a fixed colour, and `drawIcon` looks that
 * outline up in `shapes` and sets it in a common frame. The type checker ties the steps together:
 * an entry that names an outline missing from `shapes` doesn't compile.
 */
import { outlines } from './outlines.ts'

/** The set has no tyre. */
const shapes = {
  ...outlines,
  tyre:
    '<circle cx="12" cy="12" r="9"/><circle cx="12" cy="12" r="4"/>' +
    '<path d="M12 3v2M12 19v2M3 12h2M19 12h2M5.6 5.6l1.5 1.5M16.9 16.9l1.5 1.5M5.6 18.4l1.5 -1.5M16.9 7.1l1.5 -1.5"/>',
}

/** An outline, alone or in a colour of its own. */
export type Icon = OutlineName | readonly [outline: OutlineName, color: string]
/**
 * Taken from the keys of `shapes`, so a new drawing becomes a valid name as soon as it is added
 * there, and removing one shows up as a type error at each button that still uses it.
 */
export type OutlineName = keyof typeof shapes

/**
 * Fixed colours for icons that have to keep their meaning whatever the colour of the text around
 * them; the other buttons name an outline alone.
 */
const red = '#c62828'
const amber = '#b26a00'

/** The pictures of buttons, by the names that toolbars, tables and dialogs give. */
export const buttonIcons = {
  btnAdd: 'plus',
  btnAddEdit: 'clipboard-plus',
  btnArrowLeft: 'chevron-left',
  btnArrowRight: 'chevron-right',
  btnAssigned: 'link',
  btnCancelRed: ['x', red],
  btnCheck: 'check',
  btnComments: 'message',
  btnCostRates: 'coins',
  btnCross: 'x',
  btnDelete: 'trash',
  btnDownload: 'download',
  btnDrawArrow: 'arrow-up-right',
  btnDrawEllipse: 'circle',
  btnDrawPen: 'pencil',
  btnDrawPolygon: 'polygon',
  btnDrawSquare: 'square',
  btnDrawText: 'letter-t',
  btnDrawTriangle: 'triangle',
  btnEdit: 'pencil',
  btnEditComment: 'message',
  btnEquipment: 'list-details',
  btnExitFullscreen: 'arrows-minimize',
  btnExportImage: 'photo-share',
  btnExtensionGroup: 'library-plus',
  btnExtensionMan: 'pencil-plus',
  btnFullscreen: 'arrows-maximize',
  btnHelp: 'help-circle',
  btnHighlight: 'focus-2',
  btnHistory: 'history',
  btnImageEditor: 'photo-edit',
  btnImages: 'photo',
  btnImgRotateLeft: 'rotate',
  btnImgRotateRight: 'rotate-clockwise',
  btnInfo: 'info-circle',
  btnItaliaCalcInsurance: 'table',
  btnItaliaCalcZAV: 'list-details',
  btnMenu: 'menu-2',
  btnMenuBack: 'chevron-left',
  btnMenuHide: 'chevron-up',
  btnMenuShow: 'chevron-down',
  btnMenuSub: 'dots',
  btnMove: 'arrows-move',
  btnMoveDown: 'arrow-bar-to-down',
  btnMoveLeft: 'chevron-left',
  btnMoveRight: 'chevron-right',
  btnMoveUp: 'arrow-bar-to-up',
  btnNextPage: 'chevron-right',
  btnPrevPage: 'chevron-left',
  btnPrint: 'printer',
  btnRedo: 'arrow-forward-up',
  btnRemove: 'trash',
  btnRepairInstructions: 'book',
  btnRestore: 'arrows-minimize',
  btnRim: 'wheel',
  btnRimGraphics: 'wheel',
  btnSave: 'device-floppy',
  btnSearch: 'search',
  btnSearchExt: 'list-search',
  btnSelectPolygon: 'lasso-polygon',
  btnSelectQuickMulti: 'hand-click',
  btnSelectSquare: 'marquee-2',
  btnSettings: 'settings',
  btnTires: 'tyre',
  btnUndo: 'arrow-back-up',
  btnUpload: 'upload',
  btnWindowClose: 'x',
  btnZidadAddManual: 'tool',
  btnZidadAddProcessNo: 'pencil-plus',
  btnZidadAdditional: 'puzzle',
  btnZidadCompanyData: 'building',
  btnZidadConstructionTime: 'calendar-month',
  btnZidadDamageScope: 'clipboard-list',
  btnZidadExternal: 'truck-delivery',
  btnZidadGroup: 'car-door',
  btnZidadGroups: 'layout-list',
  btnZidadHail: 'cloud-snow',
  btnZidadIFL: 'list-search',
  btnZidadInterimResult: 'receipt',
  btnZidadInvalid: ['alert-triangle', amber],
  btnZidadLacquerInv: 'spray',
  btnZidadMaintenance: 'tool',
  btnZidadManual: 'pencil',
  btnZidadManualList: 'list-details',
  btnZidadManualTable: 'table',
  btnZidadManualTableDown: 'chevron-down',
  btnZidadManualTableUp: 'chevron-up',
  btnZidadOil: 'droplet',
  btnZidadOpelGoodwill: 'award',
  btnZidadRefurbish: 'recycle',
  btnZidadResult: 'report-money',
  btnZidadSideBySide: 'columns-2',
  btnZidadSuppress: 'eye-off',
  btnZidadVazeZavizi: 'book-2',
  btnZidadZKF: 'bulb',
  btnZidadZavodiDudez: 'external-link',
  btnZidadZone: 'car',
  btnZoomIn: 'zoom-in',
  btnZoomOri: 'zoom-reset',
  btnZoomOut: 'zoom-out',
  btnZoomScreen: 'zoom-scan',
  btnZoomZoneLeft: 'layout-sidebar-left-expand',
  btnZoomZoneRight: 'layout-sidebar-right-expand',
} as const satisfies Record<string, Icon>

/** The icon as SVG markup; without a colour of its own it takes that of the text around it. */
export function drawIcon(icon: Icon, color = 'currentColor'): string {
  // A colour in the icon wins over the argument. `drawIcon('plus', 'blue')` draws in blue, but
  // `drawIcon(buttonIcons.btnCancelRed, 'blue')` stays #c62828, and `drawIcon('plus')` falls back
  // to `currentColor`.
  const [name, own] = typeof icon === 'string' ? [icon, color] : icon
  // The frame sets stroke and fill for the shapes inside, so a shape without a fill of its own
  // shows as lines only. Drawings must leave room for half the stroke width: the tyre's outer
  // circle has radius 9 around 12, and with 1 more for the stroke it reaches from 2 to 22 of the
  // 24 units. `currentColor` follows the page's text only where the SVG is placed inline; loaded
  // as a separate image it can't see that colour.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24" viewBox="0 0 24 24" fill="none" stroke="${own}"` +
    ` stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${shapes[name]}</svg>`
  )
}
