import { useTranslations } from "../../../base/i18n/index.ts"

/** A bot listens to a call. */
export function MeetingListeningAnimatedIcon() {
  const t = useTranslations("Meetings.setup")
  return (
    <img src="/images/meeting_bots_listening.gif" alt={t("listening")} width={16} height={16} />
  )
}
