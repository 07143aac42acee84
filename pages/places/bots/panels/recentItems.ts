import { useCallback } from "react"
import { z } from "zod"
import { createStoredJson } from "../../../base/stored/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { PanelItemRef } from "./panelItems.ts"

const refSchema = z.object({ kind: z.enum(["document", "thread", "routine"]), id: z.string() })
const NOTHING_RECENT: readonly PanelItemRef[] = []
const MAX_RECENT = 30

const recentItems = createStoredJson<readonly PanelItemRef[]>({
  event: "oska-bot-panels-recent",
  nothing: NOTHING_RECENT,
  read: (stored) =>
    Array.isArray(stored)
      ? stored.flatMap((item) => refSchema.safeParse(item).data ?? [])
      : NOTHING_RECENT
})

/** The chief has the same id in each workspace. */
function useRecentKey(botId: string): string {
  const { user, workspace } = useAuthenticatedSession().session
  return `oska-bot-panels-recent ${user.id} ${workspace.id} ${botId}`
}

/** What its user has opened beside a bot, the last one first. */
export const useRecentPanelItems = (botId: string): readonly PanelItemRef[] =>
  recentItems.useValue(useRecentKey(botId))

const isSame = (one: PanelItemRef | undefined, other: PanelItemRef): boolean =>
  one?.kind === other.kind && one.id === other.id

export function useRememberPanelItem(botId: string): (item: PanelItemRef) => void {
  const key = useRecentKey(botId)
  return useCallback(
    ({ kind, id }) => {
      const item = { kind, id }
      const recent = recentItems.read(key)
      if (isSame(recent[0], item)) return
      const others = recent.filter((known) => !isSame(known, item))
      recentItems.write(key, [item, ...others].slice(0, MAX_RECENT))
    },
    [key]
  )
}
