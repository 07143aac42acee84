import { toast } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import type { OpenOutcome } from "./openInEditor.ts"

/** Opens an item in the system's program for it, and says so when that fails. */
export async function openWithDefaultApp(
  t: ModuleTranslator,
  name: string,
  open: () => Promise<OpenOutcome>
): Promise<void> {
  const outcome = await open().catch(() => "failed" as const)
  if (outcome === "no_application") toast.error(t("context_menu_no_application", { name }))
  else if (outcome !== "opened") toast.error(t("context_menu_failed"))
}
