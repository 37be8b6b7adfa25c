import type { Texts } from '../texts.ts'

/** The galleries of the part selection, and the comment on a part. */
export default {
  'zozavarudu.lbl.noImages': ['No images yet', 'Noch keine Bilder'],
  'zozavarudu.lbl.noAssignedImages': [
    'This part has no images. Switch the filter off to assign one.',
    'Dieses Teil hat keine Bilder. Schalten Sie den Filter aus, um eines zuzuordnen.',
  ],
  'zozavarudu.lbl.assingedOnly': ['Only the images of this part', 'Nur die Bilder dieses Teils'],
  'zozavarudu.lbl.assingedParts': ['Assigned parts', 'Zugeordnete Teile'],
  'zozavarudu.lbl.noAssingedParts': ['No parts assigned', 'Keine Teile zugeordnet'],
  'zozavarudu.lbl.imageEdit': ['Edit image', 'Bild bearbeiten'],
  'zozavarudu.lbl.assignPartsToImage': ['Parts in the image', 'Teile im Bild'],
  'zozavarudu.lbl.assignImageExisting': ['Choose marked parts', 'Markierte Teile wählen'],
  'zozavarudu.lbl.assignImageSelect': ['Choose in the drawing', 'In der Zeichnung wählen'],
  'zozavarudu.lbl.assignImageSingle': ['Assigned to this part', 'Diesem Teil zugeordnet'],
  'zozavarudu.lbl.assignImageLeft': ['Assigned to the left part', 'Dem linken Teil zugeordnet'],
  'zozavarudu.lbl.assignImageRight': ['Assigned to the right part', 'Dem rechten Teil zugeordnet'],
  'zozavarudu.lbl.manufacturerGraphic': ['Manufacturer’s graphic', 'Herstellergrafik'],
  'zozavarudu.lbl.commentNotSaved': [
    'The comment on part {0} was not saved. Open it again in that part’s dialog, where it is kept, and press OK.',
    'Der Kommentar zu Teil {0} wurde nicht gespeichert. Er steht noch im Dialog des Teils: Öffnen Sie ihn dort und drücken Sie OK.',
  ],
} satisfies Texts
