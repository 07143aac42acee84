/*
 * Checks that the choice to open the app at login agrees between the stored setting and the
 * system, which keeps it as an entry file on Linux and as a login item on Windows and macOS. The
 * first tests cover only the text of the entry. The others take a fresh install from anInstall,
 * with real files in a temporary home, change one side and look at the other.
 */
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
import { dirname, join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import type { LoginItem, LoginItemSettings } from "#desktop-shell"
import { SettingsStore } from "../../base/settings/index.ts"
import type { LinuxDesktopEntryOptions } from "../linux-desktop/index.ts"
import { readAutostartEnabled, renderAutostartEntry } from "./autostartEntry.ts"
import { makeOpenAtLogin } from "./OpenAtLogin.ts"

it("writes an entry that desktops read as it was meant", () => {
  // The line break in the name becomes a backslash and an n, so that the name stays on one line,
  // and the backslash is doubled. Exec quotes the path for its space and doubles the percent sign,
  // which would start a field code there; TryExec takes the path without quotes.
  expect(
    renderAutostartEntry({
      productName: "A\nB\\",
      launchPath: "/home/a b/App.AppImage",
      args: ["--autostart", "100%"]
    })
  ).toBe(String.raw`[Desktop Entry]
Type=Application
Name=A\nB\\
TryExec=/home/a b/App.AppImage
Exec="/home/a b/App.AppImage" --autostart 100%%
Terminal=false
X-GNOME-Autostart-enabled=true
`)
})

// Only the main group counts, so Hidden below the header of an action changes nothing. Spaces
// around the equals sign are allowed, and an entry without Exec is off.
it.each([
  { when: "it says nothing else", lines: ["Exec=app"], isOn: true },
  { when: "its desktop hides it", lines: ["Exec=app", "Hidden=true"], isOn: false },
  {
    when: "another desktop switches it off",
    lines: ["Exec=app", "X-GNOME-Autostart-enabled = false"],
    isOn: false
  },
  {
    when: "only one of its actions is hidden",
    lines: ["Exec=app", "[Desktop Action x]", "Hidden=true"],
    isOn: true
  },
  { when: "it starts nothing", lines: ["Name=App"], isOn: false }
])("reads whether an entry is on when $when", ({ lines, isOn }) => {
  expect(readAutostartEnabled(["[Desktop Entry]", ...lines].join("\n"))).toBe(isOn)
})

it("stores the choice and applies it to the desktop", () => {
  const { openAtLogin, settings, entry } = anInstall()
  openAtLogin.setOpenAtLogin(true)
  expect(entry.read()).toContain("App.AppImage --autostart\n")
  expect(openAtLogin.getOpenAtLogin()).toBe(true)
  // A text is no boolean, so the call leaves the choice as it was.
  openAtLogin.setOpenAtLogin("false")
  expect(openAtLogin.getOpenAtLogin()).toBe(true)
  openAtLogin.setOpenAtLogin(false)
  // Switching off removes the file instead of marking it as hidden.
  expect(entry.read()).toBeNull()
  expect(settings.getSetting("openAtLogin")).toBe(false)
})

it("follows the user who removes the entry, and keeps what they add to it", () => {
  const { openAtLogin, entry } = anInstall()
  openAtLogin.setOpenAtLogin(true)
  // The entry is still on with this extra line, so the sync must not write it anew.
  const slower = `${entry.read()}X-GNOME-Autostart-Delay=20\n`
  entry.write(slower)
  openAtLogin.syncOpenAtLoginFromStore()
  expect(entry.read()).toBe(slower)
  entry.remove()
  // The missing file counts as off even before a sync, and the sync must not bring it back from
  // the choice stored earlier.
  expect(openAtLogin.getOpenAtLogin()).toBe(false)
  openAtLogin.syncOpenAtLoginFromStore()
  expect(entry.read()).toBeNull()
})

it("keeps the former choice when the desktop takes no other", () => {
  const { openAtLogin, settings, entry } = anInstall()
  // A file where the folder of the entries has to be.
  mkdirSync(dirname(dirname(entry.path)), { recursive: true })
  writeFileSync(dirname(entry.path), "")
  expect(() => openAtLogin.setOpenAtLogin(true)).toThrow("The OS did not apply open at login")
  // Nothing was chosen before, so the former choice is off. A stored true would promise a start
  // that the system never took.
  expect(settings.getSetting("openAtLogin")).toBe(false)
})

it.each([
  { when: "nobody has signed in yet", changes: { isOnboarded: false } },
  { when: "it runs from its sources while they change", changes: { isPackaged: false } }
])("starts nothing by itself when $when", ({ changes }) => {
  const { openAtLogin, entry } = anInstall(changes)
  // An entry that is there already has to go, not just stay unwritten, while the choice itself is
  // kept as on.
  entry.write("[Desktop Entry]\nExec=app\n")
  openAtLogin.setOpenAtLogin(true)
  expect(entry.read()).toBeNull()
  expect(openAtLogin.getOpenAtLogin()).toBe(true)
})

it("points the entry at an AppImage that has another name, unless it is off", () => {
  const { openAtLogin, entry, program } = anInstall()
  const renamed = program("Newer.AppImage")
  // The choice is still off here, so a new name must not create an entry.
  openAtLogin.followAppImageRenameForOpenAtLogin(renamed)
  expect(entry.read()).toBeNull()
  openAtLogin.setOpenAtLogin(true)
  // Nothing lies at this path, so the entry keeps the AppImage it has.
  openAtLogin.followAppImageRenameForOpenAtLogin("/missing/App.AppImage")
  expect(entry.read()).toContain("/App.AppImage --autostart")
  openAtLogin.followAppImageRenameForOpenAtLogin(renamed)
  expect(entry.read()).toContain(`Exec=${renamed} --autostart\n`)
})

it.each([
  { platform: "win32" as const, item: { openAtLogin: true, args: ["--autostart"] }, adopted: true },
  { platform: "darwin" as const, item: { openAtLogin: true }, adopted: false }
])("hands the choice to the system on $platform", ({ platform, item, adopted }) => {
  const items: LoginItemSettings[] = []
  // The status stays the same whatever is set. On macOS adopting it switches the choice off, while
  // on Windows the choice stays on.
  const loginItem: LoginItem = { status: () => "not-registered", set: (set) => items.push(set) }
  const { openAtLogin } = anInstall({ platform, loginItem })
  openAtLogin.setOpenAtLogin(true)
  expect(items).toEqual([item])
  // Windows does not tell what its user has switched off.
  openAtLogin.adoptOpenAtLoginFromSystemSettings()
  expect(openAtLogin.getOpenAtLogin()).toBe(adopted)
})

/** The app as an AppImage of somebody who uses it already. */
function anInstall({
  isOnboarded = true,
  loginItem = { status: () => "unsupported", set: () => {} },
  ...changes
}: Partial<LinuxDesktopEntryOptions> & {
  readonly isOnboarded?: boolean
  readonly loginItem?: LoginItem
} = {}) {
  // Each install has its own home, so no choice or entry passes from one test to the next. Exec
  // lines are compared without quotes, which needs a path without spaces.
  const home = mkdtempSync(join(tmpdir(), "login-"))
  onTestFinished(() => rmSync(home, { recursive: true }))
  const program = (name: string) => {
    const path = join(home, name)
    writeFileSync(path, "")
    chmodSync(path, 0o755)
    return path
  }
  const settings = new SettingsStore(join(home, "settings.json"))
  // The entry has to start the AppImage named in env, not execPath, which lies in a mount. The
  // changes come last, so a test can replace any of these values.
  const install: LinuxDesktopEntryOptions = {
    platform: "linux",
    isPackaged: true,
    appId: "app.test",
    productName: "An App",
    schemes: [],
    env: { APPIMAGE: program("App.AppImage") },
    execPath: "/tmp/mount/app",
    homeDir: home,
    iconSourcePath: "",
    installer: "linux-appimage",
    ...changes
  }
  // Written out rather than taken from the code under test. It fits because env sets no
  // XDG_CONFIG_HOME, which leaves .config in the home folder.
  const path = join(home, ".config/autostart/app.test.desktop")
  const entry = {
    path,
    // Null tells a missing entry from an empty one.
    read: () => (existsSync(path) ? readFileSync(path, "utf8") : null),
    write: (text: string) => {
      mkdirSync(dirname(path), { recursive: true })
      writeFileSync(path, text)
    },
    remove: () => rmSync(path)
  }
  const openAtLogin = makeOpenAtLogin({
    install,
    settings,
    loginItem,
    isOnboarded: () => isOnboarded
  })
  return { openAtLogin, settings, entry, program }
}
