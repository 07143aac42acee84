/*
 * Offers a function that fetches what was recorded about a meeting and downloads it as a JSON
 * file, or shows a message when there is nothing.
 */
import { toast } from "../../base/design-system/index.ts"
import { downloadBlobFile, toFileName } from "../../base/downloads/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useMeetingDiagnostics } from "./useMeetingDiagnostics.ts"

interface DiagnosedMeeting {
  readonly id: string
  readonly title: string
}

/** Gives a file to whoever looks for a fault. Null in a plain browser. */
export function useSaveMeetingDiagnostics(): ((meeting: DiagnosedMeeting) => Promise<void>) | null {
  const t = useTranslations("MeetingDiagnostics")
  const access = useMeetingDiagnostics()
  if (!access) return null
  const { getMeetingDiagnostics, appVersion } = access
  return async ({ id, title }) => {
    // A failed request ends like a missing record: the user gets the same message and no file.
    const diagnostics = await getMeetingDiagnostics(id).catch(() => null)
    if (!diagnostics) {
      toast.info(t("none"))
      return
    }
    // The diagnostics are spread last, so an appVersion of their own would win over this one.
    const text = JSON.stringify({ appVersion, ...diagnostics }, null, 2)
    const blob = new Blob([text], { type: "application/json" })
    downloadBlobFile({ blob, filename: `${toFileName(title, "meeting")}.json` })
  }
}
