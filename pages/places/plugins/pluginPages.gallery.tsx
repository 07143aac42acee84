/*
 * Gallery examples of the plugin pages: a filled, an empty and a failed list, single plugins, a
 * skill and a refused upload. The pages go through `example`, which sets up what the service
 * answers and wraps them in `ExamplePlugins`; the upload notice gets its failure directly and
 * needs neither.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { PluginComponentPage } from "./detail/PluginComponentPage.tsx"
import { PluginPage } from "./detail/PluginPage.tsx"
import { answerPlugins, aPlugin } from "./examples/answerPlugins.ts"
import { ExamplePlugins } from "./examples/ExamplePlugins.tsx"
import { InstalledPluginsPage } from "./overview/InstalledPluginsPage.tsx"
import { PluginUploadFailureNotice } from "./upload/PluginUploadFailureNotice.tsx"

/**
 * One word without a space or hyphen, three times over, so that a place that can't break or cut
 * long text shows it.
 */
const longName = "Hafenverwaltungsanlegestellenreservierungsdienst".repeat(3)
const long = aPlugin({
  id: "long",
  displayName: longName,
  description: longName,
  skills: [{ name: "a".repeat(64), description: longName }],
  owner: { id: "idris", name: longName }
})
/**
 * The examples below open the first entry by its position and the long one by its id, so the order
 * matters here.
 */
const plugins = [
  aPlugin({ icon: { variant: "success", glyph: "plugin" } }),
  long,
  aPlugin({ id: "office", displayName: "Harbour office", owner: null })
]

const markdown = `---
name: Ask for a mooring
---
Write to the harbour office, with **three** things:

1. The boat
2. From when to when
3. ${longName}
`

const example = (service: Parameters<typeof answerPlugins>[0], children: ReactNode) => ({
  Example: function Example() {
    // The initializer of `useState` runs during the first render, before the children are drawn,
    // so the answers are set up when the page first reads. An effect would come too late for that,
    // and a plain call would repeat on each render.
    useState(() => answerPlugins(service))
    return <ExamplePlugins>{children}</ExamplePlugins>
  },
  frameHeight: 560
})

export default {
  title: "Plugin pages",
  examples: {
    "Whose they are": example({ plugins }, <InstalledPluginsPage />),
    "None yet": example({}, <InstalledPluginsPage />),
    "Not loaded": example({ isDown: true }, <InstalledPluginsPage />),
    "One of the user’s": example({ plugins }, <PluginPage pluginId={plugins[0]!.id} />),
    "A long one of somebody else": example({ plugins }, <PluginPage pluginId="long" />),
    "A skill": example(
      { plugins, markdown },
      <PluginComponentPage request={{ pluginId: plugins[0]!.id, kind: "skill", name: "mooring" }} />
    ),
    "Not added": () => (
      <PluginUploadFailureNotice
        failure={{ fileName: `${longName}.zip`, message: "A plugin is a ZIP file." }}
        onDismiss={() => {}}
      />
    )
  }
} satisfies GallerySection
