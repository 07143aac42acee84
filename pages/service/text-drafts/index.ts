export {
  TextDraft,
  type KeptText,
  type SavedText,
  type SavedVersion,
  type TextDraftState,
  type TextSave
} from "./TextDraft.ts"
export { TextDrafts } from "./TextDrafts.ts"
