import type { ComposerDrafts } from "./composerDrafts.ts"
import { emptyDraft, isEmptyDraft, joinDrafts, type DraftContent } from "./DraftContent.ts"
import { readDraft, writeDraft } from "./readDraft.ts"

/** Puts something after what is kept for a chat that no composer shows. The next one begins with it. */
export async function addToDraft(
  store: ComposerDrafts,
  chatId: string,
  content: Partial<DraftContent>
): Promise<void> {
  const added = { ...emptyDraft, ...content }
  if (isEmptyDraft(added)) return
  if (!store.isLoaded()) await store.whenLoaded()
  const stored = store.read(chatId)
  store.write(chatId, writeDraft(joinDrafts(stored ? readDraft(stored) : emptyDraft, added)))
  await store.settled()
}
