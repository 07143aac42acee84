import { Suspense } from "react"
import { createLateComponent, SivoInternalToaster } from "../../../base/design-system/index.ts"
import { DownloadNotices } from "../../../base/downloads/index.ts"
import { SivoKeybindingProvider, WindowCommands } from "../../../base/keybindings/index.ts"
import { ipc, RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { ExternalAppLaunchDialog, LinkNotOpenedNotices } from "../../../parts/links/index.ts"
import { FontSizeCommands, ThemeCommand } from "../../../places/settings/index.ts"
import { DesktopDialogs, KeyRingWait } from "../../../service/account/index.ts"
import { FullDiskNotice } from "../../../service/kept/index.ts"
import { WindowPending } from "../router/WindowPending.tsx"
import { DesktopBundledApp } from "./DesktopBundledApp.tsx"
import { SpaProviders } from "./SpaProviders.tsx"

// Nobody points at a link before there is one.
const LinkUrlPreview = createLateComponent(
  async () => (await import("./LinkUrlPreview.tsx")).LinkUrlPreview
)

// Built pages leave it out: only the menu of those who develop the app can show it.
const PerformanceMonitor = import.meta.env.DEV
  ? createLateComponent(
      async () => (await import("../../developer-tools/index.ts")).PerformanceMonitor
    )
  : null

/** The main window's page. */
export const SpaApp = () => tree

/** A start that goes on at once shows nothing of it. */
const opening = (
  <KeyRingWait>
    <div className="opacity-100 transition-opacity delay-200 starting:opacity-0">
      <WindowPending />
    </div>
  </KeyRingWait>
)

// Made once: nothing in it depends on anything.
const tree = (
  <SpaProviders>
    <RpcRuntimeProvider runtime={ipc}>
      <SivoKeybindingProvider>
        <WindowCommands />
        <FontSizeCommands />
        <ThemeCommand />
        <LinkUrlPreview />
        <DesktopDialogs />
        <ExternalAppLaunchDialog />
        <LinkNotOpenedNotices />
        <DownloadNotices />
        <FullDiskNotice />
        {PerformanceMonitor && <PerformanceMonitor />}
        <Suspense fallback={opening}>
          <DesktopBundledApp />
        </Suspense>
        <SivoInternalToaster />
      </SivoKeybindingProvider>
    </RpcRuntimeProvider>
  </SpaProviders>
)
