/*
 * Puts ServerChoice together with a made-up network, a temporary folder and a restart that does
 * nothing, then checks what it answers and what it leaves on disk. Each call of choose builds a
 * new service with new settings, so only the folder, and a server passed in as a source, link one
 * call to the next. That is how a later start of the app is played.
 */
import { Effect, Logger } from "effect"
import { mkdirSync, mkdtempSync, readdirSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { readChosenServer } from "./chosenServer.ts"
import { aSettingsStore } from "./fixtures/aSettingsStore.ts"
import { findHomeServer, type HomeServerSources } from "./homeServer.ts"
import { RuntimeConfig } from "./RuntimeConfig.ts"
import { ServerChoice } from "./ServerChoice.ts"

/**
 * Issuer and audience follow the domain given, not the server's host. So chat.careless.com, which
 * is given acme.com, offers a sign-in outside its own domain and is expected to be turned down
 * like a server that has none.
 */
const oidcOf = (domain: string) => ({
  issuer: `https://login.${domain}`,
  audience: `https://api.${domain}`,
  clientId: "desktop"
})
/** By host, what the servers of this world tell every desktop app. */
const servers: Readonly<Record<string, unknown>> = {
  "chat.acme.com": { oidc: oidcOf("acme.com"), minimumVersion: null },
  "chat.careless.com": { oidc: oidcOf("acme.com"), minimumVersion: null },
  "chat.plain.com": { oidc: null, minimumVersion: null },
  "chat.acme.oska-cloud.localhost": { oidc: null, minimumVersion: null },
  "blog.example.com": { posts: [] }
}

let folder: string
beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), "server-choice-"))))
afterEach(() => rmSync(folder, { recursive: true }))

function choose<Value>(
  ask: (choice: typeof ServerChoice.Service) => Effect.Effect<Value>,
  sources: Partial<HomeServerSources> = {}
) {
  const layer = ServerChoice.layer({
    home: findHomeServer({ managed: null, environment: null, chosen: null, ...sources }),
    folder,
    settings: aSettingsStore(),
    runtimeConfig: new RuntimeConfig(),
    fetch: async (url) => {
      // The host includes a port, so "nowhere.com:8443" is looked up whole. A host that is not in
      // the table fails as an unknown name would.
      const answer = servers[new URL(url).host]
      if (!answer) throw new TypeError("net::ERR_NAME_NOT_RESOLVED")
      // The blog also answers in this envelope, so its "unreachable" comes from the content and
      // not from the network.
      return Response.json({ result: { data: transformer.serialize(answer) } })
    },
    restartApp: Effect.void
  })
  return Effect.runPromise(
    Effect.flatMap(ServerChoice, ask).pipe(Effect.provide([layer, Logger.layer([])]))
  )
}

it.each([
  {
    input: " chat.ACME.com/start",
    answer: { status: "ready", wendleURL: "https://chat.acme.com/", host: "chat.acme.com" }
  },
  { input: "my company", answer: { status: "invalid" } },
  { input: "chat.careless.com", answer: { status: "not_configured", host: "chat.careless.com" } },
  { input: "chat.plain.com", answer: { status: "not_configured", host: "chat.plain.com" } },
  { input: "nowhere.com:8443", answer: { status: "unreachable", host: "nowhere.com:8443" } },
  { input: "blog.example.com", answer: { status: "unreachable", host: "blog.example.com" } },
  {
    input: "chat.acme.oska-cloud.localhost",
    answer: { status: "quorvel_account", host: "chat.acme.oska-cloud.localhost" }
  }
])("says of $input that it is $answer.status", async ({ input, answer }) => {
  expect(await choose(({ check }) => check(input))).toEqual(answer)
  // A ready server would be stored by use, so the rest is for refusals only: use has to repeat the
  // check itself and leave no file.
  if (answer.status === "ready") return
  // The page may have asked long ago, or not at all.
  expect(await choose(({ use }) => use(input))).toEqual(answer)
  expect(readChosenServer(folder)).toBeNull()
})

it("belongs to the chosen server from the next start on, until its user goes back", async () => {
  const acme = "https://chat.acme.com/"
  expect(await choose(({ use }) => use(acme))).toEqual({ status: "quit_pending" })
  const chosen = readChosenServer(folder)
  expect(chosen).toBe(acme)
  // The cloud that the app comes with has no issuer, and is out of reach here.
  const back = choose(({ use }) => use("https://oska-cloud.localhost/"), { chosen })
  // This server is not in the table, so a check would say "unreachable"; the way back skips the
  // check and removes the file.
  expect(await back).toEqual({ status: "quit_pending" })
  expect(readChosenServer(folder)).toBeNull()
})

it("stays where it is when the choice cannot be kept", async () => {
  // A folder stands where the file belongs, so writing the choice fails.
  mkdirSync(join(folder, "home-server"))
  await expect(choose(({ use }) => use("chat.acme.com"))).rejects.toThrow("EISDIR")
  // Nothing half-written may stay beside it.
  expect(readdirSync(folder)).toEqual(["home-server"])
})

it("leaves a server alone that somebody else has set", async () => {
  const managed = "https://chat.plain.com/"
  // chat.acme.com would pass the check, so this answer can only come from the managed home.
  expect(await choose(({ use }) => use("chat.acme.com"), { managed })).toEqual({
    status: "managed"
  })
})
