/*
 * Folds a new file operation into the last entry of the given list when both have the same uri and
 * operation type, and appends it otherwise. Only the end is compared, so the order stays and an
 * operation on another file in between keeps two reads apart.
 */
import type { FileOperationDisplay } from "../../steps/index.ts"

/** Adds to the list, or to its end, where both did the same with the same file. */
export function addFileOperation(
  operations: FileOperationDisplay[],
  operation: FileOperationDisplay
): void {
  const last = operations.at(-1)
  const joined =
    last?.uri === operation.uri && last.operationType === operation.operationType
      ? join(last, operation)
      : null
  // The entry is replaced, not changed, because PartList copies only the list and its entries may
  // still belong to an older part.
  if (joined) operations[operations.length - 1] = joined
  else operations.push(operation)
}

function join(
  first: FileOperationDisplay,
  next: FileOperationDisplay
): FileOperationDisplay | null {
  switch (first.operationType) {
    case "read":
      return joinReads(first, next)
    case "replace":
      return {
        ...first,
        modifiedContent: next.modifiedContent,
        diffBlocks: [...first.diffBlocks, ...next.diffBlocks],
        linesAdded: first.linesAdded + next.linesAdded,
        linesRemoved: first.linesRemoved + next.linesRemoved
      }
    default:
      return null
  }
}

/** The same lines again, or those that follow them. */
function joinReads(first: FileOperationDisplay, next: FileOperationDisplay) {
  const { lineStart: start = 1, linesRead = 0 } = first
  const { lineStart: nextStart = 1, linesRead: nextRead = 0 } = next
  if (start === nextStart && linesRead === nextRead) return first
  const isNext = linesRead > 0 && nextRead > 0 && nextStart === start + linesRead
  return isNext ? { ...first, linesRead: linesRead + nextRead } : null
}
