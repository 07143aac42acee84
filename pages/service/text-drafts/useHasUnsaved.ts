import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { TextDraft } from "./TextDraft.ts"

/** Asked while drawing, `hasUnsaved` would keep its first answer: compiled components remember it with the draft. */
export const useHasUnsaved = (draft: TextDraft | null): boolean =>
  useSyncExternalStore(draft?.subscribe ?? hearNothing, () => draft?.hasUnsaved() ?? false)
