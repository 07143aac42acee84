/*
 * Shows the overview and the store as gallery examples, filled with the same made-up connectors
 * and templates. A small factory wraps each page in its surroundings, and the flag it takes
 * chooses between the unified and the other form.
 */
import type { ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { aConnector, ready } from "../../parts/connectors/examples/aConnector.ts"
import { aTemplate } from "../../parts/connectors/examples/aTemplate.ts"
import { ExampleConnections } from "../../parts/connectors/examples/ExampleConnections.tsx"
import { ConnectionsMarketplaceRoute } from "./marketplace/ConnectionsMarketplaceRoute.tsx"
import { ConnectionsOverviewV2 } from "./overview/ConnectionsOverviewV2.tsx"

/**
 * A single word without spaces, so that a layout has to break inside it or cut it off.
 */
const longName = "Hafenverwaltungsanlegestellenreservierungsdienst".repeat(3)

/**
 * One usable connector, one with refused credentials, one blocked by the user, and one with texts
 * too long for a line.
 */
const connectors = [
  aConnector({ name: "harbour_mail", description: "Reads and writes letters" }, ready),
  aConnector({ name: "tide_table" }, { hasInvalidCredentials: true }),
  aConnector({ name: "ferry_times" }, { ...ready, blockedBy: "user" }),
  aConnector({ name: "long", title: longName, description: longName })
]

const templates = [
  aTemplate(),
  aTemplate({ id: "long", name: { en: longName }, description: { en: longName } }),
  aTemplate({ id: "weather", name: { en: "Sea Weather" }, tags: [], is_coming_soon: true })
]

/**
 * Example is a component, so its surroundings are built when it is drawn. The div takes the full
 * height of the view, which gives the page inside a limit to scroll within.
 */
const example = (isUnified: boolean, children: ReactNode) => ({
  Example: () => (
    <ExampleConnections connectors={connectors} templates={templates} isUnified={isUnified}>
      <div className="flex h-dvh flex-col">{children}</div>
    </ExampleConnections>
  ),
  frameHeight: 560
})

export default {
  title: "Connector pages",
  examples: {
    "By use": example(true, <ConnectionsOverviewV2 />),
    "By status": example(false, <ConnectionsOverviewV2 />),
    Store: example(true, <ConnectionsMarketplaceRoute />)
  }
} satisfies GallerySection
