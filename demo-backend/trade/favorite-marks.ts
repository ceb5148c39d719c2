import type { Id } from '@/core/format/id'
import type { Session } from '../session'

/** The ids of what each user has marked as a favourite or follows, by `userId`. */
type Marks = Map<number, Set<string>>

export function isMarked(marks: Marks, id: Id, session?: Session): boolean {
  return Boolean(session && marks.get(session.person.userId)?.has(String(id)))
}

export function mark(marks: Marks, id: Id, { person }: Session, isOn: boolean): void {
  const own = marks.get(person.userId) ?? new Set()
  marks.set(person.userId, own)
  if (isOn) own.add(String(id))
  else own.delete(String(id))
}
