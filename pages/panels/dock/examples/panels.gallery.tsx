/*
 * Fills a dock from code: one example opens three files with a terminal below, the other the page
 * of the "outputs" collection. The openers are children of `Session` that draw nothing, so they
 * can reach its panel actions, and they act in an effect once they are mounted.
 */
import { useEffect } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { usePanelActions } from "../dock/panelHooks.ts"
import { Session } from "./Session.tsx"
import { sessionMenus, sessionPanels } from "./sessionPanels.tsx"

function Panels() {
  return (
    <Session panels={sessionPanels} menus={sessionMenus}>
      <OpenSome />
    </Session>
  )
}

function OpenSome() {
  const { openTab } = usePanelActions()
  useEffect(() => {
    // The ids are fixed, so when the effect runs again it names the same tabs and adds none.
    for (const title of ["shipping.ts", "ProductPage.tsx", "shipping.test.ts"]) {
      openTab({ kind: "file", instanceId: title, title })
    }
    openTab(
      { kind: "terminal", instanceId: "terminal", title: "Terminal" },
      { kind: "split", edge: "bottom" }
    )
  }, [openTab])
  return null
}

function NewTab() {
  return (
    <Session panels={sessionPanels} menus={sessionMenus}>
      <OpenCollection />
    </Session>
  )
}

function OpenCollection() {
  const { openPanelCollection } = usePanelActions()
  useEffect(() => {
    // The page opens at once, which React does not do while it draws another one.
    queueMicrotask(() => openPanelCollection("outputs"))
  }, [openPanelCollection])
  return null
}

export default {
  title: "Panels",
  examples: {
    Panels: { Example: Panels, frameHeight: 640 },
    "New tab": { Example: NewTab, frameHeight: 640 }
  }
} satisfies GallerySection
