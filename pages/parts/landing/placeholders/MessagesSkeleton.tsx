import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** Stands for messages that load: what people wrote and answers, in turns. */
export function MessagesSkeleton({ nbMessages = 2 }: { readonly nbMessages?: number }) {
  return (
    <div className="flex w-full flex-col gap-6">
      {Array.from({ length: nbMessages }, (_, index) =>
        index % 2 === 0 ? (
          <UserMessageSkeleton key={index} />
        ) : (
          <AssistantMessageSkeleton key={index} />
        )
      )}
    </div>
  )
}

/** Hangs outside of the text edge, as the question will. */
export function UserMessageSkeleton() {
  return <SivoSkeleton className="-mx-(--hang) h-13 rounded-card-md" />
}

export function AssistantMessageSkeleton() {
  return (
    <div className="flex flex-col gap-3">
      <SivoSkeleton className="h-4 w-full" />
      <SivoSkeleton className="h-4 w-full" />
      <SivoSkeleton className="h-4 w-3/5" />
    </div>
  )
}
