/*
 * Lists sample states of the browser for the gallery: tabs that run on a fake rpc, and the search
 * engine dialog by itself.
 */
import type { BrowserState } from "#shared/desktop/modules/index.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { useModuleTranslator } from "../dock/index.ts"
import { browserRenderer } from "./browserRenderer.tsx"
import { BrowserExample } from "./examples/BrowserExample.tsx"
import { FakeBrowserRpc } from "./examples/FakeBrowserRpc.ts"
import { SearchEngineDialog } from "./search-engines/SearchEngineDialog.tsx"

const ignore = () => {}
/**
 * The rpc is made once, outside of the returned component, so a new render keeps its state.
 */
const tab = (state: Partial<BrowserState>) => {
  const rpc = new FakeBrowserRpc(state)
  return () => <BrowserExample rpc={rpc} />
}
/**
 * Comes to 263 characters without a space, 80 of them from the repeated host part, to show how
 * long addresses fit.
 */
const url = `https://${"long-name.".repeat(8)}test/prices?of=${"word".repeat(40)}`

export default {
  title: "Browser",
  examples: {
    "Nothing yet": tab({}),
    "The assistant reads": tab({
      url,
      canGoBack: true,
      agentActivity: { kind: "reading", action: "reading" }
    }),
    "Out of reach": tab({ url, problem: "failed" }),
    "No search engine": {
      // A component of its own, because the translator is a hook.
      Example: () => (
        <SearchEngineDialog
          t={useModuleTranslator()(browserRenderer)}
          query={"tides ".repeat(60)}
          onConfirm={ignore}
          onCancel={ignore}
          onClosed={ignore}
        />
      ),
      frameHeight: 420
    }
  }
} satisfies GallerySection
