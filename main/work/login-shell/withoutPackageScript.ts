import { delimiter } from "node:path"
import type { Environment } from "./mergeProcessEnv.ts"
import { getProcessEnvPathKey } from "./searchPath.ts"

const OF_PACKAGE_SCRIPT = /^(?:npm_.*|INIT_CWD)$/i
const TOOLS_OF_PACKAGE = /[\\/](?:node_modules[\\/]\.bin|node-gyp-bin)[\\/]?$/

/** Who starts the app with npm gets its packages' tools before their own, and that is for the app alone. */
export function withoutPackageScript(environment: Environment): Environment {
  if (environment["npm_lifecycle_event"] === undefined) return environment
  const pathKey = getProcessEnvPathKey([environment])
  const folders = environment[pathKey]?.split(delimiter) ?? []
  return {
    ...Object.fromEntries(
      Object.entries(environment).filter(([name]) => !OF_PACKAGE_SCRIPT.test(name))
    ),
    [pathKey]: folders.filter((folder) => !TOOLS_OF_PACKAGE.test(folder)).join(delimiter)
  }
}
