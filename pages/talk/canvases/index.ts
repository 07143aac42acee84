export { CanvaBubbleMenu, type CanvaBubbleMenuProps } from "./bubble-menu/CanvaBubbleMenu.tsx"
export {
  CanvaTextBubbleMenu,
  type CanvaTextBubbleMenuProps
} from "./bubble-menu/CanvaTextBubbleMenu.tsx"
export { CanvasesInComposer } from "./CanvasesInComposer.tsx"
export {
  getCommentsForCanvas,
  mergeCanvasCommentsForTarget,
  type CommentTarget
} from "./comments/canvasComments.ts"
export { useCanvasCommentsState } from "./comments/canvasCommentsContext.tsx"
export { CommentMarks } from "./comments/marks/CommentMarks.tsx"
export { getPresentationAnnotationTarget } from "./comments/getPresentationAnnotationTarget.ts"
export { useCanvasCommentState } from "./comments/useCanvasCommentState.ts"
export { useComposerComments } from "./comments/useComposerComments.ts"
export {
  copyMarkdownToClipboard,
  copyTableToClipboard,
  type CanvaCopyFormat,
  type MarkdownCopies,
  type TableCopies
} from "./copying/copyCanva.ts"
export type {
  DocumentEditorHandle,
  FolderEditor,
  PresentationEditorHandle,
  PresentationSaveResult
} from "./flush/canvaEditors.ts"
export { flushFolderEditor } from "./flush/flushFolderEditor.ts"
export { flushPresentationBeforeCanvaAction } from "./flush/flushPresentationBeforeCanvaAction.ts"
export { useFlushCanvaBeforeChat } from "./flush/useFlushCanvaBeforeChat.ts"
export { CanvaPresentationGenerationTip } from "./generation/CanvaPresentationGenerationTip.tsx"
export {
  isSamePresentationBuildProgress,
  type PresentationBuildProgress
} from "./generation/presentationBuildProgress.ts"
export { getCanvaTracking } from "./getCanvaTracking.ts"
export {
  useActiveCanvaEditor,
  useCanvaContext,
  useOptionalCanvaContext
} from "./open/CanvaContext.ts"
export { CanvaProvider } from "./open/CanvaProvider.tsx"
export { useMoveToSavedVersion } from "./open/useMoveToSavedVersion.ts"
export { useLastDraftCanvaPart } from "./open/useLastDraftCanvaPart.ts"
export { proportionalScale, squareFrameDrag } from "./slide-regions/dragSizes.ts"
export { nextBackgroundLayer } from "./slide-regions/nextBackgroundLayer.ts"
export {
  coveringRegion,
  getPresentationCommentAnchorRegion,
  getPresentationElementsInRegion,
  getPresentationSelectionRegion,
  isFullSlidePresentationElement
} from "./slide-regions/presentationRegions.ts"
export { rotatedBoundingBox } from "./slide-regions/rotatedBoundingBox.ts"
