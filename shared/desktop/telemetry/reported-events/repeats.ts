import type { ReportedEvent } from "./ReportedEvent.ts"

/** Stands for the reporter's own way of telling errors apart. */
const defaultGrouping = "{{ default }}"
const UUID = /[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}/gi
const NUMBER = /\d+(?:\.\d+)?/g

/** Gives a function that is true for what was let through less than `windowMs` ago. */
export function createRepeatFilter(windowMs: number): (event: ReportedEvent) => boolean {
  const letThroughAt = new Map<string, number>()
  return ({ exception, message, logentry, extra }) => {
    const now = Date.now()
    forgetOld(letThroughAt, (at) => now - at >= windowMs)
    const last = exception?.values?.at(-1)
    const parts = [last?.type, last?.value, message, logentry?.message, extra?.["message"]]
    const key = JSON.stringify(parts.map((part) => part ?? null))
    if (letThroughAt.has(key)) return true
    letThroughAt.set(key, now)
    return false
  }
}

const REPEAT_WINDOW_MS = 60_000
/** Of what fails in a loop, with another number each time. */
const MOST_OF_ONE_KIND = 20
const CAP_WINDOW_MS = 3_600_000

/** Gives a function that is true for events which would only say again what others have said. */
export function createSurplusFilter(): (event: ReportedEvent) => boolean {
  const isRepeat = createRepeatFilter(REPEAT_WINDOW_MS)
  const isOverCap = createCap(MOST_OF_ONE_KIND, CAP_WINDOW_MS)
  return (event) => isRepeat(event) || isOverCap(event)
}

/** Gives a function that is true once `limit` events of one kind were let through within `windowMs`. */
function createCap(limit: number, windowMs: number): (event: ReportedEvent) => boolean {
  const windows = new Map<string, { readonly since: number; count: number }>()
  return (event) => {
    const now = Date.now()
    forgetOld(windows, ({ since }) => now - since >= windowMs)
    const key = eventCapKey(event)
    const window = windows.get(key) ?? { since: now, count: 0 }
    windows.set(key, window)
    return ++window.count > limit
  }
}

/** Events with the same key are one kind, whichever ids and numbers they name. */
export function eventCapKey({
  fingerprint = [],
  exception,
  logentry,
  message
}: ReportedEvent): string {
  const own = fingerprint.filter((part) => part !== defaultGrouping)
  const last = exception?.values?.at(-1)
  const parts =
    own.length > 0
      ? own
      : last
        ? [last.type ?? "", last.value ?? ""]
        : [logentry?.message ?? message ?? ""]
  return JSON.stringify(
    parts.map((part) => part.replaceAll(UUID, "<id>").replaceAll(NUMBER, "<n>"))
  )
}

/** Entries stand in the order of their time. */
function forgetOld<Entry>(entries: Map<string, Entry>, isOld: (entry: Entry) => boolean): void {
  for (const [key, entry] of entries) {
    if (!isOld(entry)) return
    entries.delete(key)
  }
}
