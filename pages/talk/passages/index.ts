export { ReviewCommentSelectionPopover } from "./popover/ReviewCommentSelectionPopover.tsx"
export type { SelectedPassage } from "./popover/useSelectedPassage.ts"
export {
  createReviewCommentSelection,
  findReviewCommentAnchorElement,
  findReviewCommentAnchorIndex,
  type ReviewCommentSelection
} from "./text/reviewCommentSelection.ts"
