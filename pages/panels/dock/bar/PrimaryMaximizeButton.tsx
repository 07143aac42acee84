/*
 * Draws the button that hides or shows the panels, from the layout and the visibility that the
 * dock's hooks report.
 */
import {
  IconSidebarRight,
  SivoButton,
  SivoButtonTooltip
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePanelActions, usePanelState, usePanelVisibility } from "../dock/panelHooks.ts"

/** Gives the page all the room, or its panels back. Stands there while there are panels. */
export function PrimaryMaximizeButton() {
  const t = useTranslations("Panels")
  const { togglePanels } = usePanelActions()
  const hasPanels = usePanelState().root.kind !== "primary"
  const isShown = usePanelVisibility() === "visible"
  // A root that is the primary node alone means no panels. The return comes after the hooks, which
  // must run in the same order at each render.
  if (!hasPanels) return null
  const label = isShown ? t("hide_panels") : t("show_panels")
  return (
    <SivoButton
      variant="ghost"
      mode="icon-only"
      icon={IconSidebarRight}
      aria-label={label}
      aria-pressed={isShown}
      onClick={togglePanels}
    >
      <SivoButtonTooltip>{label}</SivoButtonTooltip>
    </SivoButton>
  )
}
