import { MutationObserver } from "@tanstack/react-query"
import type { KnowledgeDocument } from "#shared/service/knowledgeBase.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import {
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import { Drafts, TextDraft, type SavedText } from "../../../service/text-drafts/index.ts"
import { knowledgeReaderNodeRead } from "../reads.ts"
import { keptTexts } from "./keptTexts.ts"
import { showSavedText } from "./showSavedText.ts"

/** By path. */
const drafts = new Drafts<TextDraft>()

export const showKnowledgeDraft = drafts.show

/** The same one each time, as long as it is shown or holds something. */
export function getKnowledgeDraft(document: KnowledgeDocument, accountId: string): TextDraft {
  const { path } = document.target
  return drafts.open(path, () => {
    const draft = new TextDraft(document, {
      // As a mutation: whoever changes the account waits for it.
      save: (save) =>
        new MutationObserver(
          queryClient,
          procedureUtils.knowledgeBase.save.mutationOptions()
        ).mutate({ path, ...save }),
      readCurrent: () => readCurrentText(path),
      isConflict: (error) => extractProcedureErrorDetails(error)?.code === "CONFLICT",
      onSaved: (text) => showSavedText(path, text),
      keep: (text) => void keptTexts.write(accountId, path, text).catch(captureException)
    })
    keptTexts.read(accountId, path).then(draft.restore, captureException)
    return draft
  })
}

/** Saves what the last run of the app could not. Whatever has changed since waits for the user. */
export async function saveKeptTexts(accountId: string): Promise<void> {
  for (const path of await keptTexts.list(accountId)) {
    if (drafts.get(path)) continue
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
