/*
 * Puts translated tooltips, accessible names and visible captions on the controls of markup that
 * is already in the page. Two tables link element ids to message keys, and `setTitle` walks both,
 * looks up each element through `find` and passes over those that are absent. Attributes are
 * simply overwritten by a second call, but captions are inserted as new text, so calling it twice
 * on the same markup would show them twice.
 */
import { message } from '../../../../global/zavInstance.ts'
import { find } from './page.ts'

/**
 * The keys are element ids, so an id renamed in the markup loses its title without any error.
 */
const tooltips = {
  btnupload: 'imageeditor.toolbar.tooltip.btnUpload',
  btnexport: 'imageeditor.toolbar.tooltip.btnExport',
  btnundo: 'imageeditor.toolbar.tooltip.btnUndo',
  btnredo: 'imageeditor.toolbar.tooltip.btnRedo',
  btnremove: 'imageeditor.toolbar.tooltip.btnRemove',
  btnsave: 'imageeditor.menu.lbl.sclose',
  btnsqaure: 'imageeditor.toolbox.tooltip.btnPaintSquare',
  btnellipse: 'imageeditor.toolbox.tooltip.btnPaintEllipse',
  btnpolygon: 'imageeditor.toolbox.tooltip.btnPaintPolygon',
  btntriangle: 'imageeditor.toolbox.tooltip.btnPaintTriangle',
  btnpen: 'imageeditor.toolbox.tooltip.btnPaintPen',
  btnarrow: 'imageeditor.toolbox.tooltip.btnPaintArrow',
  btntext: 'imageeditor.toolbox.tooltip.btnPaintText',
  wcolorpicker: 'imageeditor.toolbox.tooltip.color',
  fonttool: 'imageeditor.toolbox.tooltip.ddlTickness',
  btnbold: 'imageeditor.toolbox.tooltip.btnBold',
  fontFamilyDiv: 'imageeditor.toolbox.tooltip.font',
  opacitytool: 'imageeditor.toolbox.tooltip.ddlAlpha',
  prevImageBtn: 'visualInformation.lbl.previous',
  nextImageBtn: 'visualInformation.lbl.next',
  zoompercent: 'imageeditor.lbl.zoom',
  btnzoomin: 'imageeditor.view.toolbar.tooltip.zoomIn',
  btnzoomout: 'imageeditor.view.toolbar.tooltip.zoomOut',
  btnzoomorg: 'imageeditor.view.toolbar.tooltip.originalSize',
  btnfittosize: 'imageeditor.view.toolbar.tooltip.fitToScreen',
  btnOpnGallery: 'imageeditor.drawer.tooltip.open',
  btnClsGallery: 'imageeditor.drawer.tooltip.close',
  sendtoinsurance: 'imageeditor.view.toolbar.tooltip.sendToInsurance',
}

/** Each stands right after its field. */
const labels = {
  chkfillcolor: 'imageeditor.toolbox.lbl.chkbFill',
  drpopacity: 'imageeditor.toolbox.lbl.ddlAlpha',
  sendtoinsurance: 'imageeditor.view.toolbar.tooltip.sendToInsurance',
}

export function setTitle(): void {
  for (const [id, key] of Object.entries(tooltips)) {
    const element = find(`#${id}`)
    // The title stays on the element itself, while the accessible name goes to a select inside it
    // if there is one, because that is what takes the focus.
    element?.setAttribute('title', message(key))
    ;(element?.querySelector('select') ?? element)?.setAttribute('aria-label', message(key))
  }
  // `sendtoinsurance` is in both tables, so it gets a tooltip and a caption.
  for (const [id, key] of Object.entries(labels)) find(`#${id}`)?.after(message(key))
  find('.headerpanel')?.append(message('imageeditor.toolbox.lbl.toolbox'))
}
