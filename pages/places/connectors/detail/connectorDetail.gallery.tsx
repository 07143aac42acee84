/*
 * Shows the connector page in the gallery in three forms: in one column, in tabs, and not
 * connected with a long name. `page` makes each example from a connector, for which it sets up the
 * answers before the page is rendered. The sample data mixes ordinary entries with very long ones
 * and with states that look different.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { aCredential } from "./examples/aCredential.ts"
import { answerConnector, ExampleConnector } from "./examples/ExampleConnector.tsx"

/**
 * Has no spaces, so text made by repeating it directly cannot wrap between words.
 */
const longWord = "Hafenverwaltungsanlegestellenreservierungsdienst"

const tools = [
  {
    name: "tide_table",
    title: "Tide table",
    description: "When the tide is high, and how high.",
    annotations: { readOnlyHint: true }
  },
  { name: "book_berth", description: "Books a berth, and pays for it." },
  { name: longWord, description: longWord.repeat(5), visibility: ["app" as const] },
  { name: "close_harbour", description: "Lets no ship in." }
]

/**
 * Two credentials are defaults at once because their types differ. The excluded tool must be
 * spelled as in `tools` to have an effect.
 */
const connector = aConnector(
  {
    name: "mail",
    title: "Harbour office",
    visibility: "PRIVATE",
    creator_id: "nora",
    connection_credentials: [
      aCredential("Day shift", { is_default: true, checked_at: "2026-12-01T10:00:00Z" }),
      aCredential(longWord.repeat(3), { is_refused: true }),
      aCredential("Everyone’s", { scope: "Org", authentication_type: "oauth2", is_default: true })
    ]
  },
  {
    ...ready,
    isConnected: true,
    hasCredentials: true,
    isMCPConnector: true,
    isIndexableConnector: true,
    adminToolConfigurations: [{ exclude: ["close_harbour"] }]
  }
)

const page = (shown: typeof connector, isUnified = true) => ({
  Example: function Example() {
    // The initializer of the state runs on the first render, before the child below is rendered,
    // so the answers are in place when the page asks.
    useState(() => answerConnector({ connector: shown, tools }))
    return (
      <div className="h-dvh">
        <ExampleConnector name={shown.name} isUnified={isUnified} />
      </div>
    )
  },
  frameHeight: 900
})

export default {
  title: "Connector detail",
  examples: {
    "Everything below each other": page(connector),
    "In tabs": page(connector, false),
    "Not connected, with a long name": page(
      aConnector({ name: "mail", title: longWord, description: `${longWord} `.repeat(9) })
    )
  }
} satisfies GallerySection
