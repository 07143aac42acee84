/*
 * Gives the agent tools for the tabs beside its conversation: listing, opening, focusing, closing
 * and moving them, and setting up the workbench. The kinds of panel are gathered once from the
 * hosts, while the way to ask for tabs is made anew for each scope that starts. Listing filters
 * the tabs first and then reads metadata for those that are left. Opening goes through `openPanel`
 * and the dispatch to the module that owns the kind, and that module also says what permission is
 * needed.
 */
import { Effect } from "effect"
import { desktopPanelsModule, type TabRequest } from "#shared/desktop/modules/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import { defineOskaModuleHost, type OskaModuleHostDefinition } from "../OskaModuleHost.ts"
import type { PanelDispatch } from "../panelOpening.ts"
import { makeAskForTabs } from "./desktopTabs.ts"
import { formatTabEntry, type MetadataByHost, type WorkbenchTab } from "./formatTabEntry.ts"
import { openPanel } from "./openPanel.ts"
import { panelsByKind, type PanelByKind } from "./panelKinds.ts"
import {
  describeKinds,
  tabTools,
  type ListTabsInput,
  type MoveTabInput,
  type OpenTabInput,
  type SetWorkbenchInput,
  type TabInput
} from "./tabTools.ts"

export interface DesktopPanelsOptions {
  /** The modules whose panels the agent may open. */
  readonly hosts: readonly OskaModuleHostDefinition[]
  /**
   * Reaches the module that owns a panel, both to open it and to ask what it is about to touch.
   */
  readonly dispatch: PanelDispatch
  readonly readMetadataForTabs: (request: {
    readonly tabs: readonly WorkbenchTab[]
    readonly panelByKind: PanelByKind
    readonly codeSessionId: string
  }) => Effect.Effect<MetadataByHost>
}

/** Lets the agent see, open and arrange the tabs beside its conversation. */
export function createDesktopPanelsModuleMain(options: DesktopPanelsOptions) {
  const { hosts, dispatch, readMetadataForTabs } = options
  // The tools' descriptions, the listing, the opening and the permissions share this one table, so
  // they agree on which kinds exist.
  const panelByKind = panelsByKind(hosts)

  return defineOskaModuleHost({
    module: desktopPanelsModule,
    agentTools: tabTools(panelByKind),
    start: Effect.fnUntraced(function* ({ session: { hostId: codeSessionId } }) {
      const ask = yield* makeAskForTabs

      const listTabs = Effect.fnUntraced(function* (input: typeof ListTabsInput.Type) {
        const { kind, visibleOnly = false } = input
        const { view, tabs } = yield* ask("list", { codeSessionId })
        // One kind becomes a list of one, and a missing kind stays undefined, which lets every
        // kind through below. An empty list is not the same as a missing one: it would match no
        // tab.
        const kinds = typeof kind === "string" ? [kind] : kind
        // Both conditions must hold. With kind "browser" and `visibleOnly` true, a hidden browser
        // tab is dropped, and so is a visible tab of another kind.
        const kept = tabs.filter(
          (tab) => (!kinds || kinds.includes(tab.kind)) && (tab.visible || !visibleOnly)
        )
        // Only the tabs that were kept are passed on, so modules are not asked about those that
        // the filter dropped.
        const metadataByHost = yield* readMetadataForTabs({
          tabs: kept,
          panelByKind,
          codeSessionId
        })
        return {
          view,
          tabs: kept.map((tab) => formatTabEntry({ tab, panelByKind, metadataByHost }))
        }
      })
      const openTab = Effect.fnUntraced(function* (call: typeof OpenTabInput.Type) {
        const registered = panelByKind.get(call.kind)
        if (!registered) {
          // Names the kinds that exist, so the agent can correct its call from the message alone.
          const message = `There is no such kind of tab. Kinds: ${describeKinds(panelByKind)}`
          return yield* new OskaModuleAgentToolError({ code: "invalid_params", message })
        }
        // A new tab takes the focus only when the agent asks for it.
        const { focus = false } = call
        return yield* openPanel({ ...registered, call, codeSessionId, focus, dispatch, ask })
      })
      // `Name` ties each action to the request that belongs to it. What `ask` answers is dropped
      // for a plain `done`, but its failure still reaches the agent.
      const act = <Name extends "focus" | "close" | "move" | "setWorkbench">(
        name: Name,
        request: TabRequest<Name>
      ) => Effect.as(ask(name, request), { done: true })

      return {
        rpc: desktopPanelsModule.rpc.toLayer({}),
        agentTools: {
          calls: {
            list_tabs: listTabs,
            open_tab: openTab,
            focus_tab: (tab: typeof TabInput.Type) => act("focus", { codeSessionId, ...tab }),
            close_tab: (tab: typeof TabInput.Type) => act("close", { codeSessionId, ...tab }),
            move_tab: (move: typeof MoveTabInput.Type) => act("move", { codeSessionId, ...move }),
            set_workbench: (input: typeof SetWorkbenchInput.Type) =>
              act("setWorkbench", { codeSessionId, ...input })
          },
          resolvePermission: Effect.fnUntraced(function* (name, call) {
            // The call arrives here before its input is decoded, so anything that is no record is
            // read as an empty one, and a kind that is no text finds no panel.
            const { kind, input } = isRecord(call) ? call : {}
            const registered = typeof kind === "string" ? panelByKind.get(kind) : undefined
            // Other tools name nothing that needs permission. An unknown kind gives the same empty
            // answer, and `openTab` refuses it when the call itself comes.
            if (name !== "open_tab" || !registered) return {}
            // The module that owns the kind decides, from the panel's own input and the session.
            return yield* dispatch.resolvePermission(registered.moduleId, { codeSessionId, input })
          })
        }
      }
    })
  })
}
