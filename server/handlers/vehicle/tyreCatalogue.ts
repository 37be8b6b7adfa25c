/*
 * Searches the tyre catalogue by the query of the call. `matching` does the filtering for the tyre
 * list and for the lists of sizes, makers and indices, so those offer only values that occur among
 * the tyres found. A single tyre and its picture are looked up by id instead.
 */
import { fail, FileAnswer, languageOf, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { drawTyre, pictureNames } from '../../vehicleCatalogue/tyrePictures.ts'
import { bareSize, findTyre, tyresIn, type Tyre } from '../../vehicleCatalogue/tyres.ts'

/**
 * Drops case, blanks and signs, so "205/55 R16" and "205/55r16" both become "20555r16". A missing
 * filter becomes an empty text, which every text contains, and so excludes nothing.
 */
const compact = (text = ''): string => text.toLowerCase().replaceAll(/[^\p{L}\d]/gu, '')
const contains = (text: string, part?: string): boolean => compact(text).includes(compact(part))

function matching(call: Call): Tyre[] {
  // The words of `tire` may stand in any order, but each must occur in the maker or the
  // description. The default '' splits into one empty word, which fits every tyre.
  const { tire = '', dimension, manufacturer, load_index, speed_index } = call.query
  return tyresIn(languageOf(call)).filter(
    (tyre) =>
      // The size of an axle is often written with its load and speed index.
      (contains(tyre.dimension, dimension) || bareSize(dimension).startsWith(bareSize(tyre.dimension))) &&
      contains(tyre.manufacturer, manufacturer) &&
      tire.split(' ').every((word) => contains(`${tyre.manufacturer} ${tyre.description}`, word)) &&
      (!load_index || tyre.load_index === load_index) &&
      (!speed_index || tyre.speed_index === speed_index),
  )
}

/**
 * Numeric order puts a load index of 95 before 100, where plain text order would put it after.
 */
const inOrder = new Intl.Collator('en', { numeric: true }).compare
const valuesOf = (member: 'dimension' | 'manufacturer' | 'load_index' | 'speed_index') => ({
  GET: (call: Call) => success([...new Set(matching(call).map((tyre) => tyre[member]))].toSorted(inOrder)),
})

export const tyreCatalogueHandlers: Handlers = {
  caseLipkoTireDimensions: valuesOf('dimension'),
  caseLipkoTireManufacturers: valuesOf('manufacturer'),
  caseLipkoTireLoadIndices: valuesOf('load_index'),
  caseLipkoTireSpeedIndices: valuesOf('speed_index'),
  caseLipkoTires: {
    GET: (call) => {
      const id = call.query.tireId ?? call.query.tireID
      // Without a limit, `Number` gives NaN and `|| undefined` turns that into the whole list. A
      // limit of 0 has the same effect.
      if (id === undefined) return success(matching(call).slice(0, Number(call.query.limit) || undefined))
      const tyre = findTyre(languageOf(call), id)
      return tyre ? success({ ...tyre, ...pictureNames(tyre) }) : fail('tire.not.found')
    },
  },
  caseLipkoTirePicture: {
    GET: ({ parameters }) => {
      // "12-front.svg" gives the id "12" and the view "front". A name of another form leaves the
      // id undefined and the view empty.
      const [, id, view = ''] = /^(\d+)-(\w+)\.svg$/.exec(parameters.name ?? '') ?? []
      const tyre = findTyre('en', id)
      const drawing = tyre && drawTyre(tyre, view)
      if (!drawing) throw new Refusal(404, fail('tire.not.found'))
      return new FileAnswer(new TextEncoder().encode(drawing), 'image/svg+xml')
    },
  },
}
