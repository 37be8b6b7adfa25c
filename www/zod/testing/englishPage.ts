/** Gives every test a page object with the English texts. */
import { startPage, ZavClass } from '../global/zavClass.ts'
import { areas } from './texts.ts'
import { messageTable } from '../lang/tables.ts'

startPage(ZavClass, { messages: messageTable(areas, 'en_GB') })
