import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import {
  IconBot,
  IconChatBubble,
  IconCode,
  IconSuitcase,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import {
  goToSurfaceCommand,
  ProductSurfaceShortcutHint,
  productSurfaces
} from "../../../service/product-surfaces/index.ts"
import type { SurfaceTabs } from "./surfaceTabs.ts"
import { useRoomForNames } from "./useRoomForNames.ts"

const icons: Readonly<Record<ProductSurface, IconComponent>> = {
  chat: IconChatBubble,
  work: IconSuitcase,
  code: IconCode,
  bots: IconBot
}

/**
 * A tab for each surface that is open to the user, or may be: its gate knows. One alone is no choice,
 * so that it has none.
 */
export function ProductSurfaceSwitcher({
  activeSurface,
  surfaceStatus,
  lastRoutes,
  surfacesWithUnseenActivity,
  onSurfaceSelect
}: SurfaceTabs) {
  const t = useTranslations("Navigation.surfaces")
  const { prefetch } = useAppNavigationActions()
  const { row, isTight } = useRoomForNames()
  const shown = productSurfaces.filter((surface) => surfaceStatus[surface] !== "unavailable")
  if (shown.length < 2) return null
  return (
    <SivoTabs
      ref={row}
      className="group/surfaces min-w-0"
      variant="pill"
      value={activeSurface}
      // The arrow keys only look for a tab: each would open its page otherwise.
      activationMode="manual"
      aria-label={t("label")}
    >
      <SivoTabsList className="mb-1 gap-0">
        {shown.map((surface) => {
          const Icon = icons[surface]
          const lastRoute = lastRoutes[surface]
          const isUnseen = surfacesWithUnseenActivity.includes(surface)
          return (
            // One that says its name and has no keys would only say the name again.
            <SivoTooltip
              key={surface}
              {...(!goToSurfaceCommand(surface) && !isTight && { open: false })}
            >
              <SivoTooltipTrigger asChild>
                <SivoTabsTrigger
                  value={surface}
                  className="group/surface h-7.5 gap-1 ps-1.5 pe-1.75 aria-selected:[--icon-fill:var(--icon-accent)]"
                  onPointerEnter={() => {
                    if (lastRoute && surface !== activeSurface) prefetch(lastRoute)
                  }}
                  // A key presses without a pointer's count of clicks.
                  onClick={({ detail }) =>
                    onSurfaceSelect(surface, detail > 0 ? "click" : "keyboard")
                  }
                >
                  <Icon size={16} aria-hidden />
                  {isUnseen && (
                    <span className="absolute start-4.5 top-1.5 size-1.75 rounded-full bg-ribbon" />
                  )}
                  {/* Where not all of them fit, only the chosen one keeps its name. */}
                  <span className="group-data-tight/surfaces:group-aria-[selected=false]/surface:sr-only">
                    {t(surface)}
                  </span>
                  {isUnseen && <span className="sr-only">{t("unseen")}</span>}
                </SivoTabsTrigger>
              </SivoTooltipTrigger>
              <SivoTooltipContent side="bottom">
                {t(surface)}
                <ProductSurfaceShortcutHint surface={surface} />
              </SivoTooltipContent>
            </SivoTooltip>
          )
        })}
      </SivoTabsList>
    </SivoTabs>
  )
}
