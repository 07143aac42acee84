import {
  IconSidebarLeft,
  SivoButton,
  SivoButtonTooltip,
  useSivoSidebar
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

/** In a narrow window, where the sidebar lies over the page, the way to it. */
export function SharedCanvaSidebarToggle() {
  const t = useTranslations("Chat.navigation_bar")
  const sidebar = useSivoSidebar({ required: false })
  if (!sidebar?.isMobile) return null
  const label = t("toggle_menu_button_tooltip", { open: String(sidebar.openMobile) })
  return (
    <SivoButton
      mode="icon-only"
      variant="ghost"
      size="sm"
      icon={IconSidebarLeft}
      aria-label={label}
      className="md:hidden"
      onClick={sidebar.toggleSidebar}
    >
      <SivoButtonTooltip>{label}</SivoButtonTooltip>
    </SivoButton>
  )
}
