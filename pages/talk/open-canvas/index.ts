export { QuickActions } from "./actions/QuickActions.tsx"
export { CanvaBubbleMenu, type SelectionAnchor } from "./bubble-menu/CanvaBubbleMenu.tsx"
export { CanvaTextBubbleMenu } from "./bubble-menu/CanvaTextBubbleMenu.tsx"
export { CanvasesInComposer } from "./CanvasesInComposer.tsx"
export {
  type CanvasAnchors,
  getCommentsForCanvas,
  mergeCanvasCommentsForTarget
} from "./comments/canvasComments.ts"
export { CommentMarks } from "./comments/marks/CommentMarks.tsx"
export { getPresentationAnnotationTarget } from "./comments/getPresentationAnnotationTarget.ts"
export { useCanvasCommentState } from "./comments/useCanvasCommentState.ts"
export { useComposerComments } from "./comments/useComposerComments.ts"
export {
  copyMarkdownToClipboard,
  copyTableToClipboard,
  type MarkdownCopies,
  type TableCopies
} from "./copying/copyCanva.ts"
export type { PresentationEditorHandle } from "./flush/canvaEditors.ts"
export { flushPresentationBeforeCanvaAction } from "./flush/flushPresentationBeforeCanvaAction.ts"
export { useFlushCanvaBeforeChat } from "./flush/useFlushCanvaBeforeChat.ts"
export { useBuildProgress } from "./generation/useBuildProgress.ts"
export { usePresentationEditorBuild } from "./generation/usePresentationEditorBuild.tsx"
export { getCanvaTracking } from "./getCanvaTracking.ts"
export {
  useActiveCanvaEditor,
  useCanvaContext,
  useOptionalCanvaContext
} from "./open/CanvaContext.ts"
export { CanvaProvider } from "./open/CanvaProvider.tsx"
export { useMoveToSavedVersion } from "./open/useMoveToSavedVersion.ts"
export { useLastDraftCanvaPart } from "./open/useLastDraftCanvaPart.ts"
