/** The pages of the sample wizard, and the files that it is loaded from. */
import type { FastifyInstance } from 'fastify'
import { no, resultPageId, yes } from '../../../www/zod/mervalo/decisionWizard/progressFormula.ts'
import type { WizardField, WizardPage } from '../../../www/zod/mervalo/decisionWizard/records.ts'
import { entryOf } from '../../joinTables.ts'
import type { Damage } from '../../samples/photos.ts'
import { closeUp } from '../../samples/photos/closeUp.ts'
import { serverBasePath } from '../../webAddresses.ts'
import { keyOf } from '../../samples/wizardTexts.ts'

/**
 * Page ids of the three endings. The names also serve as text keys in `outcome`, and the numbers
 * must stay clear of the ids of the pages before them.
 */
const outcomes = { press: 10, repair: 11, replace: 12 }

/**
 * `satisfies` checks the fields but keeps their exact type, in which every one has an `id` and a
 * `label`. The first page relies on that when it derives `dataToSave` from them.
 */
const damageFields = [
  { id: 'finNumber', type: 'text', label: keyOf('vin'), location: 'left', maxLength: 17 },
  { id: 'dwPanel', type: 'text', label: keyOf('panel'), location: 'left', maxLength: 80 },
  { id: 'dwEarlierRepair', type: 'checkbox', label: keyOf('earlierRepair'), location: 'left' },
  { id: 'dwDescription', type: 'textarea', label: keyOf('description'), location: 'right', maxLength: 2000 },
  { id: 'dwAttachments', type: 'multipleFileUploader', label: keyOf('attachments'), location: 'bottom' },
] satisfies WizardField[]

/**
 * No leads to the page with the next id, so a page `id + 1` has to exist. Question 2 goes to 12 on
 * Yes and to 3 on No. `picture` is spread last and can turn the plain image into an upload field.
 */
const question = (id: number, name: 'sheet' | 'paint', picture: Partial<WizardField>, ifYes: number): WizardPage => ({
  id,
  type: 'yesNo',
  title: keyOf(name),
  paragraphs: [{ main: keyOf(`${name}Question`), sub: keyOf(`${name}Hint`) }],
  fields: [
    { type: 'yesNoButtons', location: 'left', yesValue: yes, noValue: no },
    { type: 'image', location: 'right', ...picture },
  ],
  actions: [
    { id: `btnYes${id}`, value: yes, goToPage: ifYes },
    { id: `btnNo${id}`, value: no, goToPage: id + 1 },
  ],
})

/**
 * One name yields the whole page: "press" gives id 10, the title `press` and the paragraph
 * `pressAdvice`. Its button leads to the summary.
 */
const outcome = (name: keyof typeof outcomes): WizardPage => ({
  id: outcomes[name],
  type: 'lastPage',
  title: keyOf(name),
  paragraphs: [{ main: keyOf(`${name}Advice`) }],
  actions: [{ id: 'btnShowResult', value: yes, goToPage: resultPageId }],
  border: 'all',
})

/**
 * The form leads to question 2, whose Yes ends at 12. No leads to question 3, whose Yes ends at
 * 11, and No there leads to page 4, which goes on to 10. Pages refer to each other by id, so a
 * changed id must be changed in each `goToPage` too.
 */
const wizardPages: WizardPage[] = [
  {
    id: 1,
    type: 'formPage',
    title: keyOf('damage'),
    fields: damageFields,
    dataToSave: damageFields.map(({ id, label }) => ({ id, text: label })),
    actions: [{ id: 'btnNextPage', goToPage: 2 }],
  },
  question(2, 'sheet', {}, outcomes.replace),
  {
    ...question(3, 'paint', { uploadImages: true, label: keyOf('paintPhoto') }, outcomes.repair),
    dataToSave: [{ id: 'output3', text: keyOf('paintPhoto') }],
  },
  {
    id: 4,
    type: 'html',
    title: keyOf('access'),
    paragraphs: [{ main: keyOf('accessAdvice'), sub: keyOf('accessHint') }],
    html: '<img class="dwYesNoImage" src="#IMG_URL#/4.jpg" alt="">',
    actions: [{ id: 'btnNextPage', goToPage: outcomes.press }],
  },
  outcome('press'),
  outcome('repair'),
  outcome('replace'),
  { id: resultPageId, type: 'resultPage', title: keyOf('summary') },
]

/**
 * Keyed by page id, which is also the file name: the HTML of page 4 asks for `4.jpg`. Names
 * without an entry are answered with 404.
 */
const pictures: Record<string, Damage> = { 2: 'heavy', 4: 'hail' }

export function mountWizardFiles(app: FastifyInstance): void {
  app.get(`${serverBasePath}mervalo/json/decisionWizardData.json`, () => wizardPages)

  app.get<{ Params: { page: string } }>(`${serverBasePath}mervalo/img/:page.jpg`, async ({ params }, reply) => {
    const damage = entryOf(pictures, params.page)
    if (!damage) return reply.code(404).send({ message: 'No such picture' })
    // Loaded only when a picture is asked for, so the server starts without the image library.
    // Later requests get the module already loaded.
    const { default: sharp } = await import('sharp')
    const drawing = sharp(Buffer.from(closeUp({ colour: 'SILVER' }, damage)))
    // 800 is the width; sharp derives the height from the drawing's proportions. The picture is
    // drawn and encoded anew for each request.
    return reply.type('image/jpeg').send(await drawing.resize(800).jpeg().toBuffer())
  })
}
