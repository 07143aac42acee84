/*
 * Lists the groups page by page and decides what a click on one does. A group with several
 * recordings opens `GroupDialog` over the list, and any other leads straight to its latest
 * meeting. Which group is open is state of this component: a row sets it through `open`, and the
 * dialog clears it through `onClose`.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { useState } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { buildMeetingPath } from "#shared/records/meetings/meetingPaths.ts"
import type { CalendarEventGroup } from "#shared/service/recordedMeetings.ts"
import { SivoListGroup } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import { ListEnd } from "../list/ListEnd.tsx"
import type { RecordedHere } from "../list/MeetingRow.tsx"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import { GroupDialog } from "./GroupDialog.tsx"
import { GroupRow } from "./GroupRow.tsx"

/** Meetings by what they were recorded for: an event of the calendar, or all those of a series. */
export function MeetingGroups({ recordedHere }: { readonly recordedHere: RecordedHere }) {
  const t = useTranslations("Meetings")
  const getTitle = useMeetingTitle()
  const { push } = useAppNavigationActions()
  // The group itself is kept and not just its id, so the open dialog keeps its id and title even
  // if a reload of the list changes or drops that row.
  const [opened, setOpened] = useState<CalendarEventGroup | null>(null)
  // Pages follow one another by the `nextCursor` of the last one, and there are no more once it is
  // missing. The `staleTime` of 0 lets the list be asked for again whenever it is mounted.
  const list = useInfiniteQuery(
    procedureUtils.meetingNotes.listCalendarEventGroups.infiniteQueryOptions(
      {},
      { getNextPageParam: ({ nextCursor }) => nextCursor, staleTime: 0 }
    ),
    queryClient
  )
  // Tracked before the choice below, so both ways of opening a group are counted.
  const open = (group: CalendarEventGroup): void => {
    const { latestMeeting, recordingCount, isRecurring } = group
    track(TrackingEventName.MEETING_LIST_GROUP_OPEN, {
      meeting_id: latestMeeting.id,
      recording_count: recordingCount,
      is_recurring: isRecurring
    })
    // Three recordings need a choice, so the dialog lists them. With one there is nothing to
    // choose, and its page opens directly.
    if (recordingCount > 1) setOpened(group)
    else push(buildMeetingPath(latestMeeting.id, "event"))
  }
  // With `||`, an empty calendar title also falls back to the meeting's own. The row and the
  // dialog must both use this name, because `GroupDialog` leaves out row titles that equal its
  // heading.
  const nameOf = ({ latestMeeting }: CalendarEventGroup): string =>
    latestMeeting.calendarEventTitle || getTitle(latestMeeting)
  // The dialog is mounted only while a group is opened, so its meetings aren't asked for before
  // that.
  return (
    <>
      <BleedListView>
        <SivoListGroup separator={false}>
          {list.data?.pages
            .flatMap(({ items }) => items)
            .map((group) => (
              <GroupRow
                key={group.id}
                group={group}
                title={nameOf(group)}
                onOpen={() => open(group)}
              />
            ))}
        </SivoListGroup>
      </BleedListView>
      <ListEnd list={list} failure={t("load_failed")} />
      {opened && (
        <GroupDialog
          groupId={opened.id}
          title={nameOf(opened)}
          recordedHere={recordedHere}
          onClose={() => setOpened(null)}
        />
      )}
    </>
  )
}
