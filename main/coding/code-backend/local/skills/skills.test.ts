/*
 * Tests LocalSkills at two depths. The first two tests use the host from aProjectHost and folders
 * on disk; the others build the class over a fake connection, whose answers each test supplies and
 * whose requests are recorded in order. That lets them check the params sent, the wording of
 * errors and the level of log lines without a runtime.
 */
import { mkdirSync, rmSync, writeFileSync } from "node:fs"
import { homedir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { addLogSink, type LogLine } from "../../../../base/telemetry/index.ts"
import {
  AppServerResponseError,
  type AttachedAppServerSession,
  type RpcAppServerConnection
} from "../../../agent-runtime/index.ts"
import { aProjectHost } from "../projects/fixtures/aProjectHost.ts"
import { LocalSkills } from "./LocalSkills.ts"

/**
 * Lays a skill out as a folder with a SKILL.md, whose front matter holds the name that the tests
 * look for.
 */
function writeSkill(folder: string, name: string): void {
  const path = join(folder, ".oska", "skills", name)
  mkdirSync(path, { recursive: true })
  writeFileSync(
    join(path, "SKILL.md"),
    `---\nname: ${name}\ndescription: Does ${name}\n---\nDo it.`
  )
}

it("lists the skills of all projects' folders that are still there", async () => {
  const { backend, folder, aFolder } = await aProjectHost()
  const { projects, skills } = backend
  const gone = aFolder("gone")
  // Both folders get a skill of the same name, so the projectId and directoryPath in the result
  // tell which one was listed.
  for (const place of [folder, gone]) writeSkill(place, "mend")
  const { id } = await projects.createLocalProject(folder, "Work")
  await projects.createLocalProject(gone, "Gone")
  // Removed only after its project was created, so the project is still known while its folder is
  // missing.
  rmSync(gone, { recursive: true })
  const listed = await skills.listHostSkills()
  expect(listed.skills).toMatchObject([{ name: "mend", projectId: id, directoryPath: folder }])
  expect(await skills.readSkills({ projectId: id })).toMatchObject({ skills: [{ name: "mend" }] })
  // An unknown project is no error: its missing folder becomes null, and the home folder is asked
  // instead with trustWorkspace off.
  expect(await skills.readSkills({ projectId: "no-project" })).toEqual({ skills: [] })
})

it("takes no folder for a place of skills that is not the project's own", async () => {
  const { backend, folder, aFolder } = await aProjectHost()
  const { projects, skills } = backend
  const { id } = await projects.createLocalProject(folder, "Work")
  expect(await skills.skillCheckout({ projectId: id })).toEqual({
    checkout: { projectId: id, directoryPath: folder },
    params: { projectRoot: folder, trustWorkspace: true }
  })
  // Without a project the given folder is ignored, not refused.
  expect(await skills.skillCheckout({ projectId: null, directoryPath: folder })).toEqual({
    checkout: { projectId: null, directoryPath: null },
    params: {}
  })
  await expect(
    skills.skillCheckout({ projectId: id, directoryPath: aFolder("other") })
  ).rejects.toMatchObject({
    code: "not_found",
    message: `Linked checkout not found for project ${id}`
  })
})

/** Answers each request of the runtime as a test says, and keeps what was asked. */
function withAnswers(answer: (method: string, params: any) => unknown) {
  // Params are pushed before the answer is worked out, so a request whose answer throws is
  // recorded as well. The array is shared with the test, which can read its length while calls are
  // running.
  const asked: unknown[] = []
  const connection = {
    requestParsed: async (method: string, params: unknown) => {
      asked.push(params)
      return answer(method, params)
    }
  } as unknown as RpcAppServerConnection
  return { asked, connection }
}

type Backend = ConstructorParameters<typeof LocalSkills>[0]

/**
 * No session is attached unless a test says so: the fields of more are spread last and replace the
 * defaults.
 */
const skillsOf = (connection: RpcAppServerConnection, more: object = {}) =>
  new LocalSkills({
    catalogueConnection: async () => connection,
    attachedSessions: { get: () => undefined },
    ...more
  } as unknown as Backend)

const state = (id: string, cwd?: string) => ({ state: { session: { id, cwd } } })

it("asks for the skills of the place that a message is written in", async () => {
  const { asked, connection } = withAnswers(() => ({ skills: [] }))
  const reloads: string[] = []
  const open = {
    ...state("now"),
    connection,
    // Notes how many requests had gone out when the reload was awaited. "reloaded before 0"
    // therefore proves that the reload came ahead of the first request.
    afterPluginReload: async () => void reloads.push("reloaded before " + asked.length)
  }
  const skills = skillsOf(connection, {
    attachedSessions: { get: (id: string) => (id === "open" ? open : undefined) },
    catalogue: {
      readLocalSession: async (id: string) => state(id, id === "stored" ? "/a" : undefined)
    }
  })
  // One id for each way to a place: "open" is attached and known to the runtime as "now", "stored"
  // has the folder /a, "without folder" is stored with no cwd, and undefined names no session. The
  // last two both end at the home folder.
  for (const sessionId of ["open", "stored", "without folder", undefined]) {
    await skills.readSkills({ sessionId })
  }
  const atHome = { cwd: homedir(), trustWorkspace: false }
  expect(asked).toEqual([{ sessionId: "now" }, { cwd: "/a", trustWorkspace: true }, atHome, atHome])
  // A single entry shows that only the attached session waits for a plugin reload.
  expect(reloads).toEqual(["reloaded before 0"])
})

it.each([
  { code: "conflict", message: "Wait until the agent has finished, then use this skill." },
  { code: "invalid_params", message: "This cloud skill could not be loaded: No: invalid_params" },
  { code: "internal_error", message: "No: internal_error" }
])("says why a skill of the registry can't be had: $code", async ({ code, message }) => {
  // The runtime's message repeats the code, so the second row can check that it is carried into
  // the new text, and the third that an unlisted code keeps its own message.
  const { connection } = withAnswers(() => {
    throw new AppServerResponseError(code, `No: ${code}`)
  })
  const session: unknown = { connection, state: { session: { id: "s1" } } }
  await expect(
    skillsOf(connection).importRegistrySkill(session as AttachedAppServerSession, "mend")
  ).rejects.toThrow(message)
})

it("leaves out a folder whose skills can't be listed, and warns unless it is gone", async () => {
  const lines: LogLine[] = []
  onTestFinished(addLogSink((line) => lines.push(line)))
  // Only requests for a project's folder carry projectRoot, so the user's own list succeeds while
  // both projects fail.
  const { connection } = withAnswers((_, { projectRoot }) => {
    if (projectRoot) throw new AppServerResponseError("internal_error", "No")
    return { skills: [{ name: "own" }] }
  })
  // The home folder exists and /is/gone should not, which gives one failure of each kind. The path
  // serves as project id too.
  const projects = [homedir(), "/is/gone"].map((path) => ({
    projectId: path,
    directoryPaths: [path]
  }))
  const skills = skillsOf(connection, { projects: { projectFolders: async () => projects } })
  expect(await skills.listHostSkills()).toEqual({
    skills: [{ name: "own", projectId: null, directoryPath: null }]
  })
  // The two folders are handled concurrently, so their lines may come in either order;
  // arrayContaining accepts both.
  expect(lines.map(({ level, message }) => [level, message.includes("folder is gone")])).toEqual(
    expect.arrayContaining([
      ["warn", false],
      ["info", true]
    ])
  )
})
