import type { ModuleTranslator } from "../../dock/index.ts"
import type { ShownDiff } from "./canEditWorkingSide.ts"
import { lineEndingMessage } from "./lineEndingMessage.ts"

/** What has changed and cannot be seen in the lines: how they end, and whether the file can be run. */
export function describeHiddenChanges(
  t: ModuleTranslator,
  before: ShownDiff["before"],
  after: ShownDiff["after"]
): readonly string[] {
  if (!before || !after) return []
  const notes: string[] = []
  if (before.mode !== after.mode) {
    notes.push(t("diff_mode_changed", { before: before.mode, after: after.mode }))
  }
  const [old, current] = [lineEndingMessage(before.text), lineEndingMessage(after.text)]
  if (old !== current) notes.push(t("diff_endings_changed", { before: t(old), after: t(current) }))
  return notes
}
