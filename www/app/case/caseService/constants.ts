/*
 * Builds the tables of order states and gearbox types that are looked up by code. Codes and icons
 * are fixed, but titles and gearbox names are translated when they are read, so they follow the
 * translation service at that moment.
 */
import { alertCircle, paperPlane, thumbsDown, thumbsUp } from 'ionicons/icons'
import type { CaseServiceNeeds } from './types.ts'

/** An order state as `CaseOrderStateIcon` shows it. */
interface OrderStateIcon {
  icon: string
  colorClass: string
  size: string
  /** Name of the state. */
  title: string
}

interface OrderState {
  CODE: string
  /** Only for states that have an icon. */
  getCaseIcon?(iconSize?: string): OrderStateIcon
}

const icons = {
  AUDIT_FAILED: [thumbsDown, 'color-red2 icon-mirrored'],
  AUDIT_SUCCESSFUL: [thumbsUp, 'color-light-green'],
  REVOKED: [alertCircle, 'color-red2'],
  SENT: [paperPlane, 'color-blue'],
} as const

export interface CaseConstants {
  /** States of a case's order in the order network, by the code that the server sends. */
  readonly DOROZODU_ORDER_STATE: Record<'ACCEPTED' | 'RECEIVED' | keyof typeof icons, OrderState>
  readonly GEARBOX_TYPES: Record<'MANUAL' | 'AUTOMATIC' | 'SEMI_AUTOMATIC', { code: string; readonly value: string }>
}

export function caseConstants({ i18nService }: Pick<CaseServiceNeeds, 'i18nService'>): CaseConstants {
  const withIcon = (CODE: keyof typeof icons): OrderState => ({
    CODE,
    // Without an argument the size is 1.4em. For SENT the result is the paper plane in color-blue,
    // titled by case.widget.columns.order_state.SENT.
    getCaseIcon(size = '1.4em') {
      const [icon, colorClass] = icons[CODE]
      return { icon, colorClass, size, title: i18nService.translate(`case.widget.columns.order_state.${CODE}`) }
    },
  })
  const gearbox = (code: string) => ({
    code,
    // A getter, so that each read translates again. Spreading the object would freeze the text of
    // that moment.
    get value(): string {
      return i18nService.translate(`case.GearboxType.${code}`)
    },
  })
  // ACCEPTED and RECEIVED have no getCaseIcon, so a caller must test for it before calling.
  return {
    DOROZODU_ORDER_STATE: {
      ACCEPTED: { CODE: 'ACCEPTED' },
      AUDIT_FAILED: withIcon('AUDIT_FAILED'),
      AUDIT_SUCCESSFUL: withIcon('AUDIT_SUCCESSFUL'),
      RECEIVED: { CODE: 'RECEIVED' },
      REVOKED: withIcon('REVOKED'),
      SENT: withIcon('SENT'),
    },
    GEARBOX_TYPES: {
      MANUAL: gearbox('manual'),
      AUTOMATIC: gearbox('automatic'),
      SEMI_AUTOMATIC: gearbox('semi-automatic'),
    },
  }
}
