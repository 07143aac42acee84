/*
 * Keeps a bounded history of shown tabs as plain data, grouped by scope. Recording a visit moves
 * its scope and its tab to the front, so cutting the lists at the end drops what was visited
 * longest ago. Refreshing replaces a known tab's fields and leaves order and times alone. The
 * functions change no list they are given but build new ones, so callers must keep the result.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** A dock's history of the tabs that it showed. */
export interface TabVisit {
  readonly key: string
  readonly kind: string
  readonly instanceId: string
  readonly title: string
  readonly canReopen: boolean
  readonly input?: unknown
  readonly url?: string
  /** When the tab was shown, in milliseconds, the oldest first. */
  readonly visits: readonly number[]
}

export interface VisitedScope {
  readonly scopeId: string
  /** The most recently visited first. */
  readonly tabs: readonly TabVisit[]
}

export interface VisitedTab {
  readonly kind: string
  readonly instanceId: string
  readonly title: string
  readonly canReopen: boolean
  readonly input?: unknown
  readonly url?: string | undefined
}

const MAX_SCOPES = 50
const MAX_TABS_PER_SCOPE = 50
const MAX_TIMES_PER_TAB = 20

export function recordTabVisit(
  scopes: readonly VisitedScope[],
  scopeId: string,
  tab: VisitedTab,
  now: number
): readonly VisitedScope[] {
  const visit = visitOf(tab)
  const tabs = scopes.find((scope) => scope.scopeId === scopeId)?.tabs ?? []
  const earlier = tabs.find(({ key }) => key === visit.key)?.visits ?? []
  // Times are added at the end and cut from the start. With 1 to 20 kept, a visit at 21 leaves 2
  // to 21.
  const visits = [...earlier, now].slice(-MAX_TIMES_PER_TAB)
  const others = tabs.filter(({ key }) => key !== visit.key)
  // The tab is put first and its older entry is left out of the others, so a key stands once in a
  // scope. A 51st tab pushes out the last one.
  const scope = { scopeId, tabs: [{ ...visit, visits }, ...others].slice(0, MAX_TABS_PER_SCOPE) }
  return [scope, ...scopes.filter((scope) => scope.scopeId !== scopeId)].slice(0, MAX_SCOPES)
}

/** Keeps a visited tab's fields up to date. That is no visit, so nothing changes its place. */
export function refreshTabVisit(
  scopes: readonly VisitedScope[],
  scopeId: string,
  tab: VisitedTab
): readonly VisitedScope[] {
  const visit = visitOf(tab)
  const isVisited = scopes.some(
    (scope) => scope.scopeId === scopeId && scope.tabs.some(({ key }) => key === visit.key)
  )
  // Giving the same array back tells the caller that nothing changed.
  if (!isVisited) return scopes
  return scopes.map((scope) => {
    if (scope.scopeId !== scopeId) return scope
    const tabs = scope.tabs.map((known) =>
      known.key === visit.key ? { ...visit, visits: known.visits } : known
    )
    return { scopeId, tabs }
  })
}

/**
 * The input is kept only for a tab that can be reopened, and only if JSON can carry it. Otherwise
 * the key is missing altogether, as it is for an empty url.
 */
export function visitOf(tab: VisitedTab): Omit<TabVisit, "visits"> {
  const { kind, instanceId, title, canReopen, input, url } = tab
  return {
    key: tabVisitKey(tab),
    kind,
    instanceId,
    title,
    canReopen,
    ...(canReopen && isJsonInput(input) && { input }),
    ...(url && { url })
  }
}

export function tabVisitKey({ kind, instanceId }: Pick<VisitedTab, "kind" | "instanceId">): string {
  return JSON.stringify([kind, instanceId])
}

/** Whether the value would read back equal from its JSON text. */
function isJsonInput(value: unknown): boolean {
  if (value === null || typeof value === "string" || typeof value === "boolean") return true
  // NaN and the infinities would turn into null in JSON.
  if (typeof value === "number") return Number.isFinite(value)
  if (Array.isArray(value)) return value.every(isJsonInput)
  // A Date, a Map or an instance of a class fails on its prototype, since JSON would not give it
  // back as it was. An object with an undefined property fails in the next line, because JSON
  // drops that key.
  const isPlain = isRecord(value) && [Object.prototype, null].includes(Object.getPrototypeOf(value))
  return isPlain && Object.values(value).every(isJsonInput)
}
