/*
 * Sets up gallery examples of the plugin section and of a single plugin's page, each inside an
 * example host that answers with made-up plugins. Two small builders wrap the real components, and
 * the default export feeds them the states worth looking at: filled, empty, failed, and stretched
 * by very long texts.
 */
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { PageLayout } from "../../../base/design-system/index.ts"
import { aConnector } from "../../../parts/connectors/examples/aConnector.ts"
import { aLocalPlugin, aPluginConnector } from "./examples/aLocalPlugin.ts"
import type { ExampleHost } from "./examples/createExampleHost.ts"
import { ExampleLocalPlugins } from "./examples/ExampleLocalPlugins.tsx"
import { LocalPluginsSection } from "./list/LocalPluginsSection.tsx"
import { LocalPluginPage } from "./page/LocalPluginPage.tsx"

/**
 * Has no space or hyphen to break at, so repeating it shows whether a layout wraps or cuts text
 * that offers no place for it.
 */
const longWord = "Hafenverwaltungsanlegestellenreservierungsdienst"

const envelope = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20">
  <path fill="#2a7f9e" d="M1 4h18v12H1z"/><path fill="none" stroke="#fff" d="m1 5 9 6 9-6"/>
</svg>`
/**
 * The drawing is percent-encoded because the # of its colours would otherwise begin a fragment and
 * cut the data address short.
 */
const connectors = [aConnector({ icon_url: `data:image/svg+xml,${encodeURIComponent(envelope)}` })]

/**
 * One plugin for each state that a row can be seen in. By getLocalPluginProblem, “pilot” is a
 * collision with “harbour”, the default name of the first plugin, and “tides” is not installed.
 * “log” is the one that is off, so the sort by status puts it last, whatever its title.
 */
const plugins = [
  aLocalPlugin({ connectors: [aPluginConnector()] }),
  aLocalPlugin({
    name: "charts",
    displayName: "Sea charts",
    icon: { variant: "brand", glyph: "plugin" },
    package: { status: "downloading", progress: 0.43 }
  }),
  aLocalPlugin({ name: "pilot", displayName: "", collidesWith: ["harbour"] }),
  aLocalPlugin({
    name: "tides",
    displayName: "Tides",
    package: { status: "failed", progress: null }
  }),
  aLocalPlugin({ name: "log", displayName: "Ship’s log", enabled: false, locked: true }),
  aLocalPlugin({
    name: longWord,
    displayName: longWord.repeat(3),
    description: longWord.repeat(5),
    projectId: "p",
    directoryPath: `/home/nora/${longWord}`,
    connectors: [aPluginConnector(), aPluginConnector({ id: "port", connectorId: "port" })]
  })
]

/**
 * The fixed frame height matters together with h-dvh: the layout fills the frame, and long lists
 * scroll within it.
 */
const section = (host: ExampleHost) => ({
  Example: () => (
    <ExampleLocalPlugins {...host}>
      <PageLayout className="h-dvh">
        <PageLayout.Content>
          <LocalPluginsSection />
        </PageLayout.Content>
      </PageLayout>
    </ExampleLocalPlugins>
  ),
  frameHeight: 560
})

/**
 * The host knows just this one plugin, which also serves as its own address, since it carries the
 * name, project and folder that an address consists of.
 */
const page = (plugin: LocalPlugin, details: ExampleHost["details"] = {}) => ({
  Example: () => (
    <ExampleLocalPlugins plugins={[plugin]} details={details} connectors={connectors}>
      <div className="h-dvh">
        <LocalPluginPage address={plugin} />
      </div>
    </ExampleLocalPlugins>
  ),
  frameHeight: 820
})

/**
 * Two unreadable projects make the warning join names. A connector without displayName and
 * connectorId is not in the account's catalogue, so the plugin page shows it beside one that is.
 * The long page adds a download of unknown progress and 40 skills to the long texts.
 */
export default {
  title: "Local plugins",
  examples: {
    Section: section({ plugins, unreadableProjects: ["Lighthouse", "North quay"] }),
    "None yet": section({ plugins: [] }),
    "Not loaded": section({ plugins: [], isDown: () => true }),
    Plugin: page(
      aLocalPlugin({
        icon: { variant: "brand", glyph: "plugin" },
        connectors: [
          aPluginConnector(),
          aPluginConnector({ id: "port", displayName: null, connectorId: null })
        ],
        unsupportedParts: ["hooks", "output_styles"]
      })
    ),
    "With a long name": page(
      aLocalPlugin({
        displayName: longWord.repeat(3),
        description: longWord.repeat(5),
        projectId: "p",
        directoryPath: `/home/nora/${longWord.repeat(4)}`,
        package: { status: "downloading", progress: null },
        connectors: [aPluginConnector({ displayName: longWord.repeat(4) })]
      }),
      { root: `/home/${longWord.repeat(5)}`, skills: Array.from({ length: 40 }, () => longWord) }
    )
  }
} satisfies GallerySection
