/*
 * Checks the browser's rules that need no rendered panel, mostly as tables with one case a row. A
 * row names just what differs from a plain case, and the helper or the test fills in the rest.
 * Fakes and settings are passed in as arguments.
 */
import { expect, it } from "vitest"
import { browserAddressSubmitTarget } from "./address/browserAddressSubmitTarget.ts"
import { selectsWholeAddress } from "./address/selectsWholeAddress.ts"
import {
  ComputerApiError,
  computerErrorCodeOf,
  isComputerRefusal
} from "./computer/computerErrors.ts"
import { NETWORK_MAX_DOMAINS, normalizeDomains } from "./computer/normalizeDomains.ts"
import { executeOpenBrowserCommand } from "./executeOpenBrowserCommand.ts"
import { opensWithoutConfirmation } from "./outside/opensWithoutConfirmation.ts"

/**
 * What is held is spread last, so it wins over the defaults.
 */
const aKey = (key: string, held: object = {}) => ({
  key,
  isComposing: false,
  metaKey: false,
  ctrlKey: false,
  altKey: false,
  shiftKey: false,
  ...held
})

// Null for Enter alone is right, as the field itself then falls back to this tab. Meta asks for a
// tab only on a Mac. Shift or an open composition cancels what Alt would ask for.
it.each([
  { held: {}, isMac: true, target: null },
  { held: { metaKey: true }, isMac: true, target: "background-tab" },
  { held: { metaKey: true }, isMac: false, target: null },
  { held: { altKey: true }, isMac: false, target: "foreground-tab" },
  { held: { altKey: true, shiftKey: true }, isMac: false, target: null },
  { held: { altKey: true, isComposing: true }, isMac: false, target: null }
])("Enter with $held opens $target (on a Mac: $isMac)", ({ held, isMac, target }) => {
  expect(browserAddressSubmitTarget(aKey("Enter", held), isMac)).toBe(target)
})

// The value "a.com" has five characters, so 0 to 5 is all of it and 2 to 4 a part, while 3 to 3 is
// a bare caret and does not count as a part.
it.each([
  { what: "a click", click: {}, range: [3, 3], selects: true },
  { what: "a drag over a part", click: {}, range: [2, 4], selects: false },
  { what: "a drag over all", click: {}, range: [0, 5], selects: true },
  { what: "a click for the menu", click: { ctrlKey: true }, range: [3, 3], selects: false },
  { what: "the other button", click: { button: 2 }, range: [3, 3], selects: false }
])("$what selects the whole address: $selects", ({ click, range, selects }) => {
  const [selectionStart = 0, selectionEnd = 0] = range
  const field = { value: "a.com", selectionStart, selectionEnd }
  expect(selectsWholeAddress({ button: 0, ctrlKey: false, ...click }, field)).toBe(selects)
})

it.each([
  { answer: { ok: true, value: { status: "navigated" } }, type: "completed" },
  { answer: { ok: true, value: { status: "invalid", message: "" } }, type: "unavailable" },
  { answer: null, type: "unavailable" },
  { url: "http://169.254.169.254/", type: "unavailable" },
  { instance: null, type: "unavailable" }
])("says what became of an address to open (%#)", async (row) => {
  // A row without an answer gets null, which makes the command reject as if the other side were
  // gone.
  const { answer, url = "https://a.test/", instance = "1", type } = { answer: null, ...row }
  const command = async () => answer ?? Promise.reject(new Error("offline"))
  // The cast lets one small function take the place of the typed command.
  const host = { openPanel: () => instance, rpc: { command: command as never } }
  expect(await executeOpenBrowserCommand({ url: new URL(url) }, host)).toEqual({ type })
})

// "local" divides by address: a.test goes outside, while localhost stays in the app.
it.each([
  ["external", "https://a.test/", true],
  ["app", "https://a.test/", false],
  ["local", "https://a.test/", true],
  ["local", "http://localhost:5173/", false]
] as const)(
  "with links opened in “%s”, %s leaves without a question: %s",
  (setting, url, leaves) => {
    // Passing the setting keeps the default from being worked out, so the stored one is not read.
    expect(opensWithoutConfirmation(url, setting)).toBe(leaves)
  }
)

it("reads the websites that a computer may reach", () => {
  // The first entry loses its spaces, capitals, leading "*." and last dot. It then equals the
  // second, and two names are left of three.
  expect(normalizeDomains([" *.Tern.Example. ", "tern.example", "b.test"])).toEqual([
    "tern.example",
    "b.test"
  ])
  expect(() => normalizeDomains(["https://a.test"])).toThrow('not a domain name: "https://a.test"')
  // Gives 101 different names, from "0.test" to "100.test".
  const many = Array.from({ length: NETWORK_MAX_DOMAINS + 1 }, (_, index) => `${index}.test`)
  // Without the first there are 100, and "1.test" is in there already. The limit counts names
  // after doubles are gone, so 101 entries pass here.
  expect(normalizeDomains([...many.slice(1), "1.test"])).toHaveLength(NETWORK_MAX_DOMAINS)
  expect(() => normalizeDomains(many)).toThrow("101 domains, more than 100")
})

// A known code is enough without a status. "else" is no known code, but 429 lies within 400 to 499
// and so is a refusal, which 503 is not.
it.each([
  { error: new ComputerApiError("busy", ""), code: "busy", isRefusal: true },
  { error: { data: { computerCode: "not_set_up" } }, code: "not_set_up", isRefusal: true },
  { error: { data: { computerCode: "else", httpStatus: 429 } }, code: null, isRefusal: true },
  { error: { data: { httpStatus: 503 } }, code: null, isRefusal: false },
  { error: null, code: null, isRefusal: false }
])("knows a refusal from what may work later (%#)", ({ error, code, isRefusal }) => {
  expect([computerErrorCodeOf(error), isComputerRefusal(error)]).toEqual([code, isRefusal])
})
