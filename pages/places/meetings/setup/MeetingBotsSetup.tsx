/*
 * Puts the form for a meeting's link into a `SetupCard`, with the words for bots.
 */
import { IconPhoneVolume } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MeetingBotsLinkSetup } from "./MeetingBotsLinkSetup.tsx"
import type { MeetingNotesSetupProps } from "./MeetingNotesSetup.tsx"
import { SetupCard } from "./SetupCard.tsx"

/** For meetings that a bot of the service joins and writes down. */
export function MeetingBotsSetup({ showPreviewBadge = true }: MeetingNotesSetupProps) {
  const t = useTranslations("Meetings.setup.meeting_bots")
  // The form gets no `onSent`, as there is no dialog to close: after sending, it stays in the
  // card, emptied for the next link.
  return (
    <SetupCard
      icon={IconPhoneVolume}
      title={t("title")}
      description={t("description")}
      showPreviewBadge={showPreviewBadge}
    >
      <MeetingBotsLinkSetup />
    </SetupCard>
  )
}
