/*
 * Puts together the browser of one session and hands it to the module system as RPC handlers,
 * agent tools, a panel opener and tab metadata. Stored histories go into one BrowserService, which
 * creates pages through the adapter and gives changed histories back to be written. The panel's
 * handlers, the agent's tools and the opener all work on that same service, so they share its
 * tabs. A new tab is asked for first, and its page is loaded under the id that comes back. When
 * the scope ends, whatever uses the service is shut down before the service closes its pages.
 */
import { Effect, type Scope } from "effect"
import {
  browserModule,
  soundSettings,
  type BrowserNavigationTarget,
  type OskaModuleSettingsStore
} from "#shared/desktop/modules/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import {
  defineOskaModuleHost,
  makeAskForTabs,
  type AskForTabs,
  type ModuleScope
} from "../modules/index.ts"
import { describeTab } from "./describeTab.ts"
import { BrowserAgentOpen, type BrowserWindow } from "./guards/BrowserAgentOpen.ts"
import { browserTools } from "./guards/browserTools.ts"
import { makeBrowserAgentTools } from "./guards/makeBrowserAgentTools.ts"
import { resolveNavigateGoto } from "./guards/permissionContext.ts"
import { BrowserPanelRequest, openBrowserPanel } from "./openBrowserPanel.ts"
import { browserRpcs } from "./rpc.ts"
import { BrowserAgentErrorCode } from "./service/BrowserOperationError.ts"
import { BrowserService } from "./service/BrowserService.ts"
import type { BrowserViewAdapter } from "./service/BrowserView.ts"
import { restoreBrowserViewState, type BrowserViewState } from "./service/browserViewState.ts"
import { ClosedTabs } from "./service/ClosedTabs.ts"

const logger = getLogger("agent-browser")

/**
 * When a tab has no live page yet, BrowserService compares the reason with this code and tells the
 * adapter that the page is wanted by the user.
 */
const byUser = BrowserAgentErrorCode.UserTakeover

/** A page that opens windows without end gets one tab for each time that its user clicks. */
const TAB_EVERY_MS = 300

export interface BrowserHostOptions<Services> {
  /** For whoever is signed in. */
  readonly makeAdapter: Effect.Effect<BrowserViewAdapter, unknown, Services | Scope.Scope>
  readonly settings: OskaModuleSettingsStore
}

/** The browser beside a conversation, which the assistant and its user share. */
export const makeBrowserHost = <Services>({
  makeAdapter,
  settings
}: BrowserHostOptions<Services>) =>
  defineOskaModuleHost({
    module: browserModule,
    agentTools: browserTools,
    panels: { opener: { input: BrowserPanelRequest } },
    start: Effect.fnUntraced(function* (scope: ModuleScope<typeof browserModule>) {
      const { session, storage } = scope
      const adapter = yield* makeAdapter
      const openTab = openTabWith(yield* makeAskForTabs)
      const viewState = restoreBrowserViewState(yield* storage.read)

      // Must not run before start has reached closedTabs, which is declared further down: a call
      // from the constructor of BrowserService would throw. Tabs in closedTabs are left out of
      // what is written, even while the service still holds their histories.
      const save = ({ version, histories }: BrowserViewState): void => {
        const kept = Object.entries(histories).filter(([id]) => !closedTabs.has(id))
        // What is to be kept is written also while the scope ends.
        Effect.runFork(storage.write({ version, histories: Object.fromEntries(kept) }))
      }
      let lastOpenedAt = Number.NEGATIVE_INFINITY
      // Resolves to true once the tab exists, not once its page has loaded: navigate is not
      // awaited, and a failed load is dropped here. When no tab can be had it logs and gives
      // false, so callers need no catch of their own.
      const openUserTab = async (
        url: string,
        target: Exclude<BrowserNavigationTarget, "current-tab">
      ): Promise<boolean> => {
        try {
          const focus = target === "foreground-tab"
          const instanceId = await openTab({ codeSessionId: session.hostId, focus })
          service.navigate(instanceId, url, byUser).catch(() => {})
          return true
        } catch (error) {
          logger.warn("A browser tab did not open", { error })
          return false
        }
      }
      const service = new BrowserService({
        adapter,
        viewState,
        publishViewState: save,
        openTab(url, target) {
          // A request less than 300 ms after the last accepted one is dropped, not queued. Dropped
          // ones do not move the mark: of requests at 0, 200 and 310 ms, the first and the third
          // get a tab.
          if (performance.now() - lastOpenedAt < TAB_EVERY_MS) return
          lastOpenedAt = performance.now()
          void openUserTab(url, target)
        }
      })
      const closedTabs = new ClosedTabs(service)
      const opener = new BrowserAgentOpen(service, { openTab }, session.hostId)
      const stopFollowing = adapter.onPanelsGone(() => service.hideAll())
      // closeAll tries every page before it throws, so the catch skips none of them and keeps a
      // page's failure from becoming a failure of the scope's end.
      yield* Effect.addFinalizer(() =>
        Effect.sync(() => {
          stopFollowing()
          opener.close()
          closedTabs.forgetAll()
          try {
            service.closeAll()
          } catch (error) {
            logger.warn("Browser pages did not close", { error })
          }
        })
      )

      return {
        rpc: browserRpcs({
          service,
          closedTabs,
          adapter,
          openTab: openUserTab,
          searchEngine: {
            get: () => scope.settings.get().searchEngine,
            set: (searchEngine) => {
              // The stored settings are read back and spread, so that choosing an engine does not
              // lose the module's other settings.
              const stored = soundSettings(browserModule, settings.get(browserModule.id))
              settings.set(browserModule.id, { ...stored, searchEngine })
            }
          }
        }),
        agentTools: makeBrowserAgentTools({
          service,
          closedTabs,
          readCopied: adapter.readCopied
        }),
        panelOpener: {
          open: (context) => openBrowserPanel(service, opener, context),
          resolvePermission: (input) => (isRecord(input) ? resolveNavigateGoto(input) : {})
        },
        // Closed tabs and tabs that have shown nothing have no history, and their ids are missing
        // from the map.
        readTabMetadata: (instanceIds) =>
          Effect.sync(
            () =>
              new Map(
                instanceIds
                  .filter((id) => service.history(id))
                  .map((id) => [id, describeTab(service.state(id))])
              )
          )
      }
    })
  })

/** The new tab is empty: its page is opened here, whether the panel is seen or not. */
const openTabWith =
  (ask: AskForTabs): BrowserWindow["openTab"] =>
  async (tab) => {
    const { id: moduleId } = browserModule
    const { instanceId } = await Effect.runPromise(
      ask("open", { ...tab, moduleId, panelId: "browser" })
    )
    return instanceId
  }
