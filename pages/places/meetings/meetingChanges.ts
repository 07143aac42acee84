import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** Of the changes of all meetings. That of one has its id as well. */
export const meetingChangesKey = ["meeting"] as const

/** Whoever sends hears nothing of it. */
const otherWindows = new BroadcastChannel("meetings")
otherWindows.addEventListener("message", () => {
  // What is read now would lack a change that is on its way. Once that has arrived, all is read anyway.
  if (queryClient.isMutating({ mutationKey: meetingChangesKey }) === 0) void readAgain()
})

const readAgain = (): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: procedureUtils.meetingNotes.pathKey() })

/** Something of a meeting is different now: all windows read again what they show. */
export function refreshMeetings(): Promise<void> {
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has no other origins
  otherWindows.postMessage(null)
  return readAgain()
}
