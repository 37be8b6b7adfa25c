import { Capacitor } from '@capacitor/core'

/** On iOS the progress of a job is not taken from the server's events; its pages ask for it. */
export const usesPush = (): boolean => Capacitor.getPlatform() !== 'ios'
