import { useEffect, useEffectEvent } from "react"
import { z } from "zod"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { FolderStep } from "../../../bots/documents/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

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
export function useFolderKey(botId: string): (tab: "all" | "for_you") => string {
  const { user, workspace } = useAuthenticatedSession().session
  return (tab) => `oska-bot-documents-folder ${user.id} ${workspace.id} ${botId} ${tab}`
}

type Way = readonly FolderStep[]

const asked = new Listeners<[key: string, way: Way]>()

/** Leads a bot's list to a folder, from wherever that is named. One that isn't open yet begins there. */
export function useShowFolder(botId: string): (way: Way) => void {
  const key = useFolderKey(botId)("all")
  return (way) => {
    keepOpenFolder(key, way)
    asked.tell(key, way)
  }
}

export function useAskedFolder(key: string, onAsked: (way: Way) => void): void {
  const hear = useEffectEvent((askedKey: string, way: Way) => {
    if (askedKey === key) onAsked(way)
  })
  useEffect(() => asked.subscribe((...folder) => hear(...folder)), [])
}
