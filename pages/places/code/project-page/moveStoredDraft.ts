import type { DraftStore } from "../../../service/kept/index.ts"
import { addToDraft, getNewSessionDraftName, readDraft } from "../../../talk/composer/index.ts"

/** What was written on the page of one project goes to that of another. A composer that has just gone is heard first. */
export async function moveStoredDraft(
  store: DraftStore,
  fromProjectId: string,
  toProjectId: string
): Promise<void> {
  await store.whenLoaded()
  const name = getNewSessionDraftName(fromProjectId)
  const stored = store.get(name)
  if (!stored) return
  void store.set(name, null)
  void addToDraft(store, getNewSessionDraftName(toProjectId), readDraft(stored))
}
