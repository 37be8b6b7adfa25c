/** Which files below `www/zod/` come in one request. The build reads this, and so does the phone when it fetches ahead. */
interface Bundle {
  name: string
  files: RegExp
  /** The app needs it also when the connection is gone. */
  offline: boolean
}

/** Modules of the part selection by the beginning of their names, with their folders of subject files. */
const modules = (names: string): RegExp => new RegExp(`^zaziduvarureriv/(\\w+/|presenter/positionDetails/)(${names})`)

/** What every page loads. */
const common: Bundle = {
  name: 'global',
  files: /^(modules|global\/(?!widgets\/|tools\/|drawing\/)|icons\/|lang\/(tables|texts\/failure))/,
  offline: true,
}

/** What other web pages borrow from the part selection. Whatever these import comes along, so borrow little. */
const borrowed: Bundle = {
  name: 'formatting',
  files: modules('(formattingHelper|localizationData|dataHelper|svgHelper/cleanDrawing|calculator)\\b'),
  offline: true,
}

/** What opening a contract and marking a part need: all that no area takes. `mobile/` runs in the app's own window. */
const core: Bundle = { name: 'partSelection', files: /^(bundles\.ts|zaziduvarureriv\/(?!mobile\/))/, offline: true }

const areas: Bundle[] = [
  // Apart, since only the web's result pages open it.
  { name: 'depreciation', files: /^calcResult\/dialog\/depreciation/, offline: false },
  // Print, mail and the dialogs about parts come when the web's result page opens them.
  { name: 'calcResult', files: /^calcResult\/(?!dialog\/(print|sendMail|sparePart))/, offline: true },
  {
    name: 'results',
    files: modules('calcResult|calcPreview|editStickyResult|invalidProcesses|maintenance'),
    offline: true,
  },
  // Apart, since it brings the date field.
  { name: 'evaluation', files: modules('evalData'), offline: false },
  { name: 'hail', files: modules('hailPos'), offline: true },
  { name: 'italia', files: modules('italia'), offline: true },
  // Apart from the tabs, of which the administration needs none at first, and the company's data one.
  {
    name: 'costRates',
    files: /^mervalo\/costrates\/(base\/|costratesBase|tools|validator|calculationF)/,
    offline: true,
  },
  // Without the list of sets, which only the administration has.
  { name: 'costRateTabs', files: /^mervalo\/costrates\/(?!context)/, offline: true },
  { name: 'mobileCostRates', files: modules('mobileCostRates'), offline: true },
  // Asked by the page of the rates, and by the part selection around it.
  { name: 'methodQuestion', files: /^mervalo\/methodQuestion/, offline: true },
  { name: 'comments', files: /^mervalo\/commentWidget/, offline: true },
  { name: 'drawing', files: /^global\/drawing\//, offline: false },
  { name: 'images', files: modules('(img|image|posImg|zodImg|zodImage|editorGallery)(?!Data)'), offline: false },
  { name: 'manuals', files: modules('repairManuals|dorodavaZuzazeru'), offline: false },
  { name: 'partSelectionPage', files: /^zaziduvarureriv\/page\/(?!dialogs\/)/, offline: false },
  // Only the older page opens it.
  { name: 'goodwill', files: modules('guaranteeGoodwillSystem(?!Controller)'), offline: false },
  // Apart, since the newer page shows the chosen services too.
  { name: 'serviceCatalogue', files: /^zaziduvarureriv\/older\/(\w+\/)?vazeZavizi/, offline: false },
  { name: 'older', files: /^zaziduvarureriv\/older\/(?!(\w+\/)?visualInfo)/, offline: false },
  { name: 'visualInformation', files: /^zaziduvarureriv\/older\/(\w+\/)?visualInfo/, offline: false },
  { name: 'pageDialogs', files: /^zaziduvarureriv\/page\/dialogs\//, offline: false },
  { name: 'trial', files: /^zaziduvarureriv\/(trial\/|presenter\/actionButtons|util\/touchHandling)/, offline: false },
]

/** Each may need those before it at load time, never those after it. */
export const bundles: readonly Bundle[] = [common, borrowed, core, ...areas]

const bySpecificity = [common, borrowed, ...areas, core]

/** None for the files of a single web page, which come with that page. */
export const bundleOf = (path: string): Bundle | undefined => bySpecificity.find(({ files }) => files.test(path))

/** The panels outside the first bundle. The first picture of a contract waits for them all the same. */
export const isOuterPanel = (path: string): boolean =>
  /\/presenter\/(calcResult|calcResultPositions|calcResultSummary|maintenance|partSearch)\.ts$/.test(path)
