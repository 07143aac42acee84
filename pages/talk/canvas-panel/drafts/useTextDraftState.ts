import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import type { TextDraft, TextDraftState } from "../../../service/text-drafts/index.ts"
import { getDraftVersion } from "./canvaDrafts.ts"

/** Null without a draft. */
export const useTextDraftState = (draft: TextDraft | null): TextDraftState | null =>
  useSyncExternalStore(draft?.subscribe ?? hearNothing, () => draft?.getState() ?? null)

/** How far the service has what is changed. Null where nothing can be. */
export const useDraftState = (
  draft: TextDraft | DeckDraft | null
): Pick<TextDraftState, "status" | "error"> | null =>
  useSyncExternalStore(draft?.subscribe ?? hearNothing, () => draft?.getState() ?? null)

/** The document's version that a draft rests on now. */
export const useDraftVersion = (
  draft: Pick<DeckDraft, "subscribe" | "saved"> | null
): number | null =>
  useSyncExternalStore(draft?.subscribe ?? hearNothing, () => draft && getDraftVersion(draft))
