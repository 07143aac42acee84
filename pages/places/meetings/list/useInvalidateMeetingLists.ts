/*
 * Marks three cached reads of meetings and calendar events as stale, so that those on screen are
 * fetched again.
 */
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

const { listMeetings, listCalendarEventGroups, hasCalendarEventGroups } =
  procedureUtils.meetingNotes

function invalidateMeetingLists(): void {
  for (const list of [listMeetings, listCalendarEventGroups, hasCalendarEventGroups]) {
    // The path key matches a list whatever input it was read with.
    void queryClient.invalidateQueries({ queryKey: list.pathKey() })
  }
}

/** For whoever has changed something that a list shows. */
export const useInvalidateMeetingLists = (): (() => void) => invalidateMeetingLists
