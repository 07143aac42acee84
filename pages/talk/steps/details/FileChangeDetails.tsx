import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { ColouredFileChanges } from "../diffs/lateFileChanges.tsx"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { DetailsCard } from "./DetailsCard.tsx"
import { PlainFileChanges } from "./PlainFileChanges.tsx"

/** Comparing longer texts, in characters, would hold up the page. */
const MOST_COMPARED = 1_000_000

export interface FileChangesProps {
  readonly operations: readonly FileOperationDisplay[]
  /** Behind the last line, for whoever has to see all of it: long lines wrap then. */
  readonly endMark?: ReactNode
}

interface FileChangeDetailsProps extends FileChangesProps {
  /** It stands in a card, and reaches from side to side there. */
  readonly isInCard?: boolean
}

/** What was changed in files, line by line. */
export function FileChangeDetails({
  operations,
  endMark,
  isInCard = false
}: FileChangeDetailsProps) {
  const length = operations.reduce((sum, operation) => sum + lengthOf(operation), 0)
  const Changes = length > MOST_COMPARED ? PlainFileChanges : ColouredFileChanges
  return (
    <DetailsCard
      className={cn(
        "isolate max-h-none overflow-clip p-0",
        isInCard && "rounded-none outline-none"
      )}
    >
      {/* Beneath the card's outline. */}
      <div className="relative z-[-1]">
        <Changes operations={operations} endMark={endMark} />
      </div>
    </DetailsCard>
  )
}

const lengthOf = ({
  originalContent = "",
  modifiedContent = "",
  diffBlocks
}: FileOperationDisplay): number =>
  diffBlocks.reduce(
    (sum, { removed, added }) => sum + removed.length + added.length,
    originalContent.length + modifiedContent.length
  )
