import { parseWebUrl } from "#shared/desktop/links/index.ts"
import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"

/** Opens the link of a meeting, in a browser or in the program of its scheme, and says why where it can't. */
export function useOpenMeetingLink(): (link: string) => Promise<void> {
  const t = useTranslations("Meetings.meeting_link")
  return async (link) => {
    const scheme = URL.parse(link)?.protocol
    if (!desktopApi || !scheme || parseWebUrl(link)) openExternalUrl(link)
    else showFeedback(t, await desktopApi.openLink(link, "meeting"), scheme)
  }
}

/** Nothing to say when it is open. */
function showFeedback(
  t: ReturnType<typeof useTranslations<"Meetings.meeting_link">>,
  outcome: LinkOutcome,
  scheme: string
): void {
  if (outcome === "blocked") toast.error(t("unsupported", { scheme }))
  else if (outcome === "no_application") toast.error(t("no_application", { scheme }))
  else if (outcome === "failed") toast.error(t("open_error"))
  else if (outcome === "declined" || outcome === "busy") toast.info(t(outcome))
}
