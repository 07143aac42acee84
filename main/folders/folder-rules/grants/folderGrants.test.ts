import { mkdirSync, mkdtempSync, realpathSync, renameSync, rmSync, symlinkSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { createFolderGrants } from "./createFolderGrants.ts"
import { createPhysicalPaths, type WindowsFolders } from "./readNativeWindowsGrant.ts"
import { toShownEffectiveFolders } from "./shownFolders.ts"
import { isProtectedWindowsGrant, isTooBroadByPath } from "./tooBroadFolders.ts"
import { parseWindowsFolderCapturePath } from "./windowsFolders.ts"

const log = { warn: () => {} }

it.each([
  { folder: "/", isTooBroad: true },
  { folder: "/home", isTooBroad: true },
  { folder: "/home/ada", isTooBroad: true },
  { folder: "/home/ada/Library", isTooBroad: true },
  { folder: "/System/Volumes", isTooBroad: true },
  { folder: "/home/ada/Library/Caches", isTooBroad: false },
  { folder: "/home/adam", isTooBroad: false },
  { folder: "/home/ada/work", isTooBroad: false },
  { folder: "C:\\Users", home: "C:\\Users\\Ada", isTooBroad: true },
  { folder: "c:/Users/Ada", home: "C:\\Users\\Ada", isTooBroad: true },
  { folder: "C:\\Users\\Ada\\AppData", home: "C:\\Users\\Ada", isTooBroad: true },
  { folder: "C:\\Users\\Ada\\AppData\\Local", home: "C:\\Users\\Ada", isTooBroad: false },
  { folder: "D:\\", home: "C:\\Users\\Ada", isTooBroad: false }
])("knows whether $folder is too much", ({ folder, home = "/home/ada", isTooBroad }) => {
  expect(isTooBroadByPath(folder, home)).toBe(isTooBroad)
})

const appData = "C:\\Users\\Ada\\AppData"
const startup = `${appData}\\Roaming\\Microsoft\\Windows\\Start Menu\\Programs\\Startup`
const locations = {
  roamingAppData: `${appData}\\Roaming`,
  localAppData: `${appData}\\Local`,
  localLowAppData: `${appData}\\LocalLow`,
  startup,
  commonStartup: "E:\\Start"
}

it.each([
  { folder: appData, isProtected: true },
  { folder: "c:\\users", isProtected: true },
  { folder: "E:\\", isProtected: true },
  { folder: `${startup}\\Mine`, isProtected: true },
  { folder: `${appData}\\Local\\Oska`, isProtected: false },
  { folder: "D:\\", isProtected: false }
])("keeps $folder of Windows from being given: $isProtected", ({ folder, isProtected }) => {
  expect(isProtectedWindowsGrant(folder, locations)).toBe(isProtected)
})

/** A home with a folder in it, and the grants of its user. */
function aHome() {
  const root = realpathSync(mkdtempSync(join(tmpdir(), "grants-")))
  onTestFinished(() => rmSync(root, { recursive: true }))
  const homePath = join(root, "ada")
  mkdirSync(join(homePath, "work"), { recursive: true })
  return { homePath, grants: createFolderGrants({ windows: null, log, homePath }) }
}

it("gives the folder behind a link, by the path that the user knows", async () => {
  const { homePath, grants } = aHome()
  symlinkSync("work", join(homePath, "link"))
  expect(await grants.readFolderGrantInTime(join(homePath, "link"))).toEqual({
    status: "grantable",
    absolutePath: join(homePath, "work"),
    displayPath: "~/work"
  })
  symlinkSync("..", join(homePath, "up"))
  expect(await grants.readFolderGrantInTime(join(homePath, "up"))).toEqual({ status: "too_broad" })
  await expect(grants.readFolderGrantInTime(join(homePath, "gone"))).rejects.toThrow("ENOENT")
})

it("judges a folder that a change would make", async () => {
  const { homePath, grants } = aHome()
  const pickedPath = join(homePath, "new/deeper")
  expect(await grants.readChangedFolderGrant({ pickedPath, homePath })).toMatchObject({
    absolutePath: pickedPath,
    displayPath: "~/new/deeper"
  })
})

it("gives a stored folder no more when another one stands there", async () => {
  const { homePath, grants } = aHome()
  const absolutePath = join(homePath, "work")
  const record = { folderId: "1", absolutePath, displayPath: "~/work" }
  expect(await grants.readStoredFolder(record)).toMatchObject({ absolutePath })
  renameSync(absolutePath, join(homePath, "moved"))
  expect(await grants.readStoredFolder(record)).toBeNull()
  symlinkSync("moved", absolutePath)
  expect(await grants.readStoredFolder(record)).toBeNull()
})

it("gives nothing of a drive that was unplugged, though its folder has stayed", async () => {
  const { homePath } = aHome()
  const stick = join(homePath, "../stick")
  mkdirSync(join(stick, "photos"), { recursive: true })
  let isPlugged = true
  const deviceOf = async (path: string) => (isPlugged && path.startsWith(stick) ? 2 : 1)
  const grants = createFolderGrants({ windows: null, log, homePath, deviceOf })
  const granted = await grants.readFolderGrantInTime(join(stick, "photos"))
  if (granted.status !== "grantable") throw new Error("It can be given")
  const { status: _, ...folder } = granted
  const record = { folderId: "1", ...folder }
  expect(await grants.readStoredFolder(record)).toEqual(granted)
  isPlugged = false
  expect(await grants.readStoredFolder(record)).toBeNull()
})

/** Drives of a Windows machine, where S: stands for a folder on C:. */
const identity = (name: string) => ({
  volume: "1",
  id: Buffer.from(name).toString("hex").padEnd(32, "0").slice(-32)
})
function describeFolder(path: string): WindowsFolderDescriptor {
  const { drive, components } = parseWindowsFolderCapturePath(path)
  const rootSource =
    drive === "S" ? "\\Device\\HarddiskVolume3\\Users" : "\\Device\\HarddiskVolume3"
  return {
    drive,
    rootSource,
    rootIdentity: identity(rootSource),
    components: components.map((name) => ({ name, identity: identity(name) }))
  }
}
const missing = new Set(["C:\\Users\\Ada\\new"])
const windows: WindowsFolders = {
  readLocations: async () => locations,
  captureFolders: async (paths) =>
    paths.map((path) => (missing.has(path) ? null : describeFolder(path)))
}

it("judges a folder of Windows by what stands behind its drive's letter", async () => {
  const homePath = "C:\\Users\\Ada"
  const { readFolderGrant, readChangedFolderGrant } = createFolderGrants({ windows, log, homePath })
  const read = (pickedPath: string) => readFolderGrant({ pickedPath, homePath })
  expect(await read("S:\\Ada\\Docs")).toMatchObject({ absolutePath: "S:\\Ada\\Docs" })
  expect(await read("S:\\Ada")).toEqual({ status: "too_broad" })
  expect(await read("S:\\Ada\\AppData")).toEqual({ status: "too_broad" })
  expect(await read("C:\\Users\\Ada\\Docs")).toMatchObject({
    displayPath: "~\\Docs",
    windowsDescriptor: { drive: "C" }
  })
  const pickedPath = "C:\\Users\\Ada\\new"
  await expect(read(pickedPath)).rejects.toThrow("ENOENT")
  expect(await readChangedFolderGrant({ pickedPath, homePath })).toEqual({
    status: "grantable",
    absolutePath: pickedPath,
    displayPath: "~\\new"
  })
})

it("names configured folders by what stands behind them", () => {
  const toPhysical = createPhysicalPaths([describeFolder("C:\\Users\\Ada"), describeFolder("S:\\")])
  expect(toPhysical("\\\\server\\share\\Docs")).toBe("/device/mup/server/share/docs")
  expect(toPhysical("S:\\Ada\\Docs")).toBe("/device/harddiskvolume3/users/ada/docs")
  expect(toPhysical("C:\\Temp")).toBe("/device/harddiskvolume3/temp")
  expect(toPhysical("D:\\Temp")).toBeNull()
})

it("asks once for all who wait, and keeps nobody waiting for long", async () => {
  const asked: string[] = []
  const away = Promise.withResolvers<never>()
  const warnings: string[] = []
  const { readFolderGrantInTime } = createFolderGrants({
    windows: {
      ...windows,
      captureFolders(paths) {
        asked.push(paths[0]!)
        return away.promise
      }
    },
    log: { warn: (message) => warnings.push(message) },
    homePath: "C:\\Users\\Ada",
    deadlineMs: 1
  })
  const reads = [readFolderGrantInTime("N:\\Docs"), readFolderGrantInTime("N:\\Docs")]
  expect((await Promise.allSettled(reads)).map(({ status }) => status)).toEqual([
    "rejected",
    "rejected"
  ])
  expect(asked).toEqual(["N:\\Docs"])
  expect(warnings).toContain("local_folder_check_timed_out")
})

const stored = (folderId: string, absolutePath: string) => ({
  folderId,
  absolutePath,
  displayPath: absolutePath
})

it("shows which folders count for a chat, and which don't", () => {
  const checked = (folderId: string, absolutePath: string, isThere = true) => ({
    record: stored(folderId, absolutePath),
    folder: isThere
      ? { status: "grantable" as const, absolutePath, displayPath: `~${absolutePath}` }
      : null
  })
  expect(
    toShownEffectiveFolders({
      chatFolders: [checked("1", "/private/a"), checked("2", "/gone", false)],
      projectFolders: [checked("3", "/b")],
      settingsFolders: [checked("4", "/private/c")],
      excludedFolders: [stored("5", "/private")]
    })
  ).toEqual([
    { folderId: "1", displayPath: "~/private/a", isAvailable: true, isExcluded: true },
    { folderId: "2", displayPath: "/gone", isAvailable: false },
    { folderId: "3", displayPath: "~/b", isAvailable: true, source: "project" },
    { folderId: "4", displayPath: "~/private/c", isAvailable: true, source: "settings" },
    { folderId: "5", displayPath: "/private", isAvailable: true, source: "excluded" }
  ])
})
