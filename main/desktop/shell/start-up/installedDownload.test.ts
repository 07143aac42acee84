/*
 * Checks which kind of download installedDownload names, with platform, environment and program
 * path all passed in, so that the machine running the tests has no say.
 */
import { expect, test } from "vitest"
import { installedDownload } from "./installedDownload.ts"

/**
 * An AppImage counts only when its file exists, and this test file does.
 */
const image = import.meta.filename

test.for([
  ["/tmp/.mount_Oska/node", { APPIMAGE: image, APPDIR: "/tmp/.mount_Oska" }, "linux-appimage"],
  ["/home/ada/oska/node", { APPIMAGE: image, APPDIR: "/tmp/.mount_Editor" }, null],
  ["/opt/Oska/oska", {}, "linux-deb"],
  ["/opt/sources/oska/node_modules/node/bin/node", {}, null],
  ["/usr/bin/node", {}, null],
  // The folder itself is no program within it.
  ["/tmp/.mount_Oska", { APPIMAGE: image, APPDIR: "/tmp/.mount_Oska" }, null],
  ["/tmp/.mount_Oska2/node", { APPIMAGE: image, APPDIR: "/tmp/.mount_Oska" }, null]
] as const)("%s was installed with %j as %s", ([execPath, env, kind]) => {
  expect(installedDownload({ platform: "linux", execPath, env })).toBe(kind)
})

// The path has no node_modules in it and so passes as packaged, which leaves the platform alone to
// decide.
test.for([
  ["darwin", "mac"],
  ["win32", "windows"],
  ["freebsd", null]
] as const)("tells on %s what was downloaded without a look at it", ([platform, kind]) => {
  expect(installedDownload({ platform, env: {}, execPath: "/Apps/Oska/oska" })).toBe(kind)
})
