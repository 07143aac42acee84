import {
  canonicalBrowserDomainOrigin,
  parseWebUrl,
  programmaticBrowserUrl
} from "#shared/desktop/links/index.ts"
import { clampLine } from "#shared/helpers/values/clampLine.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { currentHistoryEntry, type BrowserHistory } from "../service/BrowserHistory.ts"

/** What a call of a browser tool is about to touch, as a question to the user names it. */
export interface BrowserPermissionContext {
  /** The site. */
  readonly origin?: string
  /** What happens there, or what the page calls the element that it happens to. */
  readonly target?: string
  /** What was allowed before says nothing of this call. */
  readonly isNewEachTime?: boolean
}

export type DormantHistories = Readonly<Record<string, BrowserHistory>>

const MAX_PATH_CHARS = 200
export const MAX_TITLE_CHARS = 120

/** What a page calls itself or an element, for a question: nothing in it can be hidden from who answers. */
export function quotePageWords(words: string): string {
  const start = words.slice(0, 2 * MAX_TITLE_CHARS).replaceAll(/\s+/g, " ")
  return clampLine(showHiddenCharacters(start, "line"), MAX_TITLE_CHARS)
}

/** From the input and what is known of tabs that sleep. Empty when that does not tell. */
export function resolvePassiveBrowserToolPermission(
  name: string,
  input: unknown,
  dormantHistories: DormantHistories | null
): BrowserPermissionContext {
  const given = isRecord(input) ? input : {}
  if (name === "navigate" && given["action"] === "goto") return resolveNavigateGoto(given)
  if ((name !== "read" && name !== "snapshot") || !dormantHistories) return {}
  const history = findHistory(given["pageId"], dormantHistories)
  if (!history) return {}
  const { url, title } = currentHistoryEntry(history)
  return readOrSnapshotContext(name, url, title)
}

export function resolveNavigateGoto({
  url: raw
}: Readonly<Record<string, unknown>>): BrowserPermissionContext {
  const url = typeof raw === "string" ? programmaticBrowserUrl(raw) : null
  const origin = url && canonicalBrowserDomainOrigin(url)
  if (!origin) return {}
  const path = url.pathname === "/" ? "" : clampLine(url.pathname, MAX_PATH_CHARS)
  return { origin, target: `Navigate to ${url.origin}${path}` }
}

export function readOrSnapshotContext(
  name: "read" | "snapshot",
  url: string,
  title: string
): BrowserPermissionContext {
  const isReading = name === "read"
  const shownTitle = quotePageWords(title)
  const target = shownTitle
    ? `${isReading ? "Read" : "Inspect"} "${shownTitle}"`
    : isReading
      ? "Read page text"
      : "Inspect page elements"
  return { ...withOrigin(url), target }
}

/** The site of a page that is open. */
export function withOrigin(url: string): BrowserPermissionContext {
  const origin = httpOriginOf(url)
  return origin === null ? {} : { origin }
}

export function httpOriginOf(address: string): string | null {
  return parseWebUrl(address)?.origin ?? null
}

function findHistory(pageId: unknown, histories: DormantHistories): BrowserHistory | undefined {
  if (typeof pageId === "string") {
    return Object.hasOwn(histories, pageId) ? histories[pageId] : undefined
  }
  const [only, ...others] = Object.values(histories)
  return others.length === 0 ? only : undefined
}
