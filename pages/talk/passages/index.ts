export { PassagePopover } from "./popover/PassagePopover.tsx"
export { ReviewCommentSelectionPopover } from "./popover/ReviewCommentSelectionPopover.tsx"
export { useSelectedPassage, type SelectedPassage } from "./popover/useSelectedPassage.ts"
export {
  createReviewCommentSelection,
  findReviewCommentAnchorElement,
  findReviewCommentAnchorIndex,
  type ReviewCommentSelection
} from "./text/reviewCommentSelection.ts"
