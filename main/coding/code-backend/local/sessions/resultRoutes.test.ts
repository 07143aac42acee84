/*
 * Gives the artifact and worktree routes one answer that mixes readable with unreadable entries,
 * and checks that only the readable ones come out.
 */
import { expect, it } from "vitest"
import type { z } from "zod"
import { LocalSessionCreation } from "../creation/LocalSessionCreation.ts"
import { makeResultRoutes } from "./resultRoutes.ts"

const artifact = {
  id: "one",
  sessionId: "session",
  kind: "pull_request",
  provider: "github",
  externalKey: "ann/tools#1",
  externalUrl: "https://github.com/ann/tools/pull/1",
  discoveredAt: 0
}

it("shows the other results of a session when one can't be read", async () => {
  // Both routes send the same request, so one answer serves them. The second worktree has no cwd,
  // so it fails its schema and is dropped.
  const answer = {
    artifacts: [{ id: "two", kind: "of the future" }, artifact, null],
    worktrees: [{ cwd: "/notes", branch: "main" }, { path: "/notes" }]
  }
  const connection = {
    requestParsed: async (_: string, _params: object, schema: z.ZodType) => schema.parse(answer)
  }
  // The session has no cwd, so /notes matches nothing and isCurrent comes out false.
  const session = { codeSessionId: "session", projectId: "notes", state: { session: {} } }
  const routes = makeResultRoutes({
    attachedSessions: { get: () => ({ ...session, connection }) },
    creation: new LocalSessionCreation({} as never)
  } as never)
  const { artifacts } = await routes.listArtifacts({ sessionId: "session" })
  expect(artifacts.map(({ id }) => id)).toEqual(["one"])
  const { worktrees } = await routes.listWorktrees({ sessionId: "session" })
  expect(worktrees).toEqual([{ cwd: "/notes", branch: "main", isCurrent: false }])
})
