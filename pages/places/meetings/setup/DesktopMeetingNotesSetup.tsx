/*
 * Fills `SetupCard` with the words for recording on this computer and a button that imports
 * meetings. The view mode changes only the description, and the import is offered either way.
 */
import { IconMicrophone, SivoEmptyStateCardAction } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useImportMeetings } from "../list/useImportMeetings.ts"
import { useMeetingsViewMode } from "../useMeetingsViewMode.ts"
import type { MeetingNotesSetupProps } from "./MeetingNotesSetup.tsx"
import { SetupCard } from "./SetupCard.tsx"

/** For meetings that this computer hears itself. */
export function DesktopMeetingNotesSetup({ showPreviewBadge = true }: MeetingNotesSetupProps) {
  const t = useTranslations("Meetings.setup.desktop")
  const { isImporting, importMeetings } = useImportMeetings()
  // Not a matter of course here: `MeetingNotesSetup` shows this card for every mode but
  // "meeting-bots", so one that isn't "desktop" gets the "read_only" text.
  const canRecord = useMeetingsViewMode() === "desktop"
  return (
    <SetupCard
      icon={IconMicrophone}
      title={t("title")}
      description={t(canRecord ? "description" : "read_only")}
      showPreviewBadge={showPreviewBadge}
    >
      <SivoEmptyStateCardAction isLoading={isImporting} onClick={importMeetings}>
        {t("import")}
      </SivoEmptyStateCardAction>
    </SetupCard>
  )
}
