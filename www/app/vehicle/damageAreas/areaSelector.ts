import { BaseSkeleton } from '../../entities/entitySkeleton.ts'
import { areasOn, type AreaCode, type DamageGraphic, type GraphicArea } from './areas.ts'

export type NamedGraphic = DamageGraphic & { graphic_key_translated: string }

interface SelectorHandlers {
  onAreaChanged(area: BaseSkeleton<GraphicArea>, isSelected: boolean): void
  onVehicleChanged(vehicle: NamedGraphic): void
}

/** What the damage selector shows: a picture, and the areas marked on it. Only what the user does is told to the handlers. */
export class AreaSelector {
  vehicles: NamedGraphic[] = []
  graphicKey: string | undefined
  selectedAreas: AreaCode[] = []
  handlers: SelectorHandlers | undefined

  /** The first picture stands in for one that there is not. */
  get shownVehicle(): NamedGraphic | undefined {
    return this.vehicles.find(({ graphic_key }) => graphic_key === this.graphicKey) ?? this.vehicles[0]
  }

  get shownAreas(): GraphicArea[] {
    return this.shownVehicle ? areasOn(this.shownVehicle) : []
  }

  setSelectedVehicle(graphicKey: string | undefined): void {
    this.graphicKey = graphicKey
  }

  setSelectedAreas(codes: AreaCode[]): void {
    this.selectedAreas = codes
  }

  isSelected(code: AreaCode): boolean {
    return this.selectedAreas.includes(code)
  }

  setHandlers(handlers: SelectorHandlers): void {
    this.handlers = handlers
  }

  /** Without handlers nobody would store the tap, so it does nothing. */
  toggleArea(area: GraphicArea): void {
    if (!this.handlers) return
    const others = this.selectedAreas.filter((code) => code !== area.code)
    const isSelected = !this.isSelected(area.code)
    this.setSelectedAreas(isSelected ? [...others, area.code] : others)
    this.handlers.onAreaChanged(new BaseSkeleton(area), isSelected)
  }

  chooseVehicle(vehicle: NamedGraphic): void {
    if (!this.handlers) return
    this.setSelectedVehicle(vehicle.graphic_key)
    this.handlers.onVehicleChanged(vehicle)
  }
}
