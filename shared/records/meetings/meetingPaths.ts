export const MEETING_NOTES_PATH = "/work/meetings"

/** Of an address, names the tab. */
export const MEETING_TAB_PARAM = "tab"

export const meetingTabs = ["summary", "transcript", "event"] as const
export type MeetingTab = (typeof meetingTabs)[number]

export const buildMeetingPath = (meetingId: string, tab?: MeetingTab): string =>
  `${MEETING_NOTES_PATH}/${encodeURIComponent(meetingId)}${tab ? `?${MEETING_TAB_PARAM}=${tab}` : ""}`
