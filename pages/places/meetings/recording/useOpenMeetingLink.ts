import { toast } from "../../../base/design-system/index.ts"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Opens the link of a meeting, in a browser or in the program of its scheme, and says why where it can't. */
export function useOpenMeetingLink(): (link: string) => Promise<void> {
  const t = useTranslations("Meetings.meeting_link")
  return async (link) => {
    const outcome = await desktopApi?.openLink(link, "meeting")
    const scheme = URL.parse(link)?.protocol ?? ""
    switch (outcome) {
      case "blocked":
        toast.error(t("unsupported", { scheme }))
        break
      case "no_application":
        toast.error(t("no_application", { scheme }))
        break
      case "failed":
        toast.error(t("open_error"))
        break
      case "declined":
        toast.info(t("declined"))
        break
      case "busy":
        toast.info(t("busy"))
        break
      default:
        // It is open.
        break
    }
  }
}
