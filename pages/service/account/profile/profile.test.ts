/*
 * Checks the account's profile logic without rendering anything: how much of a sign-in's window is
 * left, what the disable dialog shows, how accounts are deleted, and what becomes of a settings
 * change. Small fake clients answer or throw in place of the identity service. Errors are real
 * ResponseError objects, because the code under test reads the status from that class and gets
 * undefined from anything else.
 */
import { ResponseError, type Session, type SettingsFlow, type UiText } from "@ory/client-fetch"
import { expect, it, vi, afterEach } from "vitest"
import { aClientEnv } from "../examples/aClientEnv.ts"
import { getAccountDeletionMode } from "./deletion/getAccountDeletionMode.ts"
import {
  getPrivilegedSessionSecondsLeft,
  getPrivilegedSessionSecondsLeftOrThrow
} from "./privilegedSession.ts"
import { toDisableDialogView } from "./second-factor/mfaSteps.ts"
import { readPrivilegedWindow } from "./second-factor/useMfaDialog.ts"
import { getFlowErrorMessages } from "./settings-flow/getFlowErrorMessages.ts"
import { updateSettings } from "./settings-flow/updateSettings.ts"

// Some tests freeze the clock; the ones after them get real time back.
afterEach(() => vi.useRealTimers())

/**
 * The body matters only for status 400, where it is parsed as the flow that explains the refusal.
 */
const refusal = (status: number, body: object = {}) =>
  new ResponseError(new Response(JSON.stringify(body), { status }))
const signedIn = (secondsAgo: number) => ({
  toSession: async () =>
    ({ authenticated_at: new Date(Date.now() - secondsAgo * 1000) }) as unknown as Session
})
const failing = (error: Error) => ({
  toSession: async () => {
    throw error
  }
})

it("counts down from the sign-in, past the end too", async () => {
  // The fake sign-in and the code under test both read the clock. Frozen, 100 - 40.5 gives exactly
  // 59.5, which toBe needs.
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  expect(await getPrivilegedSessionSecondsLeftOrThrow(signedIn(40.5), 100)).toBe(59.5)
  expect(await getPrivilegedSessionSecondsLeftOrThrow(signedIn(130), 100)).toBe(-30)
  expect(await getPrivilegedSessionSecondsLeftOrThrow(failing(refusal(403)), 100)).toBe(0)
  // A 503 says nothing about the age of the sign-in, so the strict function passes it on, while
  // the lenient one below turns it into 0.
  await expect(getPrivilegedSessionSecondsLeftOrThrow(failing(refusal(503)))).rejects.toThrow()
  expect(await getPrivilegedSessionSecondsLeft(failing(refusal(503)))).toBe(0)
})

// Enabling needs 180 seconds or half the window, whichever is less. Of 900 s, 800 left is enough
// and 100 is not. Of 200 s the need drops to 100, so exactly 100 left still passes and 99 does
// not.
it.each([
  { secondsAgo: 100, maxAge: 900, kind: "enough" },
  { secondsAgo: 800, maxAge: 900, kind: "too_little" },
  { secondsAgo: 100, maxAge: 200, kind: "enough" },
  { secondsAgo: 101, maxAge: 200, kind: "too_little" }
])(
  "takes a sign-in $secondsAgo s ago, of $maxAge s, as $kind",
  async ({ secondsAgo, maxAge, kind }) => {
    vi.useFakeTimers({ now: 1_700_000_000_000 })
    expect(await readPrivilegedWindow(signedIn(secondsAgo), "enable", maxAge)).toEqual({ kind })
  }
)

// "code" belongs to the enable dialog and shows as "checking" here. "unavailable" stays even when
// a fresh sign-in was asked for.
it.each([
  { step: "unavailable", outcome: "reauth_needed", view: { step: "unavailable" } },
  { step: "confirm", outcome: "reauth_needed", view: { step: "reauth", failure: null } },
  { step: "code", outcome: null, view: { step: "checking", failure: null } },
  { step: "confirm", outcome: "failed", view: { step: "confirm", failure: "failed" } }
] as const)("shows $view.step at $step after $outcome", ({ step, outcome, view }) => {
  expect(toDisableDialogView(step, outcome)).toEqual(view)
})

it.each([
  { isReadOnly: true, provider: "ory", url: "/i", mode: "disabled" },
  { isReadOnly: true, provider: "keycloak", url: "", mode: "direct" },
  { isReadOnly: false, provider: "keycloak", url: "/i", mode: "direct" },
  { isReadOnly: false, provider: "ory", url: "/i", mode: "ory" },
  { isReadOnly: false, provider: "ory", url: "", mode: "disabled" }
])("deletes an account of $provider at “$url”: $mode", ({ isReadOnly, provider, url, mode }) => {
  const env = aClientEnv({
    NEXT_PUBLIC_READ_ONLY_PROFILE: isReadOnly,
    NEXT_PUBLIC_IDP_PROVIDER: provider,
    NEXT_PUBLIC_ORY_API_URL: url
  })
  expect(getAccountDeletionMode(env)).toBe(mode)
})

const say = (text: string, type: UiText["type"] = "error"): UiText => ({ id: 1, text, type })
/**
 * The second node has no messages at all, which the reader has to survive.
 */
const flow = (id: string, messages: readonly UiText[], nodeMessages: readonly UiText[]) =>
  ({ id, ui: { messages, nodes: [{ messages: nodeMessages }, {}] } }) as unknown as SettingsFlow

it("tells each complaint of a flow once", () => {
  // "Too short" stands on the flow and on a field but is told once, and the "info" hint is
  // dropped.
  const both = flow("f", [say("Too short")], [say("Too short"), say("Hint", "info"), say("Taken")])
  expect(getFlowErrorMessages(both)).toEqual(["Too short", "Taken"])
  expect(getFlowErrorMessages({ ui: {} } as SettingsFlow)).toEqual([])
})

const refused = flow("new", [say("Taken")], [])

it.each([
  {
    end: "is refused",
    answer: refusal(400, refused),
    outcome: { kind: "refused", flow: refused }
  },
  { end: "the sign-in is too old", answer: refusal(403), outcome: { kind: "reauth_needed" } }
])("sends what was typed again when the flow has expired, and $end", async (row) => {
  // Keeps each attempt in order, to show that the same change went out twice, first to the old
  // flow and then to the new one.
  const sent: unknown[] = []
  const ory = {
    createBrowserSettingsFlow: async () => flow("new", [], []),
    updateSettingsFlow: async ({ flow, updateSettingsFlowBody }: Record<string, unknown>) => {
      sent.push([flow, updateSettingsFlowBody])
      // 410 marks the old flow as expired. The second attempt gets the row's answer, and its
      // outcome is the one returned.
      throw flow === "old" ? refusal(410) : row.answer
    }
  }
  // Opening a new flow passes location.href as the address to return to.
  vi.stubGlobal("location", { href: "https://oska.test/work" })
  const change = { method: "totp", totp_code: "1" } as const
  expect(await updateSettings(ory as never, "old", change)).toEqual(row.outcome)
  expect(sent).toEqual([
    ["old", change],
    ["new", change]
  ])
  vi.unstubAllGlobals()
})
