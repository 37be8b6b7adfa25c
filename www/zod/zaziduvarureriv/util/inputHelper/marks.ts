/*
 * Takes the functions that mark fields off the shared instance, so that helpers can import them
 * one by one.
 */
import { common } from './commonFields.ts'

export const { isMandatory, isDisabled, setMandatory, setInvalid, setDisabled, _setFieldDisabled } = common.marks
