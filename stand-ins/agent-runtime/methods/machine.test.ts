/*
 * Drives a runtime through its requests and compares the answers with what is then on disk:
 * worktrees, skill folders and the settings file. Each test takes its own home and folder from
 * aHome, so none depends on what another left behind. Repositories, plugins and the first settings
 * are put in place before the runtime starts, and later steps build on the state that earlier
 * requests made. That is why the order of the calls within a test matters.
 */
import { execFileSync } from "node:child_process"
import { existsSync, mkdirSync, readFileSync, symlinkSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { readState, startSession, type RuntimeProcess } from "../fixtures/RuntimeProcess.ts"

/**
 * The identity goes with each call, so commits work on a machine where git has no user. A git
 * command that fails throws here and ends the test at its cause.
 */
const git = (cwd: string, ...args: readonly string[]) =>
  String(execFileSync("git", ["-c", "user.name=A", "-c", "user.email=a@b", ...args], { cwd }))

/**
 * The branch is named outright, so the setup doesn't hang on the machine's default. The commit
 * gives new worktrees something to check out.
 */
function makeRepository(folder: string): void {
  git(folder, "init", "--quiet", "--initial-branch=main")
  writeFileSync(join(folder, "notes.md"), "One\n")
  git(folder, "add", ".")
  git(folder, "commit", "--quiet", "--message=One")
}

/**
 * The runtime picks the place of the worktree, so the path is read back from the session's state
 * and is not the `cwd` that was passed in.
 */
const startInWorktree = async (runtime: RuntimeProcess, cwd: string, prompt: string) => {
  const worktree = { kind: "auto" as const, prompt }
  const agentConfig = { cwd, workspaceRoots: [cwd], worktree }
  const sessionId = await startSession(runtime, cwd, { agentConfig })
  const state = await readState(runtime, sessionId)
  return { sessionId, path: state.session.cwd ?? "" }
}

it("removes the worktree of a session that is put away, unless work would be lost", async () => {
  const { folder, start } = aHome()
  makeRepository(folder)
  const runtime = await start()
  // The first worktree stays untouched, the second gets an uncommitted file, and the third gets a
  // commit that no branch holds.
  const [clean, changed, detached] = [
    await startInWorktree(runtime, folder, "Leave it as it is"),
    await startInWorktree(runtime, folder, "Change something"),
    await startInWorktree(runtime, folder, "Commit to no branch")
  ]
  // The branch name comes from the prompt: "Change something" turns into "change-something",
  // followed by an ending that the pattern leaves open.
  expect(git(changed.path, "branch", "--show-current")).toMatch(/^oska\/change-something-/)
  writeFileSync(join(changed.path, "new.md"), "Two\n")
  // On a detached HEAD the next commit belongs to no branch. It is an empty commit, so no changed
  // file can be the reason why this worktree is kept.
  git(detached.path, "checkout", "--quiet", "--detach")
  git(detached.path, "commit", "--quiet", "--allow-empty", "--message=Two")

  for (const { sessionId } of [clean, changed, detached]) {
    await runtime.ask("session/archive", { sessionId, archived: true })
  }
  // This session goes altogether while the detached one is only archived. Below, just the worktree
  // of the deleted session is in `worktreeIds`, though both are in `unverifiedWorktreeIds`.
  await runtime.ask("session/delete", { sessionId: changed.sessionId })
  expect([clean, changed, detached].map(({ path }) => existsSync(path))).toEqual([
    false,
    true,
    true
  ])

  // The figures are taken from an event and not from the answer, and the test waits for the event
  // that is marked complete.
  await runtime.ask("storage/usage/read", {})
  const { snapshot } = await runtime.hear("storage/usage/updated", ({ complete }) => complete)
  // A worktree's id is the last two parts of its path: one that ends in "worktrees/a/b" has the id
  // "a/b".
  const [id, detachedId] = [changed, detached].map(({ path }) =>
    path.split("/").slice(-2).join("/")
  )
  expect(snapshot?.leftoverCleanup).toMatchObject({
    worktreeIds: [id],
    unverifiedWorktreeIds: [id, detachedId],
    unknownFolders: []
  })
  // Without `withChanges` the uncommitted file keeps the worktree where it is, and the answer
  // names the reason. The same request with the flag then removes it, file and all.
  const remove = { worktreeIds: [id ?? ""], folderIds: [] }
  expect(await runtime.ask("storage/leftovers/remove", remove)).toEqual({
    removed: [],
    kept: [{ id, reason: "uncommitted" }]
  })
  expect(existsSync(join(changed.path, "new.md"))).toBe(true)
  const removed = await runtime.ask("storage/leftovers/remove", { ...remove, withChanges: true })
  expect([removed, existsSync(changed.path)]).toEqual([{ removed: [id], kept: [] }, false])
})

it("finds the sessions in copies of a folder again when that is a project once more", async () => {
  const { folder, start } = aHome()
  makeRepository(folder)
  const runtime = await start()
  // This session's folder is the worktree, so it can't match the project's root directly and has
  // to be found through the main folder of the copy.
  await startInWorktree(runtime, folder, "Work beside me")
  const projectOf = async () => {
    const { project } = await runtime.ask("projects/create", { rootPath: folder, name: "Work" })
    const { items } = await runtime.ask("session/list", { limit: 1 })
    expect(items[0]?.project).toEqual({ kind: "local", id: project.id })
    return project.id
  }
  // Removing the project takes its stamp off the session. The second call makes a project with a
  // new id and expects the session to carry that one.
  await runtime.ask("projects/remove", { id: await projectOf() })
  await projectOf()
})

it("pages through sessions while one of them moves to the top", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const ids: string[] = []
  for (const title of ["a", "b", "c", "d", "e"]) {
    // Each id goes to the front, so `ids` runs from the newest to the oldest, as the list does: e,
    // d, c, b, a.
    ids.unshift(await startSession(runtime, folder, { title }))
  }
  const list = (cursor?: string | null) =>
    runtime.ask("session/list", { limit: 2, ...(cursor && { cursor }) })
  const first = await list()
  // The first page holds e and d, which makes c the next in line. The message lifts c above the
  // cursor, so the second page must go on with b and a, neither repeating d nor leaving out b.
  const [, , third = ""] = ids
  await runtime.ask("session/turn/enqueue", {
    sessionId: third,
    idempotencyKey: "up",
    entries: [{ role: "user", content: [{ type: "text", text: "Hello" }], annotations: {} }]
  })
  const second = await list(first.nextCursor)
  expect([...first.items, ...second.items].map(({ id }) => id)).toEqual([
    ids[0],
    ids[1],
    ids[3],
    ids[4]
  ])
  expect(second.nextCursor).toBeNull()
})

it("places sessions in the project that has their folder", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  // The session is there before the project, so the project has to reach back to it.
  const sessionId = await startSession(runtime, folder)
  const { project } = await runtime.ask("projects/create", { rootPath: folder, name: "Work" })
  const stamp = { kind: "local" as const, id: project.id }
  const query = { limit: 1, projects: [stamp], include: ["total" as const] }
  expect(await runtime.ask("session/list", query)).toMatchObject({
    items: [{ id: sessionId, project: stamp }],
    total: 1
  })
  // A session that is left out of the items still has its project told, under its id.
  const excluded = { limit: 1, excludeSessionIds: [sessionId] }
  expect(await runtime.ask("session/list", excluded)).toMatchObject({
    items: [],
    excludedProjects: { [sessionId]: stamp }
  })

  const link = { cloudProjectId: "cloud", name: "Cloud", owner: "me" }
  const other = join(folder, "other")
  mkdirSync(other)
  // `other` is linked first, so the cloud project has a local one by the time `folder` is linked.
  // "Work" is then merged into that one, which keeps its id, and the session of "Work" moves
  // along.
  const linked = await runtime.ask("projects/link", { ...link, rootPath: other })
  const merged = await runtime.ask("projects/link", { ...link, rootPath: folder })
  expect(merged.project).toMatchObject({ id: linked.project.id, mergedIds: [project.id] })
  // The folder now belongs to a project with a cloud project of its own, so a different one is
  // refused.
  expect(
    await runtime.refusalOf("projects/link", { ...link, rootPath: folder, cloudProjectId: "x" })
  ).toMatchObject({ code: "conflict" })
  const { items } = await runtime.ask("session/list", { limit: 1 })
  expect(items[0]?.project?.id).toBe(linked.project.id)
})

it("keeps skills in their folder", async () => {
  const { home, folder, start } = aHome()
  const runtime = await start()
  const skill = { name: "minutes", description: "Writes: minutes", body: "Be short.\n", assets: {} }
  const assets = { "parts/head.md": "# Minutes\n" }
  const written = await runtime.ask("skills/local/write", { ...skill, assets })
  expect(written.skill).toMatchObject({ ...skill, assets, enabled: true })
  // Writing over a skill that exists takes the version last seen; without it the write is a
  // conflict.
  expect(await runtime.refusalOf("skills/local/write", skill)).toMatchObject({ code: "conflict" })
  const expectedVersion = written.skill.version
  // A write replaces the whole skill: the assets are empty this time, so the earlier asset file
  // must be gone.
  await runtime.ask("skills/local/write", { ...skill, expectedVersion })
  expect(existsSync(join(home, "skills/minutes/parts/head.md"))).toBe(false)

  const outside = join(folder, "outside")
  mkdirSync(outside)
  mkdirSync(join(home, "skills", "linked"))
  // The link lies inside the skill's folder but leads out of it, so "way/asset" would land in
  // `outside` without a ".." in its path.
  symlinkSync(outside, join(home, "skills", "linked", "way"))
  const wrong = [
    { ...skill, name: "../minutes" },
    { ...skill, name: "new", assets: { "../../config.toml": "" } },
    { ...skill, name: "new", assets: { "/tmp/asset": "" } },
    { ...skill, name: "linked", assets: { "way/asset": "" } }
  ]
  for (const params of wrong) {
    expect(await runtime.refusalOf("skills/local/write", params)).toMatchObject({
      code: "invalid_params"
    })
  }
  // A refusal could still come after the file was written, so the disk is checked too.
  expect(existsSync(join(outside, "asset"))).toBe(false)

  await runtime.ask("skills/local/setEnabled", { name: "minutes", enabled: false })
  const { skills } = await runtime.ask("skills/list", { cwd: folder, trustWorkspace: false })
  expect(skills).toMatchObject([{ name: "minutes", source: "user", enabled: false }])
})

it("switches off the plugins that are in another one's way", async () => {
  const { home, start } = aHome()
  for (const name of ["first", "second", "broken"]) {
    mkdirSync(join(home, "plugins", name), { recursive: true })
    // A lone "{" is no JSON, so this plugin shows up as the one issue and not in the list.
    const manifest = name === "broken" ? "{" : JSON.stringify({ namespace: "both" })
    writeFileSync(join(home, "plugins", name, "plugin.json"), manifest)
  }
  const runtime = await start()
  const { plugins, issues } = await runtime.ask("plugins/local/list", {})
  // Neither plugin wins the shared namespace: both are held back, and each names the other.
  expect(plugins).toMatchObject([
    { name: "first", effective: "namespace_collision", collidesWith: ["second"] },
    { name: "second", effective: "namespace_collision", collidesWith: ["first"] }
  ])
  expect(issues).toHaveLength(1)
  const turnOn = { name: "second", enabled: true }
  expect(await runtime.refusalOf("plugins/local/setEnabled", turnOn)).toMatchObject({
    data: { configChangeReason: "namespace_collision", collidesWith: ["first"] }
  })
  // With `turnOffCollisions` the same request goes through, and the answer tells which plugin had
  // to give way.
  expect(
    await runtime.ask("plugins/local/setEnabled", { ...turnOn, turnOffCollisions: true })
  ).toMatchObject({ plugin: { effective: "on" }, turnedOff: ["first"] })
})

it("reads its settings from a file that people write, and tells what is wrong in it", async () => {
  const { home, start } = aHome()
  const file = join(home, "config.toml")
  // A string stands where telemetry wants true or false. That costs one warning, while the rest of
  // the file still counts.
  writeFileSync(file, '# Mine\ntelemetry = "no"\n[worktrees]\nlimit = 3\n')
  const runtime = await start()
  const { config } = (await runtime.ask("config/read", {})).runtime
  expect(config.worktrees).toEqual({ limit: 3, auto: false })
  expect(config.validationWarnings).toHaveLength(1)
  expect(await runtime.ask("config/telemetry/update", { enabled: false })).toMatchObject({
    failures: [],
    setting: { enabled: false }
  })
  // Only the value itself is replaced; the comment and the other lines stay as they were written.
  expect(readFileSync(file, "utf8")).toBe("# Mine\ntelemetry = false\n[worktrees]\nlimit = 3\n")

  // The open quote makes the whole file unreadable as TOML. The refusal must not quote the line,
  // since it may hold a key, and saving a setting must fail without touching the file.
  writeFileSync(file, 'api_key = "secret\n')
  const start1 = { idempotencyKey: "one", agentConfig: { workspaceRoots: [] }, historyLimit: 1 }
  const refusal = await runtime.refusalOf("session/start", start1)
  expect(refusal).toMatchObject({ code: "invalid_params", data: { reason: "oska_config_invalid" } })
  expect(JSON.stringify(refusal)).not.toContain("secret")
  expect((await runtime.ask("config/telemetry/update", { enabled: true })).failures).toHaveLength(1)
  expect(readFileSync(file, "utf8")).toContain("secret")
  // It starts all the same, or nobody could be told.
  await start()
})
