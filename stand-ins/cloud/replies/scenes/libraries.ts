/*
 * Shows a search through the chosen libraries, then quotes each passage found and cites it. The
 * passages arrive ready with the question, so the step only displays them. References and
 * citations are numbered separately but from the same order, which ties them together.
 */
import {
  DOCLIB_SPECIAL_URI,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  type MessageReference
} from "#shared/records/chat/index.ts"
import type { Passage } from "../../libraries/findPassages.ts"
import type { Scene } from "./Scene.ts"

/** Answers with what stands in the libraries that a question brings along. */
export const libraries: Scene = {
  name: "libraries",
  // Not the words decide, but what was chosen in the composer.
  asksFor: /(?!)/,
  title: (question) => question.slice(0, 60),
  answer(answer, { text, passages = [] }) {
    answer.use({
      name: "search_libraries",
      working: "Looking through your libraries",
      done: "Looked through your libraries",
      takesMs: 900,
      arguments: () => ({ query: text }),
      result: passages.map(({ document: { name }, text }) => ({ name, text }))
    })
    // Leaves before any sources are set, so an empty search has no empty list of them.
    if (passages.length === 0) {
      answer.say("I found nothing about that in the libraries that you have chosen.")
      return
    }
    answer.sources(passages.map(toReference))
    for (const [index, { document, text }] of passages.entries()) {
      answer.say(`${index === 0 ? "" : "\n\n"}**${document.name}:** ${text}`).cite(index + 1)
    }
  }
}

/**
 * Numbers start at 1 to agree with `cite(index + 1)`. Two passages from one document become two
 * references.
 */
const toReference = (
  { document: { id, name, libraryId, libraryName }, text }: Passage,
  index: number
): MessageReference => ({
  id: index + 1,
  title: name,
  source: DOCUMENT_LIBRARY_SOURCE_NAME,
  url: `${DOCLIB_SPECIAL_URI.prefix}${libraryId}/${id}`,
  snippets: [text],
  metadata: { library_id: libraryId, library_name: libraryName }
})
