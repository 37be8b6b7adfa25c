/** What the insurers' network and the claims product offer for a case that is sent. */
import type { ClaimTemplate } from '../../www/zod/mervalo/printAndSendPage/records.ts'

/** Numbers of the insurers that take no cases over the network. */
export const unreachableInsurers = [3]

/** The first handles a claim unless another is chosen. */
export const serviceProviders = [
  { id: '1', en: 'The insurer’s own claims department', de: 'Eigene Schadenabteilung der Versicherung' },
  { id: '2', en: 'Prüfwerk Nord (audit of calculations)', de: 'Prüfwerk Nord (Kalkulationsprüfung)' },
  { id: '3', en: 'Klarsicht (glass claims)', de: 'Klarsicht (Glasschäden)' },
]

const template = (
  id: number,
  source: string,
  owner: [number, string],
  network: string,
  names: { en: string; de: string },
) => ({
  id,
  source,
  owner: { id: owner[0], name: owner[1] },
  networkType: { name: network } satisfies ClaimTemplate['networkType'],
  names,
})

const network: [number, string] = [1, 'Werkstattverbund Küste']
const fleet: [number, string] = [2, 'Flottenhilfe Weser']

/** Those of one owner stand together. */
export const claimTemplates = [
  template(11, 'calculation', network, 'REPAIR', { en: 'Repair order', de: 'Reparaturauftrag' }),
  template(12, 'mvl_calculation', network, 'REPAIR', {
    en: 'Estimate for approval',
    de: 'Kostenvoranschlag zur Freigabe',
  }),
  template(13, 'glass', network, 'GLASS', { en: 'Glass repair', de: 'Glasreparatur' }),
  template(21, 'mvl_fi_calculation', fleet, 'FLEET', { en: 'Fleet claim', de: 'Flottenschaden' }),
]
