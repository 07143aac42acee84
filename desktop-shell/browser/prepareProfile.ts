import {
  existsSync,
  mkdirSync,
  readFileSync,
  readlinkSync,
  renameSync,
  rmSync,
  writeFileSync
} from "node:fs"
import { connect } from "node:net"
import { hostname } from "node:os"
import { join } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import { firstBoxPlacement } from "../message-box/boxDocument.ts"
import { ShellError } from "../ShellError.ts"

/** What is typed into forms: the browser would offer it to whoever comes next. */
const formMemory = { profile_enabled: false, credit_card_enabled: false }

/** Titles and addresses of pages. Back and forward work without them. */
const historyMemory = { saving_disabled: true }

/** What no switch turns off: offers to translate pages, and to keep what is typed and where one was. */
const preferences = {
  browser: { app_window_placement: firstBoxPlacement },
  translate: { enabled: false },
  credentials_enable_service: false,
  profile: { password_manager_enabled: false },
  autofill: formMemory,
  history: historyMemory
}

/** As the browser names a site and its subdomains. */
const patternOf = (domain: string): string => `https://[*.]${domain}:443,*`
const allowed = { setting: 1 }

/** Addresses, and what a link wants to have written in the app is part of them. No setting stops these. */
const addressMemory = ["Favicons", "Sessions", "Sessions_Encrypted"]

/** A browser ends by itself soon after its app; a new start may come sooner. */
const leavingMs = 3000

/**
 * Makes the folder ready for a browser, or fails with a `ShellError` that says why it cannot be. What pages of the
 * domain keep stays there: on a disk that is nearly full, the browser drops all that other pages have stored.
 */
export async function prepareProfile(folder: string, domain: string): Promise<void> {
  const deadline = performance.now() + leavingMs
  while (await isInUse(folder)) {
    if (performance.now() > deadline) {
      throw new ShellError("profile-in-use", `Another browser is using the folder ${folder}.`)
    }
    await wait(50)
  }
  try {
    const profile = join(folder, "Default")
    forget(profile, addressMemory)
    writePreferences(profile, domain)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "ENOSPC") throw error
    throw new ShellError("disk-full", "The disk is full: windows need some space to start.", error)
  }
}

function writePreferences(profile: string, domain: string): void {
  const file = join(profile, "Preferences")
  if (!existsSync(file)) {
    mkdirSync(profile, { recursive: true, mode: 0o700 })
    writeFileSync(file, JSON.stringify(withDurableStorage(preferences, domain)))
    return
  }
  const stored = readPreferences(file)
  const isForgetful =
    stored?.autofill?.profile_enabled === false && stored.history?.saving_disabled === true
  const exceptions = stored?.profile?.content_settings?.exceptions
  const isDurable = exceptions?.durable_storage?.[patternOf(domain)] !== undefined
  if (!stored || (isForgetful && isDurable)) return
  // A profile of an older version.
  const autofill = { ...stored.autofill, ...formMemory }
  const history = { ...stored.history, ...historyMemory }
  const next = withDurableStorage({ ...stored, autofill, history }, domain)
  writeFileSync(`${file}.new`, JSON.stringify(next))
  renameSync(`${file}.new`, file)
  if (!isForgetful) forget(profile, ["Web Data", "History"])
}

function withDurableStorage(stored: StoredPreferences, domain: string): StoredPreferences {
  const { profile } = stored
  const exceptions = profile?.content_settings?.exceptions
  const durable_storage = { ...exceptions?.durable_storage, [patternOf(domain)]: allowed }
  const content_settings = {
    ...profile?.content_settings,
    exceptions: { ...exceptions, durable_storage }
  }
  return { ...stored, profile: { ...profile, content_settings } }
}

function forget(profile: string, memories: readonly string[]): void {
  for (const memory of memories) {
    rmSync(join(profile, memory), { force: true, recursive: true })
  }
}

interface StoredPreferences {
  readonly autofill?: Partial<typeof formMemory>
  readonly history?: Partial<typeof historyMemory>
  readonly profile?: {
    readonly password_manager_enabled?: boolean
    readonly content_settings?: {
      readonly exceptions?: {
        readonly durable_storage?: Readonly<Record<string, typeof allowed>>
      }
    }
  }
}

/** Null when they are damaged. The browser then begins with new ones. */
function readPreferences(file: string): StoredPreferences | null {
  try {
    return JSON.parse(readFileSync(file, "utf8")) as StoredPreferences
  } catch {
    return null
  }
}

/** On Windows the browser itself finds out. */
async function isInUse(folder: string): Promise<boolean> {
  const lock = join(folder, "SingletonLock")
  const owner = readLink(lock)
  if (!owner) return false
  const computer = owner.slice(0, owner.lastIndexOf("-"))
  if (computer !== hostname()) {
    throw new ShellError(
      "profile-in-use",
      `The app runs on the computer "${computer}", or did not end well there. If it does not, delete ${lock}.`
    )
  }
  return new Promise((resolve) => {
    const socket = connect(join(folder, "SingletonSocket"), () => {
      socket.destroy()
      resolve(true)
    })
    // A crash leaves the lock behind, but nobody who answers.
    socket.on("error", () => resolve(false))
  })
}

function readLink(path: string): string | null {
  try {
    return readlinkSync(path)
  } catch {
    return null
  }
}
