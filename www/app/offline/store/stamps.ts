import dayjs from 'dayjs'
import type { DataRecord } from '../../entities/paths.ts'
import type { User } from '../../shell/types.ts'
import { isHolder } from './merging.ts'

/** The sections that say when and by whom they were last changed, and how the names of these two members begin. */
const stampedSections = {
  admin_data: 'case_',
  vehicle_data: 'vehicle_',
  participants: 'participants_',
  calculations: '',
  media: '',
}

/** Local time with its offset, such as 2017-04-06T09:15:55+02:00. */
export const timeStamp = (): string => dayjs().format()

export const nameOf = (user: User | undefined): string => [user?.firstName, user?.lastName].filter(Boolean).join(' ')

export function stampSections<Change>(change: Change, user: User | undefined): Change {
  if (!isHolder(change)) return change
  for (const [name, prefix] of Object.entries(stampedSections)) {
    const section = change[name]
    if (!isHolder(section) || Array.isArray(section)) continue
    Object.assign(section as DataRecord, {
      [`${prefix}last_modification_date`]: timeStamp(),
      [`${prefix}last_modification_username`]: nameOf(user),
    })
  }
  return change
}
