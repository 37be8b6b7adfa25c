/** The older pages' form for the facts by which a vehicle is valued. Dialog, checks and request are the page's. */
import { markup, trustedMarkup, type Markup } from '../global/markup.ts'

/** `msg` gives the text of a key already encoded. */
export function renderEditRelevantData(
  msg: (key: string) => string,
  mileage: number | string | null | undefined,
  containers: readonly { key: string; value: string }[] | null | undefined,
): Markup {
  // Keeps markup from encoding a second time, which would turn "&amp;" into "&amp;amp;". It relies
  // on msg having encoded the text.
  const text = (key: string): Markup => trustedMarkup(msg(key))
  const row = (id: string, key: string, field: Markup): Markup =>
    markup`<tr><th><label for="${id}">${text(key)}</label><span id="${id}_label"></span></th><td>${field}</td></tr>`
  // Drawn without a value; onOpenEditEvalRelevantData fills in the date if it is given one.
  const date = markup`<input type="text" id="dpRegDate" name="dpRegDate" title="${text('vehicleSelection.tt.registrationDateSelect')}">`
  const distance = markup`<input type="text" id="txtMileage" name="txtMileage" class="input_txt_car_data txtKilometrage" maxlength="17" inputmode="numeric" value="${mileage}">`
  // The "-" entry has to stay first: prepareContainers skips the first option when it counts the
  // containers, and fieldsOf doesn't send "-". With null containers it is the only entry.
  const choice = markup`<select id="container" name="container"><option value="-">${text('common.lbl.pleaseSelect')}</option>${containers?.map(
    ({ key, value }) => markup`<option value="${key}">${value}</option>`,
  )}</select>`
  // The row trNotEvaluable is always drawn; prepareContainers hides it as soon as there is one
  // container.
  return markup`<form id="frmEditEvalRelevantData" name="frmEditEvalRelevantData" class="webFields">
    <div id="scrollableContentHeightStatic" class="scrollableContent"><table class="dataTable" role="presentation">
      ${row('dpRegDate', 'vehicleRepair.lbl.registrationDate', date)}
      ${row('txtMileage', 'vehicleSelection.lbl.mileage', distance)}
      ${row('container', 'vehicleSelection.lbl.container', choice)}
      <tr id="trNotEvaluable"><td colspan="2">${text('vehicleRepair.lbl.editEvalRelevantDataNotEvaluable')}</td></tr>
    </table></div>
  </form>`
}
