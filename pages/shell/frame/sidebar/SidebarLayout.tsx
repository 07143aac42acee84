/*
 * Draws the frame around the signed-in pages: title bar, the sidebar's tabs, content and footer,
 * and then the page itself as children. Each part of the sidebar that may suspend has a Suspense
 * boundary of its own, so one that waits leaves the others and the page standing. The toggle
 * command and the settings button lie outside those boundaries, so a waiting neighbour doesn't
 * hide them. The cookie names in sidebarCookies reach the layout as spread props.
 */
import { Suspense, type ReactNode } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import {
  IconSliders,
  SivoAppShellLayout,
  SivoAppShellSidebarContent,
  SivoAppShellSidebarFooter,
  SivoAppShellSidebarTabs,
  SivoFlex
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeybindingLabel, useSivoRunKeybinding } from "../../../base/keybindings/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { PageHeaderProvider } from "../../../service/routes/index.ts"
import { ChromeButton } from "../window-chrome/ChromeButton.tsx"
import { FooterMenus } from "./lateFooterMenus.tsx"
import { OskaDesktopTitleBar } from "./OskaDesktopTitleBar.tsx"
import { OskaSidebarTabsSkeleton } from "./OskaSidebarTabs.tsx"
import { ProductSurfaceSidebarContent } from "./ProductSurfaceSidebarContent.tsx"
import { sidebarCookies } from "./sidebarCookies.ts"
import { SidebarToggleCommand } from "./SidebarToggleCommand.tsx"
import { SurfaceSwitch } from "./SurfaceSwitch.tsx"
import { useProductSurfaces } from "./useProductSurfaces.ts"

/** The signed-in window: title bar and sidebar stay while the pages beside them change. */
export function SidebarLayout({ children }: { readonly children: ReactNode }) {
  return (
    <PageHeaderProvider>
      <SivoAppShellLayout titleBar={<OskaDesktopTitleBar />} {...sidebarCookies}>
        <SivoAppShellSidebarTabs>
          <SidebarToggleCommand />
          <Suspense fallback={<OskaSidebarTabsSkeleton />}>
            <SurfaceSwitch />
          </Suspense>
        </SivoAppShellSidebarTabs>
        <SivoAppShellSidebarContent>
          <Suspense fallback={null}>
            <ActiveContent />
          </Suspense>
        </SivoAppShellSidebarContent>
        <SivoAppShellSidebarFooter>
          <SivoFlex alignItems="center" gap={0.5}>
            <Suspense fallback={null}>
              <FooterMenus />
            </Suspense>
            <SettingsButton />
          </SivoFlex>
        </SivoAppShellSidebarFooter>
        {children}
      </SivoAppShellLayout>
    </PageHeaderProvider>
  )
}

/**
 * Reads the surface and the session here and not in SidebarLayout, because useProductSurfaces can
 * suspend. The boundary around this component catches that, and just the sidebar's content stays
 * empty meanwhile.
 */
function ActiveContent() {
  const { activeSurface } = useProductSurfaces()
  const { session } = useAuthenticatedSession()
  return (
    <ProductSurfaceSidebarContent
      activeSurface={activeSurface}
      hideNewChat={false}
      newChatMotionLayoutId="new-chat"
      session={session}
    />
  )
}

function SettingsButton() {
  const t = useTranslations("Navigation.sidebar")
  // A click runs the command by its id, and the label below looks up the keys of that same
  // command, so both follow appCommands.openSettings.
  const runCommand = useSivoRunKeybinding("button")
  return (
    <ChromeButton
      icon={IconSliders}
      label={t("settings")}
      shortcut={useSivoKeybindingLabel(appCommands.openSettings).primary}
      onClick={() => runCommand(appCommands.openSettings.id)}
    />
  )
}
