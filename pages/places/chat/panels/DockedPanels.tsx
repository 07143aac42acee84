/*
 * Surrounds a conversation with a dock whose tabs come from the given contributions and, if
 * allowed, from desktop modules. The outer component provides the module renderers, and the inner
 * one joins both kinds of panels and sets up the dock, its menus and its web links around the
 * children.
 */
import { useMemo, type ReactNode } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { OskaModuleScope } from "#shared/desktop/modules/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { browserRenderer, BrowserWebLinks } from "../../../panels/browser/index.ts"
import {
  ModuleRenderersContext,
  PanelDockProvider,
  PanelLayout,
  usePanelPresses,
  useScopedModulePanelRequests,
  useScopedModulePanels,
  type ModulePanelEntry,
  type ModuleRenderer,
  type PanelContribution
} from "../../../panels/dock/index.ts"
import { useAccountId } from "../../../service/account/index.ts"
import { WorkDockMenus } from "./WorkDockMenus.tsx"
import { WorkPanelsActiveContext } from "./WorkPanelsActiveContext.ts"

export interface DockedPanelsProps {
  readonly chatId: string | null
  readonly conversationId: string
  readonly contributions: readonly PanelContribution[]
  /** Modules need the desktop app. */
  readonly hasModules: boolean
  readonly children: ReactNode
}

/**
 * These constants live outside the components so that they stay the same objects from one render
 * to the next.
 */
const workScope: OskaModuleScope = { _tag: "work" }
const workModules: readonly ModuleRenderer[] = [browserRenderer]
const noModules: readonly ModuleRenderer[] = []

export function DockedPanels({ hasModules, ...props }: DockedPanelsProps) {
  return (
    <ModuleRenderersContext value={hasModules ? workModules : noModules}>
      <Dock {...props} />
    </ModuleRenderersContext>
  )
}

/**
 * A component of its own, because its hooks see only the contexts that are provided above it.
 */
function Dock({
  chatId,
  conversationId,
  contributions,
  children
}: Omit<DockedPanelsProps, "hasModules">) {
  const accountId = useAccountId()
  const modulePanels = useScopedModulePanels(workScope)
  const all = useMemo(
    () => [...contributions, ...modulePanels.map(({ contribution }) => contribution)],
    [contributions, modulePanels]
  )
  // For account "a" and chat "7" the scope is "a 7" and the storage key "work panels a 7". A new
  // chat has the scope "a new chat" and a null key, so it has no name to be stored under. The dock
  // id uses the conversation instead, and so doesn't change when the chat gets its id.
  return (
    <PanelDockProvider
      contributions={all}
      scopeId={`${accountId} ${chatId ?? "new chat"}`}
      storageKey={chatId && `work panels ${accountId} ${chatId}`}
      dockId={`${accountId} ${conversationId}`}
    >
      <BrowserWebLinks scope={workScope} isOffered={modulePanels.length > 0}>
        <WorkDockMenus>
          <PanelRequests modulePanels={modulePanels} />
          <WorkPanelsActiveContext value>
            <PanelLayout>{children}</PanelLayout>
          </WorkPanelsActiveContext>
        </WorkDockMenus>
      </BrowserWebLinks>
    </PanelDockProvider>
  )
}

/** Keys and pages open the browser, too. */
function PanelRequests({ modulePanels }: { readonly modulePanels: readonly ModulePanelEntry[] }) {
  // Draws nothing. It stands inside the provider because it needs the dock's way to open panels.
  const { open } = usePanelPresses()
  const { openBrowser } = appCommands
  const browser = modulePanels.find(({ openCommandId }) => openCommandId === openBrowser.id)
  useScopedModulePanelRequests(workScope, modulePanels)
  // Without a browser panel among the modules the key is not handled here.
  useSivoHandleKeybinding({
    keybinding: openBrowser,
    enabled: browser !== undefined,
    handler: () => browser && open(browser.contribution.kind)
  })
  return null
}
