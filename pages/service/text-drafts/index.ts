export { Drafts } from "./Drafts.ts"
export { KeptTexts, readKeptText } from "./KeptTexts.ts"
export {
  TextDraft,
  type KeptText,
  type SavedText,
  type SavedVersion,
  type TextDraftState,
  type TextSave
} from "./TextDraft.ts"
