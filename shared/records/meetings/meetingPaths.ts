/**
 * Builds the path of a meeting, with its tab as an optional query parameter.
 */
export const MEETING_NOTES_PATH = "/work/meetings"

/** Of an address, names the tab. */
export const MEETING_TAB_PARAM = "tab"

export const MEETING_TABS = {
  SUMMARY: "summary",
  TRANSCRIPT: "transcript",
  EVENT: "event"
} as const
export type MeetingTab = (typeof MEETING_TABS)[keyof typeof MEETING_TABS]
/** In their order. */
export const meetingTabs: readonly MeetingTab[] = Object.values(MEETING_TABS)

/**
 * Encoding keeps an id such as "a/b" one segment, "a%2Fb"; without a tab, no query follows.
 */
export const buildMeetingPath = (meetingId: string, tab?: MeetingTab): string =>
  `${MEETING_NOTES_PATH}/${encodeURIComponent(meetingId)}${tab ? `?${MEETING_TAB_PARAM}=${tab}` : ""}`
