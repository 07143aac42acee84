/*
 * Declares the tools with which an agent reads and changes the tabs beside its conversation: their
 * names, descriptions and schemas. The shapes of tabs and targets are taken from tabRequests, so
 * the tools stay in step with what is exchanged with the page. tabTools needs the panel kinds
 * because the description of open_tab lists them with their input keys.
 */
import { Schema } from "effect"
import { tabRequests } from "#shared/desktop/modules/index.ts"
import type { ModuleAgentTool } from "../OskaModuleHost.ts"
import { PanelOpenOutcome } from "../panelOpening.ts"
import { describeExpectedPanelInputKeys, type PanelByKind } from "./panelKinds.ts"

const invalidOutput = "Desktop returned invalid workbench tab data"

export const ListTabsInput = Schema.Struct({
  kind: Schema.optionalKey(Schema.Union([Schema.String, Schema.NonEmptyArray(Schema.String)])),
  visibleOnly: Schema.optionalKey(Schema.Boolean)
})

/**
 * Takes the first member of the answer union as the one with a view and tabs, so the order of
 * members in tabRequests matters here.
 */
const [listed] = tabRequests.list.answer.members
/**
 * Metadata is added to the page's own tab fields because it comes from the modules, and is
 * optional because not every tab has some.
 */
export const ListTabsOutput = Schema.Struct({
  view: listed.fields.view,
  tabs: Schema.Array(
    Schema.Struct({
      ...listed.fields.tabs.value.fields,
      metadata: Schema.optionalKey(Schema.Record(Schema.String, Schema.Json))
    })
  )
})

const { target } = tabRequests.move.request.fields

/**
 * The input may be any JSON here, since its shape depends on the kind; openPanel handles it once
 * the panel is known.
 */
export const OpenTabInput = Schema.Struct({
  kind: Schema.String,
  input: Schema.optionalKey(Schema.Json),
  placement: Schema.optionalKey(target),
  focus: Schema.optionalKey(Schema.Boolean)
})

/** The kind is needed only where tabs of two kinds show the same instance. */
const tab = { instanceId: Schema.String, kind: Schema.optionalKey(Schema.String) }
export const TabInput = Schema.Struct(tab)
export const MoveTabInput = Schema.Struct({ ...tab, target })
export const SetWorkbenchInput = Schema.Struct({ visible: Schema.Boolean })

const Done = Schema.Struct({ done: Schema.Literal(true) })

export const tabTools = (panelByKind: PanelByKind): readonly ModuleAgentTool[] => [
  {
    name: "list_tabs",
    description:
      "Lists the tabs that are open beside this conversation in the Oska window, with what they show.",
    input: ListTabsInput,
    output: ListTabsOutput,
    invalidInput:
      "Expected optional kind (string or non-empty string array) and visibleOnly boolean",
    invalidOutput
  },
  {
    name: "open_tab",
    description: `Opens a tab beside this conversation in the Oska window. Kinds: ${describeKinds(panelByKind)}.`,
    input: OpenTabInput,
    output: PanelOpenOutcome,
    invalidOutput
  },
  {
    name: "focus_tab",
    description: "Shows an open tab and puts the keyboard there.",
    input: TabInput,
    output: Done
  },
  { name: "close_tab", description: "Closes an open tab.", input: TabInput, output: Done },
  {
    name: "move_tab",
    description: "Moves an open tab to another group of tabs, or to a split of its own.",
    input: MoveTabInput,
    output: Done
  },
  {
    name: "set_workbench",
    description: "Shows or hides all tabs beside this conversation.",
    input: SetWorkbenchInput,
    output: Done
  }
]

export function describeKinds(panelByKind: PanelByKind): string {
  return Array.from(panelByKind, ([kind, { host, panel }]) => {
    // An opener's input schema wins over the panel's, as the opener is what receives the input. A
    // kind without known keys is listed alone, as in "notes" (input: noteId), "notes/list".
    const input = host.panels?.opener?.input ?? panel.input
    const keys = input && describeExpectedPanelInputKeys(input)
    return keys ? `"${kind}" (input: ${keys})` : `"${kind}"`
  }).join(", ")
}
