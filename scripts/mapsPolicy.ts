import type { Plugin } from 'vite'

/** Lets the app's page load scripts from the host of the maps, when the build names one in VITE_MAPS_HOST. */
export function mapsPolicy(): Plugin {
  let origin: string | undefined
  return {
    name: 'maps-policy',
    configResolved({ env }) {
      const host = env.VITE_MAPS_HOST as string | undefined
      origin = host ? new URL(host).origin : undefined
    },
    transformIndexHtml: (html, { filename }) =>
      origin && filename.endsWith('index.html') ? html.replace("script-src 'self'", `$& ${origin}`) : html,
  }
}
