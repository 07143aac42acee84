import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** Stands for what an agent was told by another one, and for its answer. */
export const SubagentConversationSkeleton = () => (
  <div
    aria-hidden
    className="mx-auto flex w-[min(var(--measure),100%-2*var(--hang))] flex-col gap-3 py-8"
  >
    <SivoSkeleton className="mb-4 h-12 w-2/3 self-end rounded-card-md" />
    <SivoSkeleton className="h-4 w-full" />
    <SivoSkeleton className="h-4 w-4/5" />
    <SivoSkeleton className="h-4 w-3/5" />
  </div>
)
