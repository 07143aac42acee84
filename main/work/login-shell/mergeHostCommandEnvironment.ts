import { mergeProcessEnv, type Environment } from "./mergeProcessEnv.ts"
import {
  getProcessEnvPathKey,
  mergePathValues,
  readSearchPath,
  withoutSearchPath
} from "./searchPath.ts"

/** They tell of the one shell that was asked. */
const SHELL_OWN_VARIABLES: ReadonlySet<string> = new Set([
  "_",
  "COLUMNS",
  "LINES",
  "OLDPWD",
  "PWD",
  "SHLVL",
  "TERM"
])

/** What belongs to this run of the app, and to the login that it was started in. */
const APP_OWNED_KEY =
  /^(?:OSKA_.*|DISPLAY|WAYLAND_DISPLAY|XAUTHORITY|DBUS_SESSION_BUS_ADDRESS|XDG_(?:RUNTIME_DIR|SESSION_.*|SEAT|VTNR)|INVOCATION_ID|JOURNAL_STREAM)$/

/** For a program that is run for the user: what their profile sets counts more than what the app got. */
export function mergeHostCommandEnvironment(
  appEnv: Environment,
  shellEnv: Environment,
  pathPrefix = ""
): Environment {
  const pathKey = getProcessEnvPathKey([appEnv, shellEnv])
  const profile = pick(withoutSearchPath(shellEnv), (name) => !SHELL_OWN_VARIABLES.has(name))
  const appOwned = pick(appEnv, (name, value) => value !== undefined && APP_OWNED_KEY.test(name))
  return {
    ...mergeProcessEnv(mergeProcessEnv(withoutSearchPath(appEnv), profile), appOwned),
    [pathKey]: mergePathValues(pathPrefix, readSearchPath(shellEnv), readSearchPath(appEnv))
  }
}

const pick = (
  environment: Environment,
  isWanted: (name: string, value: string | undefined) => boolean
): Environment =>
  Object.fromEntries(Object.entries(environment).filter(([name, value]) => isWanted(name, value)))
