/*
 * Checks that `AccountCredentials` hands out a token only while both the sign-in and the server
 * are those it was made for, and that it reports each change once. `anAccount` keeps the sign-in
 * version and the bearer in the test's hands, so a change can fall before a request or in the
 * middle of it. The server comes from the shared `runtimeConfig`, which is put back after each
 * test.
 */
import { afterEach, expect, it } from "vitest"
import { runtimeConfig, type WendleBearer } from "../../../service/account/index.ts"
import { AccountCredentials } from "./AccountCredentials.ts"

const home = runtimeConfig.resolved
afterEach(() => void runtimeConfig.setResolvedDesktopConfig(home, null))
const moveServer = () =>
  runtimeConfig.setResolvedDesktopConfig({ ...home, wendleURL: "https://other.test" }, null)

function anAccount() {
  let version: number | null = 1
  // Held back until `give`, so that a request can be caught between its two checks.
  const bearer = Promise.withResolvers<WendleBearer>()
  const credentials = new AccountCredentials({
    getVersion: () => version,
    resolveBearer: () => bearer.promise
  })
  const signIn = (next: number | null) => {
    version = next
    credentials.noticeSignIn()
  }
  const give = () => bearer.resolve({ token: "token", revision: null })
  return { credentials, give, signIn }
}
type Account = ReturnType<typeof anAccount>

const available = { status: "available", credential: "token" }
const unavailable = { status: "unavailable", reason: "transient" }

it.each<{ when: string; change: (account: Account) => void; answer: object }>([
  { when: "nothing has changed", change: () => {}, answer: available },
  { when: "the user has signed out", change: ({ signIn }) => signIn(null), answer: unavailable },
  { when: "somebody else has come", change: ({ signIn }) => signIn(2), answer: unavailable },
  {
    when: "the same person is back",
    // Version 2 differs from the 1 seen at construction, which alone would block the token.
    // Confirming takes over 2 as the account's own version.
    change: ({ credentials, signIn }) => {
      signIn(2)
      credentials.confirmAccount()
    },
    answer: available
  },
  { when: "the server is another one", change: moveServer, answer: unavailable }
])("gives the account's token to its own server alone: $when", async ({ change, answer }) => {
  // Taken before the change: in the case of another server, the request still names the old one.
  const { audience } = anAccount().credentials
  // In the first round the change comes before the request, so the first check refuses. In the
  // second the request already waits for the bearer, and only the check after the wait can refuse
  // it.
  for (const isAsked of [false, true]) {
    // The round before may have moved the server.
    runtimeConfig.setResolvedDesktopConfig(home, null)
    const account = anAccount()
    const early = isAsked && account.credentials.resolve({ audience })
    change(account)
    const answered = early || account.credentials.resolve({ audience })
    account.give()
    expect(await answered).toEqual(answer)
  }
})

it("tells once of each change", () => {
  const { credentials, signIn } = anAccount()
  const heard: string[] = []
  credentials.onInvalidated(() => heard.push("sign-in"))
  const stop = credentials.onAudienceChanged(() => heard.push(credentials.audience))
  // Version 1 was there from the start, so this is no change and nobody hears of it.
  signIn(1)
  signIn(2)
  moveServer()
  stop()
  expect(heard).toEqual(["sign-in", "https://other.test"])
})
