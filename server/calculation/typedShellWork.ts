/** Work on the body shell that somebody has typed in his own words, as he must for a van without drawings. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { isOwnWork } from './catalogue.ts'

const words = [
  // What is welded in.
  /seiten(?:wand|teil)|schweller|(?:längs|rahmen|boden)-?träger|[a-d]-?säule|türsäule/,
  /(?:heck|front|abschluss|boden|dach)-?blech|dach(?:haut|rahmen|spriegel|holm)|rad(?:haus|kasten)|bodengruppe|federbeindom/,
  /(?:quarter|side|rear|floor|roof) panel|\bsills?\b|rocker|pillar|longitudinal|chassis|frame rail|roof (?:skin|bow|frame)|wheel ?house/,
  /\bdach\b|rückwand|radmulde|kofferraumboden|\b[a-d][ -]?post\b|boot floor|wheel well/,
  /longheron|lonjeron|larguero|podłużnic|лонжерон|fiancata|próg|порог|поріг|bas de caisse|aile arrière|longeron/,
  /langsbalk|dorpel|zijpaneel|küszöb|hossztartó|oldalfal/,
  // How it is worked on.
  /rohkarosserie|richt(?:bank|winkel|satz)|(?:karosserie|rahmen|fahrerhaus|kabine).*richten|schwei(?:ß|ss)|straighten|\bweld/,
]
const onShell = new RegExp(words.map(({ source }) => source).join('|'), 'iu')

/** What is only screwed or clipped on it, also where that itself is welded. */
const fittings =
  /verkleid|leiste|schale|blende|dicht|scheibe|fenster|folie|abdeck|sitz|stoßf|kunststoff|auspuff|abgas|felge|mo?ulding|trim|liner|cover|window|seal|seat|bumper|plastic|exhaust|rim\b|garnitur|habillage|bekleding|burkolat|наклад|облицов/iu

/** What leaves it as it is, unless it is repaired, too. */
const onSurface =
  /lackier|polier|folier|aufbereit|reinig|hagel|dellen|drück|antenne|himmel|schutz|konservier|\bpaint|polish|clean|hail|\bdents?\b|aerial|headlin|protect/iu
const repaired = /ersetz|erneuer|austausch|instand|richt|schwei(?:ß|ss)|replac|repair|straighten|weld|new\b/iu

export function isTypedForShell(position: RepairPosition): boolean {
  const name = position.processName ?? ''
  const isOther = fittings.test(name) || (onSurface.test(name) && !repaired.test(name))
  return isOwnWork(position) && onShell.test(name) && !isOther
}
