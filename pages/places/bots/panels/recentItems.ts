/*
 * Remembers which panel items a user has opened beside a bot, in a stored list for each user,
 * workspace and bot. Opening an item reads the list, puts the item in front and writes it back
 * under the same key from which useRecentPanelItems reads. Stored data is checked entry by entry,
 * since it may have any shape.
 */
import { useCallback } from "react"
import { z } from "zod"
import { createStoredJson } from "../../../base/stored/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { PanelItemRef } from "./panelItems.ts"

const refSchema = z.object({ kind: z.enum(["document", "thread", "routine"]), id: z.string() })
/**
 * One array for all empty answers, so that its identity stays the same.
 */
const NOTHING_RECENT: readonly PanelItemRef[] = []
const MAX_RECENT = 30
const RECENT_EVENT = "oska-bot-panels-recent"

const recentItems = createStoredJson<readonly PanelItemRef[]>({
  event: RECENT_EVENT,
  nothing: NOTHING_RECENT,
  read: parseRecent
})

/** What is no item is left out. */
function parseRecent(stored: unknown): readonly PanelItemRef[] {
  // A broken entry costs only itself; anything but an array counts as empty.
  return Array.isArray(stored) ? stored.filter(isPanelItemRef) : NOTHING_RECENT
}

const isPanelItemRef = (value: unknown): value is PanelItemRef => refSchema.safeParse(value).success

/** The chief has the same id in each workspace. */
const recentKey = (userId: string, workspaceId: string, botId: string): string =>
  `${RECENT_EVENT} ${userId} ${workspaceId} ${botId}`

function useRecentKey(botId: string): string {
  const { user, workspace } = useAuthenticatedSession().session
  return recentKey(user.id, workspace.id, botId)
}

/** What its user has opened beside a bot, the last one first. */
export const useRecentPanelItems = (botId: string): readonly PanelItemRef[] =>
  recentItems.useValue(useRecentKey(botId))

export function useRememberPanelItem(botId: string): (item: PanelItemRef) => void {
  const key = useRecentKey(botId)
  return useCallback(
    ({ kind, id }) => {
      // Only these two fields are stored, whatever else the given object carries.
      const item = { kind, id }
      const recent = recentItems.read(key)
      // Opening what is already first writes nothing.
      if (!isSame(recent[0], item)) recentItems.write(key, withRecent(recent, item))
    },
    [key]
  )
}

/**
 * An item moves instead of appearing twice: B in [A, B, C] gives [B, A, C]. Beyond 30, the oldest
 * goes.
 */
const withRecent = (recent: readonly PanelItemRef[], item: PanelItemRef): readonly PanelItemRef[] =>
  [item, ...recent.filter((known) => !isSame(known, item))].slice(0, MAX_RECENT)

/**
 * An empty list has no first item; undefined then equals no kind, and the item is written.
 */
const isSame = (one: PanelItemRef | undefined, other: PanelItemRef): boolean =>
  one?.kind === other.kind && one.id === other.id
