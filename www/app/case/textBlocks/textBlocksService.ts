/*
 * Builds the one object through which the text blocks of the company and of its cases are loaded,
 * changed and prepared for editing. It is put together from fixed codes, the rule functions made
 * with i18nService, requests described in a table, and requests written out by hand. The
 * written-out ones need something the table entries don't show, such as a default context or a
 * choice between preview and whole content. Requests go through the server passed in, and their
 * promises are handed on unchanged. Nothing is cached here, so every call asks again.
 */
import type { I18nService } from '../../shell/i18nService.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import { requestOperations } from '../requestTable.ts'
import { fieldSettingsOf, type TextBlockFieldCategory } from './fieldSettings.ts'
import { CODE_NEW_THRESHOLD, textBlockRules, type Rule } from './rules.ts'

/** A reusable piece of text of the company; a case holds copies of its own. */
interface TextBlock {
  id: string
  key?: string
  title: string
  /** Only in answers to requests that asked for it. */
  content?: string
  preview?: string
  group?: string
  group_code?: number
  type?: string
  type_code?: string
  edit_condition?: number
  rule?: Rule
}
/**
 * A group may come without entries, so code that walks through the blocks has to allow for that.
 */
interface TextBlockGroup {
  id: string | number
  entries?: TextBlock[]
}
/** Paragraphs for letters, as markup. */
export interface FreeTextBlockGroup {
  caption: string
  entries?: Pick<TextBlock, 'title' | 'content'>[]
}

/**
 * The literal types kept by "as const" let Context be derived from textBlockContexts. They protect
 * the nested objects at compile time only: every service shares the same NEW_TEXT_BLOCK, so copy
 * it, with its group, before filling it in. Its group_code 0 equals CODE_EMPTY_GROUP and its
 * edit_condition 1 equals YES.
 */
const constants = {
  CODE_NEW_GROUP: -1,
  CODE_ADD_NEW_GROUP: -2,
  CODE_EMPTY_GROUP: 0,
  CODE_NEW_THRESHOLD,
  CODE_EDIT_CONDITION: { YES: 1, MANDATORY: 2, NO: 3 },
  RESPONSE_CODE: { BLOCK_EXISTS: 'textblock.already.exists' },
  textBlockContexts: { CASE: 'CASE', INVOICE: 'INVOICE' },
  NEW_TEXT_BLOCK: { group: { group_code: 0, group: '' }, edit_condition: 1 },
} as const

/**
 * Taken from the keys, which are the same as the values; a new context must keep the two equal,
 * since the requests send the key.
 */
type Context = keyof typeof constants.textBlockContexts
type Code = string | number
type Blocks = Promise<StatusEnvelope<TextBlock[]>>
type Groups = Promise<StatusEnvelope<TextBlockGroup[]>>
type Block = Promise<StatusEnvelope<TextBlock>>
type Answer = Promise<StatusEnvelope>
/**
 * Where a block goes when it is added to a case; each part may be left out.
 */
type Placement = Partial<Record<'group_code' | 'textblock_id' | 'sort_order' | 'type_codes', Code>>

/**
 * The signatures of the requests in the table below. The parameters correspond by position to the
 * names under "takes", not by their own names: in updateGroup, groupData is the second parameter
 * and "body" the second name. Change the order in both places together.
 */
interface SimpleRequests {
  /** The company's blocks of these types ("D,V"), as plain text. */
  getTextBlocksDamage(typeCodes: string): Groups
  getCaseTextBlocksDamage(caseId: string): Blocks
  addTextBlock(blockData: object): Block
  updateTextBlock(blockId: string, blockData: object): Block
  reorderBlock(blockId: string, blockData: object): Answer
  deleteTextBlock(blockId: string): Answer
  /**
   * The context is optional and gets no default here, unlike in getTextBlocks, which falls back to
   * CASE.
   */
  getTextBlocksGroups(context?: Context): Groups
  createGroup(data: object): Answer
  updateGroup(groupCode: Code, groupData: object, context?: Context): Answer
  deleteGroup(groupCode: Code, context?: Context): Answer
  addTextBlockToCase(caseId: string, blockData: object): Block
  updateCaseTextBlockFields(caseId: string, blockId: string, fieldsData: object): Answer
  reorderCaseBlock(caseId: string, blockId: string, blockData: object): Answer
  deleteCaseTextBlock(caseId: string, blockId: string): Answer
  getCaseTextBlocksFields(caseId: string): Answer
  /**
   * Typed as a bare list, without the status envelope that the other requests of this interface
   * come in.
   */
  getTextBlocksFields(): Promise<unknown[]>
}

/**
 * Sent with both requests for damage blocks, whatever the caller passes.
 */
const asPlainText = { preview: false, text_only: true, plain_text: true }
/**
 * Asks for either the preview or the content. selection(true, 'D,V') gives preview false and
 * type_codes "D,V"; selection() gives preview true and leaves type_codes undefined, as an empty
 * list of types does.
 */
const selection = (getContent?: boolean, typeCodes?: string) => ({
  preview: !getContent,
  type_codes: typeCodes || undefined,
})

/** The text blocks of the company and of its cases. With `getContent` the blocks come with their whole text. */
export function createTextBlocksService(
  server: ServerRequests,
  i18nService: Pick<I18nService, 'getLanguage' | 'translate' | 'qvDate'>,
) {
  // The first call fixes the resource and the second sends the request. The language is read at
  // the second, so a user who has switched gets the new language with the next request, without a
  // new service.
  const translatedFields =
    (resource: 'textBlocksFieldsTranslated' | 'invoiceTextBlocksFieldsTranslated') =>
    (plainText?: boolean, visible?: boolean, rule?: boolean): Promise<TextBlockFieldCategory[]> =>
      server.get(resource, { plain_text: plainText, visible, rule, locale: i18nService.getLanguage() })

  // Later entries replace earlier ones of the same name, so a new method must not reuse a name
  // from the constants or the rule functions unless it is meant to take its place.
  return {
    ...constants,
    ...textBlockRules(i18nService),
    ...requestOperations<SimpleRequests>(server, {
      getTextBlocksDamage: { method: 'GET', resource: 'textBlocks', takes: ['type_codes'], always: asPlainText },
      getCaseTextBlocksDamage: { method: 'GET', resource: 'caseTextBlocks', takes: ['caseId'], always: asPlainText },
      // Without the empty key, the block's own key text would go into the address.
      addTextBlock: { method: 'POST', resource: 'textBlocks', takes: ['body'], always: { key: '' } },
      updateTextBlock: { method: 'PUT', resource: 'textBlocks', takes: ['key', 'body'] },
      reorderBlock: { method: 'PUT', resource: 'textBlocks', takes: ['key', 'body'] },
      deleteTextBlock: { method: 'DELETE', resource: 'textBlocks', takes: ['key'] },
      getTextBlocksGroups: { method: 'GET', resource: 'textBlocksGroups', takes: ['context'] },
      createGroup: { method: 'POST', resource: 'textBlocksGroups', takes: ['body'] },
      updateGroup: { method: 'PUT', resource: 'textBlocksGroups', takes: ['groupCode', 'body', 'context'] },
      deleteGroup: { method: 'DELETE', resource: 'textBlocksGroups', takes: ['groupCode', 'context'] },
      addTextBlockToCase: { method: 'POST', resource: 'caseTextBlocks', takes: ['caseId', 'body'] },
      updateCaseTextBlockFields: { method: 'PATCH', resource: 'caseTextBlocks', takes: ['caseId', 'blockId', 'body'] },
      reorderCaseBlock: { method: 'PUT', resource: 'caseTextBlocks', takes: ['caseId', 'blockId', 'body'] },
      deleteCaseTextBlock: { method: 'DELETE', resource: 'caseTextBlocks', takes: ['caseId', 'blockId'] },
      getCaseTextBlocksFields: { method: 'GET', resource: 'caseTextBlocksFields', takes: ['caseId'] },
      getTextBlocksFields: { method: 'GET', resource: 'textBlocksFields' },
    }),

    // The default applies only when context is left out or undefined; a null would be passed on.
    getTextBlocks: (getContent?: boolean, typeCodes?: string, context: Context = 'CASE'): Groups =>
      server.get('textBlocks', { ...selection(getContent, typeCodes), context }),
    // A single block comes from the same resource as the list; the key makes the difference.
    getTextBlock: (blockId: string, getContent?: boolean): Block =>
      server.get('textBlocks', { key: blockId, ...selection(getContent) }),
    // The flag for the content comes first here, so a caller who doesn't care still has to pass
    // undefined before the group code.
    getGroupTextBlocks: (getContent: boolean | undefined, code: Code, context?: Context): Blocks =>
      server.get('textBlocksForGroup', { ...selection(getContent), context, code }),
    getTextBlocksTypes: (context: Context = 'CASE'): Answer => server.get('textBlocksTypes', { context }),
    getFreeTextBlocks: (context: Context = 'CASE'): Promise<StatusEnvelope<FreeTextBlockGroup[]>> =>
      server.get('freeTextBlocks', { context }),
    getFreeTextBlocksByParams: (typeCodes?: string, getContent?: boolean, context: Context = 'CASE'): Blocks =>
      server.get('freeTextBlocksNoDefaults', { ...selection(getContent, typeCodes), context }),
    // Unlike getFreeTextBlocksByParams it has no default context; one that is left out stays
    // undefined.
    getPlainTextBlocksByParams: (typeCodes?: string, getContent?: boolean, context?: Context): Blocks =>
      server.get('plainTextBlocks', { ...selection(getContent, typeCodes), context }),
    getTextBlocksTemplates: (categories = 'ASSESSMENT'): Promise<unknown[]> =>
      server.get('textBlocksPreviewTemplates', { withVersions: false, categories }),

    // Leaving getContent out differs from passing false. Without it neither preview nor type_codes
    // is set, because spreading false adds nothing; with false, preview is true. getCaseTextBlock
    // makes no such difference and asks for the preview in both cases.
    getCaseTextBlocks: (caseId: string, getContent?: boolean): Blocks =>
      server.get('caseTextBlocks', { caseId, ...(getContent !== undefined && selection(getContent)) }),
    getCaseTextBlock: (caseId: string, blockId: string, getContent?: boolean): Block =>
      server.get('caseTextBlocks', { caseId, blockId, ...selection(getContent) }),
    // The placement travels as parameters of the request and the block as its body.
    addTextBlockToCase2(caseId: string, queryParams: Placement, blockData: object): Block {
      // Picks the four known names, so anything else in queryParams is not sent along.
      const { group_code, textblock_id, sort_order, type_codes } = queryParams
      return server.post('caseTextBlocks', { caseId, group_code, textblock_id, sort_order, type_codes }, blockData)
    },

    getTextBlocksFieldsTranslated: translatedFields('textBlocksFieldsTranslated'),
    getInvoiceTextBlocksFieldsTranslated: translatedFields('invoiceTextBlocksFieldsTranslated'),

    /** Puts the fields into an editor's configuration, for the plug-in of this name. */
    formatTranslatedTextBlockDataForCKEditor(
      pluginSettings: Record<string, unknown>,
      widgetName: string,
      categories: TextBlockFieldCategory[],
    ): void {
      // Changes the caller's object in place, and replaces whatever stood under this name instead
      // of merging with it.
      pluginSettings[widgetName] = fieldSettingsOf(categories)
    },
  }
}

/**
 * Derived from the factory, so a method added there appears in the type by itself.
 */
export type TextBlocksService = ReturnType<typeof createTextBlocksService>
