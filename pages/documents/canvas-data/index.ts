export { readCachedCanvases } from "./cachedCanvases.ts"
export {
  useCreateCanva,
  useShareCanva,
  useUnshareCanva,
  useUpdateCanva
} from "./canvasMutations.ts"
export { sharedCanvasRead } from "./canvasReads.ts"
export { isTooLargeSaveError } from "./isTooLargeSaveError.ts"
export { useFollowCanvasesOfWindows } from "./useFollowCanvasesOfWindows.ts"
export { useSpreadsheetLeaveQuestion } from "./useSpreadsheetLeaveQuestion.ts"
export { uploadPresentationDeck } from "./uploadPresentationDeck.ts"
