import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLocalStorage } from "../../../base/stored/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { TabVisit, VisitedScope } from "./tabVisits.ts"

const STORAGE_KEY = "panel-visits"

let scopes: readonly VisitedScope[] | undefined

/** The tabs that docks have shown, of all scopes. */
export const visitedTabs = {
  get: (): readonly VisitedScope[] => (scopes ??= read()),
  set(next: readonly VisitedScope[]): void {
    if (next === scopes) return
    scopes = next
    try {
      getLocalStorage()?.setItem(STORAGE_KEY, JSON.stringify(next))
    } catch {
      // The store is full or out of reach. The page still knows.
    }
  }
}

// The next person does not see what this one has looked at.
keepForAccount({ reset: () => visitedTabs.set([]) })

function read(): readonly VisitedScope[] {
  try {
    const stored: unknown = JSON.parse(getLocalStorage()?.getItem(STORAGE_KEY) ?? "[]")
    return Array.isArray(stored) ? stored.filter(isVisitedScope) : []
  } catch {
    return []
  }
}

function isVisitedScope(value: unknown): value is VisitedScope {
  if (!isRecord(value) || typeof value.scopeId !== "string") return false
  return Array.isArray(value.tabs) && value.tabs.every(isTabVisit)
}

function isTabVisit(value: unknown): value is TabVisit {
  if (!isRecord(value) || typeof value.canReopen !== "boolean") return false
  const texts = [value.key, value.kind, value.instanceId, value.title, value.url ?? ""]
  return (
    texts.every((text) => typeof text === "string") &&
    Array.isArray(value.visits) &&
    value.visits.every((time) => typeof time === "number")
  )
}
