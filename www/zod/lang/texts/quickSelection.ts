import type { Texts } from '../texts.ts'

/** Choosing several parts in the drawing, and the list in which their work is ticked. */
export default {
  'vehicleRepair.lbl.fastPartSelectionTitle': ['Quick selection', 'Schnellauswahl'],
  'zozavarudu.lbl.assignImage': ['Assign the image to parts', 'Bild Teilen zuordnen'],
  'imageeditor.lbl.image': ['Image', 'Bild'],
  'zozavarudu.lbl.selectAll': ['Select all', 'Alle wählen'],
  'zozavarudu.lbl.single': ['single', 'einzeln'],
  'zozavarudu.lbl.all.parts': ['All parts', 'Alle Teile'],
  'vehicleRepair.lbl.fastPartSelection.remove': ['Untick all', 'Alle abwählen'],
  'vehicleRepair.lbl.fastPartSelection.addAll': ['Tick all', 'Alle anhaken'],
  'vehicleRepair.lbl.fastPartSelection.addNonConcurring': [
    'Tick only where no other work is replaced',
    'Nur anhaken, wo keine andere Arbeit entfällt',
  ],
  'zozavarudu.lbl.multipleSelection': [
    'Hold the Ctrl key to tick several parts.',
    'Mit gedrückter Strg-Taste haken Sie mehrere Teile an.',
  ],
  'zozavarudu.lbl.multipleSelection.touch': [
    'For several parts at once, use “Select several parts” above the drawing.',
    'Mehrere Teile auf einmal: „Mehrere Teile auswählen“ über der Zeichnung.',
  ],
  'zozavarudu.lbl.quickSelDetails': [
    'A click on the name shows all details.',
    'Ein Klick auf den Namen zeigt alle Details.',
  ],
  'zozavarudu.lbl.quickSelDetails.touch': [
    'A tap on the name shows all details.',
    'Tippen Sie auf den Namen für alle Details.',
  ],
  'zozavarudu.lbl.quickSelOptions': ['More for this part', 'Mehr zu diesem Teil'],
  'zozavarudu.lbl.quickSelNoParts': [
    'None of these parts takes this work. Choose other work or other parts.',
    'Für keines dieser Teile gibt es diese Arbeit. Wählen Sie eine andere Arbeit oder andere Teile.',
  ],
  'zozavarudu.lbl.selectionWithoutParts': [
    'No part has its middle in this area. Draw it larger.',
    'Kein Teil liegt mit seiner Mitte in diesem Bereich. Zeichnen Sie ihn größer.',
  ],
  'zozavarudu.lbl.hailDamageBtn': ['Hail damage', 'Hagelschaden'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.time': ['Time', 'Zeit'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.price': ['Price, net', 'Preis, netto'],
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.count': ['Count', 'Anzahl'],
  'zozavarudu.lbl.zavodiDudezAmountOfFound': [
    'Repair manuals found in the portal: {0}',
    'Im Portal gefundene Reparaturanleitungen: {0}',
  ],

  'zozavarudu.lbl.menu.selMode': ['Select several parts', 'Mehrere Teile auswählen'],
  'imageeditor.toolbox.tooltip.btnSelectAssignImage': ['Select the parts in the image', 'Teile des Bildes auswählen'],
  'zozavarudu.help.selectMulti': [
    'Tap the parts one after the other. A second tap takes a part out again. Then press OK.',
    'Tippen Sie die Teile nacheinander an. Ein zweites Tippen nimmt ein Teil wieder heraus. Drücken Sie dann OK.',
  ],
  'zozavarudu.help.selectSquare': [
    'Tap two opposite corners of a rectangle around the parts, or drag it open with the mouse.',
    'Tippen Sie zwei gegenüberliegende Ecken eines Rechtecks um die Teile an, oder ziehen Sie es mit der Maus auf.',
  ],
  'zozavarudu.help.selectPolygon': [
    'Tap the corners of an outline around the parts. Close it at its first corner, or press OK.',
    'Tippen Sie die Ecken einer Linie um die Teile an. Schließen Sie sie an der ersten Ecke, oder drücken Sie OK.',
  ],
  'zozavarudu.help.selectSides': [
    'Choose the work first. If you tick left, right or single (parts without sides), only those parts can be chosen, and the list that follows ticks them for you.',
    'Wählen Sie zuerst die Arbeit. Wenn Sie links, rechts oder einzeln (Teile ohne Seite) anhaken, lassen sich nur diese Teile wählen, und die folgende Liste hakt sie für Sie an.',
  ],
} satisfies Texts
