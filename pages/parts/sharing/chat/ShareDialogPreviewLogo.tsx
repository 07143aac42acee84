/*
 * Shows the custom logo from the app's settings if there is one, and the design system's logo if
 * not. Both stand in a box of one size, so the title beside them begins at the same place either
 * way.
 */
import { SivoCustomColorLogo } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { AppCustomLogo } from "../../landing/index.ts"

/** Whose service the link leads to: the organization's own sign, or ours. */
export function ShareDialogPreviewLogo() {
  const t = useTranslations("Chat.share_dialog")
  const logo = useAppSetting("customLogo").value
  return (
    <span className="grid h-7 w-10 shrink-0 place-items-center">
      {logo ? (
        <span role="img" aria-label={t("logo")} className="size-full">
          <AppCustomLogo logo={logo} />
        </span>
      ) : (
        <SivoCustomColorLogo color="text-brand" className="h-7 w-auto" />
      )}
    </span>
  )
}
