import { expect, test } from "vitest"
import { installedDownload } from "./installedDownload.ts"

const image = import.meta.filename

test.for([
  ["/tmp/.mount_Oska/node", { APPIMAGE: image, APPDIR: "/tmp/.mount_Oska" }, "linux-appimage"],
  ["/home/ada/oska/node", { APPIMAGE: image, APPDIR: "/tmp/.mount_Editor" }, null],
  ["/opt/Oska/oska", {}, "linux-deb"],
  ["/opt/sources/oska/node_modules/node/bin/node", {}, null],
  ["/usr/bin/node", {}, null]
] as const)("%s was installed with %j as %s", ([execPath, env, kind]) => {
  expect(installedDownload({ execPath, env })).toBe(kind)
})
