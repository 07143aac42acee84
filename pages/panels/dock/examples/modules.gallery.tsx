/*
 * Runs the notes module inside a gallery page. Loading it installs the in-page host and starts the
 * answering of tab requests; after that one example shows the module's panels in a session and the
 * other its settings. The panel entries of the module are used twice: their contributions become
 * the session's tabs, and the entries themselves go to a child that draws nothing and passes them
 * to the request hook.
 */
import { useMemo } from "react"
import { codeSessionScope } from "#shared/desktop/modules/index.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { ModuleSettingsSection } from "../module-settings/ModuleSettingsSection.tsx"
import {
  ModuleRenderersContext,
  useModulePanels,
  type ModulePanelEntry
} from "../modules/modulePanels.tsx"
import { answerTabRequests } from "../modules/tabChannels.ts"
import { createPanelNewTabContribution } from "../new-tab/createPanelNewTabContribution.tsx"
import { useScopedModulePanelRequests } from "../requests/useScopedModulePanelRequests.ts"
import { hostNotes } from "./notes/notesHost.ts"
import { notesRenderer } from "./notes/notesRenderer.tsx"
import { Session } from "./Session.tsx"

hostNotes()
answerTabRequests()
/**
 * Made once outside the components, so that the context value stays the same array between
 * renders.
 */
const renderers = [notesRenderer]

/** A module from end to end. What is written and how it is laid out is still there after a reload. */
function Panel() {
  // The session is a component of its own because its hooks must run below this provider; called
  // here they would read the context from above it.
  return (
    <ModuleRenderersContext value={renderers}>
      <ModuleSession />
    </ModuleRenderersContext>
  )
}

const scope = codeSessionScope("example")

function ModuleSession() {
  const modulePanels = useModulePanels("example")
  const panels = useMemo(
    () => [createPanelNewTabContribution(), ...modulePanels.map((panel) => panel.contribution)],
    [modulePanels]
  )
  return (
    <Session panels={panels} storageKey="example-panels">
      <Requests modulePanels={modulePanels} />
    </Session>
  )
}

function Requests({ modulePanels }: { readonly modulePanels: readonly ModulePanelEntry[] }) {
  useScopedModulePanelRequests(scope, modulePanels)
  return null
}

function Settings() {
  return (
    <div className="max-w-144">
      <ModuleSettingsSection renderer={notesRenderer} visible />
    </div>
  )
}

export default {
  title: "Modules",
  examples: { Panel: { Example: Panel, frameHeight: 480 }, Settings }
} satisfies GallerySection
