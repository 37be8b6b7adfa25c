/** The least stand-in for the outside catalogue and its image server. It has one vehicle type; the context key is a language. */
import type { FastifyInstance, FastifyReply } from 'fastify'
import sharp from 'sharp'
import type {
  CatalogueService,
  ConnectionParams,
  DvnEntry,
} from '../../../www/zod/zaziduvarureriv/older/model/vazeZavizi/records.ts'
import { writtenIn, type Language } from '../../language.ts'
import { serverBasePath } from '../../webAddresses.ts'
import { servicePackages } from './packages.ts'

/**
 * Used both for the addresses handed to the browser and for the routes below, so the two agree.
 */
const base = `${serverBasePath}catalogue/`

/**
 * The method names are the last part of the routes in mountCatalogue; one changed here has to be
 * changed there as well.
 */
export const connectionIn = (language: Language): ConnectionParams => ({
  srvURL: base,
  ctxKey: language,
  srvCategoryId: 1,
  methodVehicleTypes: 'vehicleTypes',
  methodServicesFromCatalog: 'categories',
  methodAllServices: 'services',
  methodDvnsFromServices: 'dvns',
  imageServerURL: base,
})

interface Request {
  Params: { id: string }
  Querystring: Record<string, unknown>
}

/**
 * The language comes back as the context key and chooses the name only; description and keywords
 * are sent under de_DE whatever it is. A package without a picture, such as 704, gets an empty
 * image list.
 */
const servicesFor = ({ contextKey }: Request['Querystring']): CatalogueService[] =>
  servicePackages.map(({ id, name, description, keywords, picture }) => ({
    id,
    name: name[writtenIn(String(contextKey))],
    translationsAsMap: { de_DE: { DESCRIPTION: { value: description }, NAME_SYNONYM: { value: keywords } } },
    imageList: picture ? [id] : [],
    taxonomyType: { id: 7 },
  }))

/**
 * Ids from a query or a path are texts, so 703 is compared as "703". A missing id matches nothing.
 */
const packageOf = (id: unknown) => servicePackages.find((offered) => String(offered.id) === id)

const parcel = 'M12 3l8 4.5v9L12 21l-8-4.5v-9zM4 7.5l8 4.5l8-4.5M12 12v9'

async function sendPicture(reply: FastifyReply, path: string | undefined): Promise<FastifyReply> {
  // Reached both for an unknown package and for one that has no picture.
  if (!path) return reply.code(404).send({ message: 'No such picture' })
  // The view box of 24 is the square that the paths are drawn in; width and height scale it to the
  // 64 pixels that the picture's address names.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 24 24"><path d="${path}" fill="none" stroke="#0b6e8a" stroke-width="1.3" stroke-linecap="round" stroke-linejoin="round"/></svg>`
  return reply.type('image/png').send(await sharp(Buffer.from(drawing)).png().toBuffer())
}

export function mountCatalogue(app: FastifyInstance): void {
  // Whatever vehicle is asked for, a non-empty externalId gives the one type; without it the list
  // is empty.
  app.get<Request>(`${base}vehicleTypes`, ({ query }) => (query.externalId ? [{ id: 1 }] : []))
  // Category and type are not looked at: the services are the same as in the next route, but
  // wrapped in an object.
  app.get<Request>(`${base}categories/:category/:type`, ({ query }) => ({ services: servicesFor(query) }))
  app.get<Request>(`${base}services`, ({ query }) => servicesFor(query))
  // An unknown package gives an empty list, not an error. For 702 the answer holds "3150", "3151"
  // and "10130", as texts.
  app.get<Request>(`${base}dvns`, ({ query }): DvnEntry[] =>
    (packageOf(query.serviceId)?.dvns ?? []).map((dvn) => ({ dvnExternalId: String(dvn) })),
  )
  app.get<Request>(`${base}imageserver/images/bitmap/:id/64X64_PNG`, ({ params }, reply) =>
    sendPicture(reply, packageOf(params.id)?.picture),
  )
  app.get(`${serverBasePath}global/img/servicepackage_default.png`, (_request, reply) => sendPicture(reply, parcel))
}
