import { EDITORS, fileLinkName } from "#shared/desktop/links/index.ts"
import { isEditor, type FileLinkTarget } from "#shared/desktop/modules/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import type { ModuleCommandOutcome } from "../../dock/index.ts"
import { openInFiles, type FilesCommandHost } from "./openInFiles.ts"

/** Opens a link to a file in another program, and says so when it is another one than asked for. Never rejects. */
export async function openOutside(
  url: URL,
  target: FileLinkTarget,
  { panels, rpc, t }: FilesCommandHost
): Promise<ModuleCommandOutcome> {
  const result = await rpc.command("OpenFileLink", { url, target }).catch(() => null)
  if (!result?.ok) return { type: "unavailable" }
  const { value: outcome } = result
  if (outcome === "busy") return { type: "busy" }
  if (outcome === "opened") return { type: "completed" }
  if (!isEditor(target)) {
    // The person has been told: nobody has to try again.
    const name = fileLinkName(url)
    if (outcome === "no_application") toast.error(t("context_menu_no_application", { name }))
    return { type: "completed" }
  }
  const editor = EDITORS[target].name
  if (outcome === "opened_in_default_app") {
    toast.warning(t("editor_not_installed_default_app", { editor }))
    return { type: "completed" }
  }
  const shown = await openInFiles(url, { panels, rpc })
  if (shown.type === "completed") toast.warning(t("editor_not_installed", { editor }))
  return shown
}
