/*
 * Lays titles from changes still under way over the meetings that a list has, by meeting id. Once
 * a change is no longer pending, its title drops out and the meeting's own counts again.
 */
import { useMutationState } from "@tanstack/react-query"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { queryClient } from "../../../service/query/index.ts"
import { meetingChangesKey } from "../meetingChanges.ts"
import type { MeetingChange } from "../page/useChangeMeeting.ts"
import { useMeetingTitle } from "../useMeetingTitle.ts"

/** A meeting's name in a list: the one that somebody has just typed, while the service hasn't taken it yet. */
export function useListedTitle(): (meeting: MeetingSummary) => string {
  const getTitle = useMeetingTitle()
  const typed = useMutationState(
    {
      filters: { mutationKey: meetingChangesKey, status: "pending" },
      // The second part of the key is the meeting's id. A change without a title, such as a
      // speaker's new name, adds nothing.
      select({ options, state }): readonly (readonly [string, string])[] {
        const change = state.variables as MeetingChange
        return "title" in change ? [[options.mutationKey![1] as string, change.title]] : []
      }
    },
    queryClient
  )
  // If two changes of one meeting are pending, the later entry wins.
  const titles = new Map(typed.flat())
  return (meeting) =>
    getTitle({ ...meeting, userTitle: titles.get(meeting.id) ?? meeting.userTitle })
}
