/** Gives every test a page object with the English texts. */
import { areas } from '../lang/areas.ts'
import { messageTable } from '../lang/tables.ts'
import { startPage, ZavClass } from './zavClass.ts'

startPage(ZavClass, { messages: messageTable(areas, 'en_GB') })
