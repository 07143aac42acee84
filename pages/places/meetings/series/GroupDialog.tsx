/*
 * Loads the meetings of one group page by page and lists them in a dialog that is open for as long
 * as it is mounted. It can't close itself: `onClose` tells the parent to take it away, both when
 * somebody dismisses it and when the loaded list turns out to be empty. `ListEnd` gets the whole
 * query, while the rows come from its pages joined into one list.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogHeader,
  SivoDialogTitle,
  SivoListGroup
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import { ListEnd } from "../list/ListEnd.tsx"
import { MeetingRow, type RecordedHere } from "../list/MeetingRow.tsx"
import { getDisplayedDateAndDuration } from "../list/meetingTimes.ts"
import { useDayLabels } from "../list/useDayLabels.ts"
import { useListedTitle } from "../list/useListedTitle.ts"

interface GroupDialogProps {
  readonly groupId: string
  /**
   * Both the heading and what the title of each row is compared with.
   */
  readonly title: string
  readonly recordedHere: RecordedHere
  readonly onClose: () => void
}

/** All that was recorded of one series. */
export function GroupDialog({ groupId, title, recordedHere, onClose }: GroupDialogProps) {
  const t = useTranslations("Meetings")
  const dayLabels = useDayLabels()
  const getTitle = useListedTitle()
  // With a `staleTime` of 0, cached pages are shown at once but count as stale, so opening the
  // dialog again also asks the service again.
  const list = useInfiniteQuery(
    procedureUtils.meetingNotes.listMeetings.infiniteQueryOptions(
      { groupId },
      { getNextPageParam: ({ nextCursor }) => nextCursor, staleTime: 0 }
    ),
    queryClient
  )
  // Undefined until the first page is there. That keeps `isEmpty` false during loading, since
  // `undefined === 0` is false, and the dialog doesn't close before anything has come.
  const meetings = list.data?.pages.flatMap(({ items }) => items)
  const isEmpty = meetings?.length === 0
  // In an effect because `onClose` changes the state of the parent, which must not happen while
  // this renders.
  useEffect(() => {
    // The last one has just been deleted.
    if (isEmpty) onClose()
  }, [isEmpty, onClose])
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogHeader>
          <SivoDialogTitle>
            <bdi className="line-clamp-2 wrap-anywhere">{title}</bdi>
          </SivoDialogTitle>
        </SivoDialogHeader>
        <BleedListView>
          <SivoListGroup separator={false}>
            {meetings?.map((meeting) => {
              // A row gives its own title as a detail only where it differs from the heading:
              // under "Weekly", a meeting called "Weekly" gets an empty detail and one called
              // "Budget" gets "Budget".
              const ownTitle = getTitle(meeting)
              return (
                <MeetingRow
                  key={meeting.id}
                  meeting={meeting}
                  title={ownTitle}
                  label={getDisplayedDateAndDuration({ ...meeting, ...dayLabels })}
                  detail={ownTitle === title ? "" : ownTitle}
                  recordedHere={recordedHere}
                />
              )
            })}
          </SivoListGroup>
        </BleedListView>
        <ListEnd list={list} failure={t("load_failed")} />
      </SivoDialogContent>
    </SivoDialog>
  )
}
