/** The pages of a case in the order in which the sample companies work through them. */
export const pages = [
  'case_info',
  'participants',
  'vehicle',
  'media',
  'calculation',
  'valuation',
  'state_assessment',
  'salvage',
  'results',
  'documents',
]

interface Client {
  id: string
}

export const casePages = ({ id }: Client) =>
  pages.map((page, index) => ({
    category: 'pages',
    id: page,
    workflow_id: '',
    client_id: id,
    enabled: true,
    permission_key: page,
    sort_order: index + 1,
  }))

/** What a company's workflow forbids in its cases. One of them lets nobody take a document out of a job. */
export const caseEndpoints = ({ id }: Client) =>
  [
    ['CASE_DISTRIBUTION_JOB_ADD', 'UNTREATED'],
    ['CASE_DISTRIBUTION_JOB_DOCUMENT_DELETE', id === 'alpenblick' ? 'BLOCKED' : 'UNTREATED'],
    ['CASE_SALVAGE_MARKET_SELECTION', 'UNTREATED'],
  ].map(([endpoint, treatment]) => ({ id: endpoint, workflow_id: '', client_id: id, treatment }))

/** What is set in a workflow, by section and type. */
export const workflowSettings = (client: Client, section = '', type = ''): { id: string }[] =>
  section === 'visibility' && type === 'pages' ? casePages(client) : []

/** Ways of working that can be chosen for a new case. */
export const workflows = [
  { id: 'workflow-standard', name: 'Standardschaden' },
  { id: 'workflow-hail', name: 'Hagelaktion' },
].map((workflow) => ({ ...workflow, external_id: null, target: 'case', active: true }))
