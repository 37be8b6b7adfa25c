/** A shell has no server that it came from, so the build must name some. */
import type { Plugin } from 'vite'
import { isServerDomain, serverDomainsIn } from '../www/app/shell/serverDomains.ts'

export const shellServers = (): Plugin => ({
  name: 'shell-servers',
  apply: (_config, { command, mode }) => command === 'build' && mode === 'shell',
  configResolved({ env }) {
    const domains = serverDomainsIn(env.VITE_API_DOMAINS)
    if (domains.length > 0 && domains.every(isServerDomain)) return
    throw new Error(
      'The app in a shell needs a server. Name its domain in the environment variable VITE_API_DOMAINS, without "https://"; several with commas between them. For example: VITE_API_DOMAINS=claims.example.com npm run shells',
    )
  },
})
