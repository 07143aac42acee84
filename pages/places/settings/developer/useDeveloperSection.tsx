/*
 * Puts together the developer section for the desktop app from the launch command, the meeting
 * diagnostics and the query cache. Two flags, codesHere and hasMeetings, decide on the first two;
 * the query cache is there whenever the section is. Each flag governs both the search entry and
 * the rendered part, so the search leads to nothing that is not shown.
 */
import { IconCode } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useMeetingDiagnostics } from "../../../parts/meeting-diagnostics/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import {
  AppServerLaunchCommandSetting,
  launchCommandSearchId
} from "./AppServerLaunchCommandSetting.tsx"
import { MeetingDiagnosticsList } from "./MeetingDiagnosticsList.tsx"
import { QueryCacheInspector } from "./QueryCacheInspector.tsx"

/**
 * These ids are used twice below, for the search entry and for the target around the rendered
 * part.
 */
const queryCacheId = "developer.queryCache"
const meetingDiagnosticsId = "developer.meetingDiagnostics"

/** Null in a plain browser, which shares no queries and records no meetings. */
export function useDeveloperSection(): SettingsSection | null {
  const t = useTranslations("settings.developer")
  const tMeetings = useTranslations("MeetingDiagnostics")
  const { isDesktop } = useDesktop()
  // Undefined where there are no meeting diagnostics, which counts as no dev build in the next
  // line.
  const isDevBuild = useMeetingDiagnostics()?.isDevBuild
  // A dev build shows the meetings even when the account's setting for recording is off.
  const hasMeetings = useAppSetting("desktopRecordingEnabled").value || isDevBuild === true
  const codesHere = useAppSetting("oskaCodeLocalEnabled").value
  // Stands after the hooks, since React needs them to run in the same order on every render.
  if (!isDesktop) return null
  const launchCommand = {
    id: launchCommandSearchId,
    title: t("launchCommand.title"),
    description: t("launchCommand.description"),
    keywords: splitKeywords(t("launchCommand.keywords"))
  }
  const queryCache = {
    id: queryCacheId,
    title: t("queryCache.title"),
    description: t("queryCache.description"),
    keywords: splitKeywords(t("queryCache.keywords"))
  }
  const meetingDiagnostics = {
    id: meetingDiagnosticsId,
    title: tMeetings("title"),
    description: tMeetings("description"),
    keywords: splitKeywords(tMeetings("keywords"))
  }
  return {
    id: "developer",
    icon: IconCode,
    label: t("title"),
    isUnseen: false,
    searchItems: [
      ...(codesHere ? [launchCommand] : []),
      ...(hasMeetings ? [meetingDiagnostics] : []),
      queryCache
    ],
    // Keeps the order of the search items. The launch command needs no target around it, because
    // its row carries the search id itself.
    render: () => (
      <>
        {codesHere && <AppServerLaunchCommandSetting />}
        {hasMeetings && (
          <SettingsSearchTarget searchId={meetingDiagnosticsId}>
            <MeetingDiagnosticsList />
          </SettingsSearchTarget>
        )}
        <SettingsSearchTarget searchId={queryCacheId}>
          <QueryCacheInspector />
        </SettingsSearchTarget>
      </>
    )
  }
}
