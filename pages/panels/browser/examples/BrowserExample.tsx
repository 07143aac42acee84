/*
 * Puts the browser tab into the contexts that it reads, so that the gallery and the tests can show
 * it alone. The rpc passed in supplies the state and records the commands, while the panel around
 * it is a fixed stub.
 */
import { useMemo } from "react"
import { codeSessionScope } from "#shared/desktop/modules/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import {
  ModuleContext,
  ModulePanelContext,
  useModuleTranslator,
  type ModulePanel
} from "../../dock/index.ts"
import { browserRenderer } from "../browserRenderer.tsx"
import { BrowserTab } from "../panel/BrowserTab.tsx"
import type { FakeBrowserRpc } from "./FakeBrowserRpc.ts"

/**
 * The id is the instanceId that the tests expect in each payload. Its actions do nothing, and
 * opening, updating or focusing a panel reports success.
 */
const panel: ModulePanel = {
  id: "1",
  visible: true,
  input: undefined,
  actions: {
    close: () => {},
    openUri: () => {},
    panels: {
      open: () => true,
      update: () => true,
      focus: () => true,
      getTabs: () => [],
      getFocusedTab: () => null
    }
  }
}

/** A browser's tab without a dock around it. */
export function BrowserExample({ rpc }: { readonly rpc: FakeBrowserRpc }) {
  const translatorOf = useModuleTranslator()
  // Keeps one context value until the rpc or the translator changes, so other renders do not
  // disturb its readers.
  const context = useMemo(
    () => ({
      module: browserRenderer.module,
      scope: codeSessionScope("example"),
      rpc,
      t: translatorOf(browserRenderer)
    }),
    [rpc, translatorOf]
  )
  return (
    <SivoKeybindingProvider>
      <ModuleContext value={context}>
        <ModulePanelContext value={panel}>
          <div className="h-100">
            <BrowserTab />
          </div>
        </ModulePanelContext>
      </ModuleContext>
    </SivoKeybindingProvider>
  )
}
