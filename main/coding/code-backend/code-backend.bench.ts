/*
 * Measures what coding adds to the app: the cost of a request, of merging sessions from two
 * places, and of a burst of changes. The merge runs on endpoints in this process with a cloud in
 * memory, the requests in a real headless app. All of that is set up while the module loads,
 * before the list of benches exists.
 */
import { createTRPCClient } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { OskaApp } from "../../../journeys/driver/OskaApp.ts"
import { timed, type Bench } from "../../../scripts/measure.ts"
import { aCodeEndpoint, aLocalCode, aSession } from "./fixtures/aCodeEndpoint.ts"
import { hearBurst } from "./fixtures/hearBurst.ts"

/**
 * One minute apart with the newest first. The kind is part of the id, so local and cloud sessions
 * never share one.
 */
const sessionsOf = (currentHostKind: string) =>
  Array.from({ length: 2000 }, (_, minutesAgo) =>
    aSession({
      id: `${currentHostKind} ${minutesAgo}`,
      currentHostKind,
      bumpedAt: new Date(Date.UTC(2026, 11, 30) - minutesAgo * 60_000).toISOString()
    })
  )

const inCloud = aLocalCode({ sessions: sessionsOf("cloud-sandbox") }).sessionRoutes
/** A cloud that answers at once, and only this. */
const cloud = createTRPCClient<CodeRouter>({
  links: [
    () =>
      ({ op }) =>
        observable((observer) => {
          // Whatever procedure is called gets the session list, as the operation's path is not
          // looked at.
          const answer = async (): Promise<void> => {
            const data = await inCloud.list(op.input as never)
            observer.next({ result: { type: "data", data } })
            observer.complete()
          }
          void answer()
        })
  ]
})

const harbour = { id: "harbour", name: "Harbour", rootPaths: ["/harbour"] }
/**
 * The same project with a backing, so one project id leads to sessions in both places.
 */
const backed = { ...harbour, cloud: { state: "backed", projectId: "in the cloud" } } as const
const sessions = sessionsOf("local")
const [both, here] = [backed, harbour].map((project) =>
  aCodeEndpoint(cloud, aLocalCode({ sessions, projects: [project] }))
)
/**
 * No local code at all, which leaves the cloud's sessions alone.
 */
const inCloudAlone = aCodeEndpoint(cloud, null)
const readFirstPage = ({ page }: ReturnType<typeof aCodeEndpoint>) =>
  timed(async () => {
    // One after the other, so the time is the sum of 20 reads.
    for (let read = 0; read < 20; read++) await page.sessions.list.query({ projectId: "harbour" })
  })

const app = await OskaApp.install()
await app.startSignedIn("--headless")
const page = await app.window.page()
/** A hundred, one after the other. */
const ask = (path: string): Promise<number> =>
  page.evaluate(async (address) => {
    // The clock runs inside the page, so the way between this process and the browser is not
    // counted.
    const start = performance.now()
    for (let call = 0; call < 100; call++) await (await fetch(address)).text()
    return performance.now() - start
  }, path)
const input = encodeURIComponent(JSON.stringify({ json: {} }))

/**
 * Loaded once the app is up. A static import would run that module before any line here.
 */
const { default: starts } = await import("../../../journeys/start.bench.ts")

export default [
  {
    name: "100 questions of a page to this machine, against bare requests",
    measure: () => ask(`/api/code-trpc/pendingAsks.list?input=${input}`),
    limit: { times: 2, of: () => ask("/assets/missing.js") }
  },
  {
    name: "20 times the first page of 2,000 sessions here and 2,000 in the cloud, against the slower of the two",
    measure: () => readFirstPage(both!),
    limit: {
      times: 1.5,
      // Measured in turn, so the two don't slow each other. With 40 ms here and 60 ms in the cloud
      // this gives 60, and 1.5 times that is 90.
      of: async () => Math.max(await readFirstPage(here!), await readFirstPage(inCloudAlone))
    },
    runs: 15
  },
  {
    name: "10,000 changes of 100 sessions: reads",
    // Each of these three benches hears a burst of its own and takes one figure from it.
    measure: async () => (await hearBurst()).reads,
    unit: "",
    limit: 100
  },
  {
    name: "10,000 changes of 100 sessions: events",
    measure: async () => (await hearBurst()).events,
    unit: "",
    limit: 100
  },
  {
    name: "10,000 changes of 100 sessions: the longest task",
    measure: async () => (await hearBurst()).longestTask,
    limit: 20
  },
  ...starts.map((bench) =>
    Object.assign(bench, { name: `with coding on this machine, ${bench.name}` })
  )
] satisfies Bench[]
