import { meetingTabs, type MeetingTab } from "#shared/records/meetings/meetingPaths.ts"
import { getLocalStorage } from "../../../base/stored/index.ts"

const MEETING_DETAILED_VIEW_TAB_STORAGE_KEY = "meeting-tab"

interface TabDescriptor {
  /** The next meeting opens on it, too. */
  readonly shouldBeRememberedAsLandingTab: boolean
}

const TAB_DESCRIPTORS: Readonly<Record<MeetingTab, TabDescriptor>> = {
  summary: { shouldBeRememberedAsLandingTab: true },
  transcript: { shouldBeRememberedAsLandingTab: true },
  // Not every meeting has one.
  event: { shouldBeRememberedAsLandingTab: false }
}

const parseMeetingDetailedViewTab = (text: string | null | undefined): MeetingTab | null =>
  meetingTabs.find((tab) => tab === text) ?? null

/** On which a meeting opens that no link has named one for. */
export function readRememberedMeetingDetailedViewTab(): MeetingTab | null {
  const tab = parseMeetingDetailedViewTab(
    getLocalStorage()?.getItem(MEETING_DETAILED_VIEW_TAB_STORAGE_KEY)
  )
  return tab && TAB_DESCRIPTORS[tab].shouldBeRememberedAsLandingTab ? tab : null
}

export function rememberMeetingDetailedViewTab(tab: MeetingTab): void {
  if (!TAB_DESCRIPTORS[tab].shouldBeRememberedAsLandingTab) return
  try {
    getLocalStorage()?.setItem(MEETING_DETAILED_VIEW_TAB_STORAGE_KEY, tab)
  } catch {
    // The next meeting opens on the summary.
  }
}
