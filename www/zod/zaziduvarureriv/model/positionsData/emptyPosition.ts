/**
 * Every member that a repair position can have. A working copy is made from these members and those of the stored position; what
 * is neither here nor there is lost when the copy is stored.
 */
const members = [
  // Identity and state
  ['type', 'internalId', 'internalState', 'lnr', 'modTs', 'processNumber', 'repairCode'],
  ['parentProcessNumber', 'parentRepairCode', 'removedCombi'],
  // Name and place
  [
    'processName',
    'processNameTextNumber',
    'isManualName',
    'predefined',
    'partName',
    'partDesc',
    'comment',
    'fastTrack',
  ],
  ['constructionGroupKey', 'polygon', 'zodInfo', 'location'],
  // Measures
  ['amount', 'manualAmount', 'length', 'width', 'unit', 'control', 'materialQuantityUnit', 'dimension', 'manufacturer'],
  // Part and price
  [
    'partNumber',
    'partNumberOrigin',
    'price',
    'withPart',
    'signUsedPart',
    'discountPercentage',
    'formerDiscount',
    'nfaPercentage',
  ],
  ['priceCorrection', 'optimization', 'crossSeries', 'isExtensionPos', 'extensionTime', 'extensionPrice'],
  ['preDamage', 'preDamagePercentage', 'preDamageFlatValue', 'wearGroup', 'wearAdditional', 'wearAge', 'wearMileage'],
  // Work
  ['workPositionNumber', 'workPositionNumberOrigin', 'workNumber', 'workLevel', 'workType', 'workTime'],
  ['manualWorkTime', 'time', 'workFlatRate', 'flatRate', 'supplementDifficulty', 'repairType', 'countSpotRepair'],
  ['isManualWorkTime', 'countLevelS', 'countLevelM', 'countLevelL', 'countLevelGlass'],
  ['parkingDents', 'bulge_area', 'bulge_area_difficulty_factor'],
  // Lacquer
  ['paintCapable', 'rpKzSeite', 'lacquerLevel', 'formerPaintLevel', 'lacquerMaterial', 'isPaintedArea'],
  ['piezasOP', 'piezasPO', 'inputSPD', 'inputSDI', 'inputSDE', 'inputLP', 'inputL'],
  ['lacquerFinishCzReplace', 'lacquerFinishCzOverhaul', 'lacquerFinishCesvi', 'lacquerDifficultyCesvi'],
  // Hail
  ['costComparision', 'method', 'partPosition', 'dentsCount', 'dentsSize', 'dents20Count', 'prePressTime'],
  ['numDents20', 'numDents30', 'numDents45', 'dentNumberLess', 'dentNumberMore', 'containMicroDents'],
  ['finishing', 'isSetupTime', 'setupTime', 'readError', 'hasAluminium', 'adhesiveMethod', 'isOutOfReach'],
  ['isAdditionLM', 'additionLM', 'alloyLM', 'adhesiveTechnologyScale', 'worktime', 'blockWageFlatPrice'],
  // Maintenance, guarantee and goodwill
  ['nextInspectionMileage', 'nextInspectionDate', 'operatingSupplyName', 'AMK'],
  // Italian edition
  ['italiaTime', 'italiaWorkLevel', 'italiaPart', 'italiaWorkLogicPositionType', 'discountAsterisk', 'discountType'],
].flat()

export const emptyPosition: Readonly<Record<string, null>> = Object.fromEntries(members.map((name) => [name, null]))
