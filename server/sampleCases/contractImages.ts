/** Some sample contracts begin with four images: one of two parts, two of one part, and one of none. */
import type { Contract } from '../contracts/contract.ts'
import type { ContractImage } from '../offlineService/images.ts'
import { lumo } from '../samples/cars.ts'
import { sampleCases } from './cases.ts'
import { photosOf, type Damage } from '../samples/photos.ts'
import type { ProfileName } from '../samples/profiles.ts'

/** The parts in the first photos of a damage. The ids follow from the order, so new rows go to the end. */
const samples: [ProfileName, Damage, dvns: number[][]][] = [
  ['maker', 'frontLeft', [[4010, 1010], [1010], [4010], []]],
  ['readOnly', 'rear', [[11010, 10010], [11010], [10010], []]],
  ['allChapters', 'frontLeft', [[4010, 1010], [1010], [4010], []]],
]

/** With the drawing of which the file store makes a JPEG picture. */
export function createContractImages(contracts: Contract[]): { image: ContractImage; draw(): string }[] {
  return samples.flatMap(([profile, damage, parts], row) => {
    const { id: contractId, vehicleDetails } = contracts.find((contract) => contract.profile === profile)!
    const sample = sampleCases.find(({ calculations }) => calculations?.some((own) => own.profile === profile))
    const car = sample?.car ?? { ...lumo, plate: '', colour: 'BLUE', mileage: 0, ...vehicleDetails }
    return parts.map((dvns, index) => {
      const { description: desc, draw } = photosOf(damage)[index]!
      const id = String(101 + 10 * row + index)
      return { image: { id, contractId, desc, width: 1200, height: 900, dvns, options: {} }, draw: () => draw(car) }
    })
  })
}
