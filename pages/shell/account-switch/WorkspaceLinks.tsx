import { useAccess, useAuthenticatedSession } from "../../account/index.ts"
import { hasAppsAccess, useAppsTitle } from "../../apps/index.ts"
import { IconFaceSmile, IconLayers, IconPlug } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import {
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated
} from "../../product-surfaces/index.ts"
import { MenuLink } from "./MenuLink.tsx"

/** To what belongs to the open workspace. */
export function WorkspaceLinks() {
  const t = useTranslations()
  const appsTitle = useAppsTitle()
  const { session } = useAuthenticatedSession()
  const surfaces = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  return (
    <>
      <MenuLink href="/connections" icon={IconPlug}>
        {t("Connections.overview.title")}
      </MenuLink>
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
