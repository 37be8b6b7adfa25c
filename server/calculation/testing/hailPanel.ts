/** What the panel for hail damage shows for pressing the dents of a part, by the models that are filled. */
import { activityRelatedData } from '../../../www/zod/zaziduvarureriv/model/activityRelatedData.ts'
import { configurationData } from '../../../www/zod/zaziduvarureriv/model/configurationData.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { vehicleDependentData } from '../../../www/zod/zaziduvarureriv/model/vehicleDependentData.ts'
import { ratesByVehicle } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/entries.ts'
import { currentRates } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/inputs.ts'
import { austrianWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsAT/pressFormula.ts'
import { swissWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsCH/pressFormula.ts'
import { bvatWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/bvatFormula.ts'
import { commissionWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/commissionFormula.ts'
import { hukPrice } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/hukFormula.ts'
import type { Chance } from './choices.ts'

interface Method {
  profile: 'standard' | 'austria' | 'switzerland'
  enter(chance: Chance): Partial<RepairPosition>
  shown(repair: RepairPosition): number | null | undefined
}

const flat = { manualWorkTime: 2, price: 250 }
const dents = (chance: Chance) => ({ dentsCount: chance.among([3, 30, 60]), dentsSize: 20 })

export const hailMethods: Record<string, Method> = {
  'the Commission': {
    profile: 'standard',
    enter: (chance) => ({ method: 1, ...dents(chance), ...chance.among([{}, flat]) }),
    shown: (repair) => commissionWork(repair, configurationData, currentRates()).amount,
  },
  BVAT: {
    profile: 'standard',
    enter: (chance) => ({
      ...{ method: 2, partPosition: chance.among(['W', 'S']), ...dents(chance) },
      ...{ isSetupTime: chance.isLucky(0.5), adhesiveMethod: chance.isLucky(0.5), finishing: chance.isLucky(0.5) },
      ...chance.among([{}, {}, flat]),
    }),
    shown(repair) {
      const { hailDamageWorkTimes } = configurationData
      const { xlkoConstants } = vehicleDependentData
      return bvatWork(repair, { hailDamageWorkTimes, xlkoConstants }, currentRates()).amount
    },
  },
  HUK: {
    profile: 'standard',
    enter: (chance) => ({
      ...{ method: 16, ...dents(chance), hasAluminium: chance.among([0, 1]) },
      ...{ isSetupTime: chance.isLucky(0.5), finishing: chance.isLucky(0.5), readError: chance.isLucky(0.5) },
    }),
    shown: (repair) => hukPrice(repair, configurationData, currentRates()),
  },
  'the Austrian method': {
    profile: 'austria',
    enter: (chance) => ({ method: 2, ...dents(chance), time: 1.5, hasAluminium: chance.among([0, 1]) }),
    shown(repair) {
      const { xlkoConstants } = vehicleDependentData
      return austrianWork(repair, { ...activityRelatedData.CalculationFactor, xlkoConstants }, ratesByVehicle())?.amount
    },
  },
  VFFS: {
    profile: 'switzerland',
    enter: (chance) => ({ method: 11, dentNumberLess: 12, worktime: 2.2, setupTime: chance.among([1, 2, 3]) }),
    shown(repair) {
      const { dentDataSwitzerland } = configurationData
      return swissWork(repair, { ...activityRelatedData.SparePartFactor, dentDataSwitzerland }, ratesByVehicle())
        ?.amount
    },
  },
}
