import { ok, success, type Call, type Handlers } from '../handler.ts'

type GenerationMethod = 'AUTOMATIC' | 'MANUAL'

/** How a company makes its case numbers. */
interface NumberSettings {
  settings_level: 'CLIENT' | 'OFFICE' | 'DEPARTMENT'
  generation_method: GenerationMethod
  /** What is different in single offices. */
  offices: { office_id: string; generation_method: GenerationMethod }[]
}

const settings = ({ world }: Call) => world.store.collection<NumberSettings>('caseNumberSettings')

/** At first the server makes all numbers; only Bremen types its own. */
const settingsOf = (call: Call): NumberSettings =>
  settings(call).get(call.session.clientId!) ?? {
    settings_level: 'OFFICE',
    generation_method: 'AUTOMATIC',
    offices: [{ office_id: 'office-bremen', generation_method: 'MANUAL' }],
  }

export const caseNumberHandlers: Handlers = {
  caseNumberSettings: {
    GET: (call) => ok({ content: settingsOf(call) }),
    PUT: (call) => ok({ content: settings(call).set(call.session.clientId!, call.body as NumberSettings) }),
  },
  caseNumberStructure: {
    GET: (call) => {
      const { generation_method, offices } = settingsOf(call)
      const office = offices.find(({ office_id }) => office_id === call.query.office_id)
      return success({ generation_method: office?.generation_method ?? generation_method })
    },
  },
}
