import {
  addToDraft,
  getNewSessionDraftName,
  readDraft,
  type ComposerDrafts
} from "../../../talk/composer/index.ts"

/** What was written on the page of one project goes to that of another. A composer that has just gone is heard first. */
export async function moveStoredDraft(
  store: ComposerDrafts,
  fromProjectId: string,
  toProjectId: string
): Promise<void> {
  await store.whenLoaded()
  const name = getNewSessionDraftName(fromProjectId)
  const stored = store.read(name)
  if (!stored) return
  store.forget(name)
  void addToDraft(store, getNewSessionDraftName(toProjectId), readDraft(stored))
}
