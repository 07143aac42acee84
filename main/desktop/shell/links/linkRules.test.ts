/*
 * Checks the small rules around links as plain functions, without a shell. They decide how a
 * source is named to the user, what a failure may leave in the log, which properties an event
 * carries and which navigations touch a pinned frame. Most cases are rows of a table whose title
 * shows input and result.
 */
import { expect, it } from "vitest"
import type { Frame } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { isPinnedFrameNavigation } from "./isPinnedFrameNavigation.ts"
import { DesktopShellError, shellFailureLog } from "./shellFailure.ts"
import { sourceLabel } from "./sourceLabel.ts"
import { webLinkInAppEventProperties } from "./webLinkInAppEventProperties.ts"

it.each([
  { source: "meeting", label: "A meeting" },
  { source: { url: null }, label: "A page" },
  { source: { url: `${DESKTOP_APP_ORIGIN}/code` }, label: "Oska" },
  { source: { url: "wendle://./alert.html" }, label: "Oska" },
  { source: { url: "https://example.com/a/b?c" }, label: "https://example.com" },
  { source: { url: "data:text/html,x" }, label: undefined },
  { source: { url: "no address" }, label: undefined }
] as const)("names the source $source to the user: $label", ({ source, label }) => {
  // A source that cannot be named gives no label at all. launchExternalApp blocks such a link, and
  // openInWebApp does not ask.
  expect(sourceLabel(source, "Oska")?.label).toBe(label)
})

it("logs of a failure only what names no file", () => {
  // The path sits in the message of the cause, as it does in errors of the file system, and must
  // not show up in any result below.
  const cause = Object.assign(new Error("/home/u/secret.md"), { code: "ENOENT" })
  const message = "Could not open the editor"
  expect(shellFailureLog(new DesktopShellError({ message, cause }))).toEqual({
    code: "ENOENT",
    reason: message
  })
  // For an error of another kind only its name is logged, since its message may hold a path. The
  // code is kept.
  expect(shellFailureLog(cause)).toEqual({ code: "ENOENT", reason: "Error" })
  // A thrown string could itself be a path, so nothing of it is kept.
  expect(shellFailureLog("/home/u/secret.md")).toEqual({ code: null, reason: null })
})

it.each([
  { outcome: { _tag: "Web" }, properties: {} },
  { outcome: { _tag: "Opened", app: "slack" }, properties: { app: "slack" } },
  {
    outcome: { _tag: "NotOpened", app: "slack", reason: "declined" },
    properties: { fallback_reason: "declined" }
  },
  {
    outcome: { _tag: "NotOpened", app: "slack", reason: "failed" },
    properties: { app: "slack", fallback_reason: "failed" }
  }
] as const)("reports $outcome as $properties", ({ outcome, properties }) => {
  // A declined question must not name the program, while a failed start does. An extra app in the
  // first case would fail this comparison.
  expect(webLinkInAppEventProperties(outcome)).toEqual(properties)
})

/**
 * The three frames form a chain from inside over pinned to top, and only the middle one is in the
 * set of pinned frames.
 */
const top = { frameId: "top", parent: null } as Frame
const pinned = { frameId: "pinned", parent: top } as Frame
const inside = { frameId: "inside", parent: pinned } as Frame
const elsewhere = "https://example.com/"

it.each([
  { what: "the page itself", frame: top, initiator: top, url: elsewhere, isPinned: false },
  { what: "the frame", frame: pinned, initiator: top, url: elsewhere, isPinned: true },
  {
    what: "its own document",
    frame: pinned,
    initiator: null,
    url: "about:srcdoc",
    isPinned: false
  },
  { what: "a frame in it", frame: inside, initiator: null, url: "about:srcdoc", isPinned: true },
  { what: "the page, by it", frame: top, initiator: inside, url: elsewhere, isPinned: true }
])("keeps a pinned frame from navigating $what: $isPinned", ({ isPinned, ...navigation }) => {
  // In the last row the target is top, which is not pinned, but the initiator lies in the pinned
  // frame, so the result is true. The about:srcdoc exception holds for the pinned frame itself and
  // not for frames within it.
  expect(isPinnedFrameNavigation(navigation, new Set(["pinned"]))).toBe(isPinned)
})
