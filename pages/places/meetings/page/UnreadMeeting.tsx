/*
 * Fills the page while a meeting has no content to show, under the best title at hand. The title
 * comes from the list of meetings if that has been read; below it stands either a skeleton or an
 * error with a retry, as the caller decides.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { IconMicrophone, PageLayout, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { AwaitedAnswer, RouteErrorScreen } from "../../../service/routes/index.ts"
import { findListedMeeting, meetingsRead } from "../reads.ts"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import { LongTitle } from "./LongTitle.tsx"

interface UnreadMeetingProps {
  readonly meetingId: string
  /**
   * False while an answer is still awaited, which shows the skeleton.
   */
  readonly hasFailed: boolean
  readonly onRetry: () => void
}

/** A meeting that is still to come, or doesn't. Who comes from the list sees its name at once. */
export function UnreadMeeting({ meetingId, hasFailed, onRetry }: UnreadMeetingProps) {
  const t = useTranslations("Meetings")
  const getTitle = useMeetingTitle()
  // Being disabled, this never fetches on its own: it only looks at what the cache holds of the
  // list, and renders again when that changes.
  const { data } = useInfiniteQuery(
    { ...meetingsRead(procedureUtils), enabled: false },
    queryClient
  )
  // Undefined when the list was never read, or the meeting is on a page not loaded yet; the title
  // is then the one for untitled meetings.
  const listed = findListedMeeting(data, meetingId)
  return (
    <>
      <PageLayout.Header icon={IconMicrophone}>
        <PageLayout.Header.Title>
          <LongTitle title={listed ? getTitle(listed) : t("untitled")} />
        </PageLayout.Header.Title>
      </PageLayout.Header>
      <PageLayout.Content>
        {hasFailed ? (
          <RouteErrorScreen isRetrying={false} onRetry={onRetry} />
        ) : (
          <AwaitedAnswer>
            <div aria-busy className="flex max-w-measure flex-col gap-3">
              <SivoSkeleton className="mb-3 h-9 w-60" />
              <SivoSkeleton className="h-4" />
              <SivoSkeleton className="h-4" />
              <SivoSkeleton className="h-4 w-3/4" />
            </div>
          </AwaitedAnswer>
        )}
      </PageLayout.Content>
    </>
  )
}
