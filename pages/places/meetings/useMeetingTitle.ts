import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { useTranslations } from "../../base/i18n/index.ts"

type Titles = Pick<MeetingSummary, "userTitle" | "calendarEventTitle" | "generatedTitle">

/** What the user has typed, the calendar's own, or what the service has found. */
export function useMeetingTitle() {
  const t = useTranslations("Meetings")
  return ({ userTitle, calendarEventTitle, generatedTitle }: Titles): string =>
    userTitle || calendarEventTitle || generatedTitle || t("untitled")
}
