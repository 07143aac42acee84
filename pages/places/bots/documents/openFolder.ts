import { useEffect, useEffectEvent } from "react"
import { z } from "zod"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { FolderStep } from "../../../bots/documents/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

/** Each has an open folder of its own. */
export type DocumentsTab = "all" | "for_you"

const pathSchema = z.array(
  z.discriminatedUnion("kind", [
    z.object({ kind: z.literal("folder"), name: z.string() }),
    z.object({ kind: z.literal("kivet"), botId: z.string() })
  ])
)

/** The way to the folder that was open. At the top where there is none, or where it can't be read. */
export function parseFolderPath(raw: string | null): readonly FolderStep[] {
  try {
    return pathSchema.parse(JSON.parse(raw ?? "[]"))
  } catch {
    return []
  }
}

/** For as long as the window is open: somebody comes back to where they were. */
export function readOpenFolder(key: string): readonly FolderStep[] {
  try {
    return parseFolderPath(sessionStorage.getItem(key))
  } catch {
    return []
  }
}

export function keepOpenFolder(key: string, path: readonly FolderStep[]): void {
  try {
    sessionStorage.setItem(key, JSON.stringify(path))
  } catch {
    // Then it begins at the top.
  }
}

/** Names whose open folder it is. The chief has the same id in each workspace, and other folders. */
export function useFolderKey(botId: string): (tab: DocumentsTab) => string {
  const { user, workspace } = useAuthenticatedSession().session
  return (tab) => `oska-bot-documents-folder ${user.id} ${workspace.id} ${botId} ${tab}`
}

const asked = new Listeners<[key: string, path: readonly FolderStep[]]>()

/** Leads a bot's list to a folder, from wherever that is named. One that isn't open yet begins there. */
export function useShowFolder(botId: string): (path: readonly FolderStep[]) => void {
  const key = useFolderKey(botId)("all")
  return (path) => {
    keepOpenFolder(key, path)
    asked.tell(key, path)
  }
}

export function useAskedFolder(key: string, onAsked: (path: readonly FolderStep[]) => void): void {
  const hear = useEffectEvent((askedKey: string, path: readonly FolderStep[]) => {
    if (askedKey === key) onAsked(path)
  })
  useEffect(() => asked.subscribe((...folder) => hear(...folder)), [])
}
