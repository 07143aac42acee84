import { MutationObserver } from "@tanstack/react-query"
import type { KnowledgeDocument } from "#shared/service/knowledgeBase.ts"
import { toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import { kept, type Account } from "../../../service/kept/index.ts"
import {
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import {
  createKeptDraft,
  Drafts,
  keptTextSchema,
  type KeptTexts,
  type SavedText,
  type TextDraft
} from "../../../service/text-drafts/index.ts"
import { knowledgeReaderNodeRead } from "../reads.ts"
import { showSavedText } from "./showSavedText.ts"

/** What somebody has typed into documents and the service may not have, by path. */
export const keptKnowledge = kept("knowledge", keptTextSchema, { limit: null, of: "organization" })

/** By path. */
const drafts = new Drafts<TextDraft>()

export const showKnowledgeDraft = drafts.show

/** The same one each time, as long as it is shown or holds something. */
export function getKnowledgeDraft(document: KnowledgeDocument, texts: KeptTexts): TextDraft {
  const { path } = document.target
  return drafts.open(path, () =>
    createKeptDraft(
      document,
      { texts, name: path },
      {
        // As a mutation: whoever changes the account waits for it.
        save: (save) =>
          new MutationObserver(
            queryClient,
            procedureUtils.knowledgeBase.save.mutationOptions()
          ).mutate({ path, ...save }),
        readCurrent: () => readCurrentText(path),
        isConflict: (error) => extractProcedureErrorDetails(error)?.code === "CONFLICT",
        onSaved: (text) => showSavedText(path, text)
      }
    )
  )
}

/** Saves what the last run of the app could not. Whatever has changed since waits for the user. */
export async function sendUnsavedKnowledge(account: Account): Promise<void> {
  const texts = keptKnowledge(account)
  await texts.whenLoaded()
  for (const [path] of texts.find()) {
    if (drafts.get(path)) continue
    const node = await queryClient
      .fetchQuery(knowledgeReaderNodeRead(procedureUtils, toKnowledgeRoutePath(path)))
      .catch(() => null)
    if (node && "document" in node) getKnowledgeDraft(node.document, texts)
  }
}

async function readCurrentText(path: string): Promise<SavedText> {
  const read = knowledgeReaderNodeRead(procedureUtils, toKnowledgeRoutePath(path))
  const node = await queryClient.fetchQuery({ ...read, staleTime: 0 })
  if (!("document" in node)) throw new Error(`There is no text at ${path} any more`)
  return node.document
}
