/*
 * Checks how entries for the desktop are written, judged and removed, and how its tools are run.
 * The tests work on real files under a temporary home, whose .local folder is cleared before each
 * of them. They share one set of options, for an app that runs as an AppImage, and the paths
 * worked out from it.
 */
import { it } from "@effect/vitest"
import { Effect } from "effect"
import {
  chmodSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeEach, describe, expect } from "vitest"
import type { LinuxDesktopEntryOptions } from "./desktopEntryOptions.ts"
import { releaseAppImageDesktopEntrySync, systemEntryStartsTheApp } from "./existingEntries.ts"
import { writeAppEntry } from "./introduceToDesktop.ts"
import { renderPortalEntry } from "./renderEntries.ts"
import { resolveLinuxXdgDataPaths } from "./resolveLinuxXdgDataPaths.ts"
import { runDesktopTool } from "./runDesktopTool.ts"

const home = mkdtempSync(join(tmpdir(), "linux-desktop-"))
/**
 * Lies outside .local, so it outlasts the clearing between tests.
 */
const iconSourcePath = join(home, "oska.png")
writeFileSync(iconSourcePath, "a picture")
beforeEach(() => rmSync(join(home, ".local"), { recursive: true, force: true }))
afterAll(() => rmSync(home, { recursive: true }))

/**
 * The AppImage's path holds a space, a dollar sign and a percent sign, which need care in an Exec
 * line.
 */
function someOptions(changes: Partial<LinuxDesktopEntryOptions> = {}): LinuxDesktopEntryOptions {
  return {
    platform: "linux",
    isPackaged: true,
    appId: "app.test",
    productName: "An App",
    schemes: ["example"],
    env: { APPIMAGE: "/home/a b/$1/100%/App.AppImage" },
    execPath: "/tmp/mount/app",
    homeDir: home,
    iconSourcePath,
    installer: "linux-appimage",
    ...changes
  }
}
const paths = resolveLinuxXdgDataPaths(someOptions())

it.effect("tells the desktop how to start the app, and its icon", () =>
  Effect.gen(function* () {
    yield* writeAppEntry(someOptions())
    // TryExec takes the path as it is, while Exec is escaped. The dollar sign gets a backslash
    // that is itself doubled, and the percent sign is doubled because a single one begins a field
    // code such as %U.
    expect(readFileSync(join(home, ".local/share/applications/app.test.desktop"), "utf8")).toBe(
      String.raw`[Desktop Entry]
Type=Application
Name=An App
Icon=${paths.iconPath}
TryExec=/home/a b/$1/100%/App.AppImage
Exec="/home/a b/\\$1/100%%/App.AppImage" %U
Terminal=false
StartupWMClass=An App
MimeType=x-scheme-handler/example;
Categories=Office;
`
    )
    expect(paths.themeIconPaths.map((path) => readFileSync(path, "utf8"))).toEqual(["a picture"])
  })
)

it("names the app to the desktop's portal", () => {
  // Left as it is, the line break in the name would end the Name line early.
  const entry = renderPortalEntry({ productName: "A\nB", icon: "app", launchPath: "/a b" })
  expect(entry.split("\n")).toEqual([
    "[Desktop Entry]",
    "Type=Application",
    String.raw`Name=A\nB`,
    "Icon=app",
    "TryExec=/a b",
    `Exec="/a b" %U`,
    "Terminal=false",
    "NoDisplay=true",
    ""
  ])
})

describe("of entries that are there", () => {
  it("finds the program that a package has installed", () => {
    const program = join(home, "a program")
    writeFileSync(program, "")
    const isFound = (exec: string) => {
      write(`[Desktop Entry]\nExec=${exec} %U\n`)
      return systemEntryStartsTheApp(paths.desktopName, paths.applicationsDir)
    }
    // The file exists but may not be executed yet, so the entry does not count.
    expect(isFound(`"${program}"`)).toBe(false)
    chmodSync(program, 0o755)
    // The bare "program" fails because it is not absolute. "/bin/sh" shows that a path without
    // quotes is read as well.
    expect([`"${program}"`, "program", "/bin/sh"].map(isFound)).toEqual([true, false, true])
    expect(systemEntryStartsTheApp("missing.desktop", paths.applicationsDir)).toBe(false)
  })

  it.for([
    { exec: "/home/a/App.AppImage", isReleased: true },
    { exec: "/opt/app", isReleased: false }
  ])("gives up what an AppImage left behind: $exec, $isReleased", ({ exec, isReleased }) => {
    // The options run /tmp/mount/app. App.AppImage is another path with the telling ending, so its
    // entry is stale; /opt/app differs too but lacks the ending, so its entry stays.
    write(`Exec=${exec} %U\n`)
    expect(releaseAppImageDesktopEntrySync(paths, someOptions())).toBe(isReleased)
    expect(existsSync(paths.desktopEntryPath)).toBe(!isReleased)
  })
})

it.live("runs a tool for its exit code, and knows when it is not installed", () =>
  Effect.gen(function* () {
    // CODE comes only from the environment handed over, so 3 shows that it reached the tool. It
    // also shows that an exit code other than zero is a result and not a failure.
    expect(yield* run("sh", "-c", "exit $CODE")).toBe(3)
    // A tool that cannot be found does fail, and the flip makes that error the value to look at.
    expect(yield* Effect.flip(run("no-such-tool"))).toMatchObject({ reason: { _tag: "NotFound" } })
  })
)

/**
 * Replaces the user's whole entry, so one test can try several programs in turn.
 */
function write(text: string): void {
  mkdirSync(paths.applicationsDir, { recursive: true })
  writeFileSync(paths.desktopEntryPath, text)
}

function run(command: string, ...args: string[]) {
  return Effect.scoped(runDesktopTool(command, args, { CODE: "3" }))
}
