/*
 * Ties an open markdown document to the draft of its user's edits. The draft is opened once from
 * the saved text, and each later saved state is handed to that same draft.
 */
import { useEffect, useMemo, useState } from "react"
import {
  openDocumentDraft,
  showBotDraft,
  toDate,
  type OpenDocument
} from "../../../bots/documents/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { SavedText, TextDraft } from "../../../service/text-drafts/index.ts"

export type ReadyDocument = Extract<OpenDocument, { readonly kind: "ready" }>

/** What its user makes of a document. Null for one that is no markdown. */
export function useDocumentDraft(path: string, document: ReadyDocument): TextDraft | null {
  const client = useDadiVudClient()
  const { session: account } = useAuthenticatedSession()
  const { body, version, updatedAt, reload } = document
  const text = body.kind === "markdown" ? body.text : null
  // Keeps its identity while text, version and time are the same, so that the effect below hands
  // over only real changes.
  const saved = useMemo(
    (): SavedText | null =>
      text === null ? null : { content: text, versionId: version, updatedAt: toDate(updatedAt) },
    [text, version, updatedAt]
  )
  // The initializer runs on the first render only: a changed path opens no other draft.
  const [draft] = useState(
    () => saved && openDocumentDraft(client, path, { account, saved, onSaved: reload })
  )
  useEffect(() => (draft ? showBotDraft(draft) : undefined), [draft])
  useEffect(() => {
    if (saved) draft?.takeIn(saved)
  }, [draft, saved])
  return draft
}
