/*
 * Checks the three questions asked about a page: whether it is the app's own in the main window,
 * whether an address is the recorder's, and whether a permission request is the recorder asking
 * for the screen. Each table starts from a case that passes and changes one thing at a time, so a
 * failing row points to the condition that broke.
 */
import { expect, it } from "vitest"
import type { Page } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { isBundledAppPage } from "./isBundledAppPage.ts"
import {
  isRecorderDisplayMediaPermissionRequest,
  type PermissionRequestDetails
} from "./isRecorderDisplayMediaPermissionRequest.ts"
import { isRecorderUrl } from "./isRecorderUrl.ts"

/**
 * Has just the members that `isBundledAppPage` uses, hence the cast. The defaults make a page that
 * passes.
 */
const aPage = ({ id = 1, url = `${DESKTOP_APP_ORIGIN}/chat`, isGone = false } = {}) =>
  ({ id, getURL: () => url, isDestroyed: () => isGone }) as Page

it.each([
  { of: "the main window's page", page: aPage(), is: true },
  { of: "another page with the same document", page: aPage({ id: 2 }), is: false },
  { of: "a page that has gone", page: aPage({ isGone: true }), is: false },
  { of: "the main window's page elsewhere", page: aPage({ url: "https://a.test/" }), is: false },
  { of: "a page without an address", page: aPage({ url: "" }), is: false },
  { of: "no page", page: null, is: false }
])("says of $of whether it is the app: $is", ({ page, is }) => {
  // The main window gives a new object with id 1, so a match rests on the id and not on the same
  // object.
  expect(isBundledAppPage(page, { getWebContents: () => aPage() })).toBe(is)
})

it("takes no page for the app's while the main window has none", () => {
  // Without a main window page its id is undefined, which must not equal the id of a real page.
  expect(isBundledAppPage(aPage(), { getWebContents: () => null })).toBe(false)
})

const recorder = "wendle://./out/renderer/recorder.html"
const devPages = "http://localhost:5199/recorder.html"

it.each([
  { url: recorder, is: true },
  { url: `${recorder}?x#y`, is: true },
  { url: "wendle://other/out/renderer/recorder.html", is: false },
  { url: "wendle://./recorder.html", is: false },
  { url: devPages, is: false },
  { url: devPages, servedAt: devPages, is: true },
  { url: "http://localhost:5199/out/renderer/recorder.html", servedAt: devPages, is: true },
  { url: "http://localhost:5200/recorder.html", servedAt: devPages, is: false },
  { url: "", is: false }
])("says of $url whether it records, with pages at $servedAt: $is", ({ url, servedAt, is }) => {
  // Rows without `servedAt` pass undefined, which selects the default shipped address. That is why
  // the same development address is refused without it and accepted with it.
  expect(isRecorderUrl(url, servedAt)).toBe(is)
})

it.each<
  {
    of: string
    permission?: string
    page?: string
    is: boolean
  } & Partial<PermissionRequestDetails>
>([
  { of: "the recorder", is: true },
  { of: "the recorder, for the screen with sound", mediaTypes: ["audio", "video"], is: true },
  { of: "the recorder, for sound", mediaTypes: ["audio"], is: false },
  { of: "the recorder, for a file", filePath: "/a", is: false },
  { of: "the recorder, for its place", permission: "geolocation", is: false },
  { of: "another page", page: "https://a.test/", is: false },
  { of: "a frame in the recorder", requestingUrl: "https://a.test/", is: false },
  { of: "another origin in its name", securityOrigin: "https://a.test/", is: false }
])("lets $of see the screen: $is", ({ permission = "media", page = recorder, is, ...details }) => {
  // `details` has just the keys that a row names, and they override the defaults. This matters
  // because the check uses `in`: a `filePath` key would refuse the request even with the value
  // undefined.
  const request = { requestingUrl: recorder, securityOrigin: "wendle://./", ...details }
  expect(isRecorderDisplayMediaPermissionRequest(permission, request, page)).toBe(is)
})
