import type { filesModule } from "#shared/desktop/modules/index.ts"
import type { ModuleCommandHost, ModuleCommandOutcome } from "../../dock/index.ts"
import { openFileTab } from "../tabs/fileTabs.ts"
import { selectionToShow } from "./selectionToShow.ts"

export type FilesCommandHost = ModuleCommandHost<typeof filesModule>

/** Opens a link to a file of the workspace in the files panel, at the lines that it names. Never rejects. */
export async function openInFiles(
  url: URL,
  { panels, rpc }: Pick<FilesCommandHost, "panels" | "rpc">
): Promise<ModuleCommandOutcome> {
  const result = await rpc.command("RevealFile", { url }).catch(() => null)
  if (!result?.ok) return { type: "unavailable" }
  const { workspaceKey, path, lines } = result.value
  if (lines) {
    const { line, column, endLine } = lines
    const range = { line, startColumn: column ?? 1, endLine, endColumn: column ?? LINE_END }
    selectionToShow.set({ workspaceKey, path, range })
  } else selectionToShow.set(null)
  const isOpen = openFileTab(panels, { workspaceKey, path }, "preview")
  return { type: isOpen ? "completed" : "unavailable" }
}

/** The editor goes no further than the line. */
const LINE_END = 1_000_000_000
