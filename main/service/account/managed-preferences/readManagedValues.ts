import { Effect } from "effect"
import { execFile } from "node:child_process"
import { existsSync } from "node:fs"
import { userInfo } from "node:os"
import { join } from "node:path"
import { promisify } from "node:util"
import { parseRegQuery, pickPlistValues, type ManagedValues } from "./managedValues.ts"

/** Where macOS keeps what administrators set for an app. */
export interface MacLocation {
  readonly macDomain: string
  readonly macManagedPreferencesDir: string
}

/** The system answers at once, or something is wrong with it. */
const COMMAND_TIMEOUT_MS = 5000

const macLocation: MacLocation = {
  macDomain: "app.oska.desktop",
  macManagedPreferencesDir: "/Library/Managed Preferences"
}
/** What is set for the machine comes first. */
const registryKeys = ["HKLM\\SOFTWARE\\Policies\\Oska", "HKCU\\SOFTWARE\\Policies\\Oska"]

/** By name, what an administrator has set for this user. */
export const readManagedValues = (names: readonly string[]): Effect.Effect<ManagedValues> => {
  if (process.platform === "darwin") return readMac(macLocation, userInfo().username, names)
  if (process.platform === "win32") return readWindows(names)
  return Effect.succeed(new Map())
}

/** What is set for the user wins over what is set for the machine. `toJSON` converts a property list. */
export const readMac = (
  { macDomain, macManagedPreferencesDir: folder }: MacLocation,
  userName: string,
  names: readonly string[],
  toJSON: (file: string) => Effect.Effect<string> = convertPlist
): Effect.Effect<ManagedValues> => {
  const files = [join(folder, userName), folder].map((place) => join(place, `${macDomain}.plist`))
  return Effect.forEach(files.filter(existsSync), toJSON).pipe(
    Effect.map((texts) => texts.map((text) => pickPlistValues(text, names))),
    Effect.map((found) => firstOf(found, names))
  )
}

const readWindows = (names: readonly string[]): Effect.Effect<ManagedValues> => {
  const program = join(process.env["SystemRoot"] ?? "C:\\Windows", "System32", "reg.exe")
  return Effect.forEach(registryKeys, (key) => run(program, ["query", key])).pipe(
    Effect.map((outputs) => firstOf(outputs.map(parseRegQuery), names))
  )
}

function firstOf(found: readonly ManagedValues[], names: readonly string[]): ManagedValues {
  const first = (name: string) =>
    found.map((values) => values.get(name)).find((value) => value !== undefined)
  return new Map(names.map((name) => [name, first(name)]))
}

const convertPlist = (file: string): Effect.Effect<string> =>
  run("/usr/bin/plutil", ["-convert", "json", "-o", "-", file])

/** What it prints; nothing when it fails, as it does when there is no such key. */
const run = (program: string, args: readonly string[]): Effect.Effect<string> =>
  Effect.tryPromise((signal) =>
    promisify(execFile)(program, args, { signal, timeout: COMMAND_TIMEOUT_MS, windowsHide: true })
  ).pipe(
    Effect.map(({ stdout }) => stdout),
    Effect.orElseSucceed(() => "")
  )
