/*
 * Hands a component the services provided above it, and throws when none have been provided yet.
 */
import { inject, type InjectionKey } from 'vue'
import type { Services } from './services.ts'

export const servicesKey: InjectionKey<Services> = Symbol('services')

export function useServices(): Services {
  const services = inject(servicesKey)
  if (!services) throw new Error('The services are not put together yet')
  return services
}
