import { IconCompass, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppButtonLink } from "../../navigation/index.ts"
import { RouteNotice } from "./RouteNotice.tsx"

/** At an address that leads nowhere, or to something that the user may not see. */
export function SurfaceRouteNotFound() {
  const t = useTranslations("Errors.route_not_found")
  return (
    <RouteNotice icon={IconCompass} title={t("title")}>
      <SivoTypographyP variant="muted">{t("description")}</SivoTypographyP>
      <AppButtonLink href="/" variant="secondary" className="mt-3">
        {t("home")}
      </AppButtonLink>
    </RouteNotice>
  )
}
