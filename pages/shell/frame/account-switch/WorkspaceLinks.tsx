/*
 * Draws the links of the account menu that lead to parts of the workspace. Settings, the session,
 * access and surface flags decide which of them appear; agents, skills and tasks appear without a
 * condition. The order in the code is the order in the menu, and a link that is left out leaves no
 * gap or hint.
 */
import { MEETING_NOTES_PATH } from "#shared/records/meetings/meetingPaths.ts"
import {
  IconBook,
  IconBookBookmark,
  IconBot,
  IconCalendarClock,
  IconClipboardCheck,
  IconFaceSmile,
  IconLayers,
  IconMicrophone,
  IconPlug,
  IconPuzzlePiece,
  IconSparkle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { KNOWLEDGE_ROUTE } from "../../../parts/knowledge/index.ts"
import { PLUGINS_PATH, useLocalPluginsHost } from "../../../parts/plugins/index.ts"
import { TASKS_PATH } from "../../../parts/schedules/index.ts"
import { useAppsTitle } from "../../../parts/web-apps/index.ts"
import { AGENTS_PATH } from "../../../places/agents/index.ts"
import { useCanUseSporle } from "../../../places/code/index.ts"
import { SKILLS_PATH } from "../../../places/skills/index.ts"
import { hasAppsAccess } from "../../../places/web-apps/index.ts"
import {
  useAccess,
  useAppSetting,
  useAuthenticatedSession,
  useIsMeetingNotesSupported
} from "../../../service/account/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import {
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useCanUseOskaWorkPlugins,
  useIsChatWorkMigrated
} from "../../../service/product-surfaces/index.ts"
import { MenuLink } from "./MenuLink.tsx"

/** To what belongs to the open workspace. */
export function WorkspaceLinks() {
  const t = useTranslations()
  const appsTitle = useAppsTitle()
  const { session } = useAuthenticatedSession()
  // A state and not a yes or no: "available" and "loading" both count below, and any other value
  // hides the two local links.
  const pluginsHost = useLocalPluginsHost()
  // Read up here though one link needs it: behind hasLocalPlugins the hook would run on some
  // renders only, which React forbids.
  const canReviewSessions = useCanUseSporle()
  const surfaces = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  // canUseCode decides on the two local links, canUseWork on knowledge, meetings and emojis. With
  // work alone, the local links stay out even if the plugins host is available.
  const { canUseCode, canUseWork } = getUnifiedProductSurfaceFlags(surfaces)
  // There nearly always is one: the menu would grow under the pointer otherwise.
  const hasLocalPlugins = canUseCode && (pluginsHost === "available" || pluginsHost === "loading")
  // The hook stands before the flag on purpose: with canUseWork first, a false would skip the call
  // and change the order of hooks between renders. The next line keeps to the same order.
  const hasKnowledge = useAppSetting("knowledgeBaseEnabled").value && canUseWork
  const hasMeetings = useIsMeetingNotesSupported() && canUseWork
  // Libraries and connectors hang on their settings alone, whichever surfaces the person can use.
  const hasLibraries = useAppSetting("documentLibraryEnabled").value
  const hasConnectors = useAppSetting("chatConnectorMcpEnabled").value
  // One more hook is called inside the list, useCanUseOskaWorkPlugins. It must stay first in its
  // condition, and no early return may come before it.
  return (
    <>
      {hasKnowledge && (
        <MenuLink href={KNOWLEDGE_ROUTE} icon={IconBookBookmark}>
          {t("Knowledge.title")}
        </MenuLink>
      )}
      {hasMeetings && (
        <MenuLink href={MEETING_NOTES_PATH} icon={IconMicrophone}>
          {t("Meetings.title")}
        </MenuLink>
      )}
      {hasLibraries && (
        <MenuLink href="/libraries" icon={IconBook}>
          {t("Libraries.title")}
        </MenuLink>
      )}
      {hasConnectors && (
        <MenuLink href="/connections" icon={IconPlug}>
          {t("Connections.overview.title")}
        </MenuLink>
      )}
      <MenuLink href={AGENTS_PATH} icon={IconBot}>
        {t("Agents.title")}
      </MenuLink>
      <MenuLink href={SKILLS_PATH} icon={IconSparkle}>
        {t("Skills.overview.title")}
      </MenuLink>
      <MenuLink href={TASKS_PATH} icon={IconCalendarClock}>
        {t("Tasks.title")}
      </MenuLink>
      {useCanUseOskaWorkPlugins(session) && (
        <MenuLink href={PLUGINS_PATH} icon={IconPuzzlePiece}>
          {t("Plugins.title")}
        </MenuLink>
      )}
      {hasLocalPlugins && (
        <MenuLink href={codeRoutes.plugins()} icon={IconPuzzlePiece}>
          {t("Plugins.local.menu")}
        </MenuLink>
      )}
      {hasLocalPlugins && canReviewSessions && (
        <MenuLink href={codeRoutes.selfReview()} icon={IconClipboardCheck}>
          {t("Code.self_review.title")}
        </MenuLink>
      )}
      {/* Their page stands on the work surface. */}
      {canUseWork && (
        <MenuLink href="/work/emojis" icon={IconFaceSmile}>
          {t("CustomEmojis.title")}
        </MenuLink>
      )}
      {hasAppsAccess(session) && (
        <MenuLink href="/apps" icon={IconLayers}>
          {appsTitle}
        </MenuLink>
      )}
    </>
  )
}
