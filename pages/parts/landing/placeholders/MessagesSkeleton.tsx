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

export function UserMessageSkeleton() {
  return <SivoSkeleton className="ms-auto h-13 w-2/3 rounded-card-md" />
}

export function AssistantMessageSkeleton() {
  return (
    <div className="flex gap-3">
      <SivoSkeleton className="size-6 shrink-0" />
      <div className="flex flex-1 flex-col gap-3 pt-1">
        <SivoSkeleton className="h-4 w-full" />
        <SivoSkeleton className="h-4 w-full" />
        <SivoSkeleton className="h-4 w-full" />
      </div>
    </div>
  )
}
