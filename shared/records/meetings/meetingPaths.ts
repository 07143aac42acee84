export const MEETING_NOTES_PATH = "/work/meetings"

export const meetingTabs = ["summary", "transcript", "event"] as const
export type MeetingTab = (typeof meetingTabs)[number]

export const buildMeetingPath = (meetingId: string, tab?: MeetingTab): string =>
  `${MEETING_NOTES_PATH}/${encodeURIComponent(meetingId)}${tab ? `?tab=${tab}` : ""}`
