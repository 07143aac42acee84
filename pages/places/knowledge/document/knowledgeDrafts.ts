import { MutationObserver } from "@tanstack/react-query"
import type { KnowledgeDocument } from "#shared/service/knowledgeBase.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { watchForSaving } from "../../../base/wake/index.ts"
import { toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import {
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import { knowledgeReaderNodeRead } from "../reads.ts"
import { keptTexts } from "./keptTexts.ts"
import { KnowledgeDraft, type SavedText } from "./KnowledgeDraft.ts"
import { showSavedText } from "./showSavedText.ts"

/** By path: those that are shown, and those that the service does not have whole. */
const drafts = new Map<string, KnowledgeDraft>()
const viewers = new Map<KnowledgeDraft, number>()

keepForAccount({
  stop: () => drafts.forEach((draft) => void draft.flush()),
  reset() {
    for (const draft of drafts.values()) draft.discard()
    drafts.clear()
  }
})

/** The same one each time, as long as it is shown or holds something. */
export function getKnowledgeDraft(document: KnowledgeDocument, accountId: string): KnowledgeDraft {
  const { path } = document.target
  const known = drafts.get(path)
  if (known) return known
  const draft = new KnowledgeDraft(document, {
    // As a mutation: whoever changes the account waits for it.
    save: (save) =>
      new MutationObserver(queryClient, procedureUtils.knowledgeBase.save.mutationOptions()).mutate(
        { path, ...save }
      ),
    readCurrent: () => readCurrentText(path),
    isConflict: (error) => extractProcedureErrorDetails(error)?.code === "CONFLICT",
    onSaved: (text) => showSavedText(path, text),
    keep: (text) => void keptTexts.write(accountId, path, text).catch(captureException)
  })
  drafts.set(path, draft)
  keptTexts.read(accountId, path).then(draft.restore, captureException)
  return draft
}

/** The document is shown. Gives the function that ends it: what is unsaved then goes out at once. */
export function showKnowledgeDraft(draft: KnowledgeDraft): () => void {
  viewers.set(draft, (viewers.get(draft) ?? 0) + 1)
  const stopWatching = watchForSaving(draft)
  return () => {
    stopWatching()
    viewers.set(draft, (viewers.get(draft) ?? 1) - 1)
    void forgetOnceSaved(draft)
  }
}

/** Saves what the last run of the app could not. Whatever has changed since waits for the user. */
export async function saveKeptTexts(accountId: string): Promise<void> {
  for (const path of await keptTexts.list(accountId)) {
    if (drafts.has(path)) continue
    const node = await queryClient
      .fetchQuery(knowledgeReaderNodeRead(procedureUtils, toKnowledgeRoutePath(path)))
      .catch(() => null)
    if (node && "document" in node) getKnowledgeDraft(node.document, accountId)
  }
}

async function readCurrentText(path: string): Promise<SavedText> {
  const read = knowledgeReaderNodeRead(procedureUtils, toKnowledgeRoutePath(path))
  const node = await queryClient.fetchQuery({ ...read, staleTime: 0 })
  if (!("document" in node)) throw new Error(`There is no text at ${path} any more`)
  return node.document
}

async function forgetOnceSaved(draft: KnowledgeDraft): Promise<void> {
  const isSaved = await draft.flush()
  if (!isSaved || viewers.get(draft) !== 0) return
  viewers.delete(draft)
  for (const [path, known] of drafts) if (known === draft) drafts.delete(path)
}
