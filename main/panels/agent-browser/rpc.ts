/*
 * Answers what the browser panel asks for: following a tab's state, going to addresses, searching,
 * steering the page and closing the tab. Whatever leads to an address passes through goTo, which
 * refuses blocked addresses and chooses between the current tab and a new one. The other handlers
 * work on the tab's live page and do nothing when it has none. Closing goes through closedTabs,
 * and following the tab's state again calls it back from there.
 */
import { Effect, Stream } from "effect"
import { isBlockedBrowserNetworkUrl, programmaticBrowserUrl } from "#shared/desktop/links/index.ts"
import {
  BrowserRpc,
  searchUrl,
  type BrowserNavigation,
  type BrowserNavigationTarget,
  type BrowserPanelRequest,
  type FoundInPage,
  type SearchEngine
} from "#shared/desktop/modules/index.ts"
import { translate, type MessageKey } from "../../base/texts/index.ts"
import { BrowserAgentErrorCode } from "./service/BrowserOperationError.ts"
import type { BrowserService } from "./service/BrowserService.ts"
import { browserState, followTab, toBrowserError } from "./service/browserState.ts"
import type { BrowserViewAdapter } from "./service/BrowserView.ts"
import type { ClosedTabs } from "./service/ClosedTabs.ts"
import { resolveBrowserInput, type RefusedInput } from "./service/resolveBrowserInput.ts"

/**
 * Keyed by the exact messages of resolveBrowserInput. The Record type makes a new or reworded
 * refusal fail to compile until it has a text here.
 */
const refusals: Readonly<Record<RefusedInput, MessageKey>> = {
  "Enter a URL or search term": "browserAddress.empty",
  "Enter a valid URL or search term": "browserAddress.unreadable",
  "Only HTTP and HTTPS URLs are supported": "browserAddress.unsupported"
}

export interface BrowserPanelHost {
  readonly service: BrowserService
  readonly closedTabs: ClosedTabs
  readonly adapter: Pick<BrowserViewAdapter, "clearData" | "isHostFocused" | "loadIcon">
  /** "ask" until somebody has chosen one for good. */
  readonly searchEngine: {
    readonly get: () => SearchEngine | "ask"
    readonly set: (engine: SearchEngine) => void
  }
  /** Tells whether there is a new tab with the page. */
  readonly openTab: (
    url: string,
    target: Exclude<BrowserNavigationTarget, "current-tab">
  ) => Promise<boolean>
}

/** The user's own doing: whatever the agent does on the page ends. */
const byUser = BrowserAgentErrorCode.UserTakeover

/** What the panel asks for. */
export const browserRpcs = ({
  service,
  closedTabs,
  adapter,
  searchEngine,
  openTab
}: BrowserPanelHost) => {
  // The answer tells whether the navigation was begun, not whether the page loaded. The block
  // comes first, so it holds for new tabs too. The check for a closed tab comes after the branch
  // for new tabs, because those do not need the tab that asked.
  const goTo = async (
    instanceId: string,
    url: string,
    target: BrowserNavigationTarget = "current-tab"
  ): Promise<BrowserNavigation> => {
    if (isBlockedBrowserNetworkUrl(url)) {
      return { status: "invalid", message: "This address can’t be opened here" }
    }
    if (target !== "current-tab") {
      return { status: (await openTab(url, target)) ? "navigated" : "unavailable" }
    }
    if (service.isClosed(instanceId)) return { status: "unavailable" }
    // The panel sees in the tab's state what becomes of it.
    service.navigate(instanceId, url, byUser).catch(() => {})
    return { status: "navigated" }
  }

  return BrowserRpc.toLayer({
    State: ({ instanceId }) =>
      Stream.suspend(() => {
        // Inside suspend, so it runs each time that somebody begins to follow the tab, and before
        // its state is read.
        closedTabs.comeBack(instanceId)
        return browserState(service, instanceId)
      }),
    PanelRequests: ({ instanceId }) =>
      followTab<BrowserPanelRequest>((tell) => service.subscribePanelRequests(instanceId, tell)),
    SetLayout: ({ instanceId, layout }) =>
      Effect.sync(() => {
        // A panel that goes tells once more where its page was.
        if (!closedTabs.has(instanceId)) service.setLayout(instanceId, layout)
      }),

    Open: ({ instanceId, url }) =>
      Effect.promise(async () => {
        // An address that is not accepted gives "unavailable" and never becomes a search, unlike
        // what is typed into Navigate.
        const address = programmaticBrowserUrl(url)
        return address ? goTo(instanceId, address.href) : ({ status: "unavailable" } as const)
      }),
    Navigate: ({ instanceId, input, target }) =>
      Effect.promise(async (): Promise<BrowserNavigation> => {
        const resolved = resolveBrowserInput(input)
        if (resolved.kind === "navigate") return goTo(instanceId, resolved.url, target)
        if (resolved.kind === "invalid") {
          return { status: "invalid", message: translate(refusals[resolved.message]) }
        }
        const { query } = resolved
        const engine = searchEngine.get()
        // Nothing is opened yet. The panel gets the query back and can send it to Search together
        // with an engine.
        if (engine === "ask") return { status: "search", query }
        return goTo(instanceId, searchUrl(engine, query), target)
      }),
    Search: ({ instanceId, query, searchEngine: engine, remember, target }) =>
      Effect.promise(async () => {
        // Stored before the navigation, so the choice is kept even when the page can't be opened.
        if (remember) searchEngine.set(engine)
        return goTo(instanceId, searchUrl(engine, query), target)
      }),

    Steer: ({ instanceId, step }) =>
      Effect.sync(() => {
        const view = service.view(instanceId)
        if (step === "back") view?.goBack(byUser)
        else if (step === "forward") view?.goForward(byUser)
        else if (step === "reload") view?.reload(byUser)
        else view?.stop(byUser)
      }),
    // A failed icon is answered with null, as a rejection inside Effect.promise would be a defect
    // and not an ordinary error.
    LoadIcon: ({ pageUrl, icon }) =>
      Effect.promise(() => adapter.loadIcon(pageUrl, icon).catch(() => null)),
    Zoom: ({ instanceId, steps }) => Effect.sync(() => service.view(instanceId)?.zoomBy(steps)),
    FocusPage: ({ instanceId }) =>
      Effect.sync(() => {
        // Without this check a request that arrives late could pull the focus away from where the
        // user has gone meanwhile.
        if (adapter.isHostFocused()) service.view(instanceId)?.focus()
      }),

    Find: ({ instanceId, text, isBackwards }) =>
      Effect.sync(() => {
        // Emptying the search field ends the search.
        const search = service.view(instanceId)?.search
        if (text === "") search?.stopFindInPage()
        else search?.findInPage({ text, isBackwards })
      }),
    Found: ({ instanceId }) =>
      followTab<FoundInPage>((tell) => {
        // The set is looked up once, so the cleanup removes the reader from the set it was added
        // to, even if the tab has another page by then.
        const readers = service.view(instanceId)?.search.readers
        readers?.add(tell)
        return () => void readers?.delete(tell)
      }),

    // Not service.close, after which nothing opens under the id again: a tab in closedTabs can
    // still come back through State.
    Close: ({ instanceId }) => Effect.sync(() => closedTabs.add(instanceId)),
    // The only handler here with a typed failure: tryPromise passes a rejection through
    // toBrowserError, so the panel learns that clearing failed.
    ClearData: () => Effect.tryPromise({ try: () => adapter.clearData(), catch: toBrowserError })
  })
}
