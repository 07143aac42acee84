/*
 * Runs a save and translates its result into the outcome that the draft store settles a draft
 * with. If it did not succeed and nobody is subscribed to the draft, a toast reports it instead of
 * the editor.
 */
import type { SaveFileResult } from "#shared/desktop/modules/index.ts"
import type { CommandResult } from "#shared/desktop/rpc/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import type { SaveOutcome } from "./FileDraft.ts"
import type { FileDrafts } from "./FileDrafts.ts"

/** What a save has come to. Where no editor shows it any more, a failure is told in another way. */
export async function saveDraft(
  t: ModuleTranslator,
  drafts: FileDrafts,
  draft: { readonly key: string; readonly name: string },
  save: () => Promise<CommandResult<SaveFileResult, unknown>>
): Promise<SaveOutcome> {
  const outcome = toOutcome(await save())
  // Asked after the save, since an editor may close while it runs. A conflict counts here too.
  if (outcome.type !== "saved" && !drafts.isShown(draft.key)) {
    toast.error(t("draft_left_unsaved", { name: draft.name }))
  }
  return outcome
}

function toOutcome(result: CommandResult<SaveFileResult, unknown>): SaveOutcome {
  if (!result.ok) return { type: "failed" }
  const { _tag: tag, digest } = result.value
  // Any tag but "Saved" becomes a conflict.
  return tag === "Saved" ? { type: "saved", digest } : { type: "conflict", digest }
}
