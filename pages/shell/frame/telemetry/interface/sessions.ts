import type { TelemetryAttributes } from "#shared/desktop/telemetry/index.ts"
import { getUrlChatIdFromPathname } from "../../../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { chatMessagesRead, pagedChatMessagesRead } from "../../../../talk/chat-data/index.ts"

/** One navigation of the window. */
interface HistoryEntry {
  /** In milliseconds since the page began. */
  readonly from: number
  /** The chat that it leads to. */
  readonly sessionId: string | null
}

const NAVIGATION_HISTORY_LIMIT = 50
const CHAT_PRODUCTS: ReadonlySet<string | undefined> = new Set(["chat", "work"])

const navigationHistory: HistoryEntry[] = []

/** Follows which chat is shown when. Hears of each move to another page, but of none that stays there. */
export function followNavigations(onSwitch: (at: number) => void): () => void {
  const hear = ({ destination, navigationType, timeStamp: from }: NavigateEvent): void => {
    const { pathname } = new URL(destination.url)
    navigationHistory.push({ from, sessionId: getUrlChatIdFromPathname(pathname) })
    if (navigationHistory.length > NAVIGATION_HISTORY_LIMIT) navigationHistory.shift()
    if (navigationType === "replace") return
    onSwitch(from)
  }
  navigationHistory.push({ from: 0, sessionId: currentSession() })
  navigation.addEventListener("navigate", hear)
  return () => navigation.removeEventListener("navigate", hear)
}

export const currentSession = (): string | null => getUrlChatIdFromPathname(location.pathname)

/** The chat that was shown at a moment since the page began. */
export function sessionAt(time: number): string | null {
  const entry = navigationHistory.findLast(({ from }) => from <= time) ?? navigationHistory[0]
  return entry?.sessionId ?? null
}

/** What is told of the chat that something happened in. Never which one it was. */
export const tags = (sessionId: string | null): TelemetryAttributes => ({
  "session.kind": sessionId ? "chat" : "none",
  "session.turns": sessionTurns(sessionId)
})

export function sessionTurns(sessionId: string | null): number {
  if (!sessionId) return 0
  const { queryKey } = chatMessagesRead(procedureUtils, sessionId)
  const whole = queryClient.getQueryData(queryKey)
  if (whole) return new Set(whole.items.map(({ turn }) => turn)).size
  const paged = pagedChatMessagesRead(procedureUtils, sessionId)
  const [newest] = queryClient.getQueryData(paged.queryKey)?.pages ?? []
  return (newest?.items ?? []).reduce((turns, { turn }) => Math.max(turns, turn + 1), 0)
}

/** Which kind of page the window began with. */
export function entryPageOfPath(path: string): "code" | "new_chat" | "chat" | "other" {
  const [product, page, ...others] = path.split("/").filter(Boolean)
  if (product === "code") return "code"
  if (!CHAT_PRODUCTS.has(product)) return "other"
  if (page === undefined) return "new_chat"
  // These stand where the id of a chat would.
  const isOther = page === "projects" || page === "temporary-chat"
  return isOther || others.length > 0 ? "other" : "chat"
}
