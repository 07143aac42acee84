/*
 * Draws placeholders while meetings are awaited: three groups of a short bar above a tall block,
 * marked as busy, which MeetingNotesLoading wraps in AwaitedAnswer within a scrolling area of its
 * own.
 */
import { SivoSkeleton } from "../../base/design-system/index.ts"
import { AwaitedAnswer } from "../../service/routes/index.ts"

const blocks = ["today", "this-week", "earlier"]

export const MeetingsViewSkeleton = () => (
  <div aria-busy className="flex flex-col gap-8">
    {blocks.map((block) => (
      <div key={block} className="flex flex-col gap-3">
        <SivoSkeleton className="h-4 w-24" />
        <SivoSkeleton className="h-40 w-full rounded-card-md" />
      </div>
    ))}
  </div>
)

export const MeetingNotesLoading = () => (
  <div className="min-h-0 flex-1 overflow-y-auto p-8">
    <AwaitedAnswer>
      <MeetingsViewSkeleton />
    </AwaitedAnswer>
  </div>
)
