import {
  IconSidebarLeft,
  SivoButton,
  useSivoAppShellLayout
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

/** In a narrow window, where the sidebar lies over the page, the way to it. */
export function MobileSidebarToggleBar() {
  const t = useTranslations("Keybindings")
  const layout = useSivoAppShellLayout()
  if (!layout?.isMobile) return null
  return (
    <div className="flex h-11 shrink-0 items-center px-3">
      <SivoButton
        mode="icon-only"
        variant="ghost"
        icon={IconSidebarLeft}
        aria-label={t("toggle_sidebar")}
        onClick={layout.toggleSidebar}
      />
    </div>
  )
}
