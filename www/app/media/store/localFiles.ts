import { Capacitor } from '@capacitor/core'

/** The address under which the web view can read a file of the device; any other address as it is. */
export const webViewAddress = (address: string): string => Capacitor.convertFileSrc(address)

export async function readLocalFile(address: string): Promise<Blob> {
  const response = await fetch(webViewAddress(address))
  // The web view of iOS gives audio and video files without any status.
  if (response.status >= 400) throw new Error(`The file of the device cannot be read (${response.status})`)
  return response.blob()
}
