import { useEffect, useState, useSyncExternalStore } from "react"
import type { Library } from "#shared/service/library.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { TextDraft, TextDraftState } from "../../../service/text-drafts/index.ts"
import {
  getLibraryDraft,
  joinTexts,
  keptLibraryTexts,
  showLibraryDraft,
  splitTexts,
  toSavedText,
  type LibraryTexts
} from "./libraryDrafts.ts"

/** The library's name and description as the user has them. What the service tells of them later joins in. */
export function useLibraryDraft(library: Library): {
  readonly draft: TextDraft
  readonly state: TextDraftState
} {
  const texts = keptLibraryTexts(useAuthenticatedSession().session)
  const [draft] = useState(() => getLibraryDraft(library, texts))
  const state = useSyncExternalStore(draft.subscribe, draft.getState)
  useEffect(() => showLibraryDraft(draft), [draft])
  useEffect(() => draft.takeIn(toSavedText(library)), [draft, library])
  return { draft, state }
}

/** A library's name and description while they are written over. They save by themselves. */
export function useLibraryTexts(library: Library) {
  const { draft, state } = useLibraryDraft(library)
  /** As they stand in their fields: with a blank at the end, or without a name. */
  const [written, setWritten] = useState<Partial<LibraryTexts>>({})
  const texts = { ...splitTexts(state.content), ...written }
  return {
    texts,
    edit: (change: Partial<LibraryTexts>): void => {
      setWritten({ ...written, ...change })
      const { name, description } = { ...texts, ...change }
      draft.change(
        joinTexts({
          // Without one the library keeps the name that it has.
          name: name.trim() || splitTexts(draft.saved.content).name,
          description: description.trim()
        })
      )
    },
    leave: (): void => {
      setWritten({})
      void draft.flush()
    }
  }
}
