/*
 * Lists the links of the account menu that lead to the workspace's pages. Connections, agents and
 * skills are always there; plugins and apps depend on the session, and emojis on the surface
 * flags.
 */
import { useAccess, useAuthenticatedSession } from "../../account/index.ts"
import { AGENTS_PATH } from "../../agents/index.ts"
import { hasAppsAccess, useAppsTitle } from "../../apps/index.ts"
import {
  IconBot,
  IconFaceSmile,
  IconLayers,
  IconPlug,
  IconPuzzlePiece,
  IconSparkle
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { PLUGINS_PATH } from "../../plugins/index.ts"
import {
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useCanUseOskaWorkPlugins,
  useIsChatWorkMigrated
} from "../../product-surfaces/index.ts"
import { SKILLS_PATH } from "../../skills/index.ts"
import { MenuLink } from "./MenuLink.tsx"

/** To what belongs to the open workspace. */
export function WorkspaceLinks() {
  // No namespace is given, because the titles come from several; each key names its own.
  const t = useTranslations()
  // Read even when the apps link is not drawn, since a hook cannot stand behind the
  // `hasAppsAccess` condition.
  const appsTitle = useAppsTitle()
  const { session } = useAuthenticatedSession()
  const surfaces = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  // `useCanUseOskaWorkPlugins` is a hook called within the markup. It must stay in front of its
  // `&&`, where it runs on each draw; behind another condition it would break the order of hooks.
  return (
    <>
      <MenuLink href="/connections" icon={IconPlug}>
        {t("Connections.overview.title")}
      </MenuLink>
      <MenuLink href={AGENTS_PATH} icon={IconBot}>
        {t("Agents.title")}
      </MenuLink>
      <MenuLink href={SKILLS_PATH} icon={IconSparkle}>
        {t("Skills.overview.title")}
      </MenuLink>
      {useCanUseOskaWorkPlugins(session) && (
        <MenuLink href={PLUGINS_PATH} icon={IconPuzzlePiece}>
          {t("Plugins.title")}
        </MenuLink>
      )}
      {/* Their page stands on the work surface. */}
      {getUnifiedProductSurfaceFlags(surfaces).canUseWork && (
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
