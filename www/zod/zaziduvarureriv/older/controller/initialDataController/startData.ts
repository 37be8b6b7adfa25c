/*
 * Takes the data of the page's start into zodInstance, turns its JSON texts into values and shows
 * the first graphic. Later steps read what earlier ones stored there, so the order in
 * takeStartData matters.
 */
import { graphicsData } from '../../../model/graphicsData.ts'
import { raise } from '../../model/panelEvents.ts'
import { zodInstance, type ZodData } from '../../model/zodClass.ts'
import { initialDataView } from '../../view/initialDataView.ts'
import { showPaintMethod } from '../paintSelectionController.ts'

const zoneGraphic = 4

const materialFeatures = [
  'werkstoffMerkmalData',
  'dvnAvWMerkData',
  'dvnAvVMerkData',
  'dvnMeScMerkData',
  'dvnAvMeScMerkData',
  'dvnGlasMerkData',
  'dvnMeScMerkMap',
]

function showFirstGraphic({ graphicType, graphicZoneArray, graphicArray, graphicData }: ZodData): void {
  // Null without the parameter and blank for an empty one; both go on to the graphics.
  if (zodInstance.calculationDvn?.trim()) {
    raise('ajaxBridge:readPartsOfAllGroups', { action: 'readPartsComplete' })
  } else if (graphicType === zoneGraphic && graphicZoneArray) {
    graphicsData.zone = graphicZoneArray
    initialDataView.showZoneGraphic(graphicZoneArray)
  } else if (graphicArray) {
    // Stored before the event that has the drawing rendered. Missing data becomes null, since
    // parsing undefined would throw.
    zodInstance.graphicData = JSON.parse(graphicData ?? 'null')
    raise('renderConstructionGroupSvg', { decodedData: graphicArray })
  }
}

export function takeStartData(zodData: ZodData): void {
  const { useCalculatorsOnInputFields, unitLacquerMaterialManufacturer, visualInfoDvns } = zodData
  Object.assign(zodInstance, { zodData, useCalculatorsOnInputFields, unitLacquerMaterialManufacturer })
  if (visualInfoDvns) zodInstance.visualInfoDvns = visualInfoDvns
  // Changes the object that zodInstance already holds, so the text [7010] becomes an array there
  // too. Values that are not texts stay as they are.
  for (const name of materialFeatures) if (typeof zodData[name] === 'string') zodData[name] = JSON.parse(zodData[name])
  zodInstance.calculationDvn = new URLSearchParams(location.search).get('dvn')
  showPaintMethod(zodData.paintMethodSelected)
  showFirstGraphic(zodData)
}
