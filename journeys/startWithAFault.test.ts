import { spawnSync } from "node:child_process"
import {
  appendFileSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

interface Fault {
  readonly fault: string
  readonly arrange: (app: OskaApp) => void
  readonly args?: readonly string[]
  readonly says: string
}

const faults: readonly Fault[] = [
  {
    fault: "there is no browser",
    arrange: ({ environment }) => {
      environment["SHELL_BROWSER"] = "/nowhere/browser"
    },
    says: "Install one of them"
  },
  {
    fault: "the browser is too old",
    arrange: ({ environment }) => {
      environment["SHELL_BROWSER"] = join(import.meta.dirname, "fixtures/oldBrowser.mjs")
    },
    says: "too old"
  },
  {
    fault: "there is no display",
    arrange: ({ environment }) => {
      delete environment["DISPLAY"]
      delete environment["WAYLAND_DISPLAY"]
    },
    args: [],
    says: "npm start -- --headless"
  },
  {
    fault: "the profile is in use on another computer",
    arrange: ({ userData }) => {
      mkdirSync(join(userData, "session"), { recursive: true })
      symlinkSync("another-computer-1", join(userData, "session/SingletonLock"))
    },
    says: "another-computer"
  },
  {
    fault: "a file stands in the place of its folder",
    arrange: ({ userData }) => {
      mkdirSync(userData, { recursive: true })
      writeFileSync(join(userData, "session"), "")
    },
    says: "file already exists"
  },
  {
    fault: "nothing can be written to its folder",
    arrange: ({ environment }) => {
      environment["XDG_CONFIG_HOME"] = "/proc"
    },
    says: "cannot write to the folder /proc"
  }
]

journey.for(faults)(
  "start the app when $fault: it says so in one sentence",
  async (row, { app }) => {
    row.arrange(app)
    const { exitCode, said } = await app.startAndEnd(...(row.args ?? ["--headless"]))
    expect(said).toContain(row.says)
    expect(said.trim().split("\n")).toHaveLength(1)
    expect(exitCode).toBe(1)
  }
)

journey(
  "start the app on a full disk: it says so, and its settings stay",
  async ({ app, skip }) => {
    mkdirSync(app.userData, { recursive: true })
    const mounted = spawnSync("mount", ["-t", "tmpfs", "-o", "size=64k", "tmpfs", app.userData])
    if (mounted.status !== 0) skip("Only root can make a small disk")
    try {
      writeFileSync(join(app.userData, "settings.json"), "{}")
      fill(app.userData)
      const { said } = await app.startAndEnd("--headless")
      expect(said).toBe("The disk is full. Oska needs some free space to start.\n")
      expect(readFileSync(join(app.userData, "settings.json"), "utf8")).toBe("{}")
    } finally {
      spawnSync("umount", [app.userData])
    }
  }
)

journey("start the app with damaged settings: it starts, and keeps them aside", async ({ app }) => {
  mkdirSync(app.userData, { recursive: true })
  writeFileSync(join(app.userData, "settings.json"), '{ "mainWindowBounds": { "x"')
  await app.start("--headless")
  expect(readdirSync(app.userData)).toContainEqual(expect.stringContaining("damaged"))
})

function fill(folder: string): void {
  try {
    for (;;) appendFileSync(join(folder, "other files"), "x".repeat(512))
  } catch {
    // Now it is full.
  }
}
