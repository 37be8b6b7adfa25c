import type { WebCall } from '../call.ts'
import type { Form } from '../contractOpening/kinds.ts'

/** The fields of a posted form that the user has changed. A box that is no longer ticked is an empty field. */
export const changedFieldsIn = ({ parameters }: WebCall): Form =>
  Object.fromEntries(
    parameters.getAll('changed[]').map((name) => [name, (parameters.get(name) ?? '').replaceAll('\r\n', '\n')]),
  )
