/*
 * Runs collectSessions against hand-made routes and a real temporary folder, so that both the
 * returned index and the written transcripts can be checked. A test describes projects and their
 * pages of sessions, and collect serves them through cursors that are page numbers as text. The
 * session and message pages asked for end up in asked, and the errors that were passed over in
 * skipped. The workspace stays until the test has finished, since the assertions still read its
 * files.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { aSession } from "../../code-backend/fixtures/aCodeEndpoint.ts"
import type { CodeProcedures } from "./CodeProcedures.ts"
import { collectSessions } from "./collectSessions.ts"

const since = "2026-12-17T00:00:00.000Z"
/**
 * One millisecond short of since. The window includes its own start, so a session bumped at since
 * is kept and one bumped here is not.
 */
const before = "2026-12-16T23:59:59.999Z"

const local = (id: string, rootPath: string): Project => ({
  kind: "local",
  id,
  name: id,
  rootPaths: [rootPath],
  cloudProjectId: null,
  cloudProject: null
})

interface Coding {
  readonly projects: readonly Project[]
  /** By project, in pages. One without any can't be read. */
  readonly sessions: Readonly<Record<string, readonly (readonly CodeSession[])[]>>
  /** How many pages of messages each session has. */
  readonly messagePages?: number
}

const nextOf = (place: number, pages: number) => (place + 1 < pages ? `${place + 1}` : null)

/** Collects from sessions that each say their id. `asked` has the pages that were read. */
async function collect({ projects, sessions, messagePages = 1 }: Coding) {
  const workspace = mkdtempSync(join(tmpdir(), "collect-"))
  onTestFinished(() => rmSync(workspace, { recursive: true, force: true }))
  const asked: string[] = []
  const skipped: unknown[] = []
  const codeRoutes = {
    projects: {
      // Names itself as the next page, for ever.
      list: {
        // The first request has no cursor and gets the projects. The second asks for "same", gets
        // nothing and is pointed to "same" again, which is where readPages has to stop.
        query: async ({ cursor = "" }) => ({ items: cursor ? [] : projects, nextCursor: "same" })
      }
    },
    sessions: {
      list: {
        query: async ({ projectId = "", cursor = "0" }) => {
          asked.push(`${projectId} ${cursor}`)
          const pages = sessions[projectId]
          // A project without an entry fails here, which should cost that project alone.
          if (!pages) throw new Error("Away")
          return { items: pages[Number(cursor)], nextCursor: nextOf(Number(cursor), pages.length) }
        }
      },
      messages: {
        query: async ({ sessionId = "", cursor = "0" }) => {
          asked.push(`${sessionId} ${cursor}`)
          const message: Partial<CodeSessionMessage> = {
            role: "user",
            contentChunks: [{ type: "text", text: `I am ${sessionId}` }]
          }
          // With two pages, cursor "0" leads to "1", and "1" leads to null, which ends the
          // reading.
          return { messages: [message], nextCursor: nextOf(Number(cursor), messagePages) }
        }
      }
    }
  } as unknown as CodeProcedures
  const collected = await collectSessions({
    codeRoutes,
    workspace,
    since,
    isOwnFolder: (folder) => folder.startsWith("/runs/"),
    signal: new AbortController().signal,
    onSkipped: (error) => skipped.push(error)
  })
  return { ...collected, workspace, asked, skipped }
}

it("reads each session of the window once, and goes on past what it can't read", async () => {
  const recent = aSession({ id: "recent", cwd: "/shop/worktree" })
  const cloud = aSession({ id: "cloud", currentHostKind: "cloud", cwd: "/there", title: "Ship it" })
  const { sessions, directories, workspace, skipped } = await collect({
    projects: [local("away", "/away"), local("shop", "/shop"), local("twin", "/shop")],
    sessions: {
      shop: [[recent, cloud], [aSession({ id: "just", bumpedAt: since })]],
      twin: [[recent]]
    }
  })
  expect(skipped).toHaveLength(1)
  expect(sessions.map(({ id, source, project }) => [id, source, project.name])).toEqual([
    ["recent", "local", "shop"],
    ["cloud", "web", "shop"],
    ["just", "local", "shop"]
  ])
  // "/away" is missing because folders count once a transcript of theirs is written, and "/there"
  // because a cloud session's folder is not on this machine.
  expect(directories).toEqual(["/shop", "/shop/worktree"])
  for (const { id, path } of sessions) {
    expect(readFileSync(join(workspace, path), "utf8")).toContain(`I am ${id}\n`)
    // No permission bit may be set for group or others, as transcripts hold what the user said.
    expect(statSync(join(workspace, path)).mode & 0o077).toBe(0)
  }
  // The twin project lists "recent" again, which must not leave a fourth file.
  expect(readdirSync(join(workspace, "sessions"))).toHaveLength(3)
})

it("reads no further than it has to", async () => {
  const { asked } = await collect({
    projects: [local("shop", "/shop")],
    sessions: { shop: [[aSession({ id: "a" })], [aSession({ id: "b", bumpedAt: before })], []] },
    messagePages: 1000
  })
  // Page 1 has no session inside the window, so page 2 is not asked for.
  expect(asked.filter((page) => page.startsWith("shop"))).toEqual(["shop 0", "shop 1"])
  // Two session pages and at most ten message pages for "a" make 12 requests, far from the 1000 on
  // offer.
  expect(asked.length).toBeLessThan(50)
})

it("leaves out reviews of its own", async () => {
  const { sessions } = await collect({
    projects: [local("sporle", "/runs/1"), local("none", "/elsewhere")],
    sessions: {
      sporle: [[aSession({ id: "left" })]],
      none: [[aSession({ id: "moved", cwd: "/runs/2" }), aSession({ id: "work" })]]
    }
  })
  // "left" goes because of its project's root, and "moved" because of its own folder, though its
  // project lies elsewhere.
  expect(sessions.map(({ id }) => id)).toEqual(["work"])
})
