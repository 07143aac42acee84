export { type Draft, Drafts } from "./Drafts.ts"
export { SaveLoop } from "./SaveLoop.ts"
export { createKeptDraft, keptTextSchema, type KeptTexts } from "./createKeptDraft.ts"
export {
  TextDraft,
  type SavedText,
  type SavedVersion,
  type TextDraftState,
  type TextSave
} from "./TextDraft.ts"
export { useHasUnsaved } from "./useHasUnsaved.ts"
