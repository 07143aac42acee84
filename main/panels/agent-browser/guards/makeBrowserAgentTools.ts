/*
 * Carries out the agent's calls on pages and ties each to what its user was asked.
 * `resolvePermission` runs first: it finds the page, notes its site and any text to be pasted in
 * `AskedPlaces`, and gives the words of the question. The call then finds the page again, takes
 * the note out and fails if site or text differ. Both sides have to see the same tool name and
 * input, since the note is filed under them. Errors thrown on the way become tool errors in
 * `attempt`.
 */
import { Effect } from "effect"
import { createHash } from "node:crypto"
import { isPasteKey } from "#shared/desktop/modules/browser/isPasteKey.ts"
import { clampLine } from "#shared/helpers/values/clampLine.ts"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ModuleConnections } from "../../modules/index.ts"
import {
  BrowserAgentErrorCode,
  BrowserOperationError,
  toBrowserAgentToolError
} from "../service/BrowserOperationError.ts"
import type { BrowserService } from "../service/BrowserService.ts"
import type { BrowserViewAdapter } from "../service/BrowserView.ts"
import type { ClosedTabs } from "../service/ClosedTabs.ts"
import { DEFAULT_BROWSER_SNAPSHOT_OPTIONS, type BrowserAction } from "../service/pageOperations.ts"
import { AskedPlaces } from "./AskedPlaces.ts"
import {
  READ_CHARS,
  type ClickInput,
  type FillInput,
  type NavigateInput,
  type PressInput,
  type ReadInput,
  type ScrollInput,
  type SnapshotInput
} from "./browserTools.ts"
import { parseBrowserUrl } from "./parseBrowserUrl.ts"
import {
  httpOriginOf,
  MAX_TITLE_CHARS,
  quotePageWords,
  readOrSnapshotContext,
  resolvePassiveBrowserToolPermission,
  withOrigin,
  type BrowserPermissionContext
} from "./permissionContext.ts"
import { runGotoWithTakeoverGuard } from "./runGotoWithTakeoverGuard.ts"
import { sliceUtf16Chunk } from "./utf16Chunks.ts"

/** Pages may hold everything in their address. The agent needs to know where it is. */
const MAX_URL_CHARS = 2000

export interface AgentBrowser {
  readonly service: BrowserService
  readonly closedTabs: Pick<ClosedTabs, "has">
  /**
   * Called for paste keys alone. What it gives is hashed at once and not kept.
   */
  readonly readCopied: BrowserViewAdapter["readCopied"]
}

/** What is behind the tools, and what a call is about to touch. */
export function makeBrowserAgentTools({
  service,
  closedTabs,
  readCopied
}: AgentBrowser): NonNullable<ModuleConnections["agentTools"]> {
  // A closed tab may still have its history here, for its user to get back. The agent must not
  // find it.
  const dormantHistories = () =>
    Object.fromEntries(
      Object.entries(service.dormantHistories()).filter(([id]) => !closedTabs.has(id))
    )

  /** The page that is meant: the one that is seen, that is open, or that sleeps, if it is the only one. */
  const listCandidates = (): readonly string[] => {
    // The first group that has any page decides. With 1, 2 and 3 open and 2 on the screen, the
    // answer is 2 alone. Sleeping pages count only when none is open.
    const live = service.liveInstanceIds()
    const seen = live.filter((id) => service.isPanelVisible(id))
    if (seen.length > 0) return seen
    return live.length > 0 ? live : Object.keys(dormantHistories())
  }
  const findPage = (pageId: string | undefined): string => {
    const { PageNotVisible: none, InvalidParams: several } = BrowserAgentErrorCode
    // A named page is given back without a look at whether it exists. A closed one falls through
    // to an empty list and fails as not visible, even when other pages are open.
    if (pageId !== undefined && !closedTabs.has(pageId)) return pageId
    const [only, ...others] = pageId === undefined ? listCandidates() : []
    if (only === undefined) {
      throw new BrowserOperationError({ code: none, message: "No active browser view" })
    }
    if (others.length > 0) {
      const message = "Several pages are open: name one in pageId"
      throw new BrowserOperationError({ code: several, message })
    }
    return only
  }

  // Reads the state at the moment it is called. The tools call it after their work, so the agent
  // learns where the page has ended up.
  const describe = (pageId: string) => {
    const { url, title, problem } = service.state(pageId)
    return {
      pageId,
      url: clampUtf16(url, MAX_URL_CHARS),
      title: clampLine(title, MAX_TITLE_CHARS),
      ...(problem && { problem })
    }
  }
  // Shared by the questions and the calls below. Both have to come from the same set of tools for
  // a note to be found.
  const asked = new AskedPlaces()
  const placeOf = (pageId: string, copied: string | null): string =>
    JSON.stringify([pageId, httpOriginOf(service.state(pageId).url), copied])
  /** Stands for what a call would paste, which is nobody's business here. Null for all others. */
  const readPasted = async (tool: string, input: object): Promise<string | null> =>
    isPaste(tool, input)
      ? createHash("sha256")
          .update(await readCopied())
          .digest("hex")
      : null

  /** Gives the page that a call means, and what fails once that is not what the user has allowed. */
  const beginCall = async (tool: string, input: { readonly pageId?: string }) => {
    const id = findPage(input.pageId)
    const pasted = await readPasted(tool, input)
    // Takes the note out even if the check then fails, so one answer covers one call.
    const allowed = asked.take(tool, input)
    const checkPlace = (): void => {
      // Nothing of the user's own is pasted that they have not seen.
      const isAsked = allowed !== undefined || pasted === null
      // Without a note a call passes if it pastes nothing, and fails if it does. With a note,
      // page, origin and digest must all be the same as when the user was asked.
      if (isAsked && (allowed === undefined || allowed === placeOf(id, pasted))) return
      const message =
        pasted === null
          ? "The page has gone to another site since this was asked for: call the tool again"
          : "The page or what was copied is another one since this was asked for: call the tool again"
      throw new BrowserOperationError({ code: BrowserAgentErrorCode.BrowserUnavailable, message })
    }
    checkPlace()
    // The check goes along because a page can move during the work. Those who hand over its
    // content run it once more.
    return { id, checkPlace }
  }
  // The kind of the action is also the name of the tool, and `input` is passed on whole, with its
  // `pageId`. Both are needed to find the note again.
  const act = (input: { readonly pageId?: string }, action: BrowserAction) =>
    attempt(async (signal) => {
      const { id } = await beginCall(action.kind, input)
      await service.act(id, action, signal)
      return describe(id)
    })

  return {
    calls: {
      navigate: Effect.fnUntraced(function* (input: typeof NavigateInput.Type) {
        const { action, url } = input
        // Parsed before any page is looked for, so a bad address fails with its own error and
        // touches nothing.
        const address = action === "goto" ? yield* parseBrowserUrl(url ?? "") : null
        return yield* attempt(async (signal) => {
          const { id } = await beginCall("navigate", input)
          if (address) {
            await runGotoWithTakeoverGuard(service, id, address.href, signal)
            return describe(id)
          }
          // Waits for what is already loading before it looks up the view. If there is none, the
          // step below does nothing.
          await service.ready(id, signal)
          const view = service.view(id)
          const reason = BrowserAgentErrorCode.BrowserUnavailable
          if (action === "back") view?.goBack(reason)
          else if (action === "forward") view?.goForward(reason)
          else view?.reload(reason)
          // Waits again, now for the page that the step has led to, so that the answer describes
          // that one.
          await service.ready(id, signal)
          return describe(id)
        })
      }),

      read: (input: typeof ReadInput.Type) =>
        attempt(async (signal) => {
          const { offset = 0, maxChars = READ_CHARS } = input
          const { id, checkPlace } = await beginCall("read", input)
          const { text, truncated } = await service.read(id, signal)
          // The page may have gone to another site while it was read. Its text is then dropped
          // instead of given to the agent.
          checkPlace()
          const chunk = sliceUtf16Chunk(text, offset, maxChars)
          // For a text of 50,000 plain letters the default size gives ends of 20,000, 40,000 and
          // 50,000, and `hasMore` is false at the last.
          return { ...describe(id), ...chunk, hasMore: chunk.end < text.length, truncated }
        }),

      snapshot: (input: typeof SnapshotInput.Type) =>
        attempt(async (signal) => {
          const { pageId: _, ...options } = input
          const { id, checkPlace } = await beginCall("snapshot", input)
          // What the agent has given comes second and so wins over the defaults.
          const wanted = { ...DEFAULT_BROWSER_SNAPSHOT_OPTIONS, ...options }
          const snapshot = await service.snapshot(id, wanted, signal)
          checkPlace()
          return { ...describe(id), ...snapshot }
        }),

      scroll: (input: typeof ScrollInput.Type) =>
        attempt(async (signal) => {
          const { pageId: _, ...options } = input
          const { id } = await beginCall("scroll", input)
          const position = await service.scroll(id, options, signal)
          return { ...describe(id), ...position }
        }),

      click(input: typeof ClickInput.Type) {
        const { pageId: _, ...click } = input
        return act(input, { kind: "click", ...click })
      },
      fill(input: typeof FillInput.Type) {
        const { pageId: _, clear = true, ...fill } = input
        return act(input, { kind: "fill", clear, ...fill })
      },
      press: (input: typeof PressInput.Type) => act(input, { kind: "press", key: input.key })
    },

    resolvePermission: (name, input) =>
      Effect.promise(async (): Promise<BrowserPermissionContext> => {
        // The input is not checked here, so each field is tested for its type before use.
        const given = isRecord(input) ? input : {}
        const pasted = await readPasted(name, given)
        const { pageId } = given
        const isNamed = typeof pageId === "string"
        const [id, ...others] = isNamed ? [pageId] : listCandidates()
        // With several candidates no page is meant. Nothing is noted then, and the question is
        // made without a view.
        const meant = others.length === 0 ? id : undefined
        const isGoing = given["action"] === "goto"
        // The address of one that goes elsewhere is part of the question.
        if (meant !== undefined && !isGoing) asked.note(name, given, placeOf(meant, pasted))
        // A sleeping page has no view, and is described from its saved history instead.
        const view = meant === undefined ? null : service.view(meant)
        if (!view || isGoing) {
          return resolvePassiveBrowserToolPermission(name, input, dormantHistories())
        }
        const { url, title } = view.state()
        if (name === "read" || name === "snapshot") return readOrSnapshotContext(name, url, title)
        const { ref, snapshotId } = given
        const element =
          typeof ref === "string"
            ? view.describeRef?.(ref, typeof snapshotId === "string" ? snapshotId : undefined)
            : undefined
        // An element without a name, or one that is not found, leaves the question with the origin
        // alone.
        const target = element && nameOf(element)
        // A paste is marked as new each time because the same key on the same site can bring
        // another text.
        return {
          ...withOrigin(url),
          ...(target && { target: quotePageWords(target) }),
          ...(pasted !== null && { isNewEachTime: true })
        }
      })
  }
}

/**
 * Other tools never paste, so for them the clipboard is not even read.
 */
const isPaste = (tool: string, input: object): boolean =>
  tool === "press" && "key" in input && typeof input.key === "string" && isPasteKey(input.key)

/** What the page calls an element, of a description such as `button "Buy"`. */
function nameOf(description: string): string | undefined {
  // The name is caught with its quotes, which makes it a JSON string: `button "Buy"` gives Buy,
  // and escaped characters come back as they were. A description of another form gives undefined.
  const [, name] = /^[a-z]+ (".*")$/.exec(description) ?? []
  return name && (JSON.parse(name) as string)
}

/**
 * The signal aborts when the effect is interrupted, which is how a cancelled call reaches the
 * page.
 */
const attempt = <Value>(work: (signal: AbortSignal) => Promise<Value>) =>
  Effect.tryPromise({
    try: work,
    catch: (cause) => toBrowserAgentToolError(cause, "The browser did not answer")
  })
