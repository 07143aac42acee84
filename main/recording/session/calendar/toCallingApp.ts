import { isMeetingProvider, meetingProviders } from "#shared/records/meetings/meetingProviders.ts"
import { isBrowser, type MeetingApp } from "../../sound-capture/index.ts"
import type { CallingApp } from "./selectCandidateCalendarEvent.ts"

/** Whose calls a program can hold. Null where that says nothing of an invitation's link. */
export function toCallingApp({ key }: Pick<MeetingApp, "key">): CallingApp | null {
  if (isBrowser({ key })) return { providers: meetingProviders }
  return isMeetingProvider(key) ? { providers: [key] } : null
}
