import { EDITORS, type EditorId } from "#shared/desktop/links/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"

/** What became of a request to open something. Whatever else comes counts as a failure. */
export type OpenOutcome = "opened" | "no_application" | "failed"

/**
 * Opens something in an editor of this machine, and says so when that fails. The fallback then shows it in
 * another way. Never rejects.
 */
export async function openInEditor(
  t: ModuleTranslator,
  editor: EditorId,
  open: (editor: EditorId) => Promise<OpenOutcome>,
  fallback?: () => void
): Promise<void> {
  const outcome = await open(editor).catch(() => "failed" as const)
  if (outcome === "opened") return
  const isMissing = outcome === "no_application"
  const { name } = EDITORS[editor]
  if (!fallback) {
    const failure = isMissing ? "context_menu_editor_not_installed" : "context_menu_editor_failed"
    toast.error(t(failure, { editor: name }))
    return
  }
  fallback()
  const failure = isMissing
    ? "context_menu_editor_not_installed_files"
    : "context_menu_editor_failed_files"
  toast.warning(t(failure, { editor: name }))
}
