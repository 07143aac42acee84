import type { DraftStore } from "../../../service/kept/index.ts"
import { emptyDraft, isEmptyDraft, joinDrafts, type DraftContent } from "./DraftContent.ts"
import { readDraft, writeDraft } from "./readDraft.ts"

/** Puts something after what is kept for a chat that no composer shows. The next one begins with it. */
export async function addToDraft(
  store: DraftStore,
  chatId: string,
  content: Partial<DraftContent>
): Promise<void> {
  const added = { ...emptyDraft, ...content }
  if (isEmptyDraft(added)) return
  if (!store.isLoaded()) await store.whenLoaded()
  const stored = store.get(chatId)
  await store.set(chatId, writeDraft(joinDrafts(stored ? readDraft(stored) : emptyDraft, added)))
}
