/*
 * Connects a document to its draft and renders again when the draft's state changes. The draft is
 * fetched once per mount, announced as shown, and then given each newer document.
 */
import { useEffect, useState, useSyncExternalStore } from "react"
import type { KnowledgeDocument } from "#shared/service/knowledgeBase.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { TextDraft, TextDraftState } from "../../../service/text-drafts/index.ts"
import { getKnowledgeDraft, keptKnowledge, showKnowledgeDraft } from "./knowledgeDrafts.ts"

/** The document as the user has it. What the service tells of it later joins in. */
export function useKnowledgeDraft(document: KnowledgeDocument): {
  readonly draft: TextDraft
  readonly state: TextDraftState
} {
  const texts = keptKnowledge(useAuthenticatedSession().session)
  // The initializer runs at mount, so the draft stays the same object across renders and the
  // subscription below stays with it.
  const [draft] = useState(() => getKnowledgeDraft(document, texts))
  const state = useSyncExternalStore(draft.subscribe, draft.getState)
  useEffect(() => showKnowledgeDraft(draft), [draft])
  // Runs after mount and again whenever a new document object arrives, which is how later answers
  // reach a draft that is already open.
  useEffect(() => draft.takeIn(document), [draft, document])
  return { draft, state }
}
