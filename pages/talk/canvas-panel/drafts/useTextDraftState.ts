import { useSyncExternalStore } from "react"
import type { TextDraft, TextDraftState } from "../../../service/text-drafts/index.ts"
import { getDraftVersion } from "./canvaDrafts.ts"

const hearNothing = () => () => {}

/** Null without a draft. */
export const useTextDraftState = (draft: TextDraft | null): TextDraftState | null =>
  useSyncExternalStore(draft?.subscribe ?? hearNothing, () => draft?.getState() ?? null)

/** The document's version that a draft rests on now. */
export const useDraftVersion = (draft: TextDraft | null): number | null =>
  useSyncExternalStore(draft?.subscribe ?? hearNothing, () => draft && getDraftVersion(draft))
