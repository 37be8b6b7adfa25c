/*
 * Joins empty state and three groups of operations in one reactive object. Each group gets that
 * object, so all work on the same state.
 */
import { reactive } from 'vue'
import { axleOperations } from './axles.ts'
import { detailOperations } from './catalogue/details.ts'
import { lookupOperations } from './catalogue/lookup.ts'
import { perKind } from './records.ts'
import type { TyreNeeds, Tyres, TyreState } from './types.ts'

export function createTyres(needs: TyreNeeds): Tyres {
  const tyres = reactive({
    tiresData: {},
    dataLoaded: false,
    hasLoadFailed: false,
    activeAxle: { type: 'mounted', index: null },
    tireDetailsShow: perKind(),
    lipkoTireDetails: perKind(),
  } satisfies TyreState) as Tyres
  // All groups are created before any is merged, so none can call another's operations while it is
  // being created.
  return Object.assign(
    tyres,
    axleOperations(tyres, needs),
    lookupOperations(tyres, needs),
    detailOperations(tyres, needs),
  )
}
