import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it, vi } from "vitest"
import { z } from "zod"
import { query } from "#shared/service/route.ts"
import { aLocalCode } from "../fixtures/aCodeEndpoint.ts"
import { cloudErrorToProcedureError, cloudProcedureErrorLog } from "./cloudCalls.ts"
import { cloudProjectIds, forgetCloudProjectIds } from "./cloudProjectIds.ts"
import type { CodeRequestContext } from "./CodeRequestContext.ts"
import { implementCodeContract } from "./implementCodeContract.ts"

// The ids known last are kept in a module variable. Without this, the pair from one test would
// still translate ids in the next.
beforeEach(forgetCloudProjectIds)

const contract = { find: query(z.object({ id: z.string() }), z.unknown()) }

/** With one project on this machine. */
function aContext(cloudId?: string): CodeRequestContext {
  // Without a cloud id the spread below adds nothing, so the project has no `cloud` key at all and
  // counts as one of this machine alone.
  const cloud = cloudId && ({ state: "backed", projectId: cloudId } as const)
  const project = { id: "local", name: "Harbour", rootPaths: ["/harbour"], ...(cloud && { cloud }) }
  const backend = aLocalCode({ projects: [project] })
  return {
    forwardedHeaders: {},
    localCodeProvider: { getRunningBackend: () => backend },
    signal: new AbortController().signal
  } as unknown as CodeRequestContext
}

it("is not built while a route has nobody to answer it", () => {
  // The first step accepts the empty `sessions`. Only the second one walks the tree and throws, so
  // that is the call wrapped below.
  const build = implementCodeContract({ sessions: contract }, { sessions: {} } as never)
  expect(() => build({ sessions: {} })).toThrow("Expected Code implementation: sessions.find")
})

it.each([
  { when: "has a project in the cloud", cloudId: "cloud", inCloud: "cloud" },
  { when: "is of this machine alone", cloudId: undefined, inCloud: "local" }
])("names a project as each side knows it when it $when", async ({ cloudId, inCloud }) => {
  const heard: unknown[] = []
  const find = {
    async query(input: unknown) {
      heard.push(input)
      return { items: [{ projectId: inCloud, title: inCloud }] }
    }
  }
  // `callCloud` gets no input here, so it sends the raw one. The parsed input would lack `newer`,
  // which the schema does not know.
  const router = implementCodeContract(contract, { find: ({ callCloud }) => callCloud() })({ find })
  const caller = router.createCaller(aContext(cloudId)) as unknown as {
    find(input: unknown): Promise<unknown>
  }
  // The page may know of more than this app does.
  const newer = { id: "one", newer: [{ projectId: "local", title: "local" }] }
  expect(await caller.find(newer)).toEqual({ items: [{ projectId: "local", title: inCloud }] })
  // Both values in `newer` were "local", yet only `projectId` has changed: a title that happens to
  // equal an id is left alone.
  expect(heard).toEqual([{ id: "one", newer: [{ projectId: inCloud, title: "local" }] }])
})

const listing = (list: () => Promise<unknown>) => ({ localProjects: { list } }) as never

it("goes by the ids known last while the runtime hangs", async () => {
  const cloud = { state: "backed", projectId: "cloud" }
  // This call fills the ids known last, to which the next one falls back.
  await cloudProjectIds(listing(async () => [{ id: "local", cloud }]))
  vi.useFakeTimers()
  // This list never settles, so only the time limit can end the call. Fake timers spare the test
  // the two seconds.
  const asked = cloudProjectIds(listing(() => new Promise(() => {})))
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  expect((await asked).toCloud("local")).toBe("cloud")
})

it("passes the cloud's refusals on, and takes anything else for a cloud that is away", () => {
  const refused = TRPCClientError.from({
    error: {
      message: "Too many",
      code: -32_029,
      data: { code: "TOO_MANY_REQUESTS", httpStatus: 429, path: "a.b", rateLimit: { quota: 1 } }
    }
  } as never)
  expect(cloudErrorToProcedureError(refused)).toMatchObject({
    code: "TOO_MANY_REQUESTS",
    message: "Too many",
    cause: { data: { rateLimit: { quota: 1 } } }
  })
  const options = { fallbackCode: "X", path: "a.c", type: "query" } as const
  // The caller's path wins, and the cloud's own is added because it differs. There is no
  // `durationMs`, since nobody has noted one for this error.
  expect(cloudProcedureErrorLog(refused, options)).toEqual({
    path: "a.c",
    cloudPath: "a.b",
    type: "query",
    procedureCode: "TOO_MANY_REQUESTS",
    httpStatus: 429
  })
  // A failed fetch has neither a shape nor a status, which leads to the last case of
  // `codeOfStatus`.
  const offline = TRPCClientError.from(new TypeError("fetch failed"))
  expect(cloudErrorToProcedureError(offline).code).toBe("SERVICE_UNAVAILABLE")
})
