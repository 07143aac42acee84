/*
 * Checks which clicks resolveScopedWebLinkUrl takes for the app's own browser, and what
 * openedInBrowserPanel records afterwards. The table passes the setting directly, so no stored
 * preference is read.
 */
import { expect, it } from "vitest"
import { openedInBrowserPanel } from "./openedInBrowserPanel.ts"
import { resolveScopedWebLinkUrl } from "./resolveScopedWebLinkUrl.ts"

/**
 * A plain left click; rows override just the fields that they are about.
 */
const click = {
  button: 0,
  altKey: false,
  ctrlKey: false,
  metaKey: false,
  shiftKey: false,
  defaultPrevented: false
}
const web = "https://tern.example/prices"

// A key reverses the setting: with "app", ctrlKey gives "other", which resolves to "external" and
// so to null; with "external", metaKey resolves to "app".
it.each([
  { what: "a plain click", setting: "app", isTaken: true },
  { what: "a click with a key", setting: "app", event: { ctrlKey: true }, isTaken: false },
  { what: "a click with a key", setting: "external", event: { metaKey: true }, isTaken: true },
  {
    what: "a click for the browser's menu",
    setting: "app",
    event: { altKey: true },
    isTaken: false
  },
  {
    what: "a click that is taken",
    setting: "app",
    event: { defaultPrevented: true },
    isTaken: false
  },
  { what: "a public site", setting: "local", isTaken: false },
  {
    what: "a server of this machine",
    setting: "local",
    href: "http://localhost:5173/",
    isTaken: false
  },
  { what: "a server of this machine", setting: "app", href: "http://[::1]:80/", isTaken: false },
  { what: "cloud metadata", setting: "app", href: "http://169.254.169.254/", isTaken: true },
  { what: "no web address", setting: "app", href: "mailto:a@b.test", isTaken: false },
  { what: "no address", setting: "app", href: "", isTaken: false }
] as const)(
  "$what, with the setting “$setting”, opens in the app: $isTaken",
  ({ setting, isTaken, ...row }) => {
    // Tests for the key and not the value, so the row with an empty href keeps it instead of
    // getting the default address.
    const href = "href" in row ? row.href : web
    const event = { ...click, ...("event" in row && row.event) }
    // The parsed href is compared with the text, so addresses that are taken must be written in
    // normalized form, with the slash after the host.
    expect(resolveScopedWebLinkUrl(event, href, setting)?.href).toBe(isTaken ? href : undefined)
  }
)

it("records why an address did not open, and nothing of the kind when it did", () => {
  const command = { moduleId: "browser", commandId: "open" }
  const record = { target: "browser_panel", module_id: "browser", command_id: "open" }
  // Compares the whole record, so an error_type with a value would fail here.
  expect(openedInBrowserPanel({ _tag: "Opened", command })).toEqual({
    ...record,
    status: "success"
  })
  expect(openedInBrowserPanel({ _tag: "Failed", errorType: "no_panel", command })).toEqual({
    ...record,
    status: "error",
    error_type: "no_panel"
  })
})
