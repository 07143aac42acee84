import { useEffect, useEffectEvent } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { getLocalStorage } from "../../../base/stored/index.ts"

const STORAGE_KEY = "oska-bot-panels-shown"

const readShown = (): readonly string[] =>
  (getLocalStorage()?.getItem(STORAGE_KEY) ?? "").split("\n").filter(Boolean)

const markOf = (userId: string, botId: string): string => JSON.stringify([userId, botId])

/** False where it can't be remembered: then it would be shown each time. */
function markShown(mark: string): boolean {
  try {
    getLocalStorage()?.setItem(STORAGE_KEY, [...readShown(), mark].join("\n"))
    return readShown().includes(mark)
  } catch {
    return false
  }
}

interface FirstVisitOptions {
  readonly userId: string | null
  /** Or whatever else has a page of its own. */
  readonly botId?: string
  readonly onFirstVisit: () => void
  /** A narrow window doesn't use up the first visit. */
  readonly hasRoomBesideThread: () => boolean
}

/** What stands beside a page opens by itself once for each person. */
export function useOpenAgentPanelOnFirstVisit({
  userId,
  botId = OSKA_BOT_ID,
  onFirstVisit,
  hasRoomBesideThread
}: FirstVisitOptions): void {
  const open = useEffectEvent(onFirstVisit)
  const hasRoom = useEffectEvent(hasRoomBesideThread)
  useEffect(() => {
    if (userId === null) return
    const mark = markOf(userId, botId)
    if (readShown().includes(mark) || !hasRoom()) return
    if (markShown(mark)) open()
  }, [userId, botId])
}

/** In pixels: two columns that can both be read. */
const TWO_COLUMNS = 920
const SIDEBAR = 272

/** Whether a panel has its place beside the page's own column. */
export const isSidePanelBesideMainColumn = (isSidebarOpen: boolean): boolean =>
  window.innerWidth - (isSidebarOpen ? SIDEBAR : 0) >= TWO_COLUMNS
