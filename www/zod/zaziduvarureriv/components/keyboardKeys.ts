/** The keys of the on-screen keyboard, with their looks; a file of its own, so that it is loaded when a keyboard first opens. */
import 'simple-keyboard/build/css/index.css'

export { SimpleKeyboard } from 'simple-keyboard'
