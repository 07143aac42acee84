/*
 * Checks the smaller parts of folder access, each on its own: the debug events about failures, the
 * list of the app's own data folders, the folders of the settings, and the reading of a chat's
 * project. The tests put in the clock, the tracking call and the service's answers themselves, so
 * that limits and failures can be played through without waiting. No test builds on what another
 * has left behind, but the last one swaps the global timers and gives them back at its end.
 */
import { mkdirSync, symlinkSync } from "node:fs"
import { release } from "node:os"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { createProjectReads } from "./createProjectReads.ts"
import { createSettingsFolders } from "./createSettingsFolders.ts"
import { DesktopFolderAccessDebugEvents } from "./DesktopFolderAccessDebugEvents.ts"
import { ada, aFolder, aHome, silent } from "./fixtures/aHome.ts"
import { listOskaDataFolders } from "./listOskaDataFolders.ts"

it("reports each kind of failure once in a while, and nothing of people's files", () => {
  const sent: unknown[] = []
  let now = 0
  const { send } = new DesktopFolderAccessDebugEvents({
    track: (_name, properties) => sent.push(properties),
    now: () => now
  })
  const failure = "page_action"
  // The message holds a path, so it is told as "other" and chat_id gets no value, while the bare
  // EACCES further down goes out as it is.
  send({ failure, error_code: "ENOENT: no such file, '/home/ada/secret'", chat_id: null })
  // One millisecond short of a minute after the first page_action, so the next one is dropped. The
  // bridge_open still goes out, as each kind is held back by itself.
  now = 59_999
  send({ failure, error_code: "second" })
  send({ failure: "bridge_open", attempt_count: 2 })
  // A full minute after the last page_action that was sent. The one dropped at 59,999 must not
  // have started the wait anew.
  now = 60_000
  send({ failure, error_code: "EACCES" })
  const about = { os_version: release() }
  expect(sent).toEqual([
    { failure, error_code: "other", ...about },
    { failure: "bridge_open", attempt_count: 2, ...about },
    { failure, error_code: "EACCES", ...about }
  ])
})

// A property that is unknown, out of range or of the wrong form is left out, and the event goes
// out without it: 429 stays as an http_status, 600 does not. An exit_code may be larger than a
// signed 32-bit number.
it.each([
  { event: { failure: "bridge_open", http_status: 429 }, is: { http_status: 429 } },
  { event: { failure: "bridge_open", http_status: 600 }, is: {} },
  { event: { failure: "bridge_open", folder: "/home/ada" }, is: {} },
  { event: { failure: "bridge_open", chat_id: "/home/ada", close_code: 999 }, is: {} },
  { event: { failure: "files_layer_exited", exit_code: 3221225477 }, is: { exit_code: 3221225477 } }
])("tells of a failure only what everybody may know: $event", ({ event, is }) => {
  const sent: unknown[] = []
  new DesktopFolderAccessDebugEvents({ track: (...told) => sent.push(told[1]) }).send(event)
  expect(sent).toEqual([{ failure: event.failure, os_version: release(), ...is }])
})

it("names the app's own data by both paths", async () => {
  const { at } = aHome("disk")
  mkdirSync(at("Library"))
  // A relative target is read from the folder that holds the link, so Library/Caches leads to
  // disk.
  symlinkSync("../disk", join(at("Library"), "Caches"))
  const paths = {
    userData: at("disk/data"),
    sessionData: at("disk/data"),
    logs: at("logs"),
    crashDumps: "",
    home: at(".")
  }
  // Real paths come first, then those given that differ from them. The folder named twice appears
  // once, and the empty crashDumps not at all.
  const folders = await listOskaDataFolders({ paths, appId: "app.test", platform: "darwin" })
  expect(folders).toEqual([
    at("disk/data"),
    at("logs"),
    at("disk/oska-updater"),
    at("disk/app.test"),
    at("disk/app.test.ShipIt"),
    at("Library/Caches/oska-updater"),
    at("Library/Caches/app.test"),
    at("Library/Caches/app.test.ShipIt")
  ])
})

it("says whether the assistant reaches less without a folder of the settings", async () => {
  const { store, owners } = aHome()
  const { removeSettingsFolder, setSettingsFolderTier } = createSettingsFolders({
    store,
    owners,
    log: silent
  })
  const [work, diary] = [aFolder("/work"), aFolder("/private/diary")]
  const hidden = aFolder("/private")
  const tier = "ask"
  store.saveAllowedSettingsFolders(ada, [
    { ...work, tier },
    { ...diary, tier }
  ])
  store.saveExcludedSettingsFolders([hidden])
  await setSettingsFolderTier(work.folderId, "read_only")
  expect(store.readSettingsFolders(ada).allowed[0]).toEqual({ ...work, tier: "read_only" })
  const narrows = async (list: "allowed" | "excluded", folderId: string) =>
    (await removeSettingsFolder(list, folderId)).narrows
  // The diary lies in the excluded /private, so the assistant loses nothing with it. Taking away
  // an exclusion narrows nothing either.
  expect(await narrows("allowed", diary.folderId)).toBe(false)
  expect(await narrows("allowed", work.folderId)).toBe(true)
  expect(await narrows("allowed", work.folderId)).toBe(false)
  expect(await narrows("excluded", hidden.folderId)).toBe(false)
  expect(store.readSettingsFolders(ada)).toEqual({ allowed: [], excluded: [] })
})

it("keeps a chat in its project while the service is slow or away", async () => {
  vi.useFakeTimers()
  const answers: (() => Promise<string | null>)[] = [
    async () => "tides",
    () => new Promise(() => {}),
    () => Promise.reject(new Error("offline"))
  ]
  const readProject = createProjectReads({
    store: { readProjectFolders: (projectId, owner) => ({ projectId, owner, folders: [] }) },
    // Each read takes the next answer: one that comes, one that never does, one that fails.
    findProjectId: () => answers.shift()!()
  })
  for (let read = 0; read < 3; read++) {
    const project = readProject({ chatId: "chat" }, ada)
    // The second answer never settles, so that read has to end by a time limit within these 500
    // ms.
    await vi.advanceTimersByTimeAsync(500)
    expect(await project).toMatchObject({ projectId: "tides" })
  }
  vi.useRealTimers()
})
