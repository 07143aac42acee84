/*
 * Checks where an app's view may go, how messages from its pages are read, and how `AppView`
 * follows a page's life and runs its tools. Fake pages and frames take the place of the desktop
 * shell: tests emit the events themselves and look at what the fakes recorded. Events are handled
 * synchronously, so most results can be checked right after an `emit`.
 */
import { expect, it, test } from "vitest"
import type { ChannelEvent, Frame, FrameScript, View, ViewEvents } from "#desktop-shell"
import type { AppViewStatus } from "#shared/desktop/quorvel-apps/rpc.ts"
import {
  WEBMCP_MAX_JSON_CHARS,
  type ExecuteRequest
} from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { Emitter } from "../../../desktop-shell/Emitter.ts"
import { AppView } from "./AppView.ts"
import { readExecuteResult } from "./readExecuteResult.ts"
import { registerAppViewWebMcpPreload } from "./registerAppViewWebMcpPreload.ts"
import { staysInAppView } from "./staysInAppView.ts"

const appOrigin = "https://tides.apps.example"
const identityOrigins = new Set(["https://login.example"])

// The same foreign target is refused from the app or from no page, but a view already at another
// site may go on to a third, if by https.
test.each([
  { from: appOrigin, to: `${appOrigin}/next`, stays: true },
  { from: appOrigin, to: "https://login.example/sign-in", stays: true },
  { from: appOrigin, to: "https://elsewhere.example/", stays: false },
  { from: undefined, to: "https://elsewhere.example/", stays: false },
  { from: "https://provider.example/", to: "https://third.example/", stays: true },
  { from: "https://provider.example/", to: "http://third.example/", stays: false },
  { from: "https://provider.example/", to: "mailto:somebody@example.org", stays: false },
  { from: appOrigin, to: "no address", stays: false }
])("a view at $from that goes to $to stays: $stays", ({ from, to, stays }) => {
  const navigation = { appOrigin, identityOrigins, previousUrl: from, targetUrl: to }
  expect(staysInAppView(navigation)).toBe(stays)
})

/**
 * The limit itself still passes; one character more makes the whole message unreadable.
 */
const longest = "x".repeat(WEBMCP_MAX_JSON_CHARS)
test.each([
  [
    { callId: "1", ok: true, value: longest },
    { callId: "1", ok: true, value: longest }
  ],
  [{ callId: "1", ok: true, value: `${longest}x` }, undefined],
  [{ callId: "1", ok: true, value: 5 }, undefined],
  [
    { callId: "1", ok: false, name: "AbortError" },
    { callId: "1", ok: false, name: "AbortError" }
  ],
  [
    { callId: "1", ok: false, name: "<b>" },
    { callId: "1", ok: false, name: "OperationError" }
  ],
  [{ callId: "1", ok: "yes", value: "1" }, undefined],
  [{ ok: true, value: "1" }, undefined],
  [null, undefined]
])("reads how a run ended (%#)", (message, result) => {
  expect(readExecuteResult(message)).toEqual(result)
})

// The second call finds the id already there and adds nothing, so the source stays `first`.
it("gives a profile its bridge script once", () => {
  const frameScripts: FrameScript[] = []
  const session = {
    frameScripts,
    addFrameScript: (script: FrameScript) => frameScripts.push(script)
  }
  for (const time of ["first", "second"]) registerAppViewWebMcpPreload(session, () => time)
  expect(frameScripts).toEqual([{ id: "quorvel-app-webmcp", source: "first" }])
})

class FakePage extends Emitter<Record<string, unknown[]>> {
  url = appOrigin
  readonly did: string[] = []
  /**
   * No test changes `url`, so the view seems to stand at the app before each navigation.
   */
  getURL = () => this.url

  /**
   * `render-process-gone` comes first and clears the hanging state, so the `responsive` after it
   * must not tell `shown`.
   */
  async kill() {
    this.did.push("kill")
    this.emit("render-process-gone")
    // Whoever waited for it to answer need not wait any longer.
    this.emit("responsive")
  }

  async reload() {
    this.did.push("reload")
  }
}

function openApp() {
  const page = new FakePage()
  const left: string[] = []
  const statuses: AppViewStatus[] = []
  const place = Object.assign(new Emitter<ViewEvents>(), { page })
  const view = new AppView(place as unknown as View, {
    url: new URL(appOrigin),
    identityOrigins,
    leave: (url) => left.push(url),
    tell: (status) => statuses.push(status)
  })
  return { page, place, left, statuses, view }
}

function openFrame(origin: string) {
  const requests: ExecuteRequest[] = []
  const frame = {
    origin,
    isGone: false,
    // Reads `isGone` at each call, so a test can end the document after the view has stored it.
    isDestroyed: () => frame.isGone,
    post: (_channel: string, request: ExecuteRequest) => requests.push(request)
  }
  const event = { senderFrame: frame as unknown as Frame } as ChannelEvent
  return { frame, event, requests }
}

const tides = { name: "tides", description: "Gives the tides" }

it("takes links that the user follows out of the view, and not one after the other", () => {
  const { page, place, left } = openApp()
  const go = (url: string): boolean => {
    let isPrevented = false
    const preventDefault = () => void (isPrevented = true)
    page.emit("will-navigate", { url, isMainFrame: true, preventDefault })
    return isPrevented
  }
  // Without any input yet, the navigation is stopped but the address goes nowhere: `left` stays
  // empty.
  expect(go("https://zero.example/")).toBe(true)
  place.emit("user-input")
  // The input allows leaving for 5 seconds. The app's own page is let through, `one` leaves, and
  // `two` is stopped and dropped because it comes within a second of `one`.
  expect([go(`${appOrigin}/next`), go("https://one.example/"), go("https://two.example/")]).toEqual(
    [false, true, true]
  )
  expect(left).toEqual(["https://one.example/"])
})

it("ends the page of an app that hangs before it starts again", async () => {
  const { page, statuses, view } = openApp()
  page.emit("unresponsive")
  page.emit("responsive")
  page.emit("unresponsive")
  // Hanging for the second time, the page is killed first, which tells `failed`. `dom-ready` then
  // tells `shown`, and the next reload needs no kill.
  await view.reload()
  page.emit("dom-ready")
  await view.reload()
  expect(statuses).toEqual(["hanging", "shown", "hanging", "failed", "shown"])
  expect(page.did).toEqual(["kill", "reload", "reload"])
})

it("runs a tool where it is, and believes no other document", async () => {
  const { page, view } = openApp()
  const app = openFrame(appOrigin)
  const stranger = openFrame("https://provider.example")
  // Its origin is not the app's, so the list is not stored and `steal` is not found later.
  view.hearTools(stranger.event, [{ ...tides, name: "steal" }])
  const endless = { name: "endless", description: "x".repeat(1_000_000) }
  // One bad entry does not spoil the list: the endless description, the number as a name and
  // `null` are left out, and `tides` stays.
  view.hearTools(app.event, [endless, tides, { name: 5 }, null])
  expect(view.tools.map(({ name }) => name)).toEqual(["tides"])

  const output = view.execute("tides", { harbour: "Northgate" })
  // `execute` posts before it returns, so the request is there without waiting.
  const { callId } = app.requests[0]!
  // Even with the right `callId`, an answer from another frame is ignored and the call stays open
  // for the app's `[1]`.
  view.hearResult(stranger.event, { callId, ok: true, value: "false" })
  view.hearResult(app.event, { callId, ok: true, value: "[1]" })
  expect(await output).toBe("[1]")
  await expect(view.execute("steal", {})).rejects.toThrow("NotFoundError")

  const broken = view.execute("tides", {})
  app.frame.isGone = true
  // The event makes the view look for destroyed frames; it then rejects their open calls and
  // forgets their tools.
  page.emit("did-navigate", appOrigin)
  await expect(broken).rejects.toThrow("InvalidStateError")
  expect(view.tools).toEqual([])
})
