export {
  useCreateCanva,
  useShareCanva,
  useUnshareCanva,
  useUpdateCanva,
  type CanvaMutationOptions
} from "./canvasMutations.ts"
export { canvasesRead, canvasShareRead, sharedCanvasRead } from "./canvasReads.ts"
export { getCanvaNavigationGuard, type OpenCanvaEditor } from "./getCanvaNavigationGuard.ts"
export { isTooLargeSaveError } from "./isTooLargeSaveError.ts"
export { useFollowCanvasesOfWindows } from "./useFollowCanvasesOfWindows.ts"
export { useSpreadsheetLeaveQuestion } from "./useSpreadsheetLeaveQuestion.ts"
