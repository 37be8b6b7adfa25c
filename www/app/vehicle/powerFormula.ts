const horsepowerPerKilowatt = 1.35962

/** The power in the other of its two units. */
export function correspondingPower({ vehicle_power, vehicle_power_unit_code }: Record<string, unknown>) {
  const isHorsepower = vehicle_power_unit_code === 'PS'
  const power = Math.round(Number(vehicle_power) * horsepowerPerKilowatt ** (isHorsepower ? -1 : 1))
  return { vehicle_corresponding_power: power || null, vehicle_corresponding_power_unit: isHorsepower ? 'kW' : 'PS' }
}
