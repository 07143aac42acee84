import { LoadFailure, SivoButton, useScrollTrigger } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MeetingsViewSkeleton } from "../MeetingNotesLoading.tsx"

interface ListEndProps {
  /** As an infinite query tells of it. */
  readonly list: {
    readonly isPending: boolean
    readonly isLoadingError: boolean
    readonly isFetchNextPageError: boolean
    readonly isFetching: boolean
    readonly isFetchingNextPage: boolean
    readonly hasNextPage: boolean
    readonly refetch: () => unknown
    readonly fetchNextPage: () => unknown
  }
  /** One sentence. */
  readonly failure: string
}

/** Below a list that comes page by page: the way on, and what went wrong. */
export function ListEnd({ list, failure }: ListEndProps) {
  const t = useTranslations("Meetings")
  const { isPending, isLoadingError, isFetchNextPageError, isFetchingNextPage, hasNextPage } = list
  const fetchNext = () => void list.fetchNextPage()
  const { bottomScrollTriggerRef } = useScrollTrigger({ onBottomScrollReached: fetchNext })
  if (isLoadingError || isFetchNextPageError) {
    return (
      <LoadFailure
        text={failure}
        isRetrying={list.isFetching}
        onRetry={isLoadingError ? () => void list.refetch() : fetchNext}
      />
    )
  }
  if (isPending) return <MeetingsViewSkeleton />
  if (!hasNextPage) return null
  return (
    // Another page is a new end: an observer tells only of changes.
    <div key={String(isFetchingNextPage)} ref={bottomScrollTriggerRef} className="self-center">
      <SivoButton variant="secondary" isLoading={isFetchingNextPage} onClick={fetchNext}>
        {t("more")}
      </SivoButton>
    </div>
  )
}
