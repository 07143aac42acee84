import { z } from "zod"
import type { FolderStep } from "../../../bots/documents/index.ts"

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
